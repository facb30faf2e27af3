using System.Diagnostics;
using Fernwick;
using Game.Tests;

/// <summary>Time of a move on the merge board until its record is stored, and speed of players without a screen.</summary>
static class MergeRows
{
    const int MovesOfEach = 20_000;

    /// <summary>Moves per second that each core must reach.</summary>
    const int MovesOfCore = 37_500;

    public static void Run(Bench bench)
    {
        const string Stored = "merge board: a move, from the tap to its stored record", Played = "merge board: moves by players without a screen";
        if (bench.Wants(Stored)) Store(bench, Stored);
        if (bench.Wants(Played)) bench.AtLeast(Played, MovesOfCore * Environment.ProcessorCount, CountMoves(), "a second");
    }

    /// <summary>Measures with the record of a player who owns much. An element is dragged to and fro between two cells.</summary>
    static void Store(Bench bench, string name)
    {
        const string Player = "player";
        var folder = Directory.CreateTempSubdirectory("fernwick").FullName;
        using (var store = new KeyValueStore(folder))
        using (var world = new World(1))
        {
            world.Set(store);
            GameApp.Prepare(world);
            DataManager.Init();
            ConstDataManager.Init();
            new Node(world, "game").Add<Global>();
            NotesKeeper.I.LoadNotesOrAdd(Player);
            var record = RichRecord.Make();
            record.episodePuzzleDataList.Clear();
            (record.mergeData, record.currentVersion, record.lastGeneratedPuzzleID) = (new(), GameBuild.ApplicationVersion, 0);
            EpisodeRules.RefreshMergeBoard(record);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Player), record);
            var (from, to) = (new Coord(3, 1), new Coord(4, 1));
            bench.AtMostOnce(name, 1, () =>
            {
                ProtocolManager.I.Request(ProtocolID.MergeSystem_DragBoard,
                    new Protocol_MergeSystem_DragBoard.RequestParam { touchCoord = from, releaseCoord = to },
                    static response => Check(response is Protocol_MergeSystem_DragBoard.ResponseParam { actionList.Count: 1 }));
                while (ProtocolManager.I.IsRunning) world.Step(1 / 60f);
                (from, to) = (to, from);
            });
        }
        Directory.Delete(folder, true);
    }

    static void Check(bool hasMoved)
    {
        if (!hasMoved) throw new InvalidOperationException("The element has not moved.");
    }

    static double CountMoves()
    {
        var players = Enumerable.Range(0, Environment.ProcessorCount).Select(static number => new HeadlessMerge((ulong)number)).ToArray();
        foreach (var player in players) Play(player, MovesOfEach / 4);
        var start = Stopwatch.GetTimestamp();
        Parallel.ForEach(players, static player => Play(player, MovesOfEach));
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        foreach (var player in players) player.Dispose();
        return players.Length * MovesOfEach / seconds;
    }

    /// <summary>Plays moves. If there is nothing to do, an hour passes and brings energy; if all islands are built, the player begins anew.</summary>
    static void Play(HeadlessMerge player, int moves)
    {
        player.World.Enter();
        for (var i = 0; i < moves; i++)
        {
            if (player.Play() != MergeDeed.Nothing) continue;
            player.Now += TimeSpan.FromHours(1);
            player.Record.AddEnergy_Rewarded(60);
            if (Episodes.CheckComplete(player.MergeData)) player.Begin();
        }
    }
}

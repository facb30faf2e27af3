namespace Fernwick;

/// <summary>Stages of the race. `Open`: a race can begin. `Over`: the race has ended, but its prize is not taken yet.</summary>
public enum PonyRaceStage { Closed, Open, Running, Over }

/// <summary>Finds the stage of the race and the places of all racers, and describes them in a line of text.</summary>
public static class PonyRaceStandings
{
    public static PonyRaceStage GetPonyRaceStage(PlayerView player)
    {
        var contests = player.Contests;
        if (!player.IsOpenContents(ContentsOpenType.PonyRace) || player.IsAbusingState()) return PonyRaceStage.Closed;
        if (!contests.IsReadyToStartPonyRace() && contests.HasPonyRaceCompetitors())
            return contests.IsEndedPonyRace() ? PonyRaceStage.Over : PonyRaceStage.Running;
        return HasLevelsLeft(player) && contests.IsNewPonyRaceOpen() ? PonyRaceStage.Open : PonyRaceStage.Closed;
    }

    /// <summary>True if the player has enough main levels left for a whole race. With arena rounds alone it would take weeks.</summary>
    public static bool HasLevelsLeft(PlayerView player) => !LevelFiles.IsOverAllLevel(player.LevelGroupID,
        player.Level + ConstDataManager.I.Data.ponyRaceObjectiveCount - 1, player.UseReleaseLevel);

    /// <summary>Minutes after a win. A player who opens the track within this time first sees the standings at the moment of that win.</summary>
    const double MinutesToRemember = 30;

    /// <summary>Returns all racers in the order of their places. Shortly after a win, the rivals have the levels that they had at that win, until the
    /// player has looked at the track. Before the first win the player is last.</summary>
    public static List<PonyRacer> GetPonyRacers(PlayerView player) => GetPonyRacersAt(player, FindShownTime(player));

    static List<PonyRacer> GetPonyRacersAt(PlayerView player, long ticks)
    {
        var contests = player.Contests;
        var me = contests.CreateMyData();
        List<Competitor> all = [me, .. (contests.ponyRaceData.GetCompetitorList() ?? []).Select(racer => AsSeenAt(ticks, racer))];
        var ids = all.ConvertAll(racer => racer == me ? player.UserUID : racer.GetID());
        var names = Names.OfAll([.. all.Select((racer, lane) => (ids[lane], racer.nickName))]);
        var portraits = Portraits.OfAll([.. all.Select((racer, lane) => (ids[lane], names[lane], racer.face))]);
        var order = Comparer<Competitor>.Create(ContestManager.SortPonyRace);
        var isLast = !contests.IsPonyRaceClearFirstLevel();
        var ranked = all.Index().OrderBy(racer => racer.Item == me && isLast).ThenBy(static racer => racer.Item, order);
        return [.. ranked.Select((racer, i) =>
            new PonyRacer(racer.Index, i + 1, ids[racer.Index], names[racer.Index], Math.Max(0, racer.Item.GetPonyRacePlayLevel()))
            {
                Portrait = portraits[racer.Index],
            })];
    }

    static long FindShownTime(PlayerView player)
    {
        var (now, win) = (GameTimeManager.UtcNow, player.Contests.ponyRaceData.lastUpdateTicks);
        var seen = Global.Notes?.ponyRaceRecordList.Find(racer => racer.deviceID == player.UserUID)?.lastLevel ?? 0;
        return player.Contests.GetPonyRaceTotalClearCount() > seen && win > now.AddMinutes(-MinutesToRemember).Ticks ? win : now.Ticks;
    }

    /// <summary>Hides the level that the racer wins after this time, if any.</summary>
    static Competitor AsSeenAt(long ticks, Competitor racer)
    {
        if (racer.GetGainToCome(ticks) == 0) return racer;
        var then = CloudForm.Copy(racer);
        then.gainComesTicks = long.MaxValue;
        return then;
    }

    /// <summary>The text names the leader, and not the next racer ahead, if the leader is at least `FarAhead` levels ahead of the player, or has at
    /// most `AboutToWin` levels to the finish.</summary>
    const int FarAhead = 3, AboutToWin = 2;

    /// <summary>Largest distance behind the player, in levels, at which a rival who catches up is mentioned.</summary>
    const int Near = 2;

    /// <summary>Returns the rival to watch: a leader who gets away, else the next racer ahead, or the one behind if the player leads. Once a rival
    /// has won, nobody leads any more: returns the next racer ahead, or else the winner. Null if no race is running.</summary>
    public static (PonyRacer Racer, string Text)? DescribeNext(PlayerView player)
    {
        if (GetPonyRaceStage(player) != PonyRaceStage.Running) return null;
        var (racers, goal) = (GetPonyRacers(player), ConstDataManager.I.Data.ponyRaceObjectiveCount);
        var winner = racers.Find(static racer => racer.HasArrived);
        racers.RemoveAll(static racer => racer.HasArrived);
        var (first, place) = (racers[0], racers.FindIndex(static racer => racer.IsMe));
        var lead = first.Steps - racers[place].Steps;
        if (winner is null && (lead >= FarAhead || lead > 0 && first.Steps >= goal - AboutToWin))
            return (first, StringDataManager.I.GetString("pony_race.leader", first.NickName, first.Steps, goal));
        var next = racers[place == 0 ? 1 : lead == 0 ? 0 : place - 1];
        var steps = next.Steps - racers[place].Steps;
        if (steps < 0 && winner is not null) return (winner, StringDataManager.I.GetString("pony_race.beaten", winner.NickName));
        return (next, steps switch
        {
            > 0 => StringDataManager.I.GetString("pony_race.ahead", next.NickName, steps),
            < 0 => StringDataManager.I.GetString("pony_race.lead", -steps),
            _ => StringDataManager.I.GetString("pony_race.beside", next.NickName),
        });
    }

    /// <summary>Returns the greatest change that a won level has made: a rival was passed, has passed, gets away, comes near or has finished. Without
    /// a change, returns the rival to watch; after the end of the race, its winner. Null without a race, and if the player has won it.</summary>
    public static (PonyRacer Racer, string Text)? DescribeNews(PlayerView before, PlayerView after)
    {
        var stage = GetPonyRaceStage(after);
        if (stage is not (PonyRaceStage.Running or PonyRaceStage.Over)) return null;
        var (now, then) = (GetPonyRacers(after), GetPonyRacersAt(before, before.Contests.ponyRaceData.lastUpdateTicks));
        if (stage == PonyRaceStage.Over) return now[0].IsMe ? null : Tell(now[0], "beaten");
        if (now.Find(racer => racer.HasArrived && then.Exists(other => other.ID == racer.ID && !other.HasArrived)) is { } winner)
            return Tell(winner, "beaten");
        if (!before.Contests.IsPonyRaceClearFirstLevel()) return DescribeNext(after);

        var news = now.Where(static racer => !racer.IsMe && !racer.HasArrived)
            .Select(racer => (Racer: racer, Change: FindChange(LeadOf(racer, then), LeadOf(racer, now)))).MaxBy(static item => item.Change.Weight);
        return news.Change.Weight > 0 ? Tell(news.Racer, news.Change.Text) : DescribeNext(after);

        static (PonyRacer, string) Tell(PonyRacer racer, string text) =>
            (racer, StringDataManager.I.GetString($"pony_race.{text}", racer.NickName));
    }

    /// <summary>Returns the player, one rival, and the rival's lead in levels before and after the level.
    /// Null without a race, or if the level didn't count for it.</summary>
    public static (PonyRacer Me, PonyRacer Other, int Then, int Now)? FindRun(PlayerView before, PlayerView after)
    {
        if (GetPonyRaceStage(before) != PonyRaceStage.Running || GetPonyRaceStage(after) is not (PonyRaceStage.Running or PonyRaceStage.Over)
            || after.Contests.GetPonyRaceTotalClearCount() == before.Contests.GetPonyRaceTotalClearCount()) return null;
        var (now, then) = (GetPonyRacers(after), GetPonyRacersAt(before, before.Contests.ponyRaceData.lastUpdateTicks));
        var other = DescribeNews(before, after)?.Racer ?? now.Find(static racer => !racer.IsMe)!;
        return (now.Find(static racer => racer.IsMe)!, other, LeadOf(other, then), LeadOf(other, now));
    }

    static int LeadOf(PonyRacer racer, List<PonyRacer> racers) =>
        (racers.Find(other => other.ID == racer.ID)?.Steps ?? 0) - racers.Find(static other => other.IsMe)!.Steps;

    /// <summary>Compares a rival's lead over the player before and after a level.
    /// The change with the largest weight is told; weight 0 is none.</summary>
    static (int Weight, string Text) FindChange(int then, int now) => (then, now) switch
    {
        (<= 0, > 0) => (5, "passed_by"),
        (>= 0, < 0) => (4, "passed"),
        (not 0, 0) => (3, "beside"),
        (_, > 0) when now > then => (3, "away"),
        (_, >= -Near and < 0) when now > then => (2, "follows"),
        (_, > 0) when now < then => (1, "chased"),
        (0, 0) => (1, "stays"),
        _ => (0, ""),
    };

    /// <summary>Returns the hint that carnival levels don't count, or an empty text while the carnival is locked.</summary>
    public static string DescribeWhatCounts(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival) ? "\n" + StringDataManager.I.GetString("pony_race.counts") : "";
}

/// <summary>A racer on the track. Lane 0 is the player's.</summary>
public sealed record PonyRacer(int Lane, int Rank, string? ID, string? NickName, int Steps)
{
    public Picture Portrait { get => field ?? Portraits.Of(ID, NickName); init; }

    static readonly string[] _coats = ["cloud", "toffee", "coal", "dapple", "chestnut"];

    public bool IsMe => Lane == 0;
    public bool HasArrived => Steps >= ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// <summary>Puts the racer's pony on a node, in place of the one that was there.</summary>
    public ClipPlayer Mount(Node place)
    {
        foreach (var old in place.Children.ToArray()) old.Destroy();
        var pony = Template.Get($"UI/Screens/Contests/Ponies/{_coats[Lane % _coats.Length]}").Instantiate(place.World, place).Require<ClipPlayer>();
        pony.Play("idle");
        return pony;
    }
}

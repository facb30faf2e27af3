using System.Diagnostics;
using Fernwick;

/// <summary>The whole game with its screens, and methods that play it.</summary>
class OpenGame : IDisposable
{
    protected const float Frame = 1 / 60f;

    readonly KeyValueStore _store;

    public World World { get; } = new(1);
    public InGameManager Level => World.Get<InGameManager>();

    public OpenGame(string folder = "")
    {
        World.Enter();
        _store = new(folder);
        World.Set(_store);
        World.Screen.Size = new(540, 960);
        GameApp.Start(World);
        Until(static () => PageManager.I?.GetCurrPageData()?.GetCurrPopupData()?.PopupID == PopupID.Welcome);
        LocalSaveManager.I.SetAge(30);
        Global.ChangeNotes(static notes => notes.isOnTutorial = false);
        var data = PlatformData.Load();
        data.isAcceptedPPAndTOS = true;
        data.Save();
        PopupManager.I.Pop();
        Until(() => World.Find<InGameManager>()?.State == InGameState.Play);
    }

    /// <summary>Sets the player's level, and leaves the running level for the fair.</summary>
    public void GoToFair(int level)
    {
        ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level },
            static _ => PlayerCalls.CallProtocol_GetPlayerRecord(false, static _ => { }));
        Wait(0.3f);
        Level.ExitInGame();
        // With many popups, some wait until the game starts again: restart it until no popup is left.
        while (IsGreeted())
        {
            Global.I.RestartApplication();
            Until(static () => PageManager.I?.GetCurrPageData()?.PageID != PageID.NewLobby);
        }
    }

    /// <summary>Closes the popups that greet the player in the fair. Returns false if there were none.</summary>
    bool IsGreeted()
    {
        Until(static () => PageManager.I?.GetCurrPageData()?.PageID == PageID.NewLobby && !UIManager.IsDimmerEnabled());
        var isGreeted = false;
        for (var calm = 0; calm < 5; calm++)
        {
            Wait(1);
            if (PopupManager.I.GetStackCount() == 0 || UIManager.IsDimmerEnabled()) continue;
            PopupManager.I.Pop();
            (calm, isGreeted) = (0, true);
        }
        return isGreeted;
    }

    /// <summary>Starts the next level, from the fair.</summary>
    public void GoToLevel()
    {
        Global.StartInGame_Main(LevelStarts.MakeNextStartInfo()!, null);
        Until(() => Level.State == InGameState.Play);
    }

    public virtual void Step() => World.Step(Frame);

    public void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame) Step();
    }

    void Until(Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new InvalidOperationException("The game does not get there.");
            World.Step(Frame);
            Thread.Sleep(1);
        }
    }

    /// <summary>Touches pieces at random until this number of moves is played.</summary>
    public void Play(int moves)
    {
        // The goal can't be reached, so the level is never won.
        var goal = Level.GoalManager.GoalInfos[0];
        (goal.ID, goal.remainingCount) = (ElementIDs.PieceRed, int.MaxValue / 2);
        Level.GoalManager.SetMoveCount(moves + 10);
        while (Level.GoalManager.MoveCount > 10)
        {
            while (Level.Logic.IsPlayingOrWaiting()) Step();
            var cells = Level.Board.CellsInView.FindAll(cell => Level.Logic.IsValidInputTouch(cell.Coord));
            if (cells.Count > 0) Level.Logic.InputTouch(cells[World.Random.Range(0, cells.Count)].Coord);
            Step();
        }
    }

    /// <summary>Puts two drops of honey on the board and merges them, again and again.</summary>
    public void Merge(int times)
    {
        const int Drop = 100001001;
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        for (var i = 0; i < times; i++)
        {
            var record = RecordKeeper.I.LoadRecord(key)!;
            foreach (var cell in (ReadOnlySpan<Coord>)[new(3, 2), new(3, 3)]) MergeRules.SetElementOnBoard(record.mergeData, Drop, cell);
            Global.UpdatePlayer(record);
            Global.MergePlay.MatchRecord();
            Global.MergePlay.CheckDrag(new(3, 2), new(3, 3));
            Wait(0.5f);
        }
    }

    public virtual void Dispose()
    {
        Global.I?.Quit();
        World.Dispose();
        _store.Dispose();
    }
}

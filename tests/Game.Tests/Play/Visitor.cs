using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

/// <summary>Plays the whole game by touching what is on the screen.
/// Unless a test sets another clock, it is a day without a season, on which no event begins.</summary>
class Visitor : HeadlessVisit
{
    readonly Errors _errors = new();

    /// <summary>Errors that the game has logged.</summary>
    public List<string> Errors => _errors.Messages;

    /// <summary>A `folder` keeps the player for the next visit.</summary>
    public Visitor(string folder = "", ulong seed = 1, string scene = "", TimeProvider? clock = null, string arguments = "")
        : base(new(folder), clock ?? new MovedClock(new(2027, 2, 3, 12, 0, 0)), seed,
            arguments == "" ? null : StartArguments.Parse(arguments.Split(' ')))
    {
        if (scene != "") World.Scenes.Load(scene);
    }

    /// <summary>Turns off the things that newcomers find at the fair overnight:
    /// in most tests, the new player stands for one who has played for days.</summary>
    public override void Enter()
    {
        base.Enter();
        if (Player is { Record.overnightPresentDays: [var day] } && day == Calendar.Today)
            ChangeRecord(static record => record.overnightPresentDays = []);
    }

    /// <summary>Returns a player in a level that begins like this, without the title, the fair and the cost of a level.</summary>
    public static Visitor InLevel(InGameStartInfo start)
    {
        var visitor = new Visitor(scene: "InGame");
        visitor.World.Step(1 / 60f);
        var launcher = new Node(visitor.World, "launcher").Add<InGameSelfLauncherForTest>();
        launcher.StartInfo = start;
        var hasBegun = false;
        launcher.OnEndLaunch += () => hasBegun = true;
        launcher.StartInGame();
        visitor.Until(() => hasBegun);
        return visitor;
    }

    /// <summary>Copies the save as it is on the disk at this moment.
    /// The log comes first, as its content may move into the database file meanwhile.</summary>
    public static string CopySave(string folder, string copy)
    {
        Directory.CreateDirectory(copy);
        foreach (var file in (ReadOnlySpan<string>)["store.db-wal", "store.db"])
            if (File.Exists(Path.Combine(folder, file))) File.Copy(Path.Combine(folder, file), Path.Combine(copy, file));
        return copy;
    }

    public override void Dispose()
    {
        var (store, logs, caches) = (World.Find<KeyValueStore>(), World.Root.Find<LogScheduler>(), World.Root.Find<CustomLocalSaveManager>());
        base.Dispose();
        // The game waits for a second at most when it ends. On a busy machine, writing may take longer, and the folder can't be deleted before.
        SpinWait.SpinUntil(() => logs?.IsWriting is not true && caches?.IsWriting is not true, TimeSpan.FromSeconds(30));
        store?.Dispose();
        _errors.Dispose();
    }

    /// <summary>Plays, ends the game, and plays on after this pause.</summary>
    public static void PlayTwice(MovedClock clock, TimeSpan pause, Action<Visitor> first, Action<Visitor> second)
    {
        var folder = Directory.CreateTempSubdirectory("twice").FullName;
        using (var visitor = new Visitor(folder, clock: clock)) first(visitor);
        clock.Now += pause;
        using (var visitor = new Visitor(folder, clock: clock)) second(visitor);
        Patience.Delete(folder);
    }

    /// <summary>Waits for something outside the game, while the game goes on.</summary>
    public void Await(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "")
    {
        World.Enter();
        Patience.Until(condition, () => Wait(1 / 60f), () => Stuck(awaited));
    }

    protected override InvalidOperationException Stuck(string awaited) => new($"{base.Stuck(awaited).Message} {string.Join('\n', Errors)}");

    /// <summary>Returns the place of any visible button, or null if there is none.</summary>
    public Vector2? AnyButton(Random random)
    {
        var screen = new Box(0, 0, World.Screen.Size.X, World.Screen.Size.Y);
        var places = World.Root.FindAll<UIButton>().ConvertAll(static button => button.Node.Rect!.WorldBox.Center).FindAll(screen.Contains);
        return places.Count > 0 ? places[random.Next(places.Count)] : null;
    }

    /// <summary>Returns the number that the top bar shows.</summary>
    public static int Counted(CurrencyType currency) => int.Parse(string.Concat(TopBar.I.UITopBar!.GetItem(currency)!.Node.FindAll<Text>()
        .Find(static text => text.Node.Name == "value")!.Value.Where(char.IsDigit)));

    /// <summary>Changes what the player has, as if a protocol had done so.</summary>
    public static void ChangeRecord(Action<PlayerRecord> change)
    {
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        change(record);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
    }

    public static void SetCoins(int count) =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = $"setGold {count}" });

    /// <summary>Uses up the first offer of more moves, which is free.</summary>
    public static void SpendFirstRescue() => ChangeRecord(static record => record.isNextContinueFree = false);

    /// <summary>Does everything that a mission asks for.</summary>
    public static void Fulfil(Func<PlayerRecord, PlayerRecord.MissionData> mission) => ChangeRecord(record =>
    {
        var own = mission(record);
        (own.progress, own.isAchieved) = (1000, true);
    });

    /// <summary>Waits until a reward has come out of its box, and takes it. Rewards that were in sight before close by themselves.</summary>
    public void TakeReward()
    {
        Until(static () => Popup == PopupID.Reward);
        Wait(2);
        if (Popup == PopupID.Reward) Press(Key.Escape);
        Until(static () => Popup != PopupID.Reward);
    }

    /// <summary>Removes everything that could be tapped, and waits until the level starts again.</summary>
    public void StartAgainWithoutMoves()
    {
        foreach (var cell in Level.Board.CellsInView)
            if (cell.BaseElement is { } element && (element.IsPiece() || element.IsPowerUp()))
                Level.Board.ChangeBaseElement(LevelText.FindElementID("crate"), cell.Coord);
        Until(static () => Popup == PopupID.GeneralForceOneButton);
        Tap("ok");
        Until(() => Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
    }

    public void StartLevel(int level)
    {
        GoTo(level);
        StartLevel();
    }

    /// <summary>Starts a level through its card, and waits until its board comes down.</summary>
    public void SeeBoardComeDown(int level)
    {
        GoTo(level);
        LookAround();
        Tap("play");
        Until(static () => Popup == PopupID.PrePlay);
        Tap("play");
        Until(() => Page == PageID.InGame && Level is { State: InGameState.Ready, CameraManager: var cameras } && cameras.IsPlaying());
    }

    /// <summary>Starts a level with a winning streak, which a loss would end.</summary>
    public void StartLevelWithStreak()
    {
        GoTo(WinStreaks.FirstFullLevel, ContentsOpenType.WinningStreak);
        StartLevel();
        WinLevel(0);
        LeaveResult(goesHome: true);
        StartLevel();
    }

    /// <summary>Starts a level from its card, ends it without a move, and returns to the fair.</summary>
    public void PlayThrough(ResultID result)
    {
        Tap("play");
        EndLevel(result);
    }

    /// <summary>Ends a level without a move as soon as it has begun, and returns to the fair.</summary>
    public void EndLevel(ResultID result)
    {
        Until(() => Page == PageID.InGame && Level.State == InGameState.Play);
        Level.Result(result, result == ResultID.Clear ? InGameFailType.None : InGameFailType.NormalFail);
        Until(() => Level.State == InGameState.End);
        Level.ExitInGame();
        Until(static () => Page == PageID.NewLobby);
    }

    /// <summary>Sets how much of the first goal is missing, and completes all others.</summary>
    public void LackInAll(int count)
    {
        var goals = Level.GoalManager.GoalInfos;
        for (var i = 0; i < goals.Count; i++) Level.GoalManager.SetGoalCount(goals[i].ID, i == 0 ? count : 0);
    }

    /// <summary>Makes the last move of a level that more moves would win, whatever is on the board.</summary>
    public void MakeLastMove()
    {
        const int MostHits = 14;
        var goals = Level.GoalManager.GoalInfos;
        foreach (var goal in goals) goal.goalType = GoalType.Count;
        var count = Math.Clamp(goals[0].remainingCount, 1, MostHits);
        do LackInAll(count--);
        while (Level.GoalManager.CountHitsLeft() > MostHits);
        Level.GoalManager.SetMoveCount(1);
        TapBoard();
    }
}

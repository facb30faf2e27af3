using Fernwick;

namespace Game.Tests;

/// A player of the whole game, by touching what is there.
/// Unless a test says otherwise, it is a day on which the fair is as always: no event begins, no season.
class Visitor : HeadlessVisit
{
    readonly Errors errors = new();

    /// Everything that the game has complained about.
    public List<string> Errors => errors.Messages;

    /// A folder keeps the player for the next visit.
    public Visitor(string folder = "", ulong seed = 1, string scene = "", TimeProvider? clock = null, string arguments = "")
        : base(new(folder), clock ?? new MovedClock(new(2027, 2, 3, 12, 0, 0)), seed,
            arguments == "" ? null : StartArguments.Parse(arguments.Split(' ')))
    {
        if (scene != "") World.Scenes.Load(scene);
    }

    /// Most who begin here stand for players of many days: the fair puts up nothing for them overnight.
    public override void Enter()
    {
        base.Enter();
        if (Player is { Record.overnightPresentDays: [var day] } && day == Calendar.Today) ChangeRecord(static record => record.overnightPresentDays = []);
    }

    /// Straight into a level that begins like this, past the title, the fair and what a level costs.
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

    /// The save as it lies on the disk at this moment. The log comes first: meanwhile its content may be brought home.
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
        // The game's end waits no longer than a second; a busy machine may need more before the folder can go.
        SpinWait.SpinUntil(() => logs?.IsWriting is not true && caches?.IsWriting is not true, TimeSpan.FromSeconds(30));
        store?.Dispose();
        errors.Dispose();
    }

    /// Somebody plays, ends the game, and comes back so much later.
    public static void PlayTwice(MovedClock clock, TimeSpan pause, Action<Visitor> first, Action<Visitor> second)
    {
        var folder = Directory.CreateTempSubdirectory("twice").FullName;
        using (var visitor = new Visitor(folder, clock: clock)) first(visitor);
        clock.Now += pause;
        using (var visitor = new Visitor(folder, clock: clock)) second(visitor);
        Patience.Delete(folder);
    }

    /// For what comes from outside, while the game goes on.
    public void Await(Func<bool> condition)
    {
        World.Enter();
        Patience.Until(condition, () => Wait(1 / 60f), Stuck);
    }

    protected override InvalidOperationException Stuck() => new($"{base.Stuck().Message} {string.Join('\n', Errors)}");

    /// Where one of the buttons lies that can be seen.
    public Vector2? AnyButton(Random random)
    {
        var screen = new Box(0, 0, World.Screen.Size.X, World.Screen.Size.Y);
        var places = World.Root.FindAll<UIButton>().ConvertAll(static button => button.Node.Rect!.WorldBox.Center).FindAll(screen.Contains);
        return places.Count > 0 ? places[random.Next(places.Count)] : null;
    }

    /// What the top bar says.
    public static int Counted(CurrencyType currency) => int.Parse(string.Concat(TopBar.I.UITopBar!.GetItem(currency)!.Node.FindAll<Text>()
        .Find(static text => text.Node.Name == "value")!.Value.Where(char.IsDigit)));

    /// Changes what the player has, as if a protocol had done so.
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

    /// More moves cost something from now on.
    public static void SpendFirstRescue() => ChangeRecord(static record => record.isNextContinueFree = false);

    /// What opens there has let two levels go first already.
    public void WaitLong(ContentsOpenType contents) =>
        World.Root.FindAll<ALobbyStep>().Find(step => step.Opens == contents)!.Waits = 2;

    /// All that a mission asks for is done.
    public static void Fulfil(Func<PlayerRecord, PlayerRecord.MissionData> mission) => ChangeRecord(record =>
    {
        var own = mission(record);
        (own.progress, own.isAchieved) = (1000, true);
    });

    /// Once all has come out of its box. What was in sight already goes by itself.
    public void TakeReward()
    {
        Until(static () => Popup == PopupID.Reward);
        Wait(2);
        if (Popup == PopupID.Reward) Press(Key.Escape);
        Until(static () => Popup != PopupID.Reward);
    }

    /// Nothing is left that could be touched, until the level begins anew.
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

    /// Through its card, until its board comes down.
    public void SeeBoardComeDown(int level)
    {
        GoTo(level);
        LookAround();
        Tap("play");
        Until(static () => Popup == PopupID.PrePlay);
        Tap("play");
        Until(() => Page == PageID.InGame && Level is { State: InGameState.Ready, CameraManager: var cameras } && cameras.IsPlaying());
    }

    /// The level before was won at the first try: a loss takes that away.
    public void StartLevelWithStreak()
    {
        GoTo(WinStreaks.FirstFullLevel, ContentsOpenType.WinningStreak);
        StartLevel();
        WinLevel(0);
        LeaveResult(goesHome: true);
        StartLevel();
    }

    /// From the question before a level, through it without a move, and back to the fair.
    public void PlayThrough(ResultID result)
    {
        Tap("play");
        EndLevel(result);
    }

    /// As soon as it has begun, without a move, and back to the fair.
    public void EndLevel(ResultID result)
    {
        Until(() => Page == PageID.InGame && Level.State == InGameState.Play);
        Level.Result(result, result == ResultID.Clear ? InGameFailType.None : InGameFailType.NormalFail);
        Until(() => Level.State == InGameState.End);
        Level.ExitInGame();
        Until(static () => Page == PageID.NewLobby);
    }

    /// So much is missing in all, of the first goal.
    public void LackInAll(int count)
    {
        var goals = Level.GoalManager.GoalInfos;
        for (var i = 0; i < goals.Count; i++) Level.GoalManager.SetGoalCount(goals[i].ID, i == 0 ? count : 0);
    }

    /// More moves would win, whatever else lies on the board.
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

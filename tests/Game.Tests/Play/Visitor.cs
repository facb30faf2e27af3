using Fernwick;

namespace Game.Tests;

/// A player of the whole game: without a window, but from the title on, and only by touching what is there.
class Visitor : Touchscreen
{
    static readonly ContentsOpenType[] showing =
    [
        ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest, ContentsOpenType.BasicMission, ContentsOpenType.Bingo, ContentsOpenType.NeverEndingParade, ContentsOpenType.GrandCarnival,
        ContentsOpenType.SeasonPackage, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3, ContentsOpenType.LobbyDealPackage, ContentsOpenType.StepUpPackage,
        ContentsOpenType.ForestLeague, ContentsOpenType.PonyRace, ContentsOpenType.AllStarArena,
    ];

    readonly KeyValueStore store;

    /// Most tests are about something else, and whoever plays them knows the game.
    public bool HasLessons { get; init; }

    public static ServerUserInfo Player => Global.ServerUserInfo!;
    public static PageID Page => PageManager.I?.GetCurrPageData()?.PageID ?? PageID.None;
    public static PopupID Popup => PageManager.I?.GetCurrPageData()?.GetCurrPopupData()?.PopupID ?? PopupID.None;
    public InGameManager Level => World.Get<InGameManager>();

    /// A folder keeps the player for the next visit.
    public Visitor(string folder = "", ulong seed = 1, string scene = "", TimeProvider? clock = null) : base(new(seed))
    {
        store = new(folder);
        World.Set(store);
        World.Set(clock ?? new QuietDay());
        GameApp.Start(World);
        if (scene != "") World.Scenes.Load(scene);
    }

    public override void Dispose()
    {
        World.Enter();
        Global.I?.Quit();
        base.Dispose();
        store.Dispose();
    }

    /// Game time runs as fast as it can; tables and levels are read beside it.
    public void Until(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            Assert.True(i < 20_000, $"Still on {PageManager.I?.GetCurrPageData()?.PageID} with {string.Join("+", PageManager.I?.GetCurrPageData()?.Popups.Select(static popup => popup.PopupID) ?? [])}, level {World.Find<InGameManager>()?.State}, moves {World.Find<InGameManager>()?.GoalManager?.MoveCount}, {TopDimmer.I?.GetDimmerListFormattedString()}, {World.Find<InGameManager>()?.Logic?.IsPlayingOrWaiting()}. {string.Join('\n', Errors)}");
            World.Step(Frame);
            if (Page is PageID.None or PageID.Intro || ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(1);
        }
    }

    /// Begins the game once more, and reads what the title has to say.
    public void ComeBack()
    {
        while (true)
        {
            Until(() => Popup is PopupID.Welcome or PopupID.General or PopupID.MsgConfirm || Page == PageID.NewLobby || Page == PageID.InGame && Level.State == InGameState.Play);
            if (Popup == PopupID.Welcome)
            {
                AcceptWelcome();
                Until(static () => Popup != PopupID.Welcome);
            }
            else if (Page == PageID.Intro) Answer(Popup == PopupID.General ? "ok" : "yes");
            else return;
        }
    }

    void Answer(string button)
    {
        var question = PageManager.I.GetCurrPageData()!.GetCurrPopupData();
        Tap(button);
        Until(() => PageManager.I.GetCurrPageData()?.GetCurrPopupData() != question);
    }

    public bool Sees(string name) => Find(name) is not null;

    /// Touches the uppermost node of this name, once nothing keeps the player from it.
    public void Tap(string name)
    {
        Until(() => !UIManager.IsDimmerEnabled() && Find(name) is not null);
        Wait(0.4f);
        Tap(Find(name)!.Rect!.WorldBox.Center);
    }

    public override void Press(Key key)
    {
        Until(static () => !UIManager.IsDimmerEnabled());
        base.Press(key);
    }

    /// Where one of the buttons lies that can be seen.
    public Vector2? AnyButton(Random random) => World.Root.FindAll<UIButton>() is { Count: > 0 } buttons ? buttons[random.Next(buttons.Count)].Node.Rect?.WorldBox.Center : null;

    // ---- through the game

    /// Plays on from another level. Of the contents that show themselves in the fair only these are open then; all, if none is named.
    public void GoTo(int level, params ContentsOpenType[] contents)
    {
        if (contents.Length > 0) CloseAllBut(contents);
        ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level }, static _ => MainAssetCommon.CallProtocol_GetServerUserData(false, static _ => { }));
        Wait(0.3f);
        Level.ExitInGame();
        Until(() => Page == PageID.NewLobby);
    }

    static void CloseAllBut(ContentsOpenType[] contents)
    {
        var rows = DataManager.I.GetDatas<ContentsOpenData>(DataManager.Key.ContentsOpenData);
        DataManager.I.SetTable(DataManager.Key.ContentsOpenData, [.. rows.Select(row => !showing.Contains(row.contentsOpenType) || contents.Contains(row.contentsOpenType) ? row
            : new() { ID = row.ID, contentsOpenType = row.contentsOpenType, openLevel = 1_000_000 })]);
    }

    /// Over the fair, whatever it has to say on the way.
    public void StartLevel(int level)
    {
        GoTo(level);
        ComeToRest();
        Tap("play");
        Wait(1);
        Tap("play");
        Until(() => Page == PageID.InGame && Level.State == InGameState.Play);
    }

    /// Closes what opens by itself, and skips what would be taught, until nothing comes any more.
    public void ComeToRest()
    {
        const float Quiet = 1.5f;
        for (var quiet = 0f; quiet < Quiet; quiet += 0.1f)
        {
            Wait(0.1f);
            if (UIManager.IsDimmerEnabled()) quiet = 0;
            if (UIManager.IsDimmerEnabled() || Popup == PopupID.None && !BehaviorTreeManager.I.IsShowing) continue;
            Wait(0.5f);
            base.Press(Key.Escape);
            quiet = 0;
        }
    }

    public void EnterTheFair()
    {
        Until(static () => Popup == PopupID.Welcome);
        AcceptWelcome();
        Until(() => Page == PageID.InGame && Level.State == InGameState.Play);
    }

    void AcceptWelcome()
    {
        Global.UserInfo!.isOnTutorial = HasLessons;
        UserLocalInfoManager.I.SaveUserInfo();
        Tap("more");
        Tap("accept");
    }

    /// Takes whatever the fair gives, and closes what it tells, until it leaves the player alone or shows what is waited for.
    public void RestInTheFair(PopupID awaited = PopupID.None)
    {
        for (var quiet = 0f; quiet < 0.5f;)
        {
            Until(static () => Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            if (Popup == PopupID.None)
            {
                Wait(0.1f);
                quiet += 0.1f;
                continue;
            }
            if (Popup == awaited) return;
            quiet = 0;
            Wait(0.4f);
            if (Find("claim") is not null) Tap("claim");
            else Press(Key.Escape);
            Wait(0.4f);
        }
    }

    /// Touches whatever can be touched on the board until the level is over.
    public void PlayToTheEnd()
    {
        while (Level.State == InGameState.Play) TapBoard();
    }

    /// Makes one move, if the level still goes on.
    public void TapBoard()
    {
        var moves = Level.GoalManager.ElapsedMoveCount;
        while (Level.GoalManager.ElapsedMoveCount == moves)
        {
            Until(() => Level.State != InGameState.Play || !Level.Logic.IsPlayingOrWaiting() && !UIManager.IsDimmerEnabled());
            if (Level.State != InGameState.Play) return;
            var cells = Level.Board.CellsInView.FindAll(cell => Level.Logic.IsValidInputTouch(cell.Coord));
            if (cells.Count == 0) Wait(0.1f);
            else Tap(Level.CameraManager.Camera_Board.ToScreen(cells[World.Random.Range(0, cells.Count)].BaseElement!.Node.WorldPosition));
        }
    }
}

/// Time runs on as ever, but from a day on which the fair is as always: no event begins, no season.
file sealed class QuietDay : TimeProvider
{
    readonly TimeSpan away = new DateTimeOffset(2027, 2, 3, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UtcNow + away;
}

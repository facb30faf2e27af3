namespace Fernwick;

/// Somebody at the fair who needs no window: from the title on, by touching what is there, on a day of their own.
public sealed class HeadlessVisit : IDisposable
{
    const float Frame = 1 / 60f;
    const int MostFrames = 20_000, MostAnswers = 100, MostButtons = 150;

    readonly VisitClock _clock = new();

    public World World { get; }

    /// Stands still until the next visit.
    public DateTime Now { get => _clock.Now; set => _clock.Now = value; }

    /// Every popup that has opened, also within a level.
    public event Action<PopupID>? Opened;

    static PageID Page => PageManager.I?.GetCurrPageData()?.PageID ?? PageID.None;
    static PopupData? Popup => PageManager.I?.GetCurrPageData()?.GetCurrPopupData();
    InGameManager Level => World.Get<InGameManager>();
    bool IsInLevel => Page == PageID.InGame && Level.State == InGameState.Play;

    /// The store keeps the player for the next visit.
    public HeadlessVisit(KeyValueStore store, ulong seed, DateTime now)
    {
        World = new(seed);
        World.Set(store);
        World.Set<TimeProvider>(_clock);
        Now = now;
        GameApp.Start(World);
    }

    public void Dispose()
    {
        World.Enter();
        Global.I?.Quit();
        World.Dispose();
    }

    /// Answers what the title asks. A new player comes into the first level, any other into the fair.
    public void Enter()
    {
        while (true)
        {
            Until(() => Page == PageID.Intro && Popup is not null && !UIManager.IsDimmerEnabled() || Page == PageID.NewLobby || IsInLevel);
            if (Page != PageID.Intro) break;
            var question = Popup!;
            if (question.PopupID == PopupID.GeneralForceOneButton) throw Stuck();
            if (question.PopupID == PopupID.Welcome)
            {
                Global.ChangeUserInfo(static user => user.isOnTutorial = false);
                Tap("more");
                Tap("accept");
            }
            else Tap(question.PopupID == PopupID.General ? "ok" : "yes");
            Until(() => Popup != question);
        }
        PopupManager.I.OnPushedPopup += popup => Opened?.Invoke(popup.PopupID);
    }

    /// Plays on from another level, and comes back to the fair.
    public void GoTo(int level)
    {
        ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level },
            static _ => MainAssetCommon.CallProtocol_GetServerUserData(false, static _ => { }));
        Wait(0.3f);
        if (IsInLevel) Level.ExitInGame();
        Until(static () => Page == PageID.NewLobby);
    }

    /// Takes whatever the fair gives, and closes what it tells, until it leaves the player alone.
    public void LookAround()
    {
        var answers = 0;
        for (var quiet = 0; quiet < 5;)
        {
            Until(static () => Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            Wait(0.1f);
            quiet++;
            if (Popup is not { } popup) continue;
            if (answers++ == MostAnswers) throw Stuck();
            quiet = 0;
            Wait(0.4f);
            Answer(popup);
        }
    }

    void Answer(PopupData popup)
    {
        if (popup.PopupID == PopupID.BingoMission && FindOpenBingoCell() is { } cell)
        {
            Tap(cell);
            Tap("select");
            Wait(0.3f);
            return;
        }
        if (Array.Find(["claim", "take", "yes"], name => Find(World.Root, name) is not null) is { } answer) Tap(answer);
        else Leave();
        for (var time = 0f; Popup == popup && time < 3; time += 0.1f) Wait(0.1f);
        // Some close by their button alone, and a film before them lets nobody go at once.
        for (var i = 0; Popup == popup && i < 40; i++)
        {
            Leave();
            Wait(1);
            if (Popup == popup && Find(World.Root, "close") is { } close) Tap(close);
            Wait(0.5f);
        }
        Until(() => Popup != popup);
    }

    Node? FindOpenBingoCell() =>
        Global.ServerUserInfo!.BingoMissionInfo is { } bingo && !bingo.IsBingoMissionRewardedMax() && bingo.GetPlayingMissionData() is not { isRewarded: false }
            ? World.Root.FindAll<UIBingoMissionBoardCell>(false).Find(static cell => !cell.Mission.isRewarded && !cell.Mission.IsAchieved())?.Node
            : null;

    /// Touches every sign that hangs in the fair, and tells their names.
    public List<string> TouchSigns()
    {
        var touched = new List<string>();
        LookAround();
        foreach (var sign in World.Root.FindAll<AUILobbyIcon>())
        {
            if (!sign.Exists() || !sign.Node.IsActive) continue;
            touched.Add(sign.GetType().Name);
            Tap(sign.Node);
            Wait(0.5f);
            LookAround();
            LeaveArena();
        }
        return touched;
    }

    /// Its sign leads into it, and its rounds are not the next level.
    void LeaveArena()
    {
        if (!World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena)) return;
        Leave();
        LookAround();
    }

    /// Touches each button once that the fair shows, also on its other panels and on the merge board, and comes back.
    public void TouchButtons()
    {
        var touched = new HashSet<Node>();
        LookAround();
        while (touched.Count < MostButtons && FindNew() is { } button)
        {
            touched.Add(button);
            Tap(button);
            Wait(1);
            if (Page != PageID.NewLobby) Leave();
            LookAround();
        }
        Tap("toFair");
        Wait(1);
        if (World.Root.FindAll<UILobbyMainPanel>().Exists(static panel => panel.IsMergeMode())) Leave();
        LookAround();

        // The way home from the merge board comes last.
        Node? FindNew() => World.Root.FindAll<UIButton>(false).Select(static button => button.Node).Where(node => IsInSight(node) && !touched.Contains(node)).MinBy(static node => node.Name == "home");
    }

    bool IsInSight(Node node) => node.Rect is { } rect && new Box(0, 0, World.Screen.Size.X, World.Screen.Size.Y).Contains(rect.WorldBox.Center);

    /// The next level: so many moves anywhere on the board, and a win, whatever they have brought.
    public void WinLevel(int moves)
    {
        LookAround();
        LeaveArena();
        Tap("play");
        Tap("play");
        Until(() => IsInLevel);
        for (var i = 0; i < moves; i++) TapBoard();
        Level.ResultEvaluator.ForceClear = true;
        while (Level.State == InGameState.Play) TapBoard();
        Until(() => World.Root.FindAll<UIResult>(false).Count > 0);
        Tap(new Vector2(20, 20));
        Tap("next");
        LookAround();
    }

    void TapBoard()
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

    // ---- fingers

    /// Game time runs as fast as it can; tables, levels and the cloud take their own.
    void Until(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            if (i == MostFrames) throw Stuck();
            World.Step(Frame);
            if (Page is PageID.None or PageID.Intro || ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(1);
        }
    }

    InvalidOperationException Stuck() => new($"The game does not go on: {Page} with {Popup?.PopupID ?? PopupID.None}, level {World.Find<InGameManager>()?.State}, {TopDimmer.I?.GetDimmerListFormattedString()}");

    void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame) World.Step(Frame);
    }

    void Leave()
    {
        Until(static () => !UIManager.IsDimmerEnabled());
        World.Input.PressKey(Key.Escape);
        World.Step(Frame);
    }

    void Tap(string name)
    {
        Until(() => !UIManager.IsDimmerEnabled() && Find(World.Root, name) is not null);
        Wait(0.4f);
        if (Find(World.Root, name) is { } node) Tap(node);
    }

    void Tap(Node node) => Tap(node.Rect!.WorldBox.Center);

    void Tap(Vector2 point)
    {
        World.Input.PressPointer(point);
        World.Step(Frame);
        World.Input.ReleasePointer(point);
        World.Step(Frame);
    }

    /// The uppermost one that can be seen.
    static Node? Find(Node node, string name)
    {
        if (!node.IsActive) return null;
        if (node.Name == name && node.Rect is not null) return node;
        for (var i = node.Children.Length - 1; i >= 0; i--) if (Find(node.Children[i], name) is { } found) return found;
        return null;
    }

    sealed class VisitClock : TimeProvider
    {
        public DateTime Now;

        public override DateTimeOffset GetUtcNow() => Now;
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    }
}

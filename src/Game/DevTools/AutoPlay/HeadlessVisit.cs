namespace Fernwick;

/// Somebody at the fair who needs no window: from the title on, by touching what is there.
public class HeadlessVisit : Touchscreen
{
    const int MostFrames = 20_000, MostAnswers = 100;

    /// From then on something is probably awaited that takes time of its own, such as an answer of the cloud on a busy machine.
    const int PatientFrames = 10_000;

    /// Seconds after which nothing comes by itself any more.
    const float Quiet = 2.5f;

    const float SecondsForTap = 0.5f;

    public static PlayerView Player => Global.Player!;
    public static PageID Page => PageManager.I?.GetCurrPageData()?.PageID ?? PageID.None;
    public static PopupID Popup => TopPopup?.PopupID ?? PopupID.None;
    protected static PopupData? TopPopup => PageManager.I?.GetCurrPageData()?.GetCurrPopupData();

    public InGameManager Level => World.Get<InGameManager>();
    bool IsInLevel => Page == PageID.InGame && Level.State == InGameState.Play;

    /// Most who play here know the game.
    public bool HasLessons { get; init; }

    /// Every popup that has opened since the title, also within a level.
    public event Action<PopupID>? Opened;
    PopupManager? _popups;

    /// The store keeps the player for the next visit. Arguments stand for those of the command line.
    public HeadlessVisit(KeyValueStore store, TimeProvider clock, ulong seed = 1, StartArguments? arguments = null) : base(new(seed))
    {
        World.Set(store);
        World.Set(clock);
        if (arguments is not null) World.Set(arguments);
        GameApp.Start(World);
    }

    /// As if the window had been closed.
    public override void Dispose()
    {
        World.Enter();
        Global.I?.Quit();
        base.Dispose();
    }

    // ---- the title

    /// Answers what the title asks. New players come into the first level; others into the fair, or into their next level.
    public virtual void Enter()
    {
        while (true)
        {
            Until(() => Page == PageID.Intro && TopPopup is not null || Page == PageID.NewLobby || IsInLevel);
            if (Page != PageID.Intro) break;
            var question = TopPopup!;
            if (question.PopupID == PopupID.GeneralForceOneButton) throw Stuck();
            if (question.PopupID == PopupID.Welcome) Accept();
            else if (question.PopupID == PopupID.General) Tap("ok");
            // Where nothing can be saved, trying again would go on for ever.
            else Tap(World.Find<KeyValueStore>() is { State: StoreState.OnlyInMemory } ? "no" : "yes");
            Until(() => TopPopup != question);
        }
        Listen();
    }

    void Listen()
    {
        _popups = PopupManager.I;
        _popups.OnPushedPopup += popup => Opened?.Invoke(popup.PopupID);
    }

    protected override void Step()
    {
        base.Step();
        // A new season begins the game anew, within the same visit.
        if (_popups is not null && PopupManager.I is { } popups && popups != _popups) Listen();
    }

    void Accept()
    {
        Global.ChangeNotes(notes => notes.isOnTutorial = HasLessons);
        Tap("more");
        Tap("accept");
    }

    // ---- the fair

    /// What belongs to levels and islands. All else shows itself to those who come to the fair.
    static readonly ContentsOpenType[] quiet =
    [
        ContentsOpenType.PrePlayBooster, ContentsOpenType.InGameBooster_Dart, ContentsOpenType.InGameBooster_PartyBlower,
        ContentsOpenType.InGameBooster_Bowling, ContentsOpenType.InGameBooster_Fortune, ContentsOpenType.WinningStreak,
        ContentsOpenType.WinningStreakThreshold, ContentsOpenType.AdsButtons, ContentsOpenType.LobbyAdReward, ContentsOpenType.Merge,
        ContentsOpenType.Energy, ContentsOpenType.EpisodePuzzle,
    ];

    /// Plays on from another level, and comes back to the fair. Of what shows itself there only these contents are open then; all, if none is named.
    public void GoTo(int level, params ContentsOpenType[] contents)
    {
        if (contents.Length > 0) CloseAllBut(contents);
        ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level },
            static _ => PlayerCalls.CallProtocol_GetPlayerRecord(false, static _ => { }));
        Wait(0.3f);
        Level.ExitInGame();
        Until(static () => Page == PageID.NewLobby);
    }

    static void CloseAllBut(ContentsOpenType[] contents)
    {
        const int Never = 1_000_000;
        var rows = DataManager.I.GetDatas<ContentsOpenData>(DataManager.Key.ContentsOpenData);
        DataManager.I.SetTable(DataManager.Key.ContentsOpenData, [.. rows.Select(row => quiet.Union(contents).Contains(row.contentsOpenType)
            ? row : new() { ID = row.ID, contentsOpenType = row.contentsOpenType, openLevel = Never })]);
    }

    /// Takes whatever the fair gives, and closes what it tells, until it leaves the player alone or shows what is waited for.
    public void LookAround(PopupID awaited = PopupID.None)
    {
        var answers = 0;
        for (var quiet = 0f; quiet < Quiet;)
        {
            Until(() => IsInLevel || Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            // For who has nothing to choose, or never does, it follows the last one by itself.
            if (IsInLevel) return;
            Wait(0.1f);
            quiet = IsPresentComing ? 0 : quiet + 0.1f;
            if (TopPopup is null && !BehaviorTreeManager.I.IsShowing) continue;
            if (awaited != PopupID.None && Popup == awaited) return;
            if (answers++ == MostAnswers) throw Stuck();
            quiet = 0;
            Wait(0.4f);
            if (BehaviorTreeManager.I.IsShowing) Press(Key.Escape);
            else if (TopPopup is { } popup) Answer(popup);
        }
    }

    /// Once the greeting is read.
    bool IsPresentComing => World.Root.Find<UIDailyGreeting>() is { IsOn: true } && Player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    protected virtual void Answer(PopupData popup)
    {
        if (popup.PopupID == PopupID.BingoMission && FindOpenBingoCell() is { } cell)
        {
            Tap(cell);
            Wait(0.3f);
            return;
        }
        // It is gone in a moment.
        if (popup.Popup is ATip { ComesByItself: true })
        {
            Until(() => TopPopup != popup);
            return;
        }
        var screen = popup.Popup!.Node;
        // Nobody goes back to another game without meaning to.
        if (popup.PopupID == PopupID.OtherGames) Press(Key.Escape);
        else if ((Find(screen, "claim") ?? Find(screen, "take") ?? Find(screen, "yes")) is { } answer) Tap(answer);
        else Press(Key.Escape);
        for (var time = 0f; TopPopup == popup && time < 3; time += 0.1f) Wait(0.1f);
        // Some close by their button alone, and a film before them lets nobody go at once.
        for (var i = 0; TopPopup == popup && i < 40; i++)
        {
            Press(Key.Escape);
            Wait(1);
            if (TopPopup == popup && (Find(screen, "giveUp") ?? Find(screen, "close")) is { } close) Tap(close);
            Wait(0.5f);
        }
        Until(() => TopPopup != popup);
    }

    Node? FindOpenBingoCell() =>
        Player.BingoMissionData is { } bingo && !bingo.IsBingoMissionRewardedMax() && bingo.GetPlayingMissionData() is not { isRewarded: false }
            ? World.Root.FindAll<UIBingoMissionBoardCell>(false).Find(static cell => !cell.Mission.isRewarded && !cell.Mission.IsAchieved())?.Node
            : null;

    /// The arena's rounds are not the next level.
    void LeaveArena()
    {
        if (!World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena)) return;
        Press(Key.Escape);
        LookAround();
    }

    // ---- levels

    /// The next level, from the fair.
    public void StartLevel()
    {
        LookAround();
        if (IsInLevel) return;
        LeaveArena();
        Tap("play");
        Until(() => TopPopup is not null || IsInLevel);
        if (IsInLevel) return;
        // A new day gives its present first.
        if (Popup == PopupID.DailyBonus)
        {
            Answer(TopPopup!);
            Until(static () => Popup == PopupID.PrePlay);
        }
        Tap("play");
        Until(() => IsInLevel);
    }

    /// So many moves anywhere on the board, and a win, whatever they have brought. Its result is left to be read.
    public void WinLevel(int moves)
    {
        for (var i = 0; i < moves; i++) TapBoard();
        Level.ResultEvaluator.ForceClear = true;
        PlayToTheEnd();
        Until(() => World.Root.FindAll<UIResult>(false).Count > 0);
    }

    /// From the result back into the fair, or straight on into the next level.
    public void LeaveResult(bool goesHome = false)
    {
        Tap(FindWayOn(goesHome));
        LookAround();
    }

    /// "Next" begins another level, unless it is the only way home. Any other comes after a pause.
    protected string FindWayOn(bool goesHome)
    {
        Tap(new Vector2(20, 20));
        if (goesHome) Wait(2.5f);
        return goesHome && Find("home") is not null ? "home" : "next";
    }

    /// Counts as won, but nobody has played it. The fair hears of it when the player comes in.
    public void SkipLevel()
    {
        var level = Player.Level;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = LevelCategory.MAIN, releaseLevelGroupID = Player.LevelGroupID, releaseLevel = level,
            fileLevelGroupID = Player.GetFileLevelGroupID(), fileLevel = Player.GetFileLevel(), success = true, applyContents = true,
            canEnterNewLeague = Player.Contests.CanEnterNewForestLeague(),
        });
        Until(() => Player.Level > level && !ProtocolManager.I.IsRunning);
    }

    public void ComeIn()
    {
        PageManager.I.Replace(PageID.NewLobby, false);
        Wait(0.1f);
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
        while (IsWaiting())
        {
            Until(() => Level.State != InGameState.Play || !Level.Logic.IsPlayingOrWaiting() && !UIManager.IsDimmerEnabled());
            if (Level.State != InGameState.Play) return;
            var cells = Level.Board.CellsInView.FindAll(cell => Level.Logic.IsValidInputTouch(cell.Coord));
            if (cells.Count == 0) Wait(0.1f);
            else Tap(Level.CameraManager.Camera_Board.ToScreen(cells[World.Random.Range(0, cells.Count)].BaseElement!.Node.WorldPosition));
            // A tap on what still falls is made once it lies.
            for (var time = 0f; time < SecondsForTap && Level.State == InGameState.Play && IsWaiting(); time += Frame) Step();
        }

        bool IsWaiting() => Level.GoalManager.ElapsedMoveCount == moves;
    }

    // ---- fingers

    /// Game time runs as fast as it can; tables, levels and the cloud take their own.
    public void Until(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            if (i == MostFrames) throw Stuck();
            Step();
            if (i > PatientFrames) Thread.Sleep(3);
            else if (Page is PageID.None or PageID.Intro or PageID.Empty || ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(1);
        }
    }

    protected virtual InvalidOperationException Stuck()
    {
        var popups = PageManager.I?.GetCurrPageData()?.Popups.Select(static popup => popup.PopupID) ?? [];
        var (level, holds) = (World.Find<InGameManager>()?.State, TopDimmer.I?.GetDimmerListFormattedString());
        return new($"The game does not go on: {Page} with {string.Join("+", popups)}, level {level}, {holds}");
    }

    /// Touches the uppermost node of this name, once nothing keeps the player from it.
    public void Tap(string name)
    {
        Node? node;
        do
        {
            Until(() => !UIManager.IsDimmerEnabled() && Find(name) is { } found
                && found.FindUp<UIButton>() is not ({ IsBlocked: true } or { IsPositiveResponse: true, Interactable: false }));
            Wait(0.4f);
            node = Find(name);
        }
        while (node is null);
        Tap(node);
    }

    public override void Press(Key key)
    {
        Until(static () => !UIManager.IsDimmerEnabled());
        base.Press(key);
    }
}

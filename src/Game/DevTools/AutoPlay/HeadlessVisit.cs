using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Plays the whole game without a window: begins at the title, and then touches buttons as a player does.</summary>
public class HeadlessVisit : Touchscreen
{
    const int MostFrames = 20_000, MostAnswers = 100;

    /// <summary>Frames after which `Until` also sleeps in each frame:
    /// the game probably waits for something outside, such as the cloud on a busy machine.</summary>
    const int PatientFrames = 10_000;

    /// <summary>Seconds without a popup after which the fair shows nothing more by itself.</summary>
    const float Quiet = 2.5f;

    const float SecondsForTap = 0.5f;

    public static PlayerView Player => Global.Player!;
    public static PageID Page => PageManager.I?.GetCurrPageData()?.PageID ?? PageID.None;
    public static PopupID Popup => TopPopup?.PopupID ?? PopupID.None;
    protected static PopupData? TopPopup => PageManager.I?.GetCurrPageData()?.GetCurrPopupData();

    public InGameManager Level => World.Get<InGameManager>();
    bool IsInLevel => Page == PageID.InGame && Level.State == InGameState.Play;

    /// <summary>True to play with lessons. Most visits leave them out.</summary>
    public bool HasLessons { get; init; }

    /// <summary>Raised for every popup that opens after the title, also within a level.</summary>
    public event Action<PopupID>? Opened;
    PopupManager? _popups;

    /// <summary>`store` keeps the player for the next visit. `arguments` replace those of the command line.</summary>
    public HeadlessVisit(KeyValueStore store, TimeProvider clock, ulong seed = 1, StartArguments? arguments = null) : base(new(seed))
    {
        World.Set(store);
        World.Set(clock);
        if (arguments is not null) World.Set(arguments);
        GameApp.Start(World);
    }

    /// <summary>Ends the game as if the window had been closed.</summary>
    public override void Dispose()
    {
        World.Enter();
        Global.I?.Quit();
        base.Dispose();
    }

    // ---- the title

    /// <summary>Answers the questions of the title. New players then come into the first level,
    /// others to the fair or into their next level.</summary>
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
            // If nothing can be saved, "yes" means to try again, and the same question would come for ever.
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
        // A new season restarts the game within the same visit. Listen to the popups of the restarted game.
        if (_popups is not null && PopupManager.I is { } popups && popups != _popups) Listen();
    }

    void Accept()
    {
        Global.ChangeNotes(notes => notes.isOnTutorial = HasLessons);
        Tap("more");
        Tap("accept");
    }

    // ---- the fair

    /// <summary>Contents that `GoTo` always leaves open, because they show nothing at the fair by themselves.</summary>
    static readonly ContentsOpenType[] _quiet =
    [
        ContentsOpenType.PrePlayBooster, ContentsOpenType.InGameBooster_Dart, ContentsOpenType.InGameBooster_PartyBlower,
        ContentsOpenType.InGameBooster_Bowling, ContentsOpenType.InGameBooster_Fortune, ContentsOpenType.WinningStreak,
        ContentsOpenType.WinningStreakThreshold, ContentsOpenType.AdsButtons, ContentsOpenType.LobbyAdReward, ContentsOpenType.Merge,
        ContentsOpenType.Energy, ContentsOpenType.EpisodePuzzle,
    ];

    /// <summary>Moves the player to another level and returns to the fair.
    /// `contents`: contents that stay open at the fair; if empty, all of them stay open.</summary>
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
        var rows = DataManager.I.GetDatas<ContentsOpenData>();
        DataManager.I.SetTable(DataManager.Key.ContentsOpenData, [.. rows.Select(row => _quiet.Union(contents).Contains(row.contentsOpenType)
            ? row : new() { ID = row.ID, contentsOpenType = row.contentsOpenType, openLevel = Never })]);
    }

    /// <summary>Takes all rewards at the fair and closes all popups, until no more popup opens or the popup `awaited` is open.</summary>
    public void LookAround(PopupID awaited = PopupID.None)
    {
        var answers = 0;
        for (var quiet = 0f; quiet < Quiet;)
        {
            Until(() => IsInLevel || Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            // The next level begins by itself if the player has nothing to choose at the fair.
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

    /// <summary>True while the greeting is shown and the daily bonus will follow.</summary>
    bool IsPresentComing => World.Root.Find<UIDailyGreeting>() is { IsOn: true } && Player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    protected virtual void Answer(PopupData popup)
    {
        if (popup.PopupID == PopupID.BingoMission && FindOpenBingoCell() is { } cell)
        {
            Tap(cell);
            Wait(0.3f);
            return;
        }
        // Tips that open by themselves also close by themselves.
        if (popup.Popup is ATip { ComesByItself: true })
        {
            Until(() => TopPopup != popup);
            return;
        }
        var screen = popup.Popup!.Node;
        // Don't tap the button that starts another game.
        if (popup.PopupID == PopupID.OtherGames) Press(Key.Escape);
        else if ((Find(screen, "claim") ?? Find(screen, "take") ?? Find(screen, "yes")) is { } answer) Tap(answer);
        else Press(Key.Escape);
        for (var time = 0f; TopPopup == popup && time < 3; time += 0.1f) Wait(0.1f);
        // Some popups close only by their button, and a video only after a while: try again and again.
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

    /// <summary>Leaves the arena, because its play button begins a round of the arena instead of the next level.</summary>
    void LeaveArena()
    {
        if (!World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena)) return;
        Press(Key.Escape);
        LookAround();
    }

    // ---- levels

    /// <summary>Starts the next level from the fair.</summary>
    public void StartLevel()
    {
        LookAround();
        if (IsInLevel) return;
        LeaveArena();
        Tap("play");
        Until(() => TopPopup is not null || IsInLevel);
        if (IsInLevel) return;
        // On a new day, the daily bonus comes first.
        if (Popup == PopupID.DailyBonus)
        {
            Answer(TopPopup!);
            Until(static () => Popup == PopupID.PrePlay);
        }
        Tap("play");
        Until(() => IsInLevel);
    }

    /// <summary>Makes this number of moves anywhere on the board, and then wins the level whatever its goals are. The result stays open.</summary>
    public void WinLevel(int moves)
    {
        for (var i = 0; i < moves; i++) TapBoard();
        Level.ResultEvaluator.ForceClear = true;
        PlayToTheEnd();
        Until(() => World.Root.FindAll<UIResult>(false).Count > 0);
    }

    /// <summary>Leaves the result by the button "home" if `goesHome` and there is one, or else by "next".</summary>
    public void LeaveResult(bool goesHome = false)
    {
        Tap(FindWayOn(goesHome));
        LookAround();
    }

    /// <summary>Returns the name of the button that leaves the result.
    /// "home" appears after a pause or not at all; without it, "next" leads to the fair.</summary>
    protected string FindWayOn(bool goesHome)
    {
        Tap(new Vector2(20, 20));
        if (goesHome) Wait(2.5f);
        return goesHome && Find("home") is not null ? "home" : "next";
    }

    /// <summary>Counts the next level as won, without playing it. The fair shows the win when the player comes in.</summary>
    public void SkipLevel()
    {
        var level = Player.Level;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = LevelCategory.Main, releaseLevelGroupID = Player.LevelGroupID, releaseLevel = level,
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

    /// <summary>Taps the board until the level is over.</summary>
    public void PlayToTheEnd()
    {
        while (Level.State == InGameState.Play) TapBoard();
    }

    /// <summary>Makes one move, if the level still goes on.</summary>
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
            // A tap on a falling element counts only when the element has landed: wait for that.
            for (var time = 0f; time < SecondsForTap && Level.State == InGameState.Play && IsWaiting(); time += Frame) Step();
        }

        bool IsWaiting() => Level.GoalManager.ElapsedMoveCount == moves;
    }

    // ---- fingers

    /// <summary>Runs frames until the condition is true. Sleeps a little in frames that wait for tables, levels or the cloud, because these need real
    /// time. `awaited`: the condition's code, for the error if it never becomes true.</summary>
    public void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "")
    {
        for (var i = 0; !condition(); i++)
        {
            if (i == MostFrames) throw Stuck(awaited);
            Step();
            if (i > PatientFrames) Thread.Sleep(3);
            else if (Page is PageID.None or PageID.Intro or PageID.Empty || ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(1);
        }
    }

    protected virtual InvalidOperationException Stuck(string awaited = "something to do")
    {
        var popups = PageManager.I?.GetCurrPageData()?.Popups.Select(static popup => popup.PopupID) ?? [];
        var (level, holds) = (World.Find<InGameManager>()?.State, TopDimmer.I?.GetDimmerListFormattedString());
        return new($"The game does not go on. It awaits {awaited}: {Page} with {string.Join("+", popups)}, level {level}, {holds}");
    }

    /// <summary>Taps the uppermost node with this name, once the player can touch it.</summary>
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

namespace Fernwick;

/// What happens by itself when the player comes in, one thing after another.
public sealed partial class UINewLobby
{
    Arrival _arrival = new();
    Routine? _steps;

    /// The step that runs has opened something.
    bool _hasOpened;

    /// Whose turn it is, if it lets the level go first.
    ALobbyStep? _patient;

    /// What shows itself for the first time, once it does. It may lead straight into a level.
    ContentsOpenType _opening;

    /// From the moment when the player comes in, as long as somebody may still speak.
    bool _isArriving;

    /// Whether something waits for the player to come out of the arena, or back from another panel.
    bool _hasMore;

    /// Of the player's calendar, when the fair last looked what is new.
    int _day;

    /// The game has slept since then, or lay in the dock.
    bool _wasPaused;

    /// In which the player came, or which the host has called since.
    int _year;

    static bool HasPresent => Global.Player is { } player && player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    static bool HasLost => Global.Player?.GetUserPlayData(Global.Notes!.lastPlayedLevelCategoryID) is { loseStreakCount: > 0 };

    bool IsInArena => _mainPanel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena;

    /// Nothing speaks over the map, the inbox or the merge board.
    bool IsInSight => GetFocusedPanelID() == PanelID.LobbyMain && !_mainPanel.IsMergeMode();

    public bool IsRunningProcessUpdateInfo => _steps is { IsRunning: true };

    // ---- who comes in, and when

    protected override void OnUIPushAfterFade()
    {
        _arrival = new() { IsNewcomer = !Global.TemporaryInfoManager.isBack };
        Global.TemporaryInfoManager.isBack = false;
        if (_arrival.IsNewcomer) ProcessUpdateInfo(false);
        else ComeFromLevel();
    }

    protected override void OnUIRecoverAfterFade() => ComeFromLevel();

    void ComeFromLevel()
    {
        _arrival.EndLevel(HasLost);
        if (GrandCarnivalStep.LeadsBack)
        {
            var last = Global.TemporaryInfoManager;
            PopupManager.I.Push(PopupID.GrandCarnival, last.goesOn ? new UIGrandCarnival.WayOn(last.wantsCard) : null);
            last.goesOn = last.wantsCard = false;
        }
        ProcessUpdateInfo(true);
    }

    /// Days may have passed while the game was away.
    protected override void OnUIApplicationPause(bool isPaused) => _wasPaused |= !isPaused;

    /// Whoever leaves the fair open finds there what the next day brings, another computer, a pause, or a link. Who takes the day's present hears
    /// its news.
    IEnumerator<Wait> ProcessDays()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (IsRunningProcessUpdateInfo || PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()
                || BehaviorTreeManager.I is { IsShowing: true }) continue;
            if (IsNewYear && World.Root.Find<UIDailyGreeting>() is { } greeting)
            {
                _year = GameTimeManager.Now.Year;
                yield return Wait.For(greeting.ProcessNewYear());
            }
            else if (!HasNews) continue;
            else if (IsInSight && !(HasLink && IsInArena)) ProcessUpdateInfo(false);
            // Whoever follows a link leaves what is in the way.
            else if (HasLink) GoHome();
        }
    }

    bool HasNews => _wasPaused || _day != Calendar.Today || _arrival.IsBeforePresent && !HasPresent || CloudLink.I is { HasNews: true } || HasLink;

    /// The year has begun while the player was here or in a level, and nobody has said so yet.
    bool IsNewYear => _year != GameTimeManager.Now.Year && DailyHello.IsNewYearMidnight(GameTimeManager.Now) && IsInSight && !IsInArena && !HasLink;

    bool HasLink => World.Find<DeepLinkManager>() is { HasDeepLink: true };

    /// Also when the record has changed while the player was in the fair. One that has not ended yet is enough.
    public void ProcessUpdateInfo(bool isReturn)
    {
        if (!IsRunningProcessUpdateInfo) _steps = StartRoutine(Process(isReturn));
    }

    internal void ProcessWhatWaited()
    {
        if (!_hasMore || !IsInSight || IsInArena || IsRunningProcessUpdateInfo) return;
        _hasMore = false;
        ProcessUpdateInfo(_arrival.IsReturn);
    }

    // ---- one thing after another

    /// The one window of this arrival is for them, and prizes lie in a box before it.
    bool _hasUrgentNews;

    IEnumerator<Wait> Process(bool isReturn)
    {
        // Whoever is reading something, or has touched a sign that is about to open, comes first: under a second hold they could not close it.
        while (PopupManager.I.GetStackCount() > 0 || TopDimmer.I.Contains(ALobbyStep.DIMMER_ID)) yield return Wait.NextFrame;
        _arrival.IsReturn = isReturn;
        if (!IsInSight)
        {
            _hasMore = true;
            yield break;
        }
        if (!_isArriving) _touched = null;
        _isArriving = true;
        using var dimmer = TopDimmer.I.Hold(ALobbyStep.DIMMER_ID);
        // The record that the game began with is of the first day.
        if (_day != 0 && _day != Calendar.Today)
        {
            _arrival.BeginDay();
            yield return Wait.For(ProcessNewDay());
        }
        (_day, _wasPaused) = (Calendar.Today, false);
        CloudLink.I?.HasNews = false;
        TakeWayOn();
        // Before anything speaks that leads to a level: that counts already.
        yield return Wait.For(Global.SeasonManager.Begin());
        var steps = Node.FindAll<ALobbyStep>().OrderBy(TurnOf).ThenByDescending(static step => step.TakesTurns ? step.Waits : 0).ToArray();
        var isUnderWay = Array.Exists(steps, static step => step.IsUnderWay);
        _hasUrgentNews = steps.Any(step => TurnOf(step) == Turn.Opening || TurnOf(step) == Turn.LongWaited && !_arrival.GoesOn);
        _arrival.ExpectsPrizes = Array.Exists(steps, static step => step is { HasPrize: true, GoesOnAnywhere: true, Node.IsActive: true });
        // Also those that the player doesn't stay for. What stays on its sign for who is off to the next level has lost no turn.
        foreach (var step in steps)
            step.Waits = !step.IsOpen ? 0 : _arrival.GoesOn && !step.HasOpening && !step.HasPrize ? step.Waits : step.Waits + 1;
        foreach (var step in steps)
        {
            // One that hangs on a sign comes only with it.
            if (!step.Node.IsActive) continue;
            if (IsInSight && (step.InArena || !IsInArena)) yield return Wait.For(Process(step, isUnderWay));
            else _hasMore = true;
        }
        // Whom a link has led to the map counts there what nobody has told yet.
        if (!IsInSight) _arrival.ForgetGains();
        (_isArriving, _arrival.IsForOffers) = (false, false);
        LobbyState.I.HasSaidEnough = _arrival.HasSaidEnough;
        UpdateInfo();
        yield return ProtocolManager.I.Ask<Protocol_SetLastLobbyUpdateTime.ResponseParam>(ProtocolID.SetLastLobbyUpdateTime,
            new Protocol_SetLastLobbyUpdateTime.RequestParam(), TellOfLives);
        Log.Info("Start", "The fair is open.");
        GoOn();
    }

    /// The counter shows fewer of them now: why, and where the others are.
    static void TellOfLives(Protocol_SetLastLobbyUpdateTime.ResponseParam response)
    {
        var (inInbox, asTime, letters) = (response.livesInInbox, response.livesAsTime, response.record!.FareInLetters);
        var (movedID, timeID) = letters == LevelFare.Life ? ("inbox.lives_moved", "inbox.lives_as_time")
            : ("inbox.lives_as_tickets", "inbox.lives_as_ticket_time");
        if (inInbox + asTime == 0) return;
        List<string> lines = [StringDataManager.I.GetString("inbox.room_over", LevelFare.Life.GetMax(response.record))];
        if (inInbox > 0) lines.Add(StringDataManager.I.GetString(movedID, inInbox));
        if (asTime > 0) lines.Add(StringDataManager.I.GetString(timeID, asTime, asTime * letters.MinutesForSurplus));
        ToastManager.I.Show(string.Join('\n', lines));
    }

    static IEnumerator<Wait> ProcessNewDay()
    {
        var isKnown = false;
        PlayerCalls.CallProtocol_GetPlayerRecord(false, _ => isKnown = true);
        while (!isKnown) yield return Wait.NextFrame;
    }

    /// Arrivals after which news are urgent.
    const int WaitOfNews = 4;

    /// In this order: what was won comes before all news. Within one of them, those come first that have waited longest.
    enum Turn { AtOnce, Result, Prize, InPassing, BehindBox, Opening, MadeRoom, LongWaited, News, Last }

    static Turn TurnOf(ALobbyStep step) => step switch
    {
        { HasMadeRoom: true } => Turn.MadeRoom,
        { ComesLast: true } or { IsUnderWay: true } => Turn.Last,
        { TakesTurns: false } => Turn.AtOnce,
        PassingPrizeStep => Turn.InPassing,
        { HasResult: true } => Turn.Result,
        { HasPrize: true, FollowsBox: true } => Turn.BehindBox,
        { HasPrize: true } => Turn.Prize,
        { HasOpening: true } when !FairEvents.IsResting(Global.Player!.Record, step.Opens) => Turn.Opening,
        { Waits: > WaitOfNews } => Turn.LongWaited,
        _ => Turn.News,
    };

    IEnumerator<Wait> Process(ALobbyStep step, bool isUnderWay)
    {
        // Who always goes on at once gets their prizes some time all the same, and hears what has opened, one thing at a time.
        var isPatient = step.Waits <= step.Patience || _arrival.HasSpoken;
        var isHurried = isUnderWay && !step.IsUnderWay || MakesRoom(step) || isPatient && (IsOnTheWay || _goesToLevel && step.HasOpening);
        // How a contest ended is told before the next level, also to who is off to it, and what was won is counted. The next contest can wait.
        if (isHurried && (step is AContestStep { HasPrize: false } || step.ComesLast)) yield break;
        step.Begin(_arrival, isHurried);
        var isPrize = step.HasPrize;
        (_opening, _hasOpened) = (step.HasOpening ? step.Opens : ContentsOpenType.None, false);
        var hasSpoken = _arrival.HasSpoken;
        _patient = isPatient ? step : null;
        // An error of one content is not the business of the others.
        yield return step.StartRoutine(step.Process());
        _patient = null;
        while (PopupManager.I.GetStackCount() > 0 || UIFlyingIcon.IsAnyUnderWay || ShowIDManager.I.IsEnabled()) yield return Wait.NextFrame;
        if (_hasOpened) _arrival.Note(hasInvited: !isPrize && _arrival.HasSpoken && !hasSpoken);
        _opening = ContentsOpenType.None;
        UpdateInfo();
    }

    /// What can be handed over in passing: for urgent news, and as soon as a box is being filled, in which it lies with all else.
    bool MakesRoom(ALobbyStep step) =>
        (_hasUrgentNews || _arrival.InPassing.Count > 0) && step is { HasPrize: true, GoesOnAnywhere: true, HasFeast: false, HasOpening: false };

    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        // Nothing lies over the fair then.
        if (fromPopupID == PopupID.FairView) return;
        // A box before the next level is no stay at the fair.
        if (fromPopupID != PopupID.Reward || !_goesToLevel) PageManager.I.LiftCurtain();
        (_hasOpened, _arrival.HasOpened, _arrival.IsForOffers) = (true, true, false);
        // What has led to the card already needs no second one.
        _goesToLevel &= fromPopupID != PopupID.PrePlay;
        if (_touched.Exists() && LeadsTo(_touched, fromPopupID)) _touched = null;
        // What was said in passing doesn't lie over what the player opens.
        ToastManager.I.Clear();
        // What is handed over all the same only lies on the way.
        if (fromPopupID == PopupID.Reward) return;
        _arrival.HasSpoken = true;
        if (_opening != ContentsOpenType.None) Global.ChangeNotes(notes => notes.toldContents.Add(_opening));
        _opening = ContentsOpenType.None;
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _arrival.IsLeftAlone |= fromPopupID == PopupID.OutGameQuitConfirm;
        // As with its X. A box only lies on the way.
        _goesToLevel &= fromPopupID == PopupID.Reward || !World.Input.Keys.Any(static press => press.Key == Key.Escape);
        UpdateInfo();
    }

    /// Who has gone on to a level sees the rest on the way back.
    protected override void OnUICover(PageID fromPageID)
    {
        PageManager.I.LiftCurtain();
        _steps?.Stop();
        _arrival.ForgetGains();
        foreach (var step in Node.FindAll<ALobbyStep>()) step.StopRoutines();
    }
}

namespace Fernwick;

/// What happens by itself when the player comes in, one thing after another.
public sealed partial class UINewLobby
{
    /// So many contents open something by themselves before mere news have to wait.
    const int Enough = 2;

    Routine? _arrival;

    /// Whether the step that runs has opened something.
    bool _hasOpened;

    /// What shows itself for the first time, once it does. It may lead straight into a level.
    ContentsOpenType _opening;

    /// How many things have opened since then that leave the player a choice, unlike the box of a prize.
    int _spoken;

    /// Levels from one invitation to the next: to something new, or to what the player knows already.
    const int BetweenNews = 2, BetweenReminders = 4;

    /// Levels since something has invited the player.
    int _calm = BetweenReminders;

    /// After a lost level, and once the player has decided not to leave, nobody invites until the next level is over.
    bool _isLeftAlone;

    /// Whether something waits for the player to come out of the arena, or back from another panel.
    bool _hasMore;

    /// From the moment when the player comes in, as long as somebody may still speak.
    bool _isArriving;
    bool _isReturn;

    bool IsInArena => _mainPanel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena;

    /// Nothing speaks over the map, the inbox or the merge board.
    bool IsInSight => GetFocusedPanelID() == PanelID.LobbyMain && !_mainPanel.IsMergeMode();

    /// Touched while something was still coming in: it answers when all is there, unless something else has opened since.
    UIButton? _touched;

    /// To the next level, for who has asked for it behind the last one.
    Routine? _wayOn;

    /// Whoever wants to play is held up by no more talk: what can wait does so until the next arrival.
    bool IsOffToLevel => _touched.Exists() && _mainPanel.IsWayToLevel(_touched);

    /// The player has chosen the merge board before all was there.
    bool _goesToMerge;

    /// The player comes from the title, and has been nowhere else since, nor here when the day began: the present of the day waits for that.
    bool _isNewcomer;

    /// News wait for the present of the day.
    bool _isBeforePresent;

    static bool HasPresent => Global.Player is { } player && player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    /// Of the player's calendar, when the fair last looked what is new.
    int _day;

    static int Today => Calendar.LocalDayOf(GameTimeManager.UtcNow);

    public bool IsRunningProcessUpdateInfo => _arrival is { IsRunning: true };

    /// Also when the record has changed while the player was in the fair. One that has not ended yet is enough.
    public void ProcessUpdateInfo(bool isReturn)
    {
        if (!IsRunningProcessUpdateInfo) _arrival = StartRoutine(Process(isReturn));
    }

    internal void ProcessWhatWaited()
    {
        if (!_hasMore || !IsInSight || IsInArena || IsRunningProcessUpdateInfo) return;
        _hasMore = false;
        ProcessUpdateInfo(_isReturn);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!World.Input.WentDown || !IsHeldUp || PopupManager.I.GetStackCount() > 0) return;
        var touched = World.Pointer.Find(World.Input.PointerPosition, Node.FindUp<Canvas>())?.Node.FindUp<UIButton>();
        // Who hammers on the way out of a level has not chosen the next one.
        if (!(IsFading && touched is not null && _mainPanel.IsWayToLevel(touched))) _touched = touched;
    }

    /// From the first sight of the fair until all is there, the player's touches have to wait.
    bool IsHeldUp => UIManager.IsDimmerEnabled()
        && (IsRunningProcessUpdateInfo || _isArriving && IsInSight || _wayOn is { IsRunning: true });

    bool AnswerTouch()
    {
        var touched = _touched;
        _touched = null;
        if (!touched.Exists()) return false;
        touched.Press();
        return true;
    }

    /// Days may have passed while the game was away.
    protected override void OnUIApplicationPause(bool isPaused)
    {
        if (!isPaused && PopupManager.I.GetStackCount() == 0) ProcessUpdateInfo(false);
    }

    bool HasNews => _day != Today || _isBeforePresent && !HasPresent || CloudLink.I is { HasNews: true } || HasLink;

    bool HasLink => World.Find<DeepLinkManager>() is { HasDeepLink: true };

    /// Whoever leaves the fair open finds there what the next day brings, another computer, or a link. Who takes the day's present hears its news.
    IEnumerator<Wait> ProcessDays()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (!HasNews || IsRunningProcessUpdateInfo || PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()
                || BehaviorTreeManager.I is { IsShowing: true }) continue;
            if (IsInSight && !(HasLink && IsInArena)) ProcessUpdateInfo(false);
            // Whoever follows a link leaves what is in the way.
            else if (HasLink) GoHome();
        }
    }

    static bool HasLost => Global.Player?.GetUserPlayData(Global.Notes!.lastPlayedLevelCategoryID) is { loseStreakCount: > 0 };

    protected override void OnUIPushAfterFade()
    {
        (_isNewcomer, Global.TemporaryInfoManager.isBack) = (!Global.TemporaryInfoManager.isBack, false);
        (_calm, _isLeftAlone) = (BetweenReminders, !_isNewcomer && HasLost);
        ProcessUpdateInfo(!_isNewcomer);
    }

    protected override void OnUIRecoverAfterFade()
    {
        _calm++;
        _isLeftAlone = HasLost;
        ProcessUpdateInfo(true);
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _isLeftAlone |= fromPopupID == PopupID.OutGameQuitConfirm;
        UpdateInfo();
    }

    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        _hasOpened = true;
        // What is handed over all the same only lies on the way.
        if (fromPopupID == PopupID.Reward) return;
        _spoken++;
        if (_opening != ContentsOpenType.None) Global.ChangeNotes(notes => notes.toldContents.Add(_opening));
        _opening = ContentsOpenType.None;
        if (!IsOffToLevel) _touched = null;
    }

    static IEnumerator<Wait> ProcessNewDay()
    {
        var isKnown = false;
        PlayerCalls.CallProtocol_GetPlayerRecord(false, _ => isKnown = true);
        while (!isKnown) yield return Wait.NextFrame;
    }

    /// Who has gone on to a level sees the rest on the way back.
    protected override void OnUICover(PageID fromPageID)
    {
        _arrival?.Stop();
        foreach (var step in Node.FindAll<ALobbyStep>()) step.StopRoutines();
    }

    static int TurnOf(ALobbyStep step) =>
        step.HasMadeRoom ? 3 : step.ComesLast || step.IsUnderWay ? 6
        : !step.TakesTurns ? 0 : step.HasResult ? 1 : step.HasOpening ? 2 : step.HasPrize ? 4 : 5;

    IEnumerator<Wait> Process(bool isReturn)
    {
        // Whoever is reading something, or has touched a sign that is about to open, comes first: under a second hold they could not close it.
        while (PopupManager.I.GetStackCount() > 0 || TopDimmer.I.Contains(ALobbyStep.DIMMER_ID)) yield return Wait.NextFrame;
        _isReturn = isReturn;
        if (!IsInSight)
        {
            _hasMore = true;
            yield break;
        }
        if (!_isArriving) _touched = null;
        _isArriving = true;
        using var dimmer = TopDimmer.I.Hold(ALobbyStep.DIMMER_ID);
        // The record that the game began with is of the first day.
        if (_day != 0 && _day != Today)
        {
            (_calm, _isNewcomer) = (BetweenReminders, false);
            yield return Wait.For(ProcessNewDay());
        }
        _day = Today;
        CloudLink.I?.HasNews = false;
        var (opened, enough, isQuiet) = (0, _isLeftAlone ? 1 : Enough, true);
        _spoken = 0;
        (_goesToMerge, Global.TemporaryInfoManager.goesToMerge) = (Global.TemporaryInfoManager.goesToMerge, false);
        (var goesOn, Global.TemporaryInfoManager.goesOn) = (Global.TemporaryInfoManager.goesOn, false);
        // A new day gives before it asks: while its present waits for the first level, so does what only invites.
        var isPresentFirst = HasPresent;
        _isBeforePresent = !isReturn && _isNewcomer && isPresentFirst;
        var steps = Node.FindAll<ALobbyStep>().OrderBy(TurnOf).ThenByDescending(static step => step.TakesTurns ? step.Waits : 0).ToArray();
        var isUnderWay = Array.Exists(steps, static step => step.IsUnderWay);
        // Also those that the player doesn't stay for.
        foreach (var step in steps) step.Waits++;
        foreach (var step in steps)
        {
            // One that hangs on a sign comes only with it.
            if (!step.Node.IsActive) continue;
            if (!IsInSight || !step.InArena && IsInArena)
            {
                _hasMore = true;
                continue;
            }
            // Who always goes on at once hears some time all the same what waits, one thing at a time.
            var hasWaited = step.Waits > step.Patience && _spoken == 0;
            var isHurried = IsOffToLevel && !hasWaited || isUnderWay && !step.IsUnderWay;
            if (isHurried && (step is AContestStep || step.ComesLast) || isUnderWay && step.ComesLast) continue;
            (step.IsReturn, step.IsBeforePresent, step.IsPresentFirst) = (isReturn, _isBeforePresent, isPresentFirst);
            (step.HasCompany, step.IsCrowded, _hasOpened) = (opened > 0 || isHurried, opened >= enough || _isBeforePresent || isHurried, false);
            var mayInvite = !_isLeftAlone && !step.IsCrowded;
            step.MayInvite = mayInvite && (step.HasOpening ? _calm > 0 : _calm >= BetweenNews && (isQuiet || step.Waits > BetweenNews));
            step.MayRemind = mayInvite && _calm >= (step.HasMadeRoom ? BetweenNews : BetweenReminders) && _spoken == 0;
            if (step.MayInvite) step.Waits = 0;
            var hasPrize = step.HasPrize;
            _opening = step.HasOpening ? step.Opens : ContentsOpenType.None;
            var before = _spoken;
            // An error of one content is not the business of the others.
            yield return step.StartRoutine(step.Process());
            while (PopupManager.I.GetStackCount() > 0 || UIFlyingIcon.IsAnyUnderWay || ShowIDManager.I.IsEnabled()) yield return Wait.NextFrame;
            // Mere news don't follow an offer, nor the end of a race that has led into the next one.
            if (_spoken > before && !hasPrize) _calm = 0;
            // The day's present leaves room for one of the news.
            isQuiet &= _spoken == before || !step.TakesTurns;
            if (_hasOpened) opened += step.ComesLast ? Enough : Math.Max(1, _spoken - before);
            _opening = ContentsOpenType.None;
            UpdateInfo();
        }
        _isArriving = false;
        LobbyState.I.HasSaidEnough = _isBeforePresent || opened >= Enough;
        UpdateInfo();
        yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        Log.Info("Start", "The fair is open.");
        if (_goesToMerge) OpenMerge();
        else if (!AnswerTouch() && goesOn && _spoken == 0) _wayOn = StartRoutine(ProcessGoOn());
    }

    /// Frames in which it is looked up whether there is a lesson: that keeps the player's hands off the fair, too.
    const int LessonFrames = 20;

    /// Whoever wants the next level gets its card, unless the fair has something to say or to teach.
    IEnumerator<Wait> ProcessGoOn()
    {
        for (var i = 0; i < 3 || i < LessonFrames && UIManager.IsDimmerEnabled() || World.Input.IsPointerDown; i++) yield return Wait.NextFrame;
        if (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled() || TutorialManager.I is { IsRunning: true } || !IsInSight || IsInArena
            || Node.FindAll<UIBubble>(false).Count > 0 || Global.Player is not { } player || player.IsOverAllLevel()) yield break;
        if (!AnswerTouch()) PrePlay.ShowPrePlay();
    }
}

namespace Fernwick;

/// Asks all contents what they have to show to the player who has come in, and shows what `ArrivalRules` choose, until nothing is left.
public sealed partial class UINewLobby
{
    Visit _visit = new();
    Routine? _steps;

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
        _visit = new();
        var isBack = Global.TemporaryInfoManager.isBack;
        Global.TemporaryInfoManager.isBack = false;
        if (isBack) ComeFromLevel();
        else ProcessUpdateInfo();
    }

    protected override void OnUIRecoverAfterFade() => ComeFromLevel();

    void ComeFromLevel()
    {
        _visit = _visit.AfterLevel(HasLost);
        if (GrandCarnivalStep.LeadsBack)
        {
            var last = Global.TemporaryInfoManager;
            PopupManager.I.Push(PopupID.GrandCarnival, last.goesOn ? new UIGrandCarnival.WayOn(last.wantsCard) : null);
            last.goesOn = last.wantsCard = false;
        }
        ProcessUpdateInfo();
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
            else if (IsInSight && !(HasLink && IsInArena)) ProcessUpdateInfo();
            // Whoever follows a link leaves what is in the way.
            else if (HasLink) GoHome();
        }
    }

    bool HasNews => _wasPaused || _day != Calendar.Today || _visit.Coming == Coming.NewDay && !HasPresent || CloudLink.I is { HasNews: true }
        || HasLink;

    /// The year has begun while the player was here or in a level, and nobody has said so yet.
    bool IsNewYear => _year != GameTimeManager.Now.Year && DailyHello.IsNewYearMidnight(GameTimeManager.Now) && IsInSight && !IsInArena && !HasLink;

    bool HasLink => World.Find<DeepLinkManager>() is { HasDeepLink: true };

    /// Also when the record has changed while the player was in the fair. One that has not ended yet is enough.
    public void ProcessUpdateInfo(bool afterLevel = false)
    {
        if (IsRunningProcessUpdateInfo) return;
        if (afterLevel) _visit = _visit.AfterLevel(HasLost);
        _steps = StartRoutine(Process());
    }

    internal void ProcessWhatWaited()
    {
        if (!_hasMore || !IsInSight || IsInArena || IsRunningProcessUpdateInfo) return;
        _hasMore = false;
        ProcessUpdateInfo();
    }

    // ---- one thing after another

    IEnumerator<Wait> Process()
    {
        // Whoever is reading something, or has touched a sign that is about to open, comes first: under a second hold they could not close it.
        while (PopupManager.I.GetStackCount() > 0 || TopDimmer.I.Contains(ALobbyStep.DimmerID)) yield return Wait.NextFrame;
        if (!IsInSight)
        {
            _hasMore = true;
            yield break;
        }
        if (!_isArriving) _touched = null;
        _isArriving = true;
        using var dimmer = TopDimmer.I.Hold(ALobbyStep.DimmerID);
        // The record that the game began with is of the first day.
        if (_day != 0 && _day != Calendar.Today)
        {
            _visit = new() { Coming = Coming.Start };
            yield return Wait.For(ProcessNewDay());
        }
        (_day, _wasPaused) = (Calendar.Today, false);
        CloudLink.I?.HasNews = false;
        TakeWayOn();
        // Before anything speaks that leads to a level: that counts already.
        yield return Wait.For(Global.SeasonManager.Begin());
        yield return Wait.For(ProcessAnnouncements());
        _isArriving = false;
        LobbyState.I.HasSaidEnough = _visit.Coming == Coming.NewDay || _visit.Opened == Opened.Window;
        UpdateInfo();
        yield return ProtocolManager.I.Ask<Protocol_SetLastLobbyUpdateTime.ResponseParam>(ProtocolID.SetLastLobbyUpdateTime,
            new Protocol_SetLastLobbyUpdateTime.RequestParam(), TellOfLives);
        Log.Info("Start", "The fair is open.");
        GoOn();
    }

    IEnumerator<Wait> ProcessAnnouncements()
    {
        var steps = Node.FindAll<ALobbyStep>();
        foreach (var step in steps)
        {
            var isNewVisit = step.Visit != _visit;
            step.Visit = _visit;
            // An error of one content is not the business of the others.
            if (MaySpeak(step)) yield return step.StartRoutine(step.Prepare());
            if (step.Ask().Length == 0) step.ArrivalsWaited = -1;
            else if (isNewVisit) step.ArrivalsWaited++;
        }
        UpdateInfo();
        // What the player leaves lying comes at another arrival.
        var shown = new HashSet<(ALobbyStep?, AnnouncementKind)>();
        while (IsInSight)
        {
            var waiting = steps.SelectMany(static step => step.Ask()).Where(one => !shown.Contains((one.Speaker, one.Kind))
                && (one.Kind == AnnouncementKind.Parcel || MaySpeak(one.Speaker!))).ToArray();
            if (ArrivalRules.ChooseNext(waiting, _visit) is not { } next) break;
            // All parcels come together.
            if (next.Kind == AnnouncementKind.Parcel) shown.UnionWith(steps.Select(step => ((ALobbyStep?)step, next.Kind)));
            else shown.Add((next.Speaker, next.Kind));
            yield return Wait.For(next.Kind == AnnouncementKind.Parcel ? Parcels.HandOver(_visit) : Process(next));
            while (PopupManager.I.GetStackCount() > 0 || UIFlyingIcon.IsAnyUnderWay || ShowIDManager.I.IsEnabled()) yield return Wait.NextFrame;
            UpdateInfo();
        }
        _hasMore |= !IsInSight || IsInArena;
    }

    /// Between two rounds of the arena, or two levels of the carnival, the player only meets what belongs there, and parcels.
    bool MaySpeak(ALobbyStep step) => step.Node.IsActive && (step.InArena || !IsInArena && !_goesToWagon);

    IEnumerator<Wait> Process(Announcement next)
    {
        if (next.Icon is { } icon)
        {
            PageManager.I.LiftCurtain();
            icon.SetInfo(Global.Player!);
            if (icon.Node.IsActive) yield return icon.Sign.Arrive();
            // The player may have set off to a level meanwhile.
            if (!ArrivalRules.IsWelcome(next, _visit)) yield break;
        }
        if (next.Introduces != ContentsOpenType.None && !Global.Notes!.toldContents.Contains(next.Introduces))
            Global.ChangeNotes(notes => notes.toldContents.Add(next.Introduces));
        next.Speaker!.ArrivalsWaited = -1;
        yield return next.Speaker.StartRoutine(next.Show());
        _visit.Note(next.Kind);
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

    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        // Nothing lies over the fair then.
        if (fromPopupID == PopupID.FairView) return;
        // A box before the next level is no stay at the fair.
        if (fromPopupID != PopupID.Reward || !_goesToLevel) PageManager.I.LiftCurtain();
        if (_visit.Opened == Opened.Nothing) _visit.Opened = Opened.Box;
        // What has led to the card already needs no second one.
        _goesToLevel &= fromPopupID != PopupID.PrePlay;
        if (_touched.Exists() && LeadsTo(_touched, fromPopupID)) _touched = null;
        // What was said in passing doesn't lie over what the player opens.
        ToastManager.I.Clear();
        if (fromPopupID != PopupID.Reward) _visit.Opened = Opened.Window;
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _visit.IsLeftAlone |= fromPopupID == PopupID.OutGameQuitConfirm;
        // As with its X. A box only lies on the way.
        _goesToLevel &= fromPopupID == PopupID.Reward || !World.Input.Keys.Any(static press => press.Key == Key.Escape);
        UpdateInfo();
    }

    /// Who has gone on to a level sees the rest on the way back.
    protected override void OnUICover(PageID fromPageID)
    {
        PageManager.I.LiftCurtain();
        _steps?.Stop();
        foreach (var step in Node.FindAll<ALobbyStep>()) step.StopRoutines();
    }
}

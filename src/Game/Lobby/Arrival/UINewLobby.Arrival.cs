namespace Fernwick;

/// <summary>Asks all contents what they have to show to a player who has come in, and shows what `ArrivalRules` choose,
/// until nothing is left.</summary>
public sealed partial class UINewLobby
{
    /// <summary>`Elsewhere`: at the map, the inbox or the merge board. Nothing opens by itself there.</summary>
    enum Place { Fair, Arena, Elsewhere }

    /// <summary>`Interrupted`: the player has left before everything was shown. The rest comes when they are back at the fair.</summary>
    enum Arrival { Running, Interrupted, Over }

    Arrival _arrival;
    Visit _visit = new();
    Routine? _steps;

    /// <summary>Day of the player's calendar on which the contents were last asked.</summary>
    int _day;

    /// <summary>Year in which the player came, or for which the host has greeted the player since.</summary>
    int _year;

    Place Where => GetFocusedPanelID() != PanelID.LobbyMain || _mainPanel.IsMergeMode() ? Place.Elsewhere
        : _mainPanel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena ? Place.Arena : Place.Fair;

    static bool HasPresent => Global.Player is { } player && player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    static bool HasLost => Global.Player?.GetUserPlayData(Global.Notes!.lastPlayedLevelCategoryID) is { loseStreakCount: > 0 };

    public bool IsRunningProcessUpdateInfo => _steps is { IsRunning: true };

    // ---- the moments at which the contents are asked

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
            PopupManager.I.Push(PopupID.GrandCarnival, Global.TemporaryInfoManager.wayOn);
            Global.TemporaryInfoManager.wayOn = WayOn.Stay;
        }
        ProcessUpdateInfo();
    }

    /// <summary>Lets the fair ask all contents again after a pause, because days may have passed.</summary>
    protected override void OnUIApplicationPause(bool isPaused)
    {
        if (!isPaused) CloudLink.I?.HasNews = true;
    }

    /// <summary>Asks the contents again when there is something new while the player stays in the fair: another day, a gift, a link.</summary>
    IEnumerator<Wait> ProcessDays()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (IsRunningProcessUpdateInfo || PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()
                || BehaviorTreeManager.I is { IsShowing: true }) continue;
            var hasLink = World.Find<DeepLinkManager>() is { HasDeepLink: true };
            if (IsNewYear && !hasLink && World.Root.Find<UIDailyGreeting>() is { } greeting)
            {
                _year = GameTimeManager.Now.Year;
                yield return Wait.For(greeting.ProcessNewYear());
            }
            // `DeepLinkStep` only follows a link from the fair.
            else if (hasLink && Where != Place.Fair) GoHome();
            else if (hasLink || HasNews && Where != Place.Elsewhere) ProcessUpdateInfo();
        }
    }

    bool HasNews => _day != Calendar.Today || _visit.Coming == Coming.NewDay && !HasPresent || CloudLink.I is { HasNews: true };

    /// <summary>True if the year has begun while the player was in the fair or in a level, and the host has not greeted it.</summary>
    bool IsNewYear => _year != GameTimeManager.Now.Year && DailyHello.IsNewYearMidnight(GameTimeManager.Now) && Where == Place.Fair;

    /// <summary>Asks the contents, unless they are being asked already.
    /// `afterLevel`: true if the player's record has changed as after a level.</summary>
    public void ProcessUpdateInfo(bool afterLevel = false)
    {
        if (IsRunningProcessUpdateInfo) return;
        if (afterLevel) _visit = _visit.AfterLevel(HasLost);
        _steps = StartRoutine(Process());
    }

    /// <summary>Called when the player may have come back to the fair.</summary>
    internal void ProcessWhatWaited()
    {
        if (_arrival == Arrival.Interrupted && Where == Place.Fair) ProcessUpdateInfo();
    }

    // ---- showing one thing after another

    IEnumerator<Wait> Process()
    {
        // Wait for popups that are open or about to open. A popup interrupts only one hold of the dimmer: below a second one, nobody could close the
        // popup.
        while (PopupManager.I.GetStackCount() > 0 || TopDimmer.I.Contains(ALobbyStep.DimmerID)) yield return Wait.NextFrame;
        if (Where == Place.Elsewhere)
        {
            _arrival = Arrival.Interrupted;
            yield break;
        }
        if (_arrival != Arrival.Running) _touched = null;
        _arrival = Arrival.Running;
        using var dimmer = TopDimmer.I.Hold(ALobbyStep.DimmerID);
        // Ask for the record of the new day: the present one is of the day before.
        if (_day != 0 && _day != Calendar.Today)
        {
            _visit = new() { Coming = Coming.Start };
            yield return Wait.For(ProcessNewDay());
        }
        _day = Calendar.Today;
        CloudLink.I?.HasNews = false;
        TakeWayOn();
        // Begin the season's event before anything leads to a level, because that level counts for it.
        yield return Wait.For(Global.SeasonManager.Begin());
        yield return Wait.For(ProcessAnnouncements());
        _arrival = Where == Place.Fair ? Arrival.Over : Arrival.Interrupted;
        LobbyState.I.HasSaidEnough = _visit.Coming == Coming.NewDay || _visit.Opened == Opened.Window;
        UpdateInfo();
        TellOfChangedLevel();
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
            // Start a routine for each step, so that an error ends only this step.
            if (MaySpeak(step)) yield return step.StartRoutine(step.Prepare());
            if (step.Ask().Length == 0) step.ArrivalsWaited = -1;
            else if (isNewVisit) step.ArrivalsWaited++;
        }
        UpdateInfo();
        // Announcements that were shown on this arrival: none is shown twice, even if the player has not taken its prize.
        var shown = new HashSet<(ALobbyStep?, AnnouncementKind)>();
        while (Where != Place.Elsewhere)
        {
            var waiting = steps.SelectMany(static step => step.Ask()).Where(one => !shown.Contains((one.Speaker, one.Kind))
                && (one.Kind == AnnouncementKind.Parcel || MaySpeak(one.Speaker!))).ToArray();
            if (ArrivalRules.ChooseNext(waiting, _visit) is not { } next) break;
            // All parcels are handed over together.
            if (next.Kind == AnnouncementKind.Parcel) shown.UnionWith(steps.Select(step => ((ALobbyStep?)step, next.Kind)));
            else shown.Add((next.Speaker, next.Kind));
            yield return Wait.For(next.Kind == AnnouncementKind.Parcel ? Parcels.HandOver(_visit) : Process(next));
            while (PopupManager.I.GetStackCount() > 0 || UIFlyingIcon.IsAnyUnderWay || ShowIDManager.I.IsEnabled()) yield return Wait.NextFrame;
            UpdateInfo();
        }
    }

    /// <summary>True if the step may open popups now. Between two rounds of the arena, or two levels of the carnival,
    /// only steps with `InArena` may.</summary>
    bool MaySpeak(ALobbyStep step) => step.Node.IsActive && (step.InArena || Where != Place.Arena && !IsBetweenWagonLevels);

    IEnumerator<Wait> Process(Announcement next)
    {
        if (next.Icon is { } icon)
        {
            PageManager.I.LiftCurtain();
            icon.SetInfo(Global.Player!);
            var touched = _touched;
            if (icon.Node.IsActive) yield return icon.Sign.Arrive();
            // The player may have touched something else meanwhile. The popup then waits for another arrival.
            if (_touched != touched) yield break;
        }
        if (next.Introduces != ContentsOpenType.None && !Global.Notes!.toldContents.Contains(next.Introduces))
            Global.ChangeNotes(notes => notes.toldContents.Add(next.Introduces));
        next.Speaker!.ArrivalsWaited = -1;
        yield return next.Speaker.StartRoutine(next.Show());
        _visit.Note(next.Kind);
    }

    /// <summary>Tells the player why the level that waited for them is gone.</summary>
    static void TellOfChangedLevel()
    {
        if (!Global.TemporaryInfoManager.hasLevelChanged) return;
        Global.TemporaryInfoManager.hasLevelChanged = false;
        ToastManager.I.Show(StringDataManager.I.GetString("lobby.level_changed"));
    }

    /// <summary>Tells the player what has become of lives above the maximum: letters in the inbox, or time in which losses cost nothing.</summary>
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
        // `FairView` only shows the fair itself, and so doesn't count as a popup here.
        if (fromPopupID == PopupID.FairView) return;
        // On the way to the next level, a box with rewards opens in front of the closed curtain.
        if (fromPopupID != PopupID.Reward || !IsOnWayToLevel) PageManager.I.LiftCurtain();
        if (_visit.Opened == Opened.Nothing) _visit.Opened = Opened.Box;
        // The player has reached the card of the next level, so the fair need not lead there any more.
        if (fromPopupID == PopupID.PrePlay) Stay();
        if (_touched.Exists() && LeadsTo(_touched, fromPopupID)) _touched = null;
        // Messages in passing must not cover the popup.
        ToastManager.I.Clear();
        if (fromPopupID != PopupID.Reward) _visit.Opened = Opened.Window;
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _visit.IsLeftAlone |= fromPopupID == PopupID.OutGameQuitConfirm;
        // Closing a popup by the back key means, like its X, that the player stays at the fair. Boxes with rewards are the exception.
        if (fromPopupID != PopupID.Reward && World.Input.Keys.Any(static press => press.Key == Key.Escape)) Stay();
        UpdateInfo();
    }

    /// <summary>Ends the arrival when the player goes to a level, or the game begins anew. After a level, the rest is shown.</summary>
    protected override void OnUICover(PageID fromPageID)
    {
        PageManager.I.LiftCurtain();
        _steps?.Stop();
        foreach (var step in Node.FindAll<ALobbyStep>()) step.StopRoutines();
    }
}

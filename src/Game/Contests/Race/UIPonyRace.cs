namespace Fernwick;

/// <summary>The race track. The ponies run from where the player last saw them to where they are now. After the race, the podium follows.</summary>
public sealed class UIPonyRace : APopup
{
    const string DimmerID = "PonyRace.Dimmer", StreakOver = "pony_race.streak_over";
    const float StartSeconds = 0.5f, NextSeconds = 0.2f, ReadSeconds = 1.5f, PodiumSeconds = 0.35f, PodiumAway = 1900;

    /// <summary>Speed factor of ponies that finish before others.</summary>
    const float Haste = 2;

    /// <summary>Distance by which the line about the streak moves down if there is no play button below it.</summary>
    const float StreakDrop = 76;

    readonly List<UIPonyRaceRail> _rails = [];
    Text _txtDescription = null!, _txtWinnerStreak = null!, _txtStreakHint = null!;
    UIStreakMedal _medal = null!;
    Node _track = null!, _streak = null!, _playButton = null!;
    UIPonyRaceResult _result = null!;
    List<PonyRacer> _racers = [];
    Vector2 _streakPlace;

    UIBtnCloseComponent _close = null!;

    /// <summary>True once a touch has asked to skip the run.</summary>
    bool _isHurried;

    public override PopupID PopupID => PopupID.PonyRace;

    static PlayerRecord.ContestData Contests => Global.Player!.Contests;

    /// <summary>Null while the track is shown. If the race ends meanwhile, the podium comes when the track is opened again.</summary>
    protected override Action? ClaimResult => _result.Node.Active ? _result.OnBtnClaim : null;

    protected override void OnUIInit() => _streakPlace = _streak.Rect!.AnchoredPosition;

    protected override void OnUISetInfo()
    {
        _racers = PonyRaceStandings.GetPonyRacers(Global.Player!);
        // Name a winner only after the ponies have run.
        _txtDescription.Value = Contests.IsEndedPonyRace() || _racers[0].HasArrived && SeenSteps(_racers[0]) != _racers[0].Steps
            ? "" : DescribeStanding();
        ShowStreak(Streak);
        _playButton.Active = !Contests.IsEndedPonyRace();
        _streak.Rect!.AnchoredPosition = _playButton.Active ? _streakPlace : _streakPlace - new Vector2(0, StreakDrop);
        (_result.Node.Active, _isHurried) = (false, false);
        _track.Rect!.AnchoredPosition = _track.Rect.AnchoredPosition with { Y = 0 };
        for (var i = 0; i < _rails.Count; i++) _rails[i].Node.Active = i < _racers.Count;
        foreach (var racer in _racers) _rails[racer.Lane].Set(racer, SeenSteps(racer));
        ShowPlaces();
    }

    /// <summary>Returns the text that says who leads or has won, and how many levels the player needs for a better place with a prize. If nobody
    /// ahead can be passed any more, it names the levels to the finish, for the player's present place.</summary>
    string DescribeStanding()
    {
        var (me, constants) = (_racers.Find(static racer => racer.IsMe)!, ConstDataManager.I.Data);
        if (_racers.TrueForAll(static racer => racer.Steps == 0))
            return StringDataManager.I.GetString("pony_race.popup_ongoing_desc") + PonyRaceStandings.DescribeWhatCounts(Global.Player!);
        var left = constants.ponyRaceObjectiveCount - me.Steps;
        if (me.Rank == ContestManager.WinnerRank)
            return $"{StringDataManager.I.GetString("contest.leads")}\n{StringDataManager.I.GetString("pony_race.to_finish", left)}";
        var way = _racers[Math.Min(me.Rank - 1, constants.ponyRaceTargetRanking) - 1] is { HasArrived: false, Steps: var ahead }
            ? StringDataManager.I.GetString("contest.next_place", ahead + 1 - me.Steps, 1 + _racers.Count(racer => racer.Steps > ahead))
            : StringDataManager.I.GetString("contest.next_place", left, me.Rank);
        return CanWin ? way : $"{StringDataManager.I.GetString("pony_race.won_by", _racers[0].NickName)}\n{way}";
    }

    /// <summary>False once the player has seen a rival finish first.</summary>
    bool CanWin => _racers[0] is { IsMe: true } or { HasArrived: false } || SeenSteps(_racers[0]) != _racers[0].Steps;

    static int Streak => Contests.ponyRaceData.winnersStreak;

    void ShowStreak(int victories)
    {
        _medal.SetInfo(victories);
        _txtWinnerStreak.Value = StringDataManager.I.GetString(victories > 0 ? "pony_race.streak" : "pony_race.streak_none", victories);
        _txtStreakHint.Key = victories == 0 ? "pony_race.streak_guide" : CanWin ? DataManager.I.GetPonyRaceStreakHint(victories) : StreakOver;
    }

    protected override void OnUpdate() => _isHurried |= TopDimmer.I.IsTouched;

    protected override void OnUIPush() => StartRoutine(ProcessRace());

    IEnumerator<Wait> ProcessRace()
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        var isFirstLook = _racers.TrueForAll(static racer => SeenSteps(racer) is null);
        World.Sounds.Play(isFirstLook ? "sfx_ponyRace_raceStart" : "sfx_common_click");
        yield return Wait.Seconds(isFirstLook ? StartSeconds : NextSeconds);
        yield return Wait.For(ProcessLineUp());
        if (isFirstLook && Streak > 0) yield return _medal.Appear();
        yield return Wait.For(ProcessRun());
        if (!Contests.IsEndedPonyRace())
        {
            if (_close.IsAwaited) OnBtnClose();
            else if (!Global.Notes!.ponyRaceIsShownTooltip) TellFirstPrize();
            StartRoutine(Global.ContestManager.PonyRace.Follow(() => StartRoutine(ProcessGain())));
            StartRoutine(ProcessSinceWin());
            yield break;
        }
        _txtDescription.Key = UIPonyRaceResult.TitleOf(_racers.Find(static racer => racer.IsMe)!.Rank);
        yield return Wait.For(ProcessStreak());
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(StartSeconds));
        _result.SetInfo(_racers);
        _result.Node.Active = true;
        var place = _result.Node.Rect!.AnchoredPosition;
        _result.Node.Rect.AnchoredPosition = place with { Y = place.Y - PodiumAway };
        _track.MoveAnchoredTo(_track.Rect!.AnchoredPosition with { Y = PodiumAway }, PodiumSeconds).Ease(Ease.InOutQuad);
        yield return _result.Node.MoveAnchoredTo(place, PodiumSeconds).Ease(Ease.InOutQuad);
        yield return Wait.For(_result.ProcessShow());
    }

    /// <summary>Waits, and then moves the rivals who have won a level since the player's last win.
    /// Until then the track shows the standings of that win.</summary>
    IEnumerator<Wait> ProcessSinceWin()
    {
        yield return Wait.Seconds(ReadSeconds);
        yield return Wait.For(ProcessGain());
    }

    /// <summary>Called when a rival wins a level while the player looks at the track.</summary>
    IEnumerator<Wait> ProcessGain()
    {
        while (_rails.Exists(static rail => rail.IsRunning)) yield return Wait.NextFrame;
        (_racers, _isHurried) = (PonyRaceStandings.GetPonyRacers(Global.Player!), false);
        yield return Wait.For(ProcessRun());
    }

    /// <summary>Lets the ponies run from where the player last saw them, and notes what is shown now.</summary>
    IEnumerator<Wait> ProcessRun()
    {
        ShowPlaces();
        RunAll();
        using (_rails.Exists(static rail => rail.IsRunning) ? new PonyRaceSound(World) : null)
        {
            yield return Wait.For(ProcessWhileRunning());
        }
        Global.ChangeNotes(notes =>
        {
            notes.ponyRaceLastShownRanking = _racers.Find(static racer => racer.IsMe)!.Rank;
            notes.ponyRaceRecordList = _racers.ConvertAll(static racer =>
                new PlayerNotes.RaceLastRecord { deviceID = racer.ID ?? "", lastLevel = racer.Steps });
        });
        foreach (var racer in _racers) if (racer.HasArrived) _rails[racer.Lane].TakePrize(racer.IsMe);
        if (Contests.IsEndedPonyRace()) yield break;
        _txtDescription.Value = DescribeStanding();
        ShowStreak(Streak);
    }

    /// <summary>Lets all ponies run. Those that finish arrive in the order of their places, however far each has to run.</summary>
    void RunAll()
    {
        var (least, last) = (0f, _racers.FindLast(racer => racer.HasArrived && _rails[racer.Lane].Steps < racer.Steps));
        foreach (var racer in _racers)
        {
            var rail = _rails[racer.Lane];
            if (!racer.HasArrived) rail.Run(racer.Steps);
            else if (rail.Run(racer.Steps, racer == last ? 1 : Haste, least) is > 0 and var seconds) least = seconds + NextSeconds;
        }
    }

    /// <summary>Brings new racers to the start one after another, the player first.</summary>
    IEnumerator<Wait> ProcessLineUp()
    {
        foreach (var racer in _racers.Where(static racer => SeenSteps(racer) is null).OrderBy(static racer => racer.Lane))
        {
            _rails[racer.Lane].Come();
            if (!_isHurried) yield return Wait.Seconds(NextSeconds);
        }
        yield return Wait.For(ProcessWhileRunning());
    }

    IEnumerator<Wait> ProcessWhileRunning()
    {
        while (_rails.Exists(static rail => rail.IsRunning))
        {
            if (_isHurried) foreach (var rail in _rails) rail.Hurry();
            yield return Wait.NextFrame;
        }
    }

    /// <summary>Shows the medal grow after a victory, or break.</summary>
    IEnumerator<Wait> ProcessStreak()
    {
        var me = _racers.Find(static racer => racer.IsMe)!;
        if (me.Rank == ContestManager.WinnerRank)
            yield return Wait.For(_medal.ProcessWin(_rails[me.Lane].Prize.WorldPosition, () => ShowStreak(Streak + 1)));
        else if (Streak > 0)
        {
            _txtStreakHint.Key = StreakOver;
            yield return Wait.For(_medal.ProcessBreak());
        }
    }

    /// <summary>Shows the first prize for a moment. Called once in each race.</summary>
    void TellFirstPrize()
    {
        Global.ChangeNotes(static notes => notes.ponyRaceIsShownTooltip = true);
        _rails[_racers[0].Lane].TellReward(isGlance: true);
    }

    /// <summary>Shows the new places at once, while the ponies still run.</summary>
    void ShowPlaces()
    {
        var hasBegun = _racers.Exists(static racer => racer.Steps > 0);
        foreach (var racer in _racers) _rails[racer.Lane].ShowPlace(racer.Rank, hasBegun);
    }

    /// <summary>Returns the levels with which the player last saw this racer; null for a new racer.</summary>
    static int? SeenSteps(PonyRacer racer) =>
        Global.Notes?.ponyRaceRecordList.Find(seen => seen.deviceID == racer.ID)?.lastLevel is { } seen ? Math.Min(seen, racer.Steps) : null;

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnBtnInfo() => PopupManager.I.Push(PopupID.PonyRacePlay, new UIPonyRacePlay.Param(IsOnlyInfo: true));
    void OnBtnWinnerStreak() => PopupManager.I.Push(PopupID.PonyRaceWinnerGuide);
}

namespace Fernwick;

/// <summary>The screen after a win. It shows what the level has brought, and then leads on: to the next level at first, later to the fair.</summary>
public sealed class UIResult : Component
{
    public sealed record Param(PlayerView? oldPlayer, PlayerView? newPlayer,
        Protocol_EndInGame.ResponseParam settled);

    Text _titleText = null!, _praiseText = null!, _nextText = null!;
    Image _host = null!;
    ClipPlayer _hostMoves = null!;
    UIResultGuests _guests = null!;

    /// <summary>Nodes for all kinds of gains. Those that this level doesn't bring are hidden.</summary>
    readonly List<UIResultGain> _gains = [];

    UIWinningStreakInfo _winningStreakInfo = null!;
    UILevelIcons _levelIcons = null!;
    UIContestNews _leagueNews = null!;

    /// <summary>The race, if one is running. It takes the place of the wreath.</summary>
    UIPonyRaceView _race = null!;
    Node _wreath = null!;

    /// <summary>News about what the win has unlocked or completed. They replace those of the league.</summary>
    UIOpeningNews _openingNews = null!;
    Node _gainsPanel = null!, _gainStart = null!, _next = null!;

    /// <summary>Place from which gains fly while the race is shown, so that they cover no pony.</summary>
    Node _gainBeside = null!;

    /// <summary>`_home`: button that leads to the fair. `_powerUps`:
    /// button that leads to the popup before the next level, to choose power-ups.</summary>
    Node _home = null!, _powerUps = null!;

    /// <summary>Bubble that explains the button with the power-ups. Shown only once.</summary>
    Node _powerUpsCall = null!;

    // Seconds between the steps.
    float _delayBeforeFireworks = 0.5f, _delayBetweenGains = 0.15f;

    /// <summary>Seconds until the button that leads on appears: enough to read the title, and not to catch the last tap on the board.</summary>
    float _delayBeforeNext = 0.9f;

    /// <summary>Most seconds for which the button that leads on waits for a pause in the taps, after a touch has shown everything at once.</summary>
    const float MostSecondsAfterHurry = 1.5f;

    /// <summary>Seconds without a touch after which taps can mean more than "go on".
    /// Until then, streak, news and prizes can't be opened, and there is no button to the fair.</summary>
    float _calmSeconds = 0.5f;
    Group _streakTouch = null!;

    Param _param = null!;
    UIResultCelebration Celebration => Node.Require<UIResultCelebration>();
    bool _isShown, _isCalm, _isLeaving, _hasWayHome;

    public void Show(Param param)
    {
        Node.Active = true;
        (_param, _isShown, _isCalm, _isLeaving, _streakTouch.BlocksPointer) = (param, false, false, false, false);
        _next.Active = _home.Active = _powerUps.Active = _powerUpsCall.Active = false;
        var level = World.Get<InGameManager>().StartInfo;
        // The very first levels follow each other before the player has seen the fair.
        _hasWayHome = level.levelCategoryID == LevelCategory.Main && LevelStarts.MakeDirectStartInfo() is null
            && param.newPlayer?.IsOverAllLevel() is false || CanGoOnDirectly(level);
        _titleText.Value = level.levelCategoryID == LevelCategory.GrandCarnival
            ? StringDataManager.I.GetString("result.title_carnival", level.categoryStage, level.categoryLevel)
            : StringDataManager.I.GetString(level.allStarArenaRound > 0 ? "result.title_round" : "result.title", level.ShownLevel);
        Praise(param, World.Get<InGameManager>());
        _race.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer);
        _guests.SetInfo(level.ShownLevel, level.applyContents && param is { oldPlayer: { } old, newPlayer: { } now }
            ? _levelIcons.FindHelped(old, now, level.levelCategoryID) : [],
            level.applyContents && level.allStarArenaRound == 0 && !_race.Node.Active ? param.newPlayer : null);
        _leagueNews.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer, isRound: level.allStarArenaRound > 0);
        _wreath.Active = !_race.Node.Active;
        _openingNews.SetInfo(level.levelCategoryID == LevelCategory.Main ? param.oldPlayer : null, param.newPlayer,
            level.applyContents && param is { oldPlayer: { } before, newPlayer: { } after }
                ? _levelIcons.FindDone(before, after, level.levelCategoryID) : null, _leagueNews.Node);
        var isLastLevel = param.newPlayer?.IsOverAllLevel() is true && param.oldPlayer?.IsOverAllLevel() is false;
        Celebration.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer, isLastLevel);
        _nextText.Key = isLastLevel ? "lose.to_fair" : "result.next";
        if (isLastLevel)
        {
            _titleText.Value = StringDataManager.I.GetString("result.title_last");
            _praiseText.Value = StringDataManager.I.GetString("result.all_won", level.ShownLevel);
            _host.Picture = Picture.Get("guide/host_dazzled");
            _hostMoves.Play("jump");
        }
        World.Get<InGameManager>().Course.PlayJingle(isLastLevel ? "sfx_levelClear_lastLevel_jingle" : "sfx_levelClear_enter_jingle");
        StartRoutine(ProcessNext(_delayBeforeNext));
        StartRoutine(ProcessGains(param, level));
        if (World.Get<InGameManager>().BonusTime.IsSkipped) OnBtnHurry();
    }

    void Praise(Param param, InGameManager level)
    {
        var (category, goals) = (level.StartInfo.levelCategoryID, level.GoalManager);
        // Carnival and arena have streaks of their own: only that of the main levels is mentioned.
        var streak = category == LevelCategory.Main ? param.newPlayer?.GetUserPlayData(category).winStreakCount ?? 0 : 0;
        // Mention a building only if the button to the fair is there.
        var building = _hasWayHome && category == LevelCategory.Main ? WinPraise.FindBuilding(param.newPlayer!, Global.Notes!) : null;
        // Praise a number of pieces only if it is the highest so far.
        var bang = goals.MostClearedInMove > Global.Notes!.praisedBang ? goals.MostClearedInMove : 0;
        var praise = WinPraise.Of(new(param.oldPlayer?.GetUserPlayData(category).loseStreakCount ?? 0, goals.RescueCount, goals.MoveCount,
            goals.ElapsedMoveCount, level.DisplayDifficulty, streak, level.Logic.Boosters.MadePurchase, bang,
            category == LevelCategory.Main && param.newPlayer is { } player ? LevelStarts.CountBeforeFair(player) : 0, building?.Name,
            level.Logic.Boosters.SavedBy),
            Global.Notes!.lastPraises);
        Global.ChangeNotes(notes =>
        {
            notes.lastPraises = [.. notes.lastPraises.TakeLast(WinPraise.WinsToRemember - 1), praise.ID];
            if (praise.ID == WinPraise.GreatBang) notes.praisedBang = bang;
            if (praise.ID == WinPraise.CanBuild) WinPraise.NoteBuilding(notes, building!.Value.SiteID);
        });
        _praiseText.Value = praise.Text;
        _host.Picture = Picture.Get($"guide/host_{praise.Pose}");
        _hostMoves.Play(praise.Move);
    }

    /// <summary>Shows the buttons that lead on. Runs as a routine of its own,
    /// so that an error in another part of the screen can't stop the buttons.</summary>
    IEnumerator<Wait> ProcessNext(float delay)
    {
        yield return Wait.Seconds(delay);
        _next.Active = true;
        if (!_hasWayHome) yield break;
        yield return Wait.For(new Calm(Node).WaitForPause(_calmSeconds, float.PositiveInfinity));
        if (_isLeaving) yield break;
        _home.Active = true;
        var next = World.Get<InGameManager>().StartInfo.levelCategoryID switch
        {
            LevelCategory.AllStarArena => LevelStarts.MakeNextRoundInfo(),
            LevelCategory.GrandCarnival => LevelStarts.MakeNextWagonLevelInfo(),
            _ => UIPrePlay.MakeStartWithoutCard(),
        };
        if (!Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster) || next is null) yield break;
        _powerUps.Active = true;
        // The explanation would cover the streak.
        if (Global.Notes!.hasSeenPowerUpsCall || _winningStreakInfo.Node.Active) yield break;
        _powerUpsCall.Active = true;
        Global.ChangeNotes(static notes => notes.hasSeenPowerUpsCall = true);
    }

    IEnumerator<Wait> ProcessNextAfterHurry()
    {
        if (!_next.Active) yield return Wait.For(new Calm(Node).WaitForPause(Calm.BeforeSpending, MostSecondsAfterHurry));
        yield return Wait.For(ProcessNext(0));
    }

    IEnumerator<Wait> ProcessGains(Param param, InGameStartInfo level)
    {
        foreach (var gain in _gains) gain.Node.Active = false;
        _gainsPanel.Active = false;
        _levelIcons.ShowBefore(level.applyContents ? param.oldPlayer : null, param.newPlayer, level.levelCategoryID);
        var hasStreak = level.useWinningStreak && WinStreaks.IsShown(param.oldPlayer);
        _winningStreakInfo.Node.Active = hasStreak;
        if (hasStreak) _winningStreakInfo.SetInfo(param.oldPlayer, level.levelCategoryID);

        yield return Wait.Seconds(_delayBeforeFireworks);
        yield return Wait.For(Celebration.Process());
        foreach (var (kind, count) in GainsOf(param))
        {
            _gainsPanel.Active = true;
            _gains.Find(gain => gain.Kind == kind)?.Show(count, RateOf(param, kind));
            yield return Wait.Seconds(_delayBetweenGains);
        }

        if (hasStreak) _winningStreakInfo.ShowInfo(level.levelCategoryID, param.oldPlayer, param.newPlayer);
        var start = _race.Node.Active ? _gainBeside : _gainStart;
        if (param.newPlayer is { } player) yield return Wait.For(_levelIcons.ProcessGains(player, MissionGainsOf(param), start));
        while (_winningStreakInfo.IsPlaying) yield return Wait.NextFrame;
        _isShown = true;
        yield return Wait.For(ProcessCalm());
    }

    IEnumerator<Wait> ProcessCalm()
    {
        yield return Wait.For(new Calm(Node).WaitForPause(_calmSeconds, float.PositiveInfinity));
        _isCalm = _streakTouch.BlocksPointer = true;
    }

    /// <summary>Called by taps outside of the buttons. A tap on an icon whose goal is reached works like the button "Next". Any other first tap shows
    /// everything at once. Later, a tap on news about the fair leads there, and a tap on an icon explains its prize.</summary>
    void OnBtnHurry()
    {
        if (!_isLeaving && _levelIcons.IsDoneAt(World.Input.PointerPosition))
        {
            OnBtnExit();
            return;
        }
        if (_isShown)
        {
            if (_isCalm && _openingNews.LeadsToFairAt(World.Input.PointerPosition)) OnBtnHome();
            else if (_isCalm && !_isLeaving && _param.newPlayer is { } winner) _levelIcons.TellPrizeAt(World.Input.PointerPosition, winner);
            return;
        }
        StopRoutines();
        _isShown = true;
        StartRoutine(ProcessNextAfterHurry());
        StartRoutine(ProcessCalm());
        if (!_isLeaving) Celebration.ShowAll();
        foreach (var (kind, count) in GainsOf(_param))
        {
            _gainsPanel.Active = true;
            if (_gains.Find(gain => gain.Kind == kind) is { Node.Active: false } gain) gain.Show(count, RateOf(_param, kind));
        }
        if (_param.newPlayer is { } player) _levelIcons.ShowResult(player, MissionGainsOf(_param));
        if (_winningStreakInfo.Node.Active)
            _winningStreakInfo.SetInfo(_param.newPlayer, World.Get<InGameManager>().StartInfo.levelCategoryID);
    }

    static IEnumerable<(UIResultGain.GainKind, int)> GainsOf(Param param)
    {
        if (param.settled.addedCoin > 0) yield return (UIResultGain.GainKind.Coin, param.settled.addedCoin);
        // Players who don't know energy yet will hear of it on the way to the fair.
        if (param.settled.addedEnergy > 0 && param.oldPlayer?.IsOpenContents(ContentsOpenType.Energy) is true)
            yield return (UIResultGain.GainKind.Energy, param.settled.addedEnergy);
        // Trophies don't count any more after the end of the arena.
        if (param.newPlayer?.AllStarArenaPlayData is { remainObtainedStar: > 0 } && param.settled.addedTrophy > 0)
            yield return (UIResultGain.GainKind.Trophy, param.settled.addedTrophy);
    }

    static LevelGains MissionGainsOf(Param param) => new(param.settled.missionOriginObtainedInfoList,
        param.settled.difficultyBonusRate * Math.Max(1, Global.TemporaryInfoManager.rewardRate));

    /// <summary>Returns the factor for a hard level. Trophies have none: they depend on the number of tries.</summary>
    static int RateOf(Param param, UIResultGain.GainKind kind) =>
        kind == UIResultGain.GainKind.Trophy ? 1 : param.settled.difficultyBonusRate;

    /// <summary>Returns true if another round of the arena, or another level of the carnival, can follow directly.</summary>
    static bool CanGoOnDirectly(InGameStartInfo level) => Global.Player is { } player && level.levelCategoryID switch
    {
        LevelCategory.AllStarArena => AllStarArenaStandings.HasNextRound(player),
        LevelCategory.GrandCarnival => GrandCarnivalRules.HasNextLevel(player),
        _ => false,
    };

    void OnBtnExit() => Leave(goesOn: true);
    void OnBtnHome() => Leave(goesOn: false);
    void OnBtnPowerUps() => Leave(goesOn: true, wantsCard: true);

    /// <summary>Leaves the level. `goesOn`: true to go on with the next level, which new players reach without seeing the fair.</summary>
    void Leave(bool goesOn, bool wantsCard = false)
    {
        if (_isLeaving) return;
        _isLeaving = true;
        var level = World.Get<InGameManager>();
        var isRoad = level.StartInfo.levelCategoryID == LevelCategory.Main;
        goesOn &= isRoad ? Global.Player?.IsOverAllLevel() is not true : CanGoOnDirectly(level.StartInfo);
        var next = goesOn && isRoad ? LevelStarts.MakeDirectStartInfo() : null;
        // Only set this if the player comes through the fair. Otherwise it would take effect after a loss in the next level, when the player wants to
        // stay at the fair.
        Global.TemporaryInfoManager.wayOn = !goesOn || next is not null ? WayOn.Stay : wantsCard ? WayOn.Card : WayOn.Level;
        Global.TemporaryInfoManager.touchOfNext = goesOn ? World.Input.PointerPosition : null;
        level.ExitInGame(next);
        OnBtnHurry();
    }

    public bool OnBtnEscape()
    {
        if (!Node.IsActive) return false;
        OnBtnExit();
        return true;
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>True once the player has seen what the button with power-ups beside "Next" is for.</summary>
    public bool hasSeenPowerUpsCall;
}

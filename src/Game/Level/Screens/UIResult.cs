namespace Fernwick;

/// A level is won. What it brought is shown, and then it goes on: to the next level at the beginning, to the fair later.
public sealed class UIResult : Component
{
    public sealed record Param(PlayerView? oldPlayer, PlayerView? newPlayer,
        Protocol_EndInGame.ResponseParam settled);

    Text _titleText = null!, _praiseText = null!;
    Image _host = null!;
    ClipPlayer _hostMoves = null!;
    UIResultGuests _guests = null!;

    /// Hidden parts of it bring nothing this time.
    readonly List<UIResultGain> _gains = [];

    UIWinningStreakInfo _winningStreakInfo = null!;
    UILevelIcons _levelIcons = null!;
    UILeagueNews _leagueNews = null!;

    /// While there is one, it runs where the wreath hangs else.
    UIRaceView _race = null!;
    Node _wreath = null!;

    /// What the win has opened, once, or brought to its end, in place of the league.
    UIOpeningNews _openingNews = null!;
    Node _gainsPanel = null!, _gainStart = null!, _next = null!;

    /// Where they lie over no pony.
    Node _gainBeside = null!;

    /// For who would otherwise find the next level begun, or its card before them: to the fair, and to that card, on which power-ups are chosen.
    Node _home = null!, _powerUps = null!;

    /// Says once what that is for.
    Node _powerUpsCall = null!;

    // Seconds between the steps.
    float _delayBeforeFireworks = 0.5f, _delayBetweenGains = 0.15f;

    /// The way on shows as soon as the title has been read, while the rest is still coming in.
    /// Not at once: the last tap on the board is not meant for it.
    float _delayBeforeNext = 0.9f;

    /// Nor is the second tap of a hand that has brought all at once. Who taps on and on wants to go on.
    const float MostSecondsAfterHurry = 1.5f;

    /// Until the hand has paused for so long, its taps mean "go on": neither the streak nor a full chest answers them, and there is no way home.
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
        _hasWayHome = level.levelCategoryID == LevelCategory.MAIN && LevelStarts.MakeDirectStartInfo() is null
            && param.newPlayer?.IsOverAllLevel() is false || IsBeforeOther(level);
        _titleText.Value = level.levelCategoryID == LevelCategory.GRANDCARNIVAL
            ? StringDataManager.I.GetString("result.title_carnival", level.categoryStage, level.categoryLevel)
            : StringDataManager.I.GetString(level.allStarArenaRound > 0 ? "result.title_round" : "result.title", level.ShownLevel);
        Praise(param, World.Get<InGameManager>());
        _race.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer);
        _guests.SetInfo(level.ShownLevel, level.applyContents && param is { oldPlayer: { } old, newPlayer: { } now }
            ? _levelIcons.FindHelped(old, now, level.levelCategoryID) : [],
            level.applyContents && level.allStarArenaRound == 0 && !_race.Node.Active ? param.newPlayer : null);
        _leagueNews.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer, isRound: level.allStarArenaRound > 0);
        _wreath.Active = !_race.Node.Active;
        _openingNews.SetInfo(level.levelCategoryID == LevelCategory.MAIN ? param.oldPlayer : null, param.newPlayer,
            level.applyContents && param is { oldPlayer: { } before, newPlayer: { } after }
                ? _levelIcons.FindDone(before, after, level.levelCategoryID) : null, _leagueNews.Node);
        var isLastLevel = param.newPlayer?.IsOverAllLevel() is true && param.oldPlayer?.IsOverAllLevel() is false;
        Celebration.SetInfo(level.applyContents ? param.oldPlayer : null, param.newPlayer, isLastLevel);
        if (isLastLevel)
        {
            _titleText.Value = StringDataManager.I.GetString("result.title_last");
            _praiseText.Value = StringDataManager.I.GetString("result.all_won", level.ShownLevel);
            _host.Picture = Picture.Get("guide/host_dazzled");
            _hostMoves.Play("jump");
        }
        World.Sounds.Play(isLastLevel ? "sfx_levelClear_lastLevel_jingle" : "sfx_levelClear_enter_jingle");
        StartRoutine(ProcessNext(_delayBeforeNext));
        StartRoutine(ProcessGains(param, level));
        if (World.Get<InGameManager>().BonusTime.IsSkipped) OnBtnHurry();
    }

    void Praise(Param param, InGameManager level)
    {
        var (category, goals) = (level.StartInfo.levelCategoryID, level.GoalManager);
        // Carnival and arena have rows of wins of their own: only that of the road is told.
        var streak = category == LevelCategory.MAIN ? param.newPlayer?.GetUserPlayData(category).winStreakCount ?? 0 : 0;
        // Only where the way home is beside it.
        var building = _hasWayHome && category == LevelCategory.MAIN ? WinPraise.FindBuilding(param.newPlayer!, Global.Notes!) : null;
        // The same number again would be no praise.
        var bang = goals.BiggestBang > Global.Notes!.praisedBang ? goals.BiggestBang : 0;
        var praise = WinPraise.Of(new(param.oldPlayer?.GetUserPlayData(category).loseStreakCount ?? 0, goals.RescueCount, goals.MoveCount,
            goals.ElapsedMoveCount, level.DisplayDifficulty, streak, level.Logic.Boosters.MadePurchase, bang,
            category == LevelCategory.MAIN && param.newPlayer is { } player ? LevelStarts.CountBeforeFair(player) : 0, building?.Name,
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

    /// Whatever can't be shown, there is a way on.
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
            LevelCategory.ALLSTARARENA => LevelStarts.MakeNextRoundInfo(),
            LevelCategory.GRANDCARNIVAL => LevelStarts.MakeNextWagonLevelInfo(),
            _ => UIPrePlay.MakeStartWithoutCard(),
        };
        if (!Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster) || next is null) yield break;
        _powerUps.Active = true;
        // It would lie over the streak.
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

    /// A tap shows all of it at once. One on something that is full leads to the fair, where it opens, and so does one on what is new there. A chest
    /// that is not full says what is in it.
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
        // Who has yet to hear what it is for does so on the way to the fair.
        if (param.settled.addedEnergy > 0 && param.oldPlayer?.IsOpenContents(ContentsOpenType.Energy) is true)
            yield return (UIResultGain.GainKind.Energy, param.settled.addedEnergy);
        // After the end of the arena they count no more.
        if (param.newPlayer?.AllStarArenaPlayData is { remainObtainedStar: > 0 } && param.settled.addedTrophy > 0)
            yield return (UIResultGain.GainKind.Trophy, param.settled.addedTrophy);
    }

    static LevelGains MissionGainsOf(Param param) => new(param.settled.missionOriginObtainedInfoList,
        param.settled.difficultyBonusRate * Math.Max(1, Global.TemporaryInfoManager.rewardRate));

    /// Trophies count the tries instead.
    static int RateOf(Param param, UIResultGain.GainKind kind) =>
        kind == UIResultGain.GainKind.Trophy ? 1 : param.settled.difficultyBonusRate;

    /// Rounds of the arena follow each other, too, and so do levels of the carnival.
    static bool IsBeforeOther(InGameStartInfo level) => Global.Player is { } player && level.levelCategoryID switch
    {
        LevelCategory.ALLSTARARENA => AllStarArenaStandings.HasNextRound(player),
        LevelCategory.GRANDCARNIVAL => GrandCarnivalRules.HasNextLevel(player),
        _ => false,
    };

    void OnBtnExit() => Leave(goesOn: true);
    void OnBtnHome() => Leave(goesOn: false);
    void OnBtnPowerUps() => Leave(goesOn: true, wantsCard: true);

    /// New players go on at once, as long as they may and nothing waits for them in the fair.
    void Leave(bool goesOn, bool wantsCard = false)
    {
        if (_isLeaving) return;
        _isLeaving = true;
        var level = World.Get<InGameManager>();
        var isRoad = level.StartInfo.levelCategoryID == LevelCategory.MAIN;
        goesOn &= isRoad || IsBeforeOther(level.StartInfo);
        var next = goesOn && isRoad ? LevelStarts.MakeDirectStartInfo() : null;
        // The fair hears only of who comes through it: after a loss in that next level they want to be there.
        (Global.TemporaryInfoManager.goesOn, Global.TemporaryInfoManager.wantsCard) = (goesOn && next is null, wantsCard);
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
    /// What the button with power-ups beside "Next" is for.
    public bool hasSeenPowerUpsCall;
}

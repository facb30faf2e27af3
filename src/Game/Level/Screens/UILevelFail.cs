namespace Fernwick;

/// <summary>The popup of a lost level: what was missing, what it cost, and another try.</summary>
public sealed class UILevelFail : APopup
{
    public sealed record Param(PlayerView? oldPlayer, PlayerView? newPlayer);

    const string DimmerOfStreak = "UILevelFail.Process";

    /// <summary>A level was lost narrowly if only few hits are missing: at most the share `CloseCall` of all hits that its goals need. This limit is
    /// never below `Few` hits, and never above `Many`.</summary>
    const float CloseCall = 0.1f, Few = 3, Many = 5;

    Text _titleText = null!, _keptText = null!;
    Text? _leaveText = null;

    UIThemeByDifficulty _themeByDifficulty = null!;
    UILevelDifficultyBonusInfo _levelDifficultyBonusInfo = null!;
    UIPrePlayBoosterList _prePlayBoosterList = null!;
    UIWinningStreakInfo _winningStreakInfo = null!;
    UIRemainingGoals _goals = null!;
    UIVideoChance? _videoChance = null;
    Node _lostLife = null!, _keptLife = null!, _bodyOfPanel = null!;
    UIPanel _panel = null!;
    Image _lostIcon = null!, _keptIcon = null!;

    /// <summary>`_lengthOfStreak`: how much shorter the panel is without a streak.
    /// `_lengthOfBoosters`: how much shorter it is without power-ups to choose.</summary>
    float _lengthOfStreak = 112, _lengthOfBoosters = 218;

    /// <summary>Length by which the panel is longer with the badge of a hard level.</summary>
    float _lengthOfBadge = 56;

    InGameManager _level = null!;

    PopupID _popupID = PopupID.LevelFail;

    public override PopupID PopupID => _popupID;
    public override bool CloseAtMarginClick => false;

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _level = World.Get<InGameManager>();
        var info = _level.StartInfo;
        _goals.SetInfo(_level.GoalManager);
        var missing = _level.GoalManager.CountHitsLeft();
        var close = Math.Clamp(CloseCall * _level.GoalManager.GoalInfos.Sum(static goal => goal.startCount), Few, Many);
        _titleText.Key = missing <= close ? "lose.title_close" : "lose.title";
        // After one of the first levels, the player has not seen the fair yet.
        if (Global.Player is { LastLobbyUpdateTicks: 0 }) _leaveText?.Key = "lose.to_fair";
        _lostLife.Active = UIInGameLostInfo.IsFareLost(info);
        _keptLife.Active = !_lostLife.Active;
        var (fare, unlimited, kept) = info.consumeCurrencyType == CurrencyType.Ticket
            ? ("ui/ticket", "rewards/unlimited_tickets", "lose.no_ticket") : ("ui/heart", "rewards/unlimited_hearts", "lose.no_life");
        (_lostIcon.Picture, _keptIcon.Picture, _keptText.Key) = (Picture.Get(fare), Picture.Get(info.IsUnlimited ? unlimited : fare), kept);
        var difficulty = _level.DisplayDifficulty;
        _themeByDifficulty.Set(difficulty);
        _levelDifficultyBonusInfo.SetInfo(info.levelCategoryID, info.fileLevelGroupID, info.fileLevelID);
        _prePlayBoosterList.SetInfo(keepSelected: false);
        _winningStreakInfo.Node.Active = info.useWinningStreak && WinStreaks.IsShown(param.oldPlayer);
        _prePlayBoosterList.Node.Active = param.newPlayer?.IsOpenContents(ContentsOpenType.PrePlayBooster) is true;
        var lengthOfStreak = _winningStreakInfo.Node.Active ? 0 : _lengthOfStreak;
        _prePlayBoosterList.Node.Rect!.AnchoredPosition += new Vector2(0, lengthOfStreak);
        var lengthOfBadge = difficulty > DisplayDifficultyType.Normal ? _lengthOfBadge : 0;
        _bodyOfPanel.Rect!.AnchoredPosition = new(0, -lengthOfBadge);
        _panel.Stretch(lengthOfBadge - lengthOfStreak - (_prePlayBoosterList.Node.Active ? 0 : _lengthOfBoosters));
        _videoChance?.SetInfo(info.levelCategoryID);
        _level.Course.PlayJingle("sfx_levelFailure_enter_jingle");
        StartRoutine(Process(info, param.oldPlayer, param.newPlayer));
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => _prePlayBoosterList.SetInfo(keepSelected: true);

    protected override void OnUIApplicationPause(bool pauseStatus)
    {
        if (!pauseStatus) _prePlayBoosterList.SetInfo(keepSelected: true);
    }

    /// <summary>Shows how the streak ends.</summary>
    IEnumerator<Wait> Process(InGameStartInfo info, PlayerView? oldPlayer, PlayerView? newPlayer)
    {
        if (!_winningStreakInfo.Node.Active) yield break;
        using var dimmer = TopDimmer.I?.Hold(DimmerOfStreak);
        _winningStreakInfo.SetInfo(oldPlayer, info.levelCategoryID);
        yield return Wait.Seconds(0.2f);
        _winningStreakInfo.ShowInfo(info.levelCategoryID, oldPlayer, newPlayer);
        while (_winningStreakInfo.IsPlaying) yield return Wait.NextFrame;
    }

    void OnBtnRetry()
    {
        var info = _level.StartInfo;
        if (LevelCalls.CheckEntry(info.consumeCurrencyType, _prePlayBoosterList.UtcTicks) is var error and not ProtocolErrorCode.Success)
            OnFailRestart(error);
        else _level.Restart(_prePlayBoosterList.GetSelectedPrePlayBoosterInfos(), OnFailRestart, _prePlayBoosterList.UtcTicks);
    }

    /// <summary>Called if the next try can't start. If the arena has ended, leaves the level, so that the arena's result opens.</summary>
    void OnFailRestart(ProtocolErrorCode errorCode)
    {
        if (errorCode == ProtocolErrorCode.OtherRun) OnBtnClose();
        else Shop.OpenForEntry(errorCode, OnBtnRetry);
    }

    public override void OnBtnClose() => _level.ExitInGame();

    protected override bool OnUIBtnEscape()
    {
        OnBtnClose();
        return true;
    }
}

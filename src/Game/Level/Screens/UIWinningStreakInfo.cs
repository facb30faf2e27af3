namespace Fernwick;

/// How many levels were won in a row, and what that brings.
public sealed class UIWinningStreakInfo : Component
{
    /// Seconds of one step of the gauge.
    float _stepDuration = 0.5f;

    Image _gauge = null!;
    Text _winStreakText = null!, _lockedText = null!, _rewardRateText = null!;
    Node _unlocked = null!, _locked = null!, _medal = null!, _rewardRateObject = null!;

    public bool IsPlaying { get; private set; }

    static WinStreakData? Top => DataManager.I.GetSortedWinStreakDataList().LastOrDefault();
    static int Most => Top?.streak ?? 0;

    public void SetInfo(PlayerView? player, int levelCategoryID)
    {
        IsPlaying = false;
        Node.Active = player is not null && DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true };
        if (!Node.Active) return;
        var isOpen = player!.IsOpenContents(ContentsOpenType.WinningStreak);
        (_unlocked.Active, _locked.Active) = (isOpen, !isOpen);
        _lockedText.Value = StringDataManager.I.GetString("common.unlocks_at_level_color",
            DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak));
        _rewardRateObject.Active = Top is { rewardRate: > 1 };
        _rewardRateText.Value = $"×{Top?.rewardRate}";
        Show(player.GetWinStreakCountForData(levelCategoryID));
    }

    void Show(int streak)
    {
        _winStreakText.Value = $"{streak} / {Most}";
        _gauge.FillAmount = Most == 0 ? 0 : (float)streak / Most;
    }

    /// From what it was to what it is.
    public void ShowInfo(int levelCategoryID, PlayerView? oldPlayer, PlayerView? newPlayer)
    {
        var (before, now) = (oldPlayer?.GetWinStreakCountForData(levelCategoryID) ?? 0, newPlayer?.GetWinStreakCountForData(levelCategoryID) ?? 0);
        if (before == now || newPlayer is null) SetInfo(newPlayer, levelCategoryID);
        else StartRoutine(Process(before, now));
    }

    IEnumerator<Wait> Process(int before, int now)
    {
        IsPlaying = true;
        Show(before);
        World.Sounds.Play(now < before ? "sfx_levelFailure_winningStreakOff"
            : now >= Most && Top is { rewardRate: > 1 } ? "sfx_reward_hotTime_get" : "sfx_winningStreak_up");
        yield return _medal.ScaleTo(1.25f, 0.15f);
        yield return Node.Count((float)before / Most, (float)now / Most, _stepDuration, amount => _gauge.FillAmount = amount);
        Show(now);
        yield return _medal.ScaleTo(1, 0.15f);
        IsPlaying = false;
    }

    void OnBtnGuide() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("winning_streak.tooltip.main.0.0.desc.1", Most, Top?.rewardRate ?? 1), Node,
            DirectionFlag.Top, "UIWinningStreakInfo.OnBtnBonusInfo");
}

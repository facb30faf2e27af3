namespace Fernwick;

/// <summary>Shows how many levels were won in a row, and what that brings.</summary>
public sealed class UIWinningStreakInfo : Component
{
    const string DimmerOfUnlock = "UIWinningStreakInfo.ProcessShowUnlock";

    /// <summary>`_stepDuration`: seconds in which the gauge rises. `_fallDuration`: seconds in which it falls.
    /// That is quick, because nobody likes to wait for a loss.</summary>
    float _stepDuration = 0.5f, _fallDuration = 0.2f;
    float _delayBeforeGuidePopupAfterCompleteShowUnlock = 0.6f;

    Image _gauge = null!;
    Text _winStreakText = null!, _lockedText = null!, _rewardRateText = null!;
    Node _unlocked = null!, _locked = null!, _lock = null!, _medal = null!, _rewardRateObject = null!;

    /// <summary>Power-ups with which the next level begins.</summary>
    readonly List<Image> _powerUps = [];

    int _levelCategoryID;

    public bool IsPlaying { get; private set; }

    static WinStreakData? Top => DataManager.I.GetSortedWinStreakDataList().LastOrDefault();
    static int Most => Top?.streak ?? 0;

    public void SetInfo(PlayerView? player, int levelCategoryID)
    {
        (IsPlaying, _levelCategoryID) = (false, levelCategoryID);
        Node.Active = player is not null && DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true };
        if (!Node.Active) return;
        SetLocked(!player!.IsOpenContents(ContentsOpenType.WinningStreak));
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
        var types = DataManager.I.GetWinStreakDataByStreakCount(streak)?.rewardPrePlayBoosterTypes ?? [];
        foreach (var (i, powerUp) in _powerUps.Index())
        {
            powerUp.Node.Active = i < types.Length;
            if (powerUp.Node.Active) powerUp.Picture = PrePlayBoosterPictures.Of(types[i]);
        }
    }

    /// <summary>Shows how the streak changes from the old state to the new one.</summary>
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
        var duration = now < before ? _fallDuration : _stepDuration;
        if (now >= before) yield return _medal.ScaleTo(1.25f, 0.15f);
        yield return Node.Count((float)before / Most, (float)now / Most, duration, amount => _gauge.FillAmount = amount);
        Show(now);
        if (now >= before) yield return _medal.ScaleTo(1, 0.15f);
        IsPlaying = false;
    }

    /// <summary>Shows the locked streak with its name only, before `ProcessShowUnlock` removes the lock.</summary>
    public void ShowOpening()
    {
        SetLocked(true);
        _lockedText.Value = StringDataManager.I.GetString("winning_streak.name");
    }

    void SetLocked(bool isLocked) => (_unlocked.Active, _locked.Active) = (!isLocked, isLocked);

    /// <summary>Removes the lock, and opens the explanation of the streak.</summary>
    public IEnumerator<Wait> ProcessShowUnlock(PlayerView player, int levelCategoryID)
    {
        using (TopDimmer.I?.Hold(DimmerOfUnlock))
        {
            World.Sounds.Play("sfx_reward_open");
            yield return _lock.ScaleTo(1.4f, 0.15f);
            yield return _lock.ScaleTo(0, 0.15f);
            SetInfo(player, levelCategoryID);
            World.Sounds.Play("sfx_winningStreak_up");
            yield return _medal.ScaleTo(1.4f, 0.15f);
            yield return _medal.ScaleTo(1, 0.2f);
            yield return Wait.Seconds(_delayBeforeGuidePopupAfterCompleteShowUnlock);
        }
        PopupManager.I.Push(PopupID.WinningStreakGuide);
    }

    void OnBtnBonusInfo() =>
        UIPrePlayBonusInfo.Show(
            new(StringDataManager.I.GetString("winning_streak.tooltip.main.0.0.desc.1", Most, Top?.rewardRate ?? 1), _levelCategoryID), Node,
            DirectionFlag.Top, "UIWinningStreakInfo.OnBtnBonusInfo");
}

namespace Fernwick;

/// <summary>Lists the extra rewards for victories in a row.</summary>
public sealed class UIPonyRaceWinnerGuide : APopup
{
    /// <summary>One row for each length of a streak, from 1. The last row is also for longer ones.</summary>
    readonly List<Text> _txtWinningStreaks = [];
    readonly List<UIRewardRow> _rewards = [];

    public override PopupID PopupID => PopupID.PonyRaceWinnerGuide;

    protected override void OnUISetInfo()
    {
        for (var streak = 1; streak <= _rewards.Count; streak++)
        {
            _txtWinningStreaks[streak - 1].Value = streak == _rewards.Count ? $"{streak}+" : $"{streak}";
            _rewards[streak - 1].SetInfo(DataManager.I.GetRewardData(DataManager.I.GetPonyRaceRewardDataByWinnersStreak(streak)?.rewardID ?? 0));
        }
    }
}

namespace Fernwick;

/// What victories in a row bring.
public sealed class UIPonyRaceWinnerGuide : APopup
{
    /// A row for each streak, from 1; the last one is for all longer ones too.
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

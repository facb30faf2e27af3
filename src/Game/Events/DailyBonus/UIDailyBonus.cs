namespace Fernwick;

/// The bonuses of the days to come, and that of today to take.
public sealed class UIDailyBonus : APopup
{
    readonly List<UIDailyBonusCard> _cards = [];

    public override PopupID PopupID => PopupID.DailyBonus;

    protected override void OnUISetInfo()
    {
        var (rows, today) = (DataManager.I.GetAllDailyBonusDataList(),
            DailyBonusRules.GetNextDailyBonusIndex(Global.Player!.LastObtainedDailyBonusID));
        // Longer calendars are turned over like a sheet.
        var first = today / _cards.Count * _cards.Count;
        for (var i = 0; i < _cards.Count; i++)
        {
            _cards[i].Node.Active = first + i < rows.Count;
            if (first + i < rows.Count) _cards[i].SetInfo(i + 1, DataManager.I.GetRewardData(rows[first + i].rewardID), (first + i).CompareTo(today));
        }
    }

    /// Nobody loses it: what is not taken now waits for the next visit of this day.
    void OnBtnClaim() => ProtocolManager.I.Ask<Protocol_ClaimDailyBonusReward.ResponseParam>(ProtocolID.ClaimDailyBonusReward,
        new Protocol_ClaimDailyBonusReward.RequestParam(), response =>
    {
        DailyBonusLogs.SendDailyBonusLog();
        Pop();
        if (response.rewardData is { } reward)
            UIReward.Show(StringDataManager.I.GetString("daily_bonus.title"), reward, RewardBoxType.DailyReward, isClaimed: true);
    }, _ => Pop());

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnClaim();
        return true;
    }
}

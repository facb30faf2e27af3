namespace Fernwick;

public static partial class NetworkLogic
{
    /// None for a day that has had its bonus.
    public static GameRewardData? CheckObtainDailyBonusReward(ServerUserData record, DateTime utcNow) =>
        record.CanObtainDailyBonus(utcNow) ? ObtainDailyBonusReward(record, utcNow) : null;

    /// After the last bonus comes the first again.
    public static GameRewardData? ObtainDailyBonusReward(ServerUserData record, DateTime utcNow)
    {
        var rows = DataManager.I.GetDatas<DailyBonusData>(DataManager.Key.DailyBonusData);
        if (rows.Length == 0) return null;
        var row = rows[GetNextDailyBonusIndex(record.lastObtainedDailyBonusID)];
        (record.lastObtainedDailyBonusID, record.lastObtainedDailyBonusTimeTicks, record.lastDailyBonusDay) =
            (row.ID, utcNow.Ticks, NetworkCommon.LocalDayOf(utcNow));
        var reward = DataManager.I.GetRewardData(row.rewardID);
        record.ApplyRewardData(reward, false);
        return reward;
    }

    /// The first one after an ID that no row has.
    public static int GetNextDailyBonusIndex(int lastID) =>
        DataManager.I.GetDatas<DailyBonusData>(DataManager.Key.DailyBonusData) is { Length: > 0 } rows
            ? (Array.FindIndex(rows, row => row.ID == lastID) + 1) % rows.Length : 0;
}

namespace Fernwick;

/// A bonus for each day, and presents for a new version.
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
        var row = rows[(Array.FindIndex(rows, row => row.ID == record.lastObtainedDailyBonusID) + 1) % rows.Length];
        (record.lastObtainedDailyBonusID, record.lastObtainedDailyBonusTimeTicks) = (row.ID, utcNow.Ticks);
        var reward = DataManager.I.GetRewardData(row.rewardID);
        record.ApplyRewardData(reward, false);
        return reward;
    }

    // ---- presents for a new version

    /// Of the versions since the last check, each gives the present of the highest level that the player has reached.
    public static void CheckGetCustomReward(ServerUserData record)
    {
        var current = Version.Parse(record.currentVersion!);
        Version.TryParse(record.customRewardData.lastClaimedCustomRewardVersion, out var last);
        var presents = new OrderedDictionary<Version, CustomRewardData>();
        foreach (var row in DataManager.I.GetDatas<CustomRewardData>(DataManager.Key.CustomRewardData))
        {
            var version = Version.Parse(row.version);
            if (version <= last || version > current || record.level < row.level) continue;
            if (!presents.TryGetValue(version, out var other) || other.level < row.level) presents[version] = row;
        }
        record.customRewardData.lastClaimedCustomRewardVersion = record.currentVersion!;
        record.customRewardData.unclaimedCustomRewardIDList.AddRange(presents.Values.Select(static row => row.ID));
    }
}

namespace Fernwick;

/// Gifts that come one after the other: a bonus for each day, and a parade of gifts and offers.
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

    // ---- the parade

    /// Takes a step. What is bought in the shop is paid out there.
    public static ProtocolErrorCode ObtainNeverEndingParade(ServerUserData record, int neverEndingParadeID, out GameRewardData? rewardData, out int nextNeverEndingParadeID)
    {
        (rewardData, nextNeverEndingParadeID) = (null, 0);
        if (neverEndingParadeID == 0) return ProtocolErrorCode.NeverEndingParadeFinished;
        var rows = ParadeRows;
        var index = Array.FindIndex(rows, row => row.ID == neverEndingParadeID);
        var type = index < 0 ? GoodsIDType.None : rows[index].goodsIDType;
        if (type == GoodsIDType.Shop) rewardData = DataManager.I.GetRewardData(DataManager.I.GetShopItemData(rows[index].goodsID)?.rewardID ?? 0);
        else if (type == GoodsIDType.Reward) record.ApplyRewardData(rewardData = DataManager.I.GetRewardData(rows[index].goodsID), false);
        else
        {
            Log.Error("Protocol", $"ObtainNeverEndingParade failed. GoodsIDType: {type}");
            return ProtocolErrorCode.Fail;
        }
        record.neverEndingParadeID = nextNeverEndingParadeID = rows.ElementAtOrDefault(index + 1)?.ID ?? 0;
        return ProtocolErrorCode.Success;
    }

    /// A new parade follows some time after the last one.
    public static bool CheckRefreshNeverEndingParade(ServerUserData record, DateTime utcNow)
    {
        var minutes = (long)Constants.neverEndingParadeDuration + Constants.neverEndingParadeCooltime;
        return utcNow.Ticks >= record.neverEndingParadeStartTimeTicks + minutes * TimeSpan.TicksPerMinute && RefreshNeverEndingParade(record, utcNow);
    }

    /// Its offers can be bought once more.
    public static bool RefreshNeverEndingParade(ServerUserData record, DateTime utcNow)
    {
        foreach (var row in ParadeRows)
            if (row.goodsIDType == GoodsIDType.Shop && record.purchasedShopItemDataList?.FindLastIndex(item => item.id == row.goodsID) is >= 0 and var index) record.purchasedShopItemDataList.RemoveAt(index);
        (record.neverEndingParadeID, record.neverEndingParadeStartTimeTicks) = (ParadeRows.FirstOrDefault()?.ID ?? 0, utcNow.Ticks);
        return true;
    }

    static NeverEndingParadeData[] ParadeRows => DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData);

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

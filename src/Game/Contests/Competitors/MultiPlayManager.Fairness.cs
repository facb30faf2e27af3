namespace Fernwick;

/// Who holds more than can be won or bought is reported. The server leaves them out of the rankings.
public sealed partial class MultiPlayManager
{
    const int MostCoinsForLevel = 500, MostBoostersForLevel = 3, MostHoursAhead = 200;

    bool _isReported;

    public void CheckAssetAbuser()
    {
        if (_isReported || !CanBeMet || !IsAssetImpossible(Global.ServerUserInfo!)) return;
        _isReported = true;
        FirebaseManager.I.Cloud.Write(Common.FIRESTORE_BLACK_LIST_USER_COLLECTION_ID, DeviceID, MakeLeagueDoc(Global.ServerUserInfo!).Write(), merge: true)
            .HandleTask("AddBlackListUserData.SetAsync", isDone => _isReported = isDone);
    }

    internal static bool IsAssetImpossible(ServerUserInfo player)
    {
        var (given, boosters) = (player.RewardedUserAssetInfo, MostBoostersForLevel * player.Level);
        var latest = GameTimeManager.UtcNow.AddHours(MostHoursAhead).Ticks;
        return given.coin > MostCoinsForLevel * player.Level || given.boosterDataList.Exists(booster => booster.count > boosters) || given.prePlayBoosterDataList.Exists(booster => booster.count > boosters)
            || player.TimeBasedItemInfoList.Exists(item => item.tick >= latest) || SumUpPurchases(player) is { } bought && player.PurchasedUserAssetInfo.IsAssetExceeded(bought);
    }

    /// Null when something was bought that is not known any more.
    static ServerUserData.UserAssetData? SumUpPurchases(ServerUserInfo player)
    {
        var sum = new GameRewardData();
        foreach (var purchase in player.PurchasedShopItemInfoList)
        {
            if (DataManager.I.GetShopItemData(purchase.id) is not { } item || DataManager.I.GetRewardData(item.rewardID) is not { } reward) return null;
            sum.Combine(reward);
        }
        var assets = new ServerUserData.UserAssetData { coin = sum.gold, life = sum.heart, ticket = sum.ticket, energy = sum.energy };
        for (var i = 0; i < sum.boosterIDs.Length; i++) assets.AddBoosterCount(sum.boosterIDs[i], sum.boosterCounts[i]);
        for (var i = 0; i < sum.prePlayBoosterTypes.Length; i++) assets.AddPrePlayBoosterCount(sum.prePlayBoosterTypes[i], sum.prePlayBoosterCounts[i]);
        return assets;
    }
}

namespace Fernwick;

/// <summary>Reports players who have more than can be won or bought. The server leaves them out of the rankings.</summary>
public sealed partial class ContestManager
{
    const int MostCoinsForLevel = 500, MostBoostersForLevel = 3, MostHoursAhead = 200;

    bool _isReported;

    public void CheckAssetAbuser()
    {
        if (_isReported || !CanBeMet || Global.Player is not { } player || !(IsTooRich(player) || HasMoreThanBought(player))) return;
        _isReported = true;
        CloudLink.I.Cloud.Write(CloudNames.BlackListUserCollectionID, DeviceID, MakeLeagueDoc(player).Write())
            .HandleTask("AddBlackListUserData.SetAsync", isDone => _isReported = isDone);
    }

    /// <summary>Gifts of the support can bring any amount.</summary>
    static bool IsTooRich(PlayerView player)
    {
        if (player.Record.receivedGiftList.Count > 0) return false;
        var (given, boosters, latest) = (player.RewardedUserAssetData, MostBoostersForLevel * player.Level,
            GameTimeManager.UtcNow.AddHours(MostHoursAhead));
        return given.coin > MostCoinsForLevel * player.Level
            || given.boosterDataList.Exists(booster => booster.count > boosters)
            || given.prePlayBoosterDataList.Exists(booster => booster.count > boosters)
            || player.TimeBasedDataList.Exists(item => item.ticks >= latest.Ticks);
    }

    /// <summary>Returns true if the player owns more bought things than all purchases have brought. Returns false if a purchase is no longer in the
    /// tables, because its content is then unknown.</summary>
    static bool HasMoreThanBought(PlayerView player)
    {
        var sum = new GameRewardData();
        foreach (var purchase in player.PurchasedShopItemDataList)
        {
            if (DataManager.I.GetRewardData(DataManager.I.GetShopItemData(purchase.id)?.rewardID ?? 0) is not { } reward) return false;
            sum.Combine(reward);
        }
        var bought = new PlayerRecord.UserAssetData { coin = sum.gold, life = sum.heart, ticket = sum.ticket, energy = sum.energy };
        for (var i = 0; i < sum.boosterIDs.Length; i++) bought.AddBoosterCount(sum.boosterIDs[i], sum.boosterCounts[i]);
        for (var i = 0; i < sum.prePlayBoosterTypes.Length; i++)
            bought.AddPrePlayBoosterCount(sum.prePlayBoosterTypes[i], sum.prePlayBoosterCounts[i]);
        return player.PurchasedUserAssetData.IsAssetExceeded(bought);
    }
}

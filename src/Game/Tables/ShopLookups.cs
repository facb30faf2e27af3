namespace Fernwick;

using Key = DataManager.Key;

public static class ShopLookups
{
    public static NonCashShopData? GetNonCashShopData(this DataManager dataManager, int id) =>
        dataManager.GetData<NonCashShopData>(id);

    public static ShopItemData? GetShopItemData(this DataManager dataManager, int id) => dataManager.GetData<ShopItemData>(id);

    public static List<ShopItemData> GetAllShopItemDataList(this DataManager dataManager) => dataManager.GetDataList<ShopItemData>(Key.ShopItemData);

    /// <summary>Returns the product that the player pays for to get this item.</summary>
    public static InAppPurchaseData? GetShopItemProductID(this DataManager dataManager, ShopItemData item) => dataManager.GetIAPData(item.iapID);

    public static ShopItemData? GetShopItemDataByProductID(this DataManager dataManager, string productID) =>
        dataManager.FindIAPData(productID) is { } product
            ? dataManager.FindData<ShopItemData>(Key.ShopItemData, row => row.iapID == product.ID) : null;

    public static InAppPurchaseData? GetIAPData(this DataManager dataManager, int id) =>
        dataManager.GetData<InAppPurchaseData>(id);

    public static List<InAppPurchaseData> GetAllIAPDataList(this DataManager dataManager) =>
        dataManager.GetDataList<InAppPurchaseData>(Key.InAppPurchaseData);

    public static InAppPurchaseData? FindIAPData(this DataManager dataManager, string productID) =>
        dataManager.FindData<InAppPurchaseData>(Key.InAppPurchaseData, row => row.productID == productID);

    /// <summary>Returns what the reward would cost in coins, piece by piece: coins, power-ups, boosters and parts of pictures.
    /// Things that are not sold alone count as 0.</summary>
    public static decimal GetWorthInCoins(this DataManager dataManager, GameRewardData reward)
    {
        decimal sum = reward.gold + reward.pictureParts * ConstDataManager.I.Data.galleryPartCoinPrice;
        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++)
        {
            var type = reward.prePlayBoosterTypes[i];
            sum += reward.prePlayBoosterCounts[i] * dataManager.GetPrice(pack => pack.prePlayBoosterTypes is [var sold] && sold == type);
        }
        for (var i = 0; i < reward.boosterIDs.Length; i++)
        {
            var id = reward.boosterIDs[i];
            sum += reward.boosterCounts[i] * dataManager.GetPrice(pack => pack.boosterIDs is [var sold] && sold == id);
        }
        return sum;
    }

    /// <summary>Returns what this much energy costs in coins, at the first purchase of a day.</summary>
    public static decimal GetWorthOfEnergy(this DataManager dataManager, int energy)
    {
        var constants = ConstDataManager.I.Data;
        return energy == 0 ? 0
            : (decimal)energy * constants.mergeEnergyShopPurchaseCoinCosts[0] / dataManager.GetRewardData(constants.mergeEnergyShopRewardID)!.energy;
    }

    /// <summary>Returns the price of one piece in the cheapest pack.</summary>
    static decimal GetPrice(this DataManager dataManager, Func<GameRewardData, bool> isSold) =>
        dataManager.GetDatas<NonCashShopData>().Where(pack => pack is { priceCurrencyType: CurrencyType.Coin, displayCount: > 0 }
                && dataManager.GetRewardData(pack.rewardID) is { } reward && isSold(reward))
            .Select(static pack => (decimal)pack.price / pack.displayCount).DefaultIfEmpty().Min();
}

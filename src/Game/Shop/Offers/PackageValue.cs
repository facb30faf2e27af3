namespace Fernwick;

using Key = DataManager.Key;

/// What a package is worth in coins, however they are spent best. What isn't sold by itself counts for nothing.
public static class PackageValue
{
    /// Smaller differences are not worth a word.
    const int Step = 5;

    /// How much more a package holds than the same money brings piece by piece: in percent, rather too little than too much.
    public static int GetMorePercent(ShopItemData item)
    {
        if (DataManager.I.GetRewardData(item.rewardID) is not { } reward
            || DataManager.I.GetIAPData(item.iapID) is not { Price: > 0 } product) return 0;
        var coins = GetCoinsFor(product.Price);
        return coins <= 0 ? 0 : Math.Max(0, (int)((InCoins(reward) / coins - 1) * 100) / Step * Step);
    }

    /// From the best pack of coins that costs no more.
    static decimal GetCoinsFor(decimal price) => DataManager.I.GetAllShopItemDataList()
        .Where(static pack => pack.isGroupItem)
        .Select(static pack => (Product: DataManager.I.GetIAPData(pack.iapID), Reward: DataManager.I.GetRewardData(pack.rewardID)))
        .Where(pack => pack.Product?.Price > 0 && pack.Product.Price <= price)
        .Select(pack => (pack.Reward?.gold ?? 0) / pack.Product!.Price * price).DefaultIfEmpty().Max();

    static decimal InCoins(GameRewardData reward)
    {
        decimal sum = reward.gold;
        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++)
        {
            var type = reward.prePlayBoosterTypes[i];
            sum += reward.prePlayBoosterCounts[i] * GetPrice(pack => pack.prePlayBoosterTypes is [var sold] && sold == type);
        }
        for (var i = 0; i < reward.boosterIDs.Length; i++)
        {
            var id = reward.boosterIDs[i];
            sum += reward.boosterCounts[i] * GetPrice(pack => pack.boosterIDs is [var sold] && sold == id);
        }
        return sum;
    }

    /// Of one, from the pack in which it is cheapest.
    static decimal GetPrice(Func<GameRewardData, bool> isSold) => DataManager.I.GetDatas<NonCashShopData>(Key.NonCashShopData)
        .Where(pack => pack is { priceCurrencyType: CurrencyType.Coin, displayCount: > 0 }
            && DataManager.I.GetRewardData(pack.rewardID) is { } reward && isSold(reward))
        .Select(static pack => (decimal)pack.price / pack.displayCount).DefaultIfEmpty().Min();
}

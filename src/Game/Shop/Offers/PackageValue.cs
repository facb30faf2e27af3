namespace Fernwick;

/// What a package holds more than the coins that the same money buys, however they are spent best.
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
        return coins <= 0 ? 0 : Math.Max(0, (int)((DataManager.I.GetWorthInCoins(reward) / coins - 1) * 100) / Step * Step);
    }

    /// From the best pack of coins that costs no more.
    static decimal GetCoinsFor(decimal price) => DataManager.I.GetAllShopItemDataList()
        .Where(static pack => pack.isGroupItem)
        .Select(static pack => (Product: DataManager.I.GetIAPData(pack.iapID), Reward: DataManager.I.GetRewardData(pack.rewardID)))
        .Where(pack => pack.Product?.Price > 0 && pack.Product.Price <= price)
        .Select(pack => (pack.Reward?.gold ?? 0) / pack.Product!.Price * price).DefaultIfEmpty().Max();
}

namespace Fernwick;

/// <summary>Compares packages with the coins that the same money buys.</summary>
public static class PackageValue
{
    /// <summary>Percentages are rounded down to a multiple of this.</summary>
    const int Step = 5;

    /// <summary>Returns how much more a package is worth than the coins for the same money, in percent, rounded down.</summary>
    public static int GetMorePercent(ShopItemData item)
    {
        if (DataManager.I.GetRewardData(item.rewardID) is not { } reward
            || DataManager.I.GetIAPData(item.iapID) is not { Price: > 0 } product) return 0;
        var coins = GetCoinsFor(product.Price);
        return coins <= 0 ? 0 : Math.Max(0, (int)((DataManager.I.GetWorthInCoins(reward) / coins - 1) * 100) / Step * Step);
    }

    /// <summary>Returns the coins for this price, at the best rate of all packs that cost no more.</summary>
    static decimal GetCoinsFor(decimal price) => DataManager.I.GetAllShopItemDataList()
        .Where(static pack => pack.isGroupItem)
        .Select(static pack => (Product: DataManager.I.GetIAPData(pack.iapID), Reward: DataManager.I.GetRewardData(pack.rewardID)))
        .Where(pack => pack.Product?.Price > 0 && pack.Product.Price <= price)
        .Select(pack => (pack.Reward?.gold ?? 0) / pack.Product!.Price * price).DefaultIfEmpty().Max();
}

namespace Fernwick;

using Key = DataManager.Key;

/// Something that coins buy at any time: how many the player has, what the smallest pack holds and costs, and what offers it.
public sealed record ShelfGood(string Picture, int Owned, int Count, int Price, Action Open)
{
    /// Only what the player can use by now: energy for as long as there is something to build, boosters, and power-ups to take along. Each keeps its
    /// place, so that hands find it.
    public static List<ShelfGood> FindAll(PlayerView player)
    {
        List<ShelfGood> goods = [];
        if (player.IsOpenContents(ContentsOpenType.Merge) && player.Record.HasIslandToBuild)
            goods.Add(new("ui/energy", Refillable.Energy.CountNow(player), AEnergyOffer.Count, AEnergyOffer.Price,
                static () => PopupManager.I.Push(PopupID.EnergyMore)));
        goods.AddRange(DataManager.I.GetDatas<BoosterMoreData>(Key.BoosterMoreData)
            .Where(more => player.IsOpenContents(BoosterIDs.BoosterIDToContentsOpenType(more.boosterID)))
            .Select(more => Of(more, player.GetBoosterCount(more.boosterID))));
        if (player.IsOpenContents(ContentsOpenType.PrePlayBooster))
            goods.AddRange(DataManager.I.GetDatas<PrePlayBoosterMoreData>(Key.PrePlayBoosterMoreData)
                .Select(more => Of(more, player.GetPrePlayBoosterCount(more.prePlayBoosterType))));
        return goods;
    }

    /// Whoever buys here wants more of it, however many there are.
    static ShelfGood Of(ABoosterMoreData more, int owned)
    {
        var pack = DataManager.I.GetNonCashShopData(more.nonCashShopID1)!;
        return new(pack.picture, owned, pack.displayCount, pack.price, () => UIMiniNonCashShop.Show(more, static () => false));
    }

    /// Whoever can pay for any pack lacks no coins.
    public static bool HasPlentyOfCoins(PlayerView player) =>
        !player.NotEnoughCurrency(CurrencyType.Coin, DataManager.I.GetDatas<NonCashShopData>(Key.NonCashShopData).Max(static pack => pack.price));

    /// For a part of a picture.
    public static bool HasCoinsForGallery(PlayerView player) => player.GetCoin() >= ConstDataManager.I.Data.galleryPartCoinPrice;
}

namespace Fernwick;

/// <summary>A thing that the player can buy for coins at any time.
/// `Owned`: how many the player has; `Count`, `Price`: of the smallest pack; `Open`: shows the packs.</summary>
public sealed record ShelfGood(string Picture, int Owned, int Count, int Price, Action Open)
{
    /// <summary>Returns what the player can use by now: energy while an island has something to build, boosters, and power-ups to take along. The
    /// order never changes, so that players find things where they were.</summary>
    public static List<ShelfGood> FindAll(PlayerView player)
    {
        List<ShelfGood> goods = [];
        if (player.IsOpenContents(ContentsOpenType.Merge) && player.Record.HasIslandToBuild)
            goods.Add(new("ui/energy", Refillable.Energy.CountNow(player), AEnergyOffer.Count, AEnergyOffer.Price,
                static () => PopupManager.I.Push(PopupID.EnergyMore)));
        goods.AddRange(DataManager.I.GetDatas<BoosterMoreData>()
            .Where(more => player.IsOpenContents(BoosterIDs.BoosterIDToContentsOpenType(more.boosterID)))
            .Select(more => Of(more, player.GetBoosterCount(more.boosterID))));
        if (player.IsOpenContents(ContentsOpenType.PrePlayBooster))
            goods.AddRange(DataManager.I.GetDatas<PrePlayBoosterMoreData>()
                .Select(more => Of(more, player.GetPrePlayBoosterCount(more.prePlayBoosterType))));
        return goods;
    }

    /// <summary>Returns a kind of booster. Its packs stay on offer, however many the player has.</summary>
    static ShelfGood Of(ABoosterMoreData more, int owned)
    {
        var pack = DataManager.I.GetNonCashShopData(more.nonCashShopID1)!;
        return new(pack.picture, owned, pack.displayCount, pack.price, () => UIMiniNonCashShop.Show(more, static () => false));
    }

    /// <summary>True if the player could pay for any pack of boosters.</summary>
    public static bool HasPlentyOfCoins(PlayerView player) =>
        !player.NotEnoughCurrency(CurrencyType.Coin, DataManager.I.GetDatas<NonCashShopData>().Max(static pack => pack.price));

    /// <summary>True if the player could pay for a part of a picture.</summary>
    public static bool HasCoinsForGallery(PlayerView player) => player.GetCoin() >= ConstDataManager.I.Data.galleryPartCoinPrice;
}

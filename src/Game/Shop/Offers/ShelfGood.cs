namespace Fernwick;

using Key = DataManager.Key;

/// Something that coins buy at any time: how many the player has, what the smallest pack costs, and what offers it.
public sealed record ShelfGood(string Picture, int Owned, int Price, Action Open)
{
    /// Only what the player can use by now: boosters and power-ups to take along, what there is least of first, and energy for as long as
    /// there is something to build. It stands before those of which there are plenty.
    public static List<ShelfGood> FindAll(PlayerView player)
    {
        List<ShelfGood> goods =
        [
            .. DataManager.I.GetDatas<BoosterMoreData>(Key.BoosterMoreData)
                .Where(more => player.IsOpenContents(BoosterIDs.BoosterIDToContentsOpenType(more.boosterID)))
                .Select(more => Of(more, player.GetBoosterCount(more.boosterID))),
        ];
        if (player.IsOpenContents(ContentsOpenType.PrePlayBooster))
            goods.AddRange(DataManager.I.GetDatas<PrePlayBoosterMoreData>(Key.PrePlayBoosterMoreData)
                .Select(more => Of(more, player.GetPrePlayBoosterCount(more.prePlayBoosterType))));
        goods = [.. goods.OrderBy(static good => good.Owned)];
        if (!player.IsOpenContents(ContentsOpenType.Merge) || !player.Record.NeedsEnergy) return goods;
        goods.Insert(goods.Count(static good => good.Owned < ConstDataManager.I.Data.plentyOfBoosters),
            new("ui/energy", Refillable.Energy.CountNow(player), AEnergyOffer.Price, static () => PopupManager.I.Push(PopupID.EnergyMore)));
        return goods;
    }

    /// Whoever buys here wants more of it, however many there are.
    static ShelfGood Of(ABoosterMoreData more, int owned)
    {
        var pack = DataManager.I.GetNonCashShopData(more.nonCashShopID1)!;
        return new(pack.picture, owned, pack.price, () => UIMiniNonCashShop.Show(more, static () => false));
    }

    /// Whoever can pay for any pack lacks no coins.
    public static bool HasPlentyOfCoins(PlayerView player) =>
        !player.NotEnoughCurrency(CurrencyType.Coin, DataManager.I.GetDatas<NonCashShopData>(Key.NonCashShopData).Max(static pack => pack.price));
}

namespace Fernwick;

/// <summary>Chooses what the shop shows, by what the player has bought.</summary>
public sealed partial class PlayerView
{
    public bool IsRich() => PurchasedShopItemDataList.Count > 0;

    /// <summary>True if the player has paid for something. Pocket money, which everybody gets, doesn't count.</summary>
    public bool HasPaid() => PurchasedShopItemDataList.Exists(static item => !string.IsNullOrEmpty(item.transactionID));

    public bool IsPurchasedShopItem(int ID, int groupID) => Record.IsPurchasedShopItem(ID, groupID);

    public int PocketMoney => Record.pocketMoney;

    /// <summary>Purchases for pocket money have no transaction ID.</summary>
    public bool HasPurchase(string transactionID) =>
        transactionID != "" && PurchasedShopItemDataList.Exists(item => item.transactionID == transactionID);

    public ShopItemSortOrder GetCurrentShopItemSortOrder(bool? foldingState = null) => (foldingState ?? false, IsRich()) switch
    {
        (true, true) => ShopItemSortOrder.FoldingRich,
        (true, false) => ShopItemSortOrder.FoldingNormal,
        (false, true) => ShopItemSortOrder.AllRich,
        (false, false) => ShopItemSortOrder.AllNormal,
    };

    /// <summary>Returns the offers for this player, one for each place in the shop, in the order of the places.</summary>
    public List<ShopItemData> CloneShopDataListBySortOrder(ShopItemSortOrder order)
    {
        var offers = DataManager.I.GetAllShopItemDataList().FindAll(item => PlaceOf(item, order) != 0 && IsForPlayer(item));
        var shown = offers.FindAll(item => !ConflictsOf(item, order).Any(id => offers.Exists(other => other.ID == id)));
        return [.. shown.Where(IsConditionMet).GroupBy(item => PlaceOf(item, order)).OrderBy(place => place.Key)
            .Select(place => place.MinBy(item => RankOf(item, order))!)];
    }

    bool IsForPlayer(ShopItemData item) =>
        !(item.hideByOneTimePurchase && IsPurchasedShopItem(item.ID, item.groupID)) && !(item.hideByRichUser && IsRich())
            && !(item.hideToTier0User && IsTier0User());

    /// <summary>The ladder's steps are shown only while the ladder is offered, and only the current one.</summary>
    bool IsConditionMet(ShopItemData item)
    {
        if (item.specialCondition == ShopItemSpecialCondition.None) return true;
        var now = GameTimeManager.UtcNow;
        return item.specialCondition == ShopItemSpecialCondition.StepUp
            && !Offers.IsActiveLobbyDealPackage(this, out _)
            && IsOpenContents(ContentsOpenType.StepUpPackage) && !IsAbusingState()
            && StepUpRules.IsStepUpInCycle(now, out _, out _) && !Offers.IsStepUpPackagePurchasedInThisCycle(now)
            && GetStepUpInfo(ContentsOpenType.StepUpPackage)?.currStepIndex == item.specialConditionParam;
    }

    /// <summary>Place of an offer in the shop; 0 if it has none. Of two offers for one place, the one with the lower `RankOf` is shown.</summary>
    static int PlaceOf(ShopItemData item, ShopItemSortOrder order) => SortValuesOf(item, order).ElementAtOrDefault(0);
    static int RankOf(ShopItemData item, ShopItemSortOrder order) => SortValuesOf(item, order).ElementAtOrDefault(1);

    static int[] SortValuesOf(ShopItemData item, ShopItemSortOrder order) => order switch
    {
        ShopItemSortOrder.AllNormal => item.sortOrderExpandNormal,
        ShopItemSortOrder.AllRich => item.sortOrderExpandRich,
        ShopItemSortOrder.FoldingNormal => item.sortOrderFoldingNormal,
        ShopItemSortOrder.FoldingRich => item.sortOrderFoldingRich,
        ShopItemSortOrder.ComingSoon => item.sortOrderComingSoon,
        _ => [],
    };

    static int[] ConflictsOf(ShopItemData item, ShopItemSortOrder order) => order switch
    {
        ShopItemSortOrder.AllNormal => item.conflictIDExpandNormal,
        ShopItemSortOrder.AllRich => item.conflictIDExpandRich,
        ShopItemSortOrder.FoldingNormal => item.conflictIDFoldingNormal,
        ShopItemSortOrder.FoldingRich => item.conflictIDFoldingRich,
        ShopItemSortOrder.ComingSoon => item.conflictIDComingSoon,
        _ => [],
    };
}

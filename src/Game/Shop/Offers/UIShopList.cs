namespace Fernwick;

/// <summary>Lists what is for sale to this player: baskets on rows of their own, coins side by side.
/// Below the coins is a shelf with the things that they buy. Players with plenty of coins find the shelf at the top.</summary>
public sealed class UIShopList : AUIScrollList<AUIShopItemInfo, UIShopListUnitData>
{
    const int MostInRow = 3;
    const string Rows = "UI/Screens/Page/Lobby/ShopListUnitInfo_";
    const string Package = $"{Rows}Package", GroupedRow = $"{Rows}GroupedRow3", MoreButton = $"{Rows}MoreButton", VideoReward = $"{Rows}VideoReward";
    const string ShortShelf = $"{Rows}Shelf4", Shelf = $"{Rows}Shelf8", ForFair = $"{Rows}ForFair", Purse = $"{Rows}Purse";
    const int MostOnShortShelf = 4;

    bool _showRewardPopup, _hasShelf, _beginsWithShelf, _beginsWithGallery;
    Action<List<PurchaseResultInfo>>? _onResult;

    /// <summary>Raised when the player has asked for all rows, or when a row has to go.</summary>
    public event Action? Changed;

    /// <summary>True while only a selection is shown.</summary>
    public bool IsFolded { get; set; }

    protected override string GetUnitPath(UIShopListUnitData data) => data.ResourcePath;

    /// <summary>Also chooses the place of the shelf, which stays the same whatever is bought meanwhile.</summary>
    public void SetInfo(bool showRewardPopup, bool hasShelf, Action<List<PurchaseResultInfo>> onResult)
    {
        (_showRewardPopup, _hasShelf, _onResult) = (showRewardPopup, hasShelf, onResult);
        _beginsWithShelf = ShelfGood.HasPlentyOfCoins(Global.Player!);
        _beginsWithGallery = _beginsWithShelf && ShelfGood.HasCoinsForGallery(Global.Player!);
        MakeList(MakeUnits());
    }

    /// <summary>Makes the rows again, without scrolling.</summary>
    public void Rebuild() => MakeList(MakeUnits(), resetScroll: false);

    List<UIShopListUnitData> MakeUnits()
    {
        var units = new List<UIShopListUnitData>();
        var player = Global.Player!;
        var grouped = new List<ShopItemData>();
        // If this is the first place where the player sees the ladder, it needs an update first.
        if (!Offers.IsActiveLobbyDealPackage(player, out _) && Offers.GetCurrStepUpPackage(player, GameTimeManager.UtcNow, out _) is not null)
            Offers.UpdateStepUpInfo_StepUpPackage();
        foreach (var item in player.CloneShopDataListBySortOrder(player.GetCurrentShopItemSortOrder(IsFolded)))
        {
            if (!item.isGroupItem || grouped.Count == MostInRow) AddGrouped();
            if (item.isGroupItem) grouped.Add(item);
            else units.Add(MakeUnit(item.templatePath == "" ? Package : item.templatePath, [item]));
        }
        AddGrouped();
        if (Videos.CanWatchLobbyVideo(player)) units.Insert(0, new(VideoReward, [], true, null) { OnMore = () => Changed?.Invoke() });
        if (_hasShelf)
        {
            var place = _beginsWithShelf ? 0 : units.FindLastIndex(static unit => unit.ResourcePath == GroupedRow) + 1;
            // Show the shelf only if it holds several things.
            var count = ShelfGood.FindAll(player).Count;
            if (count > 1) units.Insert(place, MakeUnit(count > MostOnShortShelf ? Shelf : ShortShelf, []));
            // Players with plenty of coins want something lasting, so they see the things for the fair first. These are for sale at any time, not
            // only in a season.
            if (player.IsOpenContents(ContentsOpenType.Merge))
                units.Insert(_beginsWithGallery || count <= 1 ? place : place + 1, MakeUnit(ForFair, []));
        }
        if (UIShopItemInfo_Purse.HasWords && units.FindIndex(static unit => unit.Items.Count > 0) is >= 0 and var priced)
            units.Insert(priced, MakeUnit(Purse, []));
        if (units.Count > 0 && IsFolded) units.Add(new(MoreButton, [], false, null) { OnMore = Unfold });
        return units;

        void AddGrouped()
        {
            if (grouped.Count > 0) units.Add(MakeUnit(GroupedRow, [.. grouped]));
            grouped.Clear();
        }
    }

    UIShopListUnitData MakeUnit(string path, List<ShopItemData> items) => new(path, items, _showRewardPopup, _onResult);

    public void PurchaseFirst()
    {
        for (var i = 0; i < GetDataCount(); i++)
        {
            if (GetData(i) is not { Items: [var first, ..] } row) continue;
            row.Purchase(first);
            return;
        }
    }

    void Unfold()
    {
        IsFolded = false;
        Changed?.Invoke();
    }
}

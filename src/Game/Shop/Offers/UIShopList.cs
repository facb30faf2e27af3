namespace Fernwick;

/// What is for sale to this player, from the top down: baskets on rows of their own, coins side by side.
public sealed class UIShopList : AUIScrollList<AUIShopItemInfo, UIShopListUnitData>
{
    const int MostInRow = 3;
    const string Rows = "UI/Screens/Page/Lobby/ShopListUnitInfo_";
    const string Package = $"{Rows}Package", GroupedRow = $"{Rows}GroupedRow3", MoreButton = $"{Rows}MoreButton", VideoReward = $"{Rows}VideoReward";

    bool _showRewardPopup;
    Action<List<PurchaseResultInfo>>? _onResult;

    /// Somebody has asked for the rest, or taken a row out of the list.
    public event Action? Changed;

    /// Only the first choice.
    public bool IsFolded { get; set; }

    protected override string GetUnitPath(UIShopListUnitData data) => data.ResourcePath;

    public void SetInfo(bool showRewardPopup, Action<List<PurchaseResultInfo>> onResult)
    {
        (_showRewardPopup, _onResult) = (showRewardPopup, onResult);
        MakeList(MakeUnits());
    }

    /// The player stays where the list was.
    public void Rebuild() => MakeList(MakeUnits(), resetScroll: false);

    List<UIShopListUnitData> MakeUnits()
    {
        var units = new List<UIShopListUnitData>();
        var player = Global.Player!;
        var grouped = new List<ShopItemData>();
        foreach (var item in player.CloneShopDataListBySortOrder(player.GetCurrentShopItemSortOrder(IsFolded)))
        {
            if (!item.isGroupItem || grouped.Count == MostInRow) AddGrouped();
            if (item.isGroupItem) grouped.Add(item);
            else units.Add(MakeUnit(item.templatePath == "" ? Package : item.templatePath, [item]));
        }
        AddGrouped();
        if (Videos.CanWatchLobbyVideo(player)) units.Insert(0, new(VideoReward, [], true, null) { OnMore = () => Changed?.Invoke() });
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

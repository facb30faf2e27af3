namespace Fernwick;

/// <summary>One row of the shop, or an offer that stands alone.</summary>
public sealed record UIShopListUnitData(string ResourcePath, List<ShopItemData> Items, bool ShowRewardPopup,
    Action<List<PurchaseResultInfo>>? OnReceivedPurchaseResult)
{
    /// <summary>Called by the row when the list must be made again: to show all rows, or to leave out this one.</summary>
    public Action? OnMore { get; init; }

    public void Purchase(ShopItemData item) => Purchases.PurchaseShopItem(item, ShowRewardPopup, OnReceivedPurchaseResult);
}

public abstract class AUIShopItemInfo : AUIScrollListUnit<UIShopListUnitData>
{
    protected UIShopListUnitData Data { get; private set; } = null!;
    protected ShopItemData Item => Data.Items[0];

    protected sealed override void OnSetInfo(UIShopListUnitData data) => SetInfo(data);

    public void SetInfo(UIShopListUnitData data)
    {
        Data = data;
        OnSetInfo();
    }

    protected abstract void OnSetInfo();

    void OnBtnPurchase() => Data.Purchase(Item);
}

namespace Fernwick;

/// An offer that stands alone, and is sold once: it closes when it was bought.
public abstract class AOfferPopup : APopup
{
    Text _priceText = null!;
    UISaleBadge _saleBadge = null!;

    /// What is shown now belongs to the player.
    bool _isSold;

    protected ShopItemData Item { get; private set; } = null!;

    protected void SetOffer(ShopItemData item)
    {
        (Item, _isSold) = (item, false);
        Purchases.ShowPrice(_priceText, item);
        _saleBadge.SetInfo(item);
    }

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;
    void OnHandedOver(ShopItemData item) => _isSold |= PopupData is not null && item.ID == Item.ID;

    /// What was in it covers the offer, which is gone by the time that this has been looked at.
    protected override void OnUILoseFocus(PopupID fromPopupID)
    {
        if (_isSold) PopBelow();
    }

    void OnBtnPurchase()
    {
        if (!_isSold) Purchases.PurchaseShopItem(Item, true, null);
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase) return base.OnPlayAuto(autoPlayData);
        OnBtnPurchase();
        return true;
    }
}

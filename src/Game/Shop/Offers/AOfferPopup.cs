namespace Fernwick;

/// <summary>An offer in a popup of its own. It is sold once, and closes after that.</summary>
public abstract class AOfferPopup : APopup
{
    Text _priceText = null!;

    /// <summary>Says that the price is in play money.</summary>
    Node _playMoney = null!;
    UISaleBadge _saleBadge = null!;

    /// <summary>True once the player has bought what is shown now.</summary>
    bool _isSold;

    protected ShopItemData Item { get; private set; } = null!;

    protected void SetOffer(ShopItemData item)
    {
        (Item, _isSold) = (item, false);
        Prices.ShowPrice(_priceText, item);
        _playMoney.Active = Prices.TakesPocketMoney;
        _saleBadge.SetInfo(item);
    }

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;
    void OnHandedOver(ShopItemData item) => _isSold |= PopupData is not null && item.ID == Item.ID;

    /// <summary>Called when another popup covers this one. After a purchase, that is the popup with the reward,
    /// and this offer closes behind it.</summary>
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

namespace Fernwick;

/// One pack.
public sealed class UIMiniNonCashShopUnit : Component
{
    Image _icon = null!;
    Text _countText = null!, _priceText = null!, _discountText = null!;
    NonCashShopData _item = new();
    Action<NonCashShopData> _buy = static _ => { };

    public void SetInfo(NonCashShopData item, Action<NonCashShopData> buy)
    {
        (_item, _buy) = (item, buy);
        _icon.Picture = Picture.Get(item.picture);
        _countText.Value = $"×{item.displayCount}";
        _priceText.SetNumber(item.price);
        _discountText.Value = StringDataManager.I.GetString("common.ui_percent", -item.discountBadge);
        _discountText.Node.Parent!.Active = item.discountBadge > 0;
    }

    void OnBtnPurchase() => _buy(_item);
}

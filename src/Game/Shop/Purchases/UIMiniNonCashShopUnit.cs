namespace Fernwick;

/// <summary>A pack of boosters with its price.</summary>
public sealed class UIMiniNonCashShopUnit : Component
{
    /// <summary>Pictures of the booster: one, or several in a heap.</summary>
    readonly List<Image> _icons = [];
    Text _countText = null!, _discountText = null!;
    UICurrencyInfo _priceInfo = null!;
    NonCashShopData _item = new();
    Action<NonCashShopData> _buy = static _ => { };

    public void SetInfo(NonCashShopData item, Action<NonCashShopData> buy)
    {
        (_item, _buy) = (item, buy);
        foreach (var icon in _icons) icon.Picture = Picture.Get(item.picture);
        _countText.Value = $"×{item.displayCount}";
        _priceInfo.SetInfo(item.priceCurrencyType, item.price, !UIMiniNonCashShop.IsLacking(item));
        _discountText.Value = StringDataManager.I.GetString("common.ui_percent", -item.discountBadge);
        _discountText.Node.Parent!.Active = item.discountBadge > 0;
    }

    public void OnBtnPurchase() => _buy(_item);
}

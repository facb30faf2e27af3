namespace Fernwick;

/// <summary>A pack of coins in the shop.</summary>
public sealed class UIMiniShopItemCoin : Component
{
    Image _icon = null!;
    Text _countText = null!, _priceText = null!;
    UIShopItemTagSetter _tag = null!;
    UIShopListUnitData _unitData = null!;
    ShopItemData _item = null!;

    public void SetInfo(UIShopListUnitData unitData, ShopItemData item)
    {
        (_unitData, _item) = (unitData, item);
        _icon.Picture = Picture.Get($"shop/coins_{item.imageIndex}");
        _countText.SetNumber(DataManager.I.GetRewardData(item.rewardID)?.gold ?? 0, "#,0");
        Prices.ShowPrice(_priceText, item);
        _tag.SetInfo(item.tag);
    }

    void OnBtnPurchase() => _unitData.Purchase(_item);
}

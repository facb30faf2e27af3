namespace Fernwick;

/// Small items side by side.
public sealed class UIShopItemInfo_GroupedRow : AUIShopItemInfo
{
    readonly List<UIMiniShopItemCoin> _units = [];

    protected override void OnSetInfo()
    {
        for (var i = 0; i < _units.Count; i++)
        {
            _units[i].Node.Active = i < Data.Items.Count;
            if (i < Data.Items.Count) _units[i].SetInfo(Data, Data.Items[i]);
        }
    }
}

/// So many coins.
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
        _priceText.Value = Purchases.GetPriceString(item);
        _tag.SetInfo(item.tag);
    }

    void OnBtnPurchase() => _unitData.Purchase(_item);
}

/// What is special about an offer.
public sealed class UIShopItemTagSetter : Component
{
    Node _onlyOnce = null!, _popular = null!, _bestValue = null!;

    public void SetInfo(ShopItemTag tag)
    {
        _onlyOnce.Active = tag == ShopItemTag.OnlyOnce;
        _popular.Active = tag == ShopItemTag.Popular;
        _bestValue.Active = tag == ShopItemTag.BestValue;
    }
}

/// Opens the rest of the shop.
public sealed class UIShopItemInfo_MoreButton : AUIShopItemInfo
{
    protected override void OnSetInfo() { }
    void OnBtnMore() => Data.OnMore!();
}

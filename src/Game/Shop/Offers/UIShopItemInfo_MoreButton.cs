namespace Fernwick;

/// Opens the rest of the shop.
public sealed class UIShopItemInfo_MoreButton : AUIShopItemInfo
{
    protected override void OnSetInfo() { }
    void OnBtnMore() => Data.OnMore!();
}

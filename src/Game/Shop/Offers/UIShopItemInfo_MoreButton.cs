namespace Fernwick;

/// <summary>Opens the rest of the shop.</summary>
public sealed class UIShopItemInfo_MoreButton : AUIShopItemInfo
{
    protected override void OnSetInfo() { }
    void OnBtnMore() => Data.OnMore!();
}

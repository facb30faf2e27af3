namespace Fernwick;

/// <summary>One basket that the fair offers, with all that is in it.</summary>
public sealed class UIShopItemPackageDetail : AOfferPopup
{
    public sealed record Param(ShopItemData Item);

    Text _titleText = null!;
    UIRewardRow _main = null!, _beforeLevel = null!, _duringLevel = null!;
    Node _onlyOnce = null!;

    public override PopupID PopupID => PopupID.ShopItemPackageDetail;

    protected override void OnUISetInfo()
    {
        SetOffer(((Param)GetParam()!).Item);
        var contents = PackageContents.Of(Item);
        _titleText.Key = Item.titleID;
        _main.SetInfo(contents.Main);
        _beforeLevel.SetInfo(contents.BeforeLevel);
        _duringLevel.SetInfo(contents.DuringLevel);
        _onlyOnce.Active = Item.tag == ShopItemTag.OnlyOnce;
    }
}

namespace Fernwick;

/// One basket that the fair offers, with all that is in it. It closes when it was bought.
public sealed class UIShopItemPackageDetail : APopup
{
    public sealed record Param(ShopItemData Item);

    Text _titleText = null!, _priceText = null!;
    UIRewardRow _main = null!, _beforeLevel = null!, _duringLevel = null!;
    Node _onlyOnce = null!;
    UISaleBadge _saleBadge = null!;

    public override PopupID PopupID => PopupID.ShopItemPackageDetail;

    ShopItemData Item => ((Param)GetParam()!).Item;

    protected override void OnUISetInfo()
    {
        var contents = PackageContents.Of(Item);
        _titleText.Key = Item.titleID;
        _priceText.Value = Purchases.GetPriceString(Item);
        _main.SetInfo(contents.Main);
        _beforeLevel.SetInfo(contents.BeforeLevel);
        _duringLevel.SetInfo(contents.DuringLevel);
        _saleBadge.SetInfo(Item);
        _onlyOnce.Active = Item.tag == ShopItemTag.OnlyOnce;
    }

    void OnBtnPurchase() => Purchases.PurchaseShopItem(Item, true, results =>
    {
        if (PopupData is not null && results.GetSuccessCount() > 0) Pop();
    });

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase) return base.OnPlayAuto(autoPlayData);
        OnBtnPurchase();
        return true;
    }
}

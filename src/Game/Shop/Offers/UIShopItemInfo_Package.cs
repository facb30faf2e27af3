namespace Fernwick;

/// <summary>A basket with many things, on a banner of its own.</summary>
public sealed class UIShopItemInfo_Package : AUIShopItemInfo
{
    readonly List<Picture> _banners = [];
    Image _banner = null!;
    Text _titleText = null!, _priceText = null!;
    UIRewardRow _contents = null!;
    UIShopItemTagSetter _tag = null!;
    UISaleBadge _saleBadge = null!;

    protected override void OnSetInfo()
    {
        _banner.Picture = _banners[Math.Clamp(Item.imageIndex - 1, 0, _banners.Count - 1)];
        _titleText.Key = Item.titleID;
        Prices.ShowPrice(_priceText, Item);
        _tag.SetInfo(Item.tag);
        _saleBadge.SetInfo(Item);
        _contents.SetInfo(PackageContents.Of(Item).All);
    }
}

namespace Fernwick;

/// A basket with many things, on a banner of its own.
public sealed class UIShopItemInfo_Package : AUIShopItemInfo
{
    readonly List<Picture> _banners = [];
    readonly List<UIRewardIcon> _icons = [];
    Image _banner = null!;
    Text _titleText = null!, _priceText = null!, _coinText = null!;
    Image _coinIcon = null!;
    UIShopItemTagSetter _tag = null!;

    protected override void OnSetInfo()
    {
        if (_banners.Count > 0) _banner.Picture = _banners[Math.Clamp(Item.imageIndex - 1, 0, _banners.Count - 1)];
        _titleText.Key = Item.titleID;
        _priceText.Value = PriceOf(Item);
        _tag.SetInfo(Item.tag);
        var contents = PackageContents.Of(DataManager.I.GetRewardData(Item.rewardID) ?? new());
        _coinIcon.Picture = contents.CoinIcon;
        _coinText.SetNumber(contents.Coins, "#,0");
        List<RewardItem> others = [.. contents.Lives, .. contents.BeforeLevel, .. contents.DuringLevel];
        for (var i = 0; i < _icons.Count; i++)
        {
            _icons[i].Node.Active = i < others.Count;
            if (i < others.Count) _icons[i].SetInfo(others[i]);
        }
    }
}

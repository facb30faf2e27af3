namespace Fernwick;

/// The way from the shop into the gallery, to what lacks the fewest parts there.
public sealed class UIShopItemInfo_Gallery : AUIShopItemInfo
{
    UIGalleryPicture _picture = null!;
    Text _nameText = null!, _countText = null!, _priceText = null!;
    Node _past = null!, _price = null!;
    ASeasonEvent? _next;
    PlayerRecord? _record;

    protected override void OnSetInfo()
    {
        _record = Global.Player!.Record;
        var seasons = ASeasonEvent.FindGallery().FindAll(static season => season.HasBegun);
        // The clock may have been set back to before the first season while the shop was open.
        if (seasons.Count == 0) return;
        _next = ASeasonEvent.FindForSale(Global.Player);
        _picture.Show(_next ?? seasons[0]);
        (_past.Active, _price.Active) = (_next is { EventData.IsSmall: false, HasBegun: true }, _next is not null);
        _nameText.Key = _next?.EventData.mainPopupTitleStrID ?? "gallery.title";
        _countText.Value = _next?.DescribeWhole() ?? $"{seasons.Count(static season => season.IsCollected)} / {seasons.Count}";
        _priceText.Value = _next is null ? "" : UIGalleryCard.GetPrice(_next);
    }

    /// The shop stays in sight behind a picture, and parts are bought there.
    protected override void OnUpdate()
    {
        if (Global.Player?.Record != _record) OnSetInfo();
    }

    void OnBtn() => UIGallery.OpenAt(_next);
}

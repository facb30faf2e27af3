namespace Fernwick;

/// The way from the shop into the gallery, with what lacks the fewest parts there.
public sealed class UIShopItemInfo_Gallery : AUIShopItemInfo
{
    Image _picture = null!;
    Text _countText = null!;

    protected override void OnSetInfo()
    {
        var seasons = ASeasonEvent.FindGallery().FindAll(static season => season.HasBegun);
        // The clock may have been set back to before the first season while the shop was open.
        if (seasons.Count == 0) return;
        _countText.Value = $"{seasons.Count(static season => season.IsCollected)} / {seasons.Count}";
        _picture.Picture = (seasons.Where(static season => season.ForSaleCount > 0).MinBy(static season => season.ForSaleCount)
            ?? seasons[0]).EventData.Icon;
    }

    void OnBtn() => UIGallery.Open();
}

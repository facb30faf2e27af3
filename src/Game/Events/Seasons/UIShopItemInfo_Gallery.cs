namespace Fernwick;

/// The way from the shop into the gallery, with the picture that lacks the fewest parts.
public sealed class UIShopItemInfo_Gallery : AUIShopItemInfo
{
    Image _picture = null!;
    Text _countText = null!;

    protected override void OnSetInfo()
    {
        var pictures = SeasonPicture.FindGallery().FindAll(static season => season.HasBegun);
        _countText.Value = $"{pictures.Count(static season => season.IsCollected)} / {pictures.Count}";
        _picture.Picture = (pictures.Where(static season => !season.IsCollected).MinBy(static season => season.WrappedFrames.Count())
            ?? pictures[0]).EventData.Icon;
    }

    void OnBtn() => UIGallery.Open();
}

namespace Fernwick;

/// A picture of the gallery, pale where a part is missing, or the time until it comes.
public sealed class UIGalleryCard : AUIScrollListUnit<SeasonPicture>
{
    Image _picture = null!;
    readonly List<Node> _missing = [];
    Text _nameText = null!, _priceText = null!, _dateText = null!;
    Node _price = null!, _now = null!, _done = null!, _lock = null!;
    SeasonPicture _season = null!;

    protected override void OnSetInfo(SeasonPicture season)
    {
        _season = season;
        var (isToCome, isWhole) = (!season.HasBegun, season.IsCollected);
        // What levels were won for waits there for nothing.
        var forSale = season.WrappedFrames.Count(frame => season.GetCoinPrice(frame) > 0);
        _picture.Picture = season.EventData.GetPicture("picture");
        for (var i = 0; i < _missing.Count; i++) _missing[i].Active = !season.IsCollectedPart(i + 1);
        _nameText.Key = season.EventData.mainPopupTitleStrID;
        (_done.Active, _price.Active) = (isWhole, forSale > 0);
        _now.Active = !isWhole && !isToCome && !season.IsOver;
        _lock.Active = _dateText.Node.Active = isToCome;
        if (isToCome) _dateText.Value = StringDataManager.I.GetString("gallery.in",
            Formats.GetRemainingTimeFormatInDoubleScore(season.EventData.GetStartTicksInUtc() - GameTimeManager.UtcNow.Ticks));
        _priceText.Value = $"{forSale} × {ConstDataManager.I.Data.galleryPartCoinPrice}";
    }

    void OnBtn()
    {
        if (!_lock.Active) PopupManager.I.Push(_season.EventData.mainPopupID, _season);
    }
}

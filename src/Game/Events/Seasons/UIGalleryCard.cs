namespace Fernwick;

/// A picture or a decoration of the gallery, with what its missing parts cost, or when it can be had.
public sealed class UIGalleryCard : AUIScrollListUnit<ASeasonEvent>
{
    UIGalleryPicture _picture = null!;
    Text _nameText = null!, _priceText = null!, _dateText = null!;
    Node _price = null!, _now = null!, _done = null!, _putUp = null!, _lock = null!;
    ASeasonEvent _season = null!;

    protected override void OnSetInfo(ASeasonEvent season)
    {
        _season = season;
        var (isToCome, isWhole, forSale) = (!season.HasBegun, season.IsCollected, season.ForSaleCount);
        _picture.Show(season);
        _nameText.Key = season.EventData.mainPopupTitleStrID;
        var isLocked = isToCome || !Global.Player!.IsOpenContents(season.EventData.contentsType);
        var isAtFair = isWhole && FairDecoration.Shows(season.EventData);
        (_done.Active, _putUp.Active) = (isAtFair, isWhole && !isAtFair);
        (_price.Active, _now.Active) = (!isLocked && forSale > 0, !isLocked && !isWhole && !season.IsOver);
        _lock.Active = _dateText.Node.Active = isLocked;
        _dateText.Value = isToCome ? StringDataManager.I.GetString("gallery.in", season.EventData.GetTimeUntilStart())
            : StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(season.EventData.contentsType));
        _priceText.Value = GetPrice(forSale);
    }

    public static string GetPrice(int parts) => $"{parts} × {ConstDataManager.I.Data.galleryPartCoinPrice}";

    /// For all to see.
    void OnBtnPutUp() => UIGalleryPlaces.PutUp(_season, () => Node.FindUp<UIGalleryList>()?.UpdateInfo());

    void OnBtn()
    {
        if (!_lock.Active) Look(_season);
    }

    /// A decoration that the player has never met has its tasks first.
    public static void Look(ASeasonEvent season)
    {
        if (season is SeasonDecoration { IsStarted: false }) season.Ask(ProtocolID.StartContentEvent, _ => Open());
        else Open();

        void Open() => PopupManager.I.Push(season.EventData.mainPopupID, season);
    }
}

namespace Fernwick;

/// A picture or a decoration of the gallery, pale where a part is missing, or when it can be had.
public sealed class UIGalleryCard : AUIScrollListUnit<ASeasonEvent>
{
    Image _picture = null!, _stage = null!, _plan = null!, _made = null!;
    readonly List<Node> _missing = [];
    Text _nameText = null!, _priceText = null!, _dateText = null!;
    Node _price = null!, _now = null!, _done = null!, _lock = null!;
    ASeasonEvent _season = null!;

    protected override void OnSetInfo(ASeasonEvent season)
    {
        _season = season;
        var (isToCome, isWhole, forSale) = (!season.HasBegun, season.IsCollected, season.ForSaleCount);
        if (season is SeasonDecoration decoration) ShowDecoration(decoration);
        else
        {
            _picture.Picture = season.EventData.GetPicture("picture");
            _stage.Node.Active = _made.Node.Active = false;
            for (var i = 0; i < _missing.Count; i++) _missing[i].Active = !season.IsCollectedPart(i + 1);
        }
        _nameText.Key = season.EventData.mainPopupTitleStrID;
        var isLocked = isToCome || !Global.Player!.IsOpenContents(season.EventData.contentsType);
        (_done.Active, _price.Active, _now.Active) = (isWhole, !isLocked && forSale > 0, !isLocked && !isWhole && !season.IsOver);
        _lock.Active = _dateText.Node.Active = isLocked;
        _dateText.Value = isToCome ? StringDataManager.I.GetString("gallery.in", season.EventData.GetTimeUntilStart())
            : StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(season.EventData.contentsType));
        _priceText.Value = $"{forSale} × {ConstDataManager.I.Data.galleryPartCoinPrice}";
    }

    /// What is made stands before what it will be.
    void ShowDecoration(SeasonDecoration season)
    {
        var made = season.CollectedCount;
        (_stage.Picture, _plan.Picture, _made.Picture) = (season.EventData.GetPicture("stage"), season.EventData.Icon, season.PictureAfter(made));
        (_stage.Node.Active, _made.Node.Active) = (true, made > 0);
        foreach (var missing in _missing) missing.Active = !season.IsCollected;
    }

    void OnBtn()
    {
        if (_lock.Active) return;
        // A decoration that the player has never met has its tasks first.
        if (_season is SeasonDecoration { IsStarted: false }) _season.Ask(ProtocolID.StartContentEvent, _ => Open());
        else Open();

        void Open() => PopupManager.I.Push(_season.EventData.mainPopupID, _season);
    }
}

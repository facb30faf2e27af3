namespace Fernwick;

/// A picture or a decoration of the gallery, pale where a part is missing, or when it can be had.
public sealed class UIGalleryCard : AUIScrollListUnit<ASeasonEvent>
{
    Image _picture = null!, _stage = null!, _plan = null!, _made = null!;
    readonly List<Node> _missing = [];
    Text _nameText = null!, _priceText = null!, _dateText = null!;
    Node _price = null!, _now = null!, _done = null!, _putUp = null!, _lock = null!;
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
            CoverMissing(Enumerable.Range(1, _missing.Count).Select(season.IsCollectedPart).ToArray());
        }
        _nameText.Key = season.EventData.mainPopupTitleStrID;
        var isLocked = isToCome || !Global.Player!.IsOpenContents(season.EventData.contentsType);
        var isAtFair = isWhole && FairDecoration.Shows(season.EventData);
        (_done.Active, _putUp.Active) = (isAtFair, isWhole && !isAtFair);
        (_price.Active, _now.Active) = (!isLocked && forSale > 0, !isLocked && !isWhole && !season.IsOver);
        _lock.Active = _dateText.Node.Active = isLocked;
        _dateText.Value = isToCome ? StringDataManager.I.GetString("gallery.in", season.EventData.GetTimeUntilStart())
            : StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(season.EventData.contentsType));
        _priceText.Value = $"{forSale} × {ConstDataManager.I.Data.galleryPartCoinPrice}";
    }

    /// One pane over those that lie side by side: several would leave thin lines between them.
    void CoverMissing(params ReadOnlySpan<bool> isThere)
    {
        for (var i = 0; i < _missing.Count; i++)
        {
            _missing[i].Active = !isThere[i] && (i == 0 || isThere[i - 1]);
            var end = isThere[i..].IndexOf(true);
            var size = _missing[i].Rect!.SizeDelta;
            _missing[i].Rect!.SizeDelta = size with { Y = size.X / _missing.Count * (end < 0 ? _missing.Count - i : end) };
        }
    }

    /// What is made stands before what it will be.
    void ShowDecoration(SeasonDecoration season)
    {
        var made = season.CollectedCount;
        (_stage.Picture, _plan.Picture, _made.Picture) = (season.EventData.GetPicture("stage"), season.EventData.Icon, season.PictureAfter(made));
        (_stage.Node.Active, _made.Node.Active) = (true, made > 0);
        CoverMissing(season.IsCollected, season.IsCollected, season.IsCollected);
    }

    /// For all to see.
    void OnBtnPutUp() => _season.Ask(ProtocolID.PutUpContentEvent, _ =>
    {
        World.Sounds.Play("sfx_common_complete");
        Node.FindUp<UIGalleryList>()?.UpdateInfo();
    });

    void OnBtn()
    {
        if (_lock.Active) return;
        // A decoration that the player has never met has its tasks first.
        if (_season is SeasonDecoration { IsStarted: false }) _season.Ask(ProtocolID.StartContentEvent, _ => Open());
        else Open();

        void Open() => PopupManager.I.Push(_season.EventData.mainPopupID, _season);
    }
}

namespace Fernwick;

/// <summary>A picture or a decoration in the gallery, with the price of its missing parts,
/// or with the time or level from which on the player can get it.</summary>
public sealed class UIGalleryCard : AUIScrollListUnit<ASeasonEvent>
{
    UIGalleryPicture _picture = null!;
    Text _nameText = null!, _priceText = null!, _dateText = null!;
    Node _price = null!, _done = null!, _putUp = null!, _putAway = null!, _lock = null!;
    UINoticeBadge _now = null!;
    UIGoldenFrameButton _goldenFrame = null!;
    ASeasonEvent _season = null!;

    protected override void OnSetInfo(ASeasonEvent season)
    {
        _season = season;
        var (isWhole, forSale) = (season.IsCollected, season.ForSaleCount);
        _picture.Show(season);
        _nameText.Key = season.EventData.mainPopupTitleStrID;
        var isToCome = !season.HasBegun && forSale == 0;
        var isLocked = !isWhole && (isToCome || !Global.Player!.IsOpenContents(season.EventData.contentsType));
        var isAtFair = isWhole && FairDecoration.Shows(season.EventData);
        (_done.Active, _putAway.Active, _putUp.Active) = (isAtFair, isAtFair, isWhole && !isAtFair);
        _goldenFrame.Show(season, _picture.Node, ShowChange);
        _price.Active = !isLocked && forSale > 0;
        _now.SetActive(!isLocked && !isWhole && season.IsOn);
        _now.SetInfo(StringDataManager.I.GetString("gallery.now"), UINoticeBadge.NoticeType.Unchecked);
        (_dateText.Node.Active, _lock.Active) = (isLocked, isLocked && !season.HasAnyPart);
        _dateText.Value = isToCome ? StringDataManager.I.GetString("gallery.in", season.EventData.GetTimeUntilStart())
            : StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(season.EventData.contentsType));
        _priceText.Value = GetPrice(season);
    }

    public static string GetPrice(ASeasonEvent season) =>
        season.EventData.IsSmall ? $"{season.EventData.coinPrice}" : $"{season.ForSaleCount} × {season.EventData.PartPrice}";

    void OnBtnPutUp() => UIGalleryPlaces.PutUp(_season, ShowChange);

    void OnBtnPutAway() => _season.Ask(ProtocolID.PutAwayContentEvent, static _ => ShowChange());

    void OnBtn()
    {
        if (!_dateText.Node.Active) Look(_season);
    }

    /// <summary>Opens the event, or offers a small thing. A decoration that the player has never met is begun first,
    /// because its popup shows the missions.</summary>
    public static void Look(ASeasonEvent season)
    {
        season.IsWanted = true;
        if (season.EventData.IsSmall)
        {
            if (!season.IsCollected) UIGalleryQuestion.Ask(season, () => Buy(season));
        }
        else if (season is SeasonDecoration { IsStarted: false }) season.Ask(ProtocolID.StartContentEvent, _ =>
        {
            SeasonLogs.SendSeasonLog(season.EventData, ContentProgressType.Start, 0);
            Open();
        });
        else Open();

        void Open() => PopupManager.I.Push(season.EventData.mainPopupID, season);
    }

    static void Buy(ASeasonEvent season)
    {
        // The player may have bought the thing in the shop, if that was open for more coins.
        if (season.ForSaleCount == 0) return;
        ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = season.ID, startTicks = season.StartTicks }, _ =>
            {
                World.Current.Sounds.Play("sfx_common_complete");
                ShowChange();
                World.Current.Root.Find<FairDecoration>()?.ComeForward();
            }, error =>
            {
                if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(season.EventData.coinPrice, () => Buy(season));
            });
    }

    static void ShowChange() => World.Current.Root.Find<UIGallery>()?.ShowChange();
}

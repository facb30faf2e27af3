namespace Fernwick;

/// <summary>Asks whether to pay for a part or for a golden frame. A part is marked in the picture, and its reward is shown beside it.</summary>
public sealed class UIGalleryQuestion : APopup
{
    sealed record Param(ASeasonEvent Season, int Part, GameRewardData? Reward, Action OnYes, bool IsForFrame = false);

    Text _titleText = null!, _questionText = null!, _priceText = null!;
    UIGalleryPicture _picture = null!, _alone = null!;
    Node _plus = null!;
    UIRewardRow _rewardRow = null!;
    bool _isSure;

    public override PopupID PopupID => PopupID.GalleryQuestion;

    public static void Ask(APopup popup, ASeasonEvent season, int part, GameRewardData? reward, Action onYes) =>
        PopupManager.I.Push(PopupID.GalleryQuestion, new Param(season, part, reward, popup.IfHere(onYes)));

    /// <summary>Asks whether to buy a small thing, which has no parts.</summary>
    public static void Ask(ASeasonEvent season, Action onYes) =>
        PopupManager.I.Push(PopupID.GalleryQuestion, new Param(season, 0, null, onYes));

    public static void AskForGoldenFrame(ASeasonEvent season, Action onYes) =>
        PopupManager.I.Push(PopupID.GalleryQuestion, new Param(season, 0, null, onYes, IsForFrame: true));

    protected override void OnUISetInfo()
    {
        _isSure = false;
        var (season, part, reward, _, isForFrame) = (Param)GetParam()!;
        _titleText.Key = season.EventData.mainPopupTitleStrID;
        _questionText.Key = isForFrame ? "gallery.frame"
            : season.EventData.IsSmall ? "gallery.buy" : season is SeasonDecoration ? "gallery.finish" : "gallery.unwrap";
        if (!isForFrame && !season.EventData.IsSmall) _questionText.Value = $"<b>{season.DescribeWhole()}</b>\n{_questionText.Value}";
        (_picture.Node.Active, _plus.Active, _alone.Node.Active) = (reward is not null, reward is not null, reward is null);
        (reward is null ? _alone : _picture).Show(season, part, isForFrame);
        _rewardRow.SetInfo(reward);
        var price = isForFrame ? SeasonSales.GetGoldenFramePrice(Global.Player!.Record) : season.EventData.PartPrice;
        _priceText.Value = StringDataManager.I.GetString("common.for_coins", price);
        // Tell players who save for a frame or a small thing how many coins are missing.
        var missing = price - Global.Player!.GetCoin();
        if ((isForFrame || season.EventData.IsSmall) && missing > 0)
            _questionText.Value += $"\n<b>{StringDataManager.I.GetString("gallery.missing", missing)}</b>";
    }

    void OnBtnYes()
    {
        _isSure = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        if (_isSure) ((Param)GetParam()!).OnYes();
    }
}

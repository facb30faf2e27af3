namespace Fernwick;

/// A picture of the season, wrapped in parts. Each brings a present when it is unwrapped, and what lies below is a jigsaw.
public sealed class UISeasonPicture : APopup
{
    Text _textTitle = null!, _textDescription = null!;
    Jigsaw _jigsaw = null!;
    TweenAnimation _tweenerDescription = null!;
    UICountdown _timer = null!;
    Node _playButton = null!, _goldenFrame = null!;
    UIGoldenFrameButton _frameButton = null!;
    readonly List<UISeasonPicturePart> _frameUnitList = [];

    SeasonPicture _season = null!;

    public override PopupID PopupID => PopupID.SeasonPackage;

    protected override void OnUIInit() => _timer.Ended += OnEnded;

    protected override void OnUISetInfo()
    {
        _season = (SeasonPicture)GetParam()!;
        _textTitle.Key = _season.EventData.mainPopupTitleStrID;
        _jigsaw.SetPicture(_season.EventData.GetPicture("picture"));
        _jigsaw.ResetPosition();
        // An encore waits for the player when the next event begins.
        _timer.SetEnd(_season is { IsOn: true } and not EncorePicture ? _season.EndTicks : 0);
        Refresh();
        _season.MarkShown();
    }

    /// The gallery opens it once more, and something may have been taken there.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (fromPopupID == PopupID.Gallery) OnUISetInfo();
    }

    void Refresh()
    {
        for (var i = 0; i < _frameUnitList.Count; i++) _frameUnitList[i].Set(_season, i + 1, OnCompletePurchase);
        _jigsaw.IsWhole = _season.IsWhole;
        _goldenFrame.Active = _season.HasGoldenFrame && _season.IsWhole;
        _frameButton.Show(_season, _goldenFrame, OnFramed);
        _frameButton.Node.Active &= _season.IsWhole;
        _playButton.Active = _season.RewardCount == 0 && _season.IsOn;
        _textDescription.Value = _season.IsWhole ? _season.GetThanks() : _season.IsOn ? _season.GetTask() : _season.DescribeWhole();
    }

    /// What was won is still there to unwrap.
    void OnEnded()
    {
        if (_season.RewardCount > 0) Refresh();
        else OnBtnClose();
    }

    void OnBtnGallery() => UIGallery.Open(_season);

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnFramed()
    {
        Refresh();
        _jigsaw.Shine();
        _textDescription.Value = UIGoldenFrameButton.GetPraise(turn: 0);
        _tweenerDescription.Restart();
    }

    void OnCompletePurchase()
    {
        var before = _textDescription.Value;
        Refresh();
        if (_season.IsWhole)
        {
            _timer.SetEnd(0);
            _jigsaw.Shine();
        }
        if (_textDescription.Value != before) _tweenerDescription.Restart();
    }
}

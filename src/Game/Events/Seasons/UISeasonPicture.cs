namespace Fernwick;

/// <summary>A picture of the season that is wrapped in parts. Each part brings a reward when it is unwrapped.
/// The picture below is a jigsaw.</summary>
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
        // An encore needs no countdown: it goes on after the next event.
        _timer.SetEnd(_season is { IsOn: true } and not EncorePicture ? _season.EndTicks : 0);
        Refresh();
        _season.MarkShown();
    }

    /// <summary>Updates this popup after a look at the gallery, where the player may have collected something of the same event.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (fromPopupID == PopupID.Gallery) OnUISetInfo();
    }

    internal void Refresh()
    {
        for (var i = 0; i < _frameUnitList.Count; i++) _frameUnitList[i].Set(_season, i + 1);
        _jigsaw.IsWhole = _season.IsWhole;
        _goldenFrame.Active = _season.HasGoldenFrame && _season.IsWhole;
        _frameButton.Show(_season, _goldenFrame, OnFramed);
        _frameButton.Node.Active &= _season.IsWhole;
        _playButton.Active = _season.RewardCount == 0 && _season.IsOn;
        _textDescription.Value = _season.IsWhole ? _season.GetThanks() : _season.IsOn ? _season.GetTask() : _season.DescribeWhole();
    }

    /// <summary>Called if the event ends while this popup is open. Parts that levels were won for can still be unwrapped.</summary>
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

    internal void OnUnwrapped()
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

namespace Fernwick;

/// A picture of the season, wrapped in parts. Each brings a present when it is unwrapped, and what lies below is a jigsaw.
public sealed class UIGeneralContentEventFrameDeal : APopup
{
    Text _textTitle = null!, _textDescription = null!;
    Jigsaw _jigsaw = null!;
    TweenAnimation _tweenerDescription = null!;
    UICountdown _timer = null!;
    Node _playButton = null!;
    readonly List<UIGeneralContentEventFrameDealUnit> _frameUnitList = [];

    GeneralContentEventFrameDealLogic _logic = null!;

    public override PopupID PopupID => PopupID.SeasonPackage;

    protected override void OnUIInit() => _timer.Ended += OnBtnClose;

    protected override void OnUISetInfo()
    {
        _logic = (GeneralContentEventFrameDealLogic)GetParam()!;
        _textTitle.Key = _logic.EventData.mainPopupTitleStrID;
        _jigsaw.SetPicture(_logic.EventData.GetPicture("picture"));
        _jigsaw.ResetPosition();
        _timer.SetEnd(_logic.EventData.GetEndTicksInUtc());
        Refresh();
        _logic.MarkShown();
    }

    void Refresh()
    {
        for (var i = 0; i < _frameUnitList.Count; i++) _frameUnitList[i].Set(_logic, i + 1, OnCompletePurchase);
        _playButton.Active = _logic.RewardCount == 0 && _logic.FrameToWin is not null;
        _textDescription.Key = _logic.WrappedFrames.Any() ? _logic.EventData.mainPopupBaseDescStrID : _logic.EventData.mainPopupCompletedDescStrID;
    }

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnCompletePurchase()
    {
        var before = _textDescription.Key;
        Refresh();
        if (_textDescription.Key != before) _tweenerDescription.Restart();
    }
}

namespace Fernwick;

/// How a contest works. Each has a template of its own.
public sealed class UIContestGuide : APopup
{
    PopupID _guideID = PopupID.None;

    /// What it says otherwise to who has won all levels of the road.
    Text? _changing = null;
    string _wordsAfterRoad = "";

    public override PopupID PopupID => _guideID;

    protected override void OnUISetInfo()
    {
        if (_changing is not null && Global.Player?.IsOverAllLevel() is true) _changing.Key = _wordsAfterRoad;
    }
}

namespace Fernwick;

/// How a contest works. Each has a template of its own.
public sealed class UIContestGuide : APopup
{
    PopupID _guideID = PopupID.None;

    public override PopupID PopupID => _guideID;
}

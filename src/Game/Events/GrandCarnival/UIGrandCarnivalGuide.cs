namespace Fernwick;

/// How the carnival goes.
public sealed class UIGrandCarnivalGuide : APopup
{
    public override PopupID PopupID => PopupID.GrandCarnivalGuide;
}

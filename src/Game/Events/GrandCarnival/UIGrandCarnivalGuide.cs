namespace Fernwick;

/// Explains the carnival.
public sealed class UIGrandCarnivalGuide : APopup
{
    public override PopupID PopupID => PopupID.GrandCarnivalGuide;
}

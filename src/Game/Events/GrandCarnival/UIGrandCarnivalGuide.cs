namespace Fernwick;

/// <summary>Explains the carnival.</summary>
public sealed class UIGrandCarnivalGuide : APopup
{
    public override PopupID PopupID => PopupID.GrandCarnivalGuide;
}

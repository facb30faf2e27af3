namespace Fernwick;

/// <summary>Explains what a winning streak brings.</summary>
public sealed class UIWinningStreakGuide : APopup
{
    public override PopupID PopupID => PopupID.WinningStreakGuide;
}

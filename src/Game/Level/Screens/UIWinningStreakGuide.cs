namespace Fernwick;

/// Explains what a winning streak brings.
public sealed class UIWinningStreakGuide : APopup
{
    public override PopupID PopupID => PopupID.WinningStreakGuide;
}

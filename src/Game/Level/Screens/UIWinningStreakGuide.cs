namespace Fernwick;

/// What wins in a row bring.
public sealed class UIWinningStreakGuide : APopup
{
    public override PopupID PopupID => PopupID.WinningStreakGuide;
}

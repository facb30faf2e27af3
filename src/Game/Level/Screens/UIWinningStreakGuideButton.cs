namespace Fernwick;

/// Opens the explanation of the winning streak.
public sealed class UIWinningStreakGuideButton : Component
{
    void OnBtnGuide() => PopupManager.I.Push(PopupID.WinningStreakGuide);
}

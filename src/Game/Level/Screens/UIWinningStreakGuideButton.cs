namespace Fernwick;

/// <summary>Opens the explanation of the winning streak.</summary>
public sealed class UIWinningStreakGuideButton : Component
{
    void OnBtnGuide() => PopupManager.I.Push(PopupID.WinningStreakGuide);
}

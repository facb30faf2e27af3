namespace Fernwick;

/// A strip that closes a screen at the bottom, in the colours of the last level that was offered.
public sealed class UICloseAreaAtBottom : Component
{
    UIThemeByDifficulty _theme = null!;

    /// Fades the strip together with its screen.
    public Group CanvasGroup { get; private set; } = null!;

    protected override void OnCreate() => CanvasGroup = Node.Require<Group>();

    public void Refresh(bool showDifficulty) =>
        _theme.Set(showDifficulty ? Global.TemporaryInfoManager.selectedDisplayDifficultyType : DisplayDifficultyType.Normal);
}

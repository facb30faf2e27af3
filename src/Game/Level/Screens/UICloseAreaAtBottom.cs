namespace Fernwick;

/// A strip below a screen that closes it, in the colours of the level that was last offered.
public sealed class UICloseAreaAtBottom : Component
{
    UIThemeByDifficulty _theme = null!;

    /// Lets it come and go with its screen.
    public Group CanvasGroup { get; private set; } = null!;

    protected override void OnCreate() => CanvasGroup = Node.Require<Group>();

    public void Refresh(bool showDifficulty) =>
        _theme.Set(showDifficulty ? Global.TemporaryInfoManager.selectedDisplayDifficultyType : DisplayDifficultyType.Normal);
}

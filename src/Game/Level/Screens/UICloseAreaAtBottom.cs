namespace Fernwick;

/// <summary>A strip along the lower edge that tells how to close the screen, in the colours of the level that was last begun or offered.</summary>
public sealed class UICloseAreaAtBottom : Component
{
    UIThemeByDifficulty _theme = null!;

    /// <summary>Fades the strip together with its screen.</summary>
    public Group CanvasGroup { get; private set; } = null!;

    protected override void OnCreate() => CanvasGroup = Node.Require<Group>();

    public void Refresh(bool showDifficulty) =>
        _theme.Set(showDifficulty ? Global.TemporaryInfoManager.selectedDisplayDifficultyType : DisplayDifficultyType.Normal);
}

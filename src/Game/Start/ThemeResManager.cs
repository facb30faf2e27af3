namespace Fernwick;

/// How the game looks: theme 1, and what another theme puts in its place. A theme is a folder, content/ResourceTheme/{ID}.
public sealed class ThemeResManager : Singleton<ThemeResManager>
{
    public int ResourceThemeID { get; private set; } = Common.THEMEID_DEFAULT;

    /// What the theme lacks looks as always. Objects that are there already stay as they are.
    public void SetResourceThemeID(int themeID)
    {
        if (themeID == ResourceThemeID) return;
        ResourceThemeID = themeID;
        World.Current.Resources = themeID == Common.THEMEID_DEFAULT ? GameApp.Resources : GameApp.Resources.With($"ResourceTheme/{themeID}");
    }
}

using System.Text.Json;

namespace Fernwick;

/// How the game looks: theme 1, and what the theme of a season puts in its place. A theme is a folder,
/// content/ResourceTheme/{ID}; its pictures lie in content/Pictures/ResourceTheme/{ID}.
public sealed class ThemeResManager : Singleton<ThemeResManager>
{
    public const int THEMEID_DEFAULT = 1;

    static readonly Lazy<ResourceThemeEventData[]> calendar =
        new(static () => ReadCalendar(Content.FileOf("Data/DataBuildObject/ResourceThemeEventData.json")));

    /// The authored files as they always are.
    public static Resources Always { get; } = Resources.In("ResourceTheme/1", "");

    public int ResourceThemeID { get; private set; } = THEMEID_DEFAULT;

    /// What a theme lacks looks as always.
    public static Resources ResourcesOf(int themeID) =>
        themeID == THEMEID_DEFAULT ? Always : Always.With($"ResourceTheme/{themeID}");

    /// What is there already stays as it is: this comes before the first scene, when the other tables are not read yet.
    public static void Dress()
    {
        var theme = I ?? new();
        theme.ResourceThemeID = FindThemeOfToday();
        World.Current.Resources = ResourcesOf(theme.ResourceThemeID);
    }

    /// Developers may choose another than the calendar's.
    public static int FindThemeOfToday() => DevSettings.I is { ResourceThemeID: > 0 and var chosen }
        ? chosen : FindResourceThemeEventData()?.resourceThemeID ?? THEMEID_DEFAULT;

    /// What the calendar says now.
    public static ResourceThemeEventData? FindResourceThemeEventData() =>
        Array.Find(calendar.Value, static row => row.IsInTime(GameTimeManager.UtcNow));

    /// The title tells of damaged tables.
    internal static ResourceThemeEventData[] ReadCalendar(string file)
    {
        try
        {
            return [.. DataFile.ReadTable(file, typeof(ResourceThemeEventData)).Rows.Cast<ResourceThemeEventData>()];
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}

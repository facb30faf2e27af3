using System.Text.Json;

namespace Fernwick;

/// <summary>Chooses how the game looks. Theme 1 is the usual look, and the theme of a season replaces parts of it. A theme is a folder,
/// `content/ResourceTheme/{ID}`; its pictures are in `content/Pictures/ResourceTheme/{ID}`.</summary>
public sealed class ThemeResManager : Singleton<ThemeResManager>
{
    public const int ThemeIDDefault = 1;

    static readonly Lazy<ResourceThemeEventData[]> _calendar =
        new(static () => ReadCalendar(Content.FileOf("Data/DataBuildObject/ResourceThemeEventData.json")));

    /// <summary>The resources of theme 1.</summary>
    public static Resources Always { get; } = Resources.In("ResourceTheme/1", "");

    public int ResourceThemeID { get; private set; } = ThemeIDDefault;

    /// <summary>Returns the resources of a theme. Whatever the theme doesn't have is taken from theme 1.</summary>
    public static Resources ResourcesOf(int themeID) =>
        themeID == ThemeIDDefault ? Always : Always.With($"ResourceTheme/{themeID}");

    /// <summary>Sets today's theme for all that is created from now on. Called before the first scene, when no other table is loaded yet.</summary>
    public static void Dress()
    {
        var theme = I ?? new();
        theme.ResourceThemeID = FindThemeOfToday();
        World.Current.Resources = ResourcesOf(theme.ResourceThemeID);
    }

    /// <summary>Returns the theme of the calendar, or the one that developers have chosen.</summary>
    public static int FindThemeOfToday() => DevSettings.I is { ResourceThemeID: > 0 and var chosen }
        ? chosen : FindResourceThemeEventData()?.resourceThemeID ?? ThemeIDDefault;

    /// <summary>Returns the row of the calendar for the present time, or null.</summary>
    public static ResourceThemeEventData? FindResourceThemeEventData() =>
        Array.Find(_calendar.Value, static row => row.IsInTime(GameTimeManager.UtcNow));

    /// <summary>Returns the rows of the calendar. Returns none if the table is damaged: the title page reports that.</summary>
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

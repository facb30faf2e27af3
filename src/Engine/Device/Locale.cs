using System.Globalization;

namespace Engine;

/// <summary>Finds the player's language and country.</summary>
public static class Locale
{
    static CultureInfo? _place;

    /// <summary>Notes the player's country, and from then on writes all numbers and dates in the same way on every computer. Releases for Linux do
    /// that anyway, and tests too. Elsewhere, for example, the calendar of Saudi Arabia throws for dates before 1900.</summary>
    public static void WriteAlike()
    {
        _place ??= CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
    }

    internal static string FindLanguage() =>
        CultureInfo.CurrentUICulture is { Name: not "" } culture ? culture.TwoLetterISOLanguageName : FindInEnvironment()?[..2] ?? "en";

    internal static string FindCountry()
    {
        var culture = _place ?? CultureInfo.CurrentCulture;
        if (culture is { Name: not "", IsNeutralCulture: false }) return new RegionInfo(culture.Name).TwoLetterISORegionName;
        return FindInEnvironment() is [_, _, '_', var first, var second, ..] ? $"{first}{second}" : "";
    }

    /// <summary>Returns the locale that the environment names, such as "de_DE.UTF-8", or null. Releases for Linux know no cultures, because the
    /// library for them may be missing there.</summary>
    static string? FindInEnvironment()
    {
        foreach (var name in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
            if (Environment.GetEnvironmentVariable(name) is { Length: >= 2 } locale) return locale;
        return null;
    }
}

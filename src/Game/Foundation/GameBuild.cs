using System.Globalization;

namespace Fernwick;

/// <summary>Tells the purpose of this build. A build for players is made with -p:ForPlayers=true.</summary>
public static class GameBuild
{
#if FOR_PLAYERS
    const bool ForPlayers = true;
#else
    const bool ForPlayers = false;
#endif

    /// <summary>True for a build for players. Other builds have a clock that can be moved, and levels in which moves can be taken back.</summary>
    public static bool IsRelease() => ForPlayers;

    /// <summary>True if contests last as long as for players; false makes them short, to try them out.</summary>
    public static bool IsReleaseModeMultiPlay() => true;

    /// <summary>True if play logs are kept.</summary>
    public static bool UseStorageLog() => true;

    /// <summary>The key of this version in the version table.</summary>
    public static readonly string ApplicationVersion = typeof(GameBuild).Assembly.GetName().Version!.ToString(3);

    /// <summary>Orders versions part by part as numbers: 1.10 comes after 1.9, and 1.2 before 1.2.0.</summary>
    public static int CompareApplicationVersion(string? applicationVersion1, string? applicationVersion2) =>
        string.CompareOrdinal(Sortable(applicationVersion1), Sortable(applicationVersion2));

    static string Sortable(string? version) =>
        string.Join('.',
            (version ?? "").Split('.').Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? $"{number:d5}" : "")
            .Where(part => part != ""));
}

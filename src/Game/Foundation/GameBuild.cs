using System.Globalization;

namespace Fernwick;

/// Tells the purpose of this build. A build for players is made with -p:ForPlayers=true.
public static class GameBuild
{
#if FOR_PLAYERS
    const bool ForPlayers = true;
#else
    const bool ForPlayers = false;
#endif

    /// True for a build for players. Other builds have a clock that can be moved, and levels in which moves can be taken back.
    public static bool IsRelease() => ForPlayers;

    /// True if contests last as long as for players; false makes them short, to try them out.
    public static bool IsReleaseModeMultiPlay() => true;

    /// True if play logs are kept.
    public static bool UseStorageLog() => true;

    /// The key of this version in the version table.
    public static readonly string ApplicationVersion = typeof(GameBuild).Assembly.GetName().Version!.ToString(3);

    /// Orders versions part by part as numbers: 1.10 comes after 1.9, and 1.2 before 1.2.0.
    public static int CompareApplicationVersion(string? applicationVersion1, string? applicationVersion2) =>
        string.CompareOrdinal(Sortable(applicationVersion1), Sortable(applicationVersion2));

    static string Sortable(string? version) =>
        string.Join('.',
            (version ?? "").Split('.').Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? $"{number:d5}" : "")
            .Where(part => part != ""));
}

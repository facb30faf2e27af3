namespace Fernwick;

/// What this build is for. A build for players is made with -p:ForPlayers=true.
public static partial class Common
{
#if FOR_PLAYERS
    const bool forPlayers = true;
#else
    const bool forPlayers = false;
#endif

    /// Development builds have a clock that can be moved, and levels whose moves can be taken back.
    public static bool IsRelease() => forPlayers;

    /// Whether competitions run in the cycles that players see, not in the short ones for trying them out.
    public static bool IsReleaseModeMultiPlay() => true;

    /// Whether play logs are kept.
    public static bool UseStorageLog() => true;

    /// The key of this version in the version table.
    public static readonly string ApplicationVersion = typeof(Common).Assembly.GetName().Version!.ToString(3);
}

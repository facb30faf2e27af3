namespace Fernwick;

/// The contests against other players (league, race and arena) and the rankings.
public sealed partial class ContestManager
{
    public const int WinnerRank = 1;

    public ForestLeagueMatching ForestLeague { get; } = new();
    public PonyRaceMatching PonyRace { get; } = new();
    public AllStarArenaMatching AllStarArena { get; } = new();
    public GlobalRanking WorldRanking { get; } = new(true);
    public GlobalRanking CountryRanking { get; } = new(false);

    public CompetitorMultiPlayCachingData KnownPlayers => field ??= CompetitorMultiPlayCachingData.Load();

    public ContestCheats Cheats { get; } = new();

    /// Beginning of the IDs of all competitors that the game has invented.
    public const string MultiPlayFakeDeviceID = Crowd.InventedByGames;

    /// Identifies the player on this computer, not the computer itself.
    public static string DeviceID => Global.Notes?.ID ?? "";

    /// True if the server's time is known. Contests need it, because players can set their own clocks.
    public static bool IsConnected => CloudLink.I is { Time.IsKnown: true };

    /// True if the cloud has answered the last question.
    internal bool IsAnswered { get; set; } = true;

    public static bool IsOffline => !IsConnected || !Global.ContestManager.IsAnswered;

    public void RenewRankings(FetchData how)
    {
        WorldRanking.Renew(how);
        CountryRanking.Renew(how);
    }

    /// Finds out in the background when the cloud can be reached again.
    public void WaitForCloud()
    {
        MainThreadHelper.I.RemovePingCallback(nameof(ContestManager));
        MainThreadHelper.I.AddPingCallback(nameof(ContestManager), () => IsAnswered = true);
    }

    /// Time for contests: the server's if it is known, else the game's.
    public static DateTime SyncedUtcNow => IsConnected ? CloudLink.I.Time.UtcNow : GameTimeManager.UtcNow;
    public static DateTime SyncedNow => IsConnected ? CloudLink.I.Time.Now : GameTimeManager.Now;

    /// Converts a time by `SyncedNow` to UTC ticks of the game's clock, for countdowns.
    public static long ToGameTicks(long syncedLocalTicks) => ToGameClock(GameTimeManager.ToUtc(syncedLocalTicks));

    /// Converts UTC ticks of the server to the game's clock, so that a slow clock helps nobody to win.
    public static long ToGameClock(long syncedUtcTicks) => syncedUtcTicks - (SyncedUtcNow - GameTimeManager.UtcNow).Ticks;

    // ---- searches by the time of a player's last visit

    /// Largest number of keys in a search: the cloud refuses more. Each key stands for ten minutes, and finds players whose last visit was then.
    const int MostKeys = 10;

    public static string MakeQueryableDividedBy10Min(DateTime time) => PlayerSearch.KeyOf(time);

    /// Limits a search to players who were here in the last `minutes`, rounded up to whole days. Those whose last visit was in the last `MostKeys`
    /// periods of ten minutes come first.
    internal static PlayerSearch FindLast(int minutes, PlayerSearch search)
    {
        var now = SyncedUtcNow;
        return search with
        {
            SeenIn = [.. Enumerable.Range(0, Math.Min(minutes / 10 + 1, MostKeys)).Select(i => MakeQueryableDividedBy10Min(now.AddMinutes(-10 * i)))],
            Days = (int)Math.Ceiling(minutes / (24 * 60.0)),
        };
    }
}

namespace Fernwick;

/// <summary>The contests against other players (league, race and arena) and the rankings.</summary>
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

    /// <summary>Beginning of the IDs of all competitors that the game has invented.</summary>
    public const string MultiPlayFakeDeviceID = Crowd.InventedByGames;

    /// <summary>Identifies the player on this computer, not the computer itself.</summary>
    public static string DeviceID => Global.Notes?.ID ?? "";

    /// <summary>True if the server's time is known. Contests need it, because players can set their own clocks.</summary>
    public static bool IsConnected => CloudLink.I is { Time.IsKnown: true };

    /// <summary>True if the cloud has answered the last question.</summary>
    internal bool IsAnswered { get; set; } = true;

    public static bool IsOffline => !IsConnected || !Global.ContestManager.IsAnswered;

    public void RenewRankings(FetchData how)
    {
        WorldRanking.Renew(how);
        CountryRanking.Renew(how);
    }

    /// <summary>Finds out in the background when the cloud can be reached again.</summary>
    public void WaitForCloud()
    {
        MainThreadHelper.I.RemovePingCallback(nameof(ContestManager));
        MainThreadHelper.I.AddPingCallback(nameof(ContestManager), () => IsAnswered = true);
    }

    /// <summary>Time for contests: the server's if it is known, else the game's.</summary>
    public static DateTime SyncedUtcNow => IsConnected ? CloudLink.I.Time.UtcNow : GameTimeManager.UtcNow;
    public static DateTime SyncedNow => IsConnected ? CloudLink.I.Time.Now : GameTimeManager.Now;

    /// <summary>Converts a time by `SyncedNow` to UTC ticks of the game's clock, for countdowns.</summary>
    public static long ToGameTicks(long syncedLocalTicks) => ToGameClock(GameTimeManager.ToUtc(syncedLocalTicks));

    /// <summary>Converts UTC ticks of the server to the game's clock, so that a slow clock helps nobody to win.</summary>
    public static long ToGameClock(long syncedUtcTicks) => syncedUtcTicks - (SyncedUtcNow - GameTimeManager.UtcNow).Ticks;

    // ---- searches by the time of a player's last visit

    /// <summary>Largest number of keys in a search: the cloud refuses more.
    /// Each key stands for ten minutes, and finds players whose last visit was then.</summary>
    const int MostKeys = 10;

    public static string MakeQueryableDividedBy10Min(DateTime time) => PlayerSearch.KeyOf(time);

    /// <summary>Limits a search to players who were here in the last `minutes`, rounded up to whole days. Those whose last visit was in the last
    /// `MostKeys` periods of ten minutes come first.</summary>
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

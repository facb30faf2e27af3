namespace Fernwick;

/// League, race and arena: contests with players who are not here.
public sealed partial class ContestManager
{
    public const int WINNER_RANK = 1;

    public ForestLeagueMatching ForestLeague { get; } = new();
    public PonyRaceMatching PonyRace { get; } = new();
    public AllStarArenaMatching AllStarArena { get; } = new();
    public GlobalRanking WorldRanking { get; } = new(true);
    public GlobalRanking CountryRanking { get; } = new(false);

    public CompetitorMultiPlayCachingData KnownPlayers => field ??= CompetitorMultiPlayCachingData.Load();

    public ContestCheats Cheats { get; } = new();

    /// What the IDs of competitors begin with who are no players.
    public const string MULTI_PLAY_FAKE_DEVICE_ID = "did.multiPlay.fake";

    /// Who the player is for the others.
    public static string DeviceID => Global.Notes?.ID ?? "";

    /// Contests need the documents of the others, and a time that nobody can set.
    public static bool IsConnected => CloudLink.I is { HasServerTime: true };

    /// Whether the cloud has answered the last question.
    internal bool IsAnswered { get; set; } = true;

    public static bool IsOffline => !IsConnected || !Global.ContestManager.IsAnswered;

    public void RenewRankings(FetchData how)
    {
        WorldRanking.Renew(how);
        CountryRanking.Renew(how);
    }

    /// Finds out beside the game when the cloud is there again.
    public void AskAgain()
    {
        MainThreadHelper.I.RemovePingCallback(nameof(ContestManager));
        MainThreadHelper.I.AddPingCallback(nameof(ContestManager), () => IsAnswered = true);
    }

    /// The time of contests: that of the cloud, where it is known.
    public static DateTime SyncedUtcNow => CloudLink.I is { HasServerTime: true } cloud ? cloud.ServerTimeInUTC : GameTimeManager.UtcNow;
    public static DateTime SyncedNow => CloudLink.I is { HasServerTime: true } cloud ? cloud.ServerTimeInLocal : GameTimeManager.Now;

    /// The same moment by the clock of this computer, for countdowns.
    public static long ToGameTicks(long syncedLocalTicks) => ToGameClock(GameTimeManager.ToUtc(syncedLocalTicks));

    /// When others did something, as this computer would tell it: so nobody wins by a clock that is slow.
    public static long ToGameClock(long syncedUtcTicks) => syncedUtcTicks - (SyncedUtcNow - GameTimeManager.UtcNow).Ticks;

    // ---- who was here lately is found by a key for every ten minutes

    /// The cloud searches for so many at once.
    const int MostKeys = 10;

    public static string MakeQueryableDividedBy10Min(DateTime time) => PlayerSearch.KeyOf(time);

    /// The latest keys of so many minutes.
    internal static List<string> MakeKeysOfLast(int minutes)
    {
        var now = SyncedUtcNow;
        return [.. Enumerable.Range(0, Math.Min(minutes / 10 + 1, MostKeys)).Select(i => MakeQueryableDividedBy10Min(now.AddMinutes(-10 * i)))];
    }
}

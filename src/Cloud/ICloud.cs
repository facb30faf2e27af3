global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Globalization;

namespace Fernwick;

/// All that the game asks of a server. Calls that fail throw, and answers may come on any thread. Keys of documents are the numbers of their fields,
/// and whole numbers come back as long.
public interface ICloud
{
    /// ID of this computer; the same after every start.
    string User { get; }

    /// IP address of this computer, as the server saw it at the last sign-in; empty before.
    string Address { get; }

    /// Returns the services whose accounts players can use; none without a server.
    Task<List<AccountProvider>> GetProviders(CancellationToken stop = default);

    /// Signs in this computer, without an account. This makes its `User` known to a server.
    Task SignIn(CancellationToken stop = default);

    /// Signs in with an account of a provider. `present`: the account to which this becomes a further way to sign in. Returns null if the server
    /// refuses.
    Task<SignedIn?> SignIn(string provider, string proof, PresentAccount? present = null, CancellationToken stop = default);

    /// Sends a question about an account's record. Throws if no server answers. If the server doesn't know the pass, the answer says so
    /// (`IsUnknown`).
    Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default);

    /// Pass of the account that owns the documents written from now on; empty for none.
    string AccountPass { get; set; }

    Task<DateTime> GetTime(CancellationToken stop = default);

    /// Returns the documents in the order of the IDs. Missing ones are left out.
    Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default);

    /// Returns league documents as they were at `until`, for contests that are over. Leaves out players who came later.
    Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default);

    /// Replaces the document. Throws if it belongs to another player.
    Task Write(string collection, string id, Fields fields, CancellationToken stop = default);

    Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default);

    Task Send(string path, Stream file, CancellationToken stop = default);

    /// Deletes all that this computer has written without an account.
    Task DeleteEverything(CancellationToken stop = default);
}

public sealed record AccountProvider(string Name, string Authority, string Client);

/// The account that is signed in on this computer, and a new proof by one of its providers that its owner sits here.
public sealed record PresentAccount(string Pass, string Provider, string Proof);

/// A search for players near a level: up to `Lower` below it, and up to `Upper` at or above it. If there are fewer than `Enough`, invented players
/// are added. `Me` is the ID of the searcher's league document, which ends with the ticks of the player's first day.
public sealed record PlayerSearch(string Me, int Level, int Lower, int Upper, int Enough)
{
    /// Keys of up to ten periods of ten minutes (see `KeyOf`). The search looks for players whose last visit was in one of these periods.
    public List<string>? SeenIn { get; init; }

    /// Days that the search looks back for real players if `SeenIn` finds too few. Older games don't send it.
    public int Days { get; init; } = 3;

    /// Returns the key of a period of ten minutes: year, day of the year, hour and minute, such as 2024_32_13_40.
    public static string KeyOf(DateTime time) =>
        string.Create(CultureInfo.InvariantCulture, $"{time.Year}_{time.DayOfYear}_{time.Hour}_{time.Minute / 10 * 10}");

    /// Names of the searcher and of the present rivals. One person may have a game on each of several computers: so no real player with one of these
    /// names is found, and only the first one of several with the same name.
    public List<string> Names { get; init; } = [];

    /// Levels that the player usually wins a day; rivals win about as many. If null, the average since the player's first day is used.
    public double? Pace { get; init; }

    /// Start of the arena that the players must be in, in ticks; 0 for any player.
    public long Cycle { get; init; }

    /// Arena rounds that the player usually wins; null means all.
    public int? Rounds { get; init; }

    /// True to find only players who have won all levels.
    public bool IsLastLevel { get; init; }
}

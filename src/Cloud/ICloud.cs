global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Globalization;

namespace Fernwick;

/// What the game asks of the world outside. A call that fails throws; answers may come on any thread. Documents have the numbers of
/// their fields as keys; whole numbers come back as long.
public interface ICloud
{
    /// The same after every start.
    string User { get; }

    /// Where the server sees this computer, since the last sign-in; empty without one.
    string Address { get; }

    /// Where an account can be had; none without a server.
    Task<List<AccountProvider>> GetProviders(CancellationToken stop = default);

    /// The computer's own sign-in, which makes its User known to a server.
    Task SignIn(CancellationToken stop = default);

    /// Signs in with an account, or adds one to that of the pass. None when it is refused.
    Task<SignedIn?> SignIn(string provider, string proof, string pass = "", CancellationToken stop = default);

    /// Throws while nobody answers who knows the pass.
    Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default);

    /// The pass of the account whose documents are written from now on, or none.
    string AccountPass { get; set; }

    Task<DateTime> GetTime(CancellationToken stop = default);

    /// The documents in the order of the IDs; missing ones are left out.
    Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default);

    /// What others had won at that time, for contests that are over: the league's documents as they were then. Who wasn't there yet is left out.
    Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default);

    /// Takes the place of the document. Fails for one of someone else.
    Task Write(string collection, string id, Fields fields, CancellationToken stop = default);

    Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default);

    Task Send(string path, Stream file, CancellationToken stop = default);

    /// What this computer has written without an account.
    Task DeleteEverything(CancellationToken stop = default);
}

public sealed record AccountProvider(string Name, string Authority, string Client);

/// Players below the level, then those at it or above, nearest first. Me is the ID of the searcher's league document, which ends with
/// the ticks of the player's first day. Invented players join until there are Enough.
public sealed record PlayerSearch(string Me, int Level, int Lower, int Upper, int Enough)
{
    /// The keys of the times at which a player may have been here last; at most ten.
    public List<string>? SeenIn { get; init; }

    /// One for every ten minutes: year, day of the year, hour and minute, such as 2024_32_13_40.
    public static string KeyOf(DateTime time) =>
        string.Create(CultureInfo.InvariantCulture, $"{time.Year}_{time.DayOfYear}_{time.Hour}_{time.Minute / 10 * 10}");

    /// How many levels a day those win who are about equal. Without it, that is what the player has won a day since the first one.
    public double? Pace { get; init; }

    /// The start of the arena that a player must be in; 0 for any.
    public long Cycle { get; init; }

    /// So many rounds of an arena the player usually wins. Without it, all.
    public int? Rounds { get; init; }

    /// Only players who have won all levels.
    public bool IsLastLevel { get; init; }
}

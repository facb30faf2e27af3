global using Fields = System.Collections.Generic.Dictionary<string, object?>;

namespace Fernwick;

/// <summary>All that the game asks of a server. Calls that fail throw, and answers may come on any thread. Keys of documents are the numbers of their
/// fields, and whole numbers come back as long.</summary>
public interface ICloud
{
    /// <summary>ID of this computer; the same after every start.</summary>
    string User { get; }

    /// <summary>IP address of this computer, as the server saw it at the last sign-in; empty before.</summary>
    string Address { get; }

    /// <summary>Returns the services whose accounts players can use; none without a server.</summary>
    Task<List<AccountProvider>> GetProviders(CancellationToken stop = default);

    /// <summary>Signs in this computer, without an account. This makes its `User` known to a server.</summary>
    Task SignIn(CancellationToken stop = default);

    /// <summary>Signs in with an account of a provider. `present`: the account to which this becomes a further way to sign in, or from which the
    /// provider is removed if `proof` is empty. Returns null if the server refuses.</summary>
    Task<SignedIn?> SignIn(string provider, string proof, PresentAccount? present = null, CancellationToken stop = default);

    /// <summary>Sends a question about an account's record. Throws if no server answers. If the server doesn't know the pass, the answer says so
    /// (`IsUnknown`).</summary>
    Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default);

    /// <summary>Pass of the account that owns the documents written from now on; empty for none.</summary>
    string AccountPass { get; set; }

    Task<DateTime> GetTime(CancellationToken stop = default);

    /// <summary>Returns the documents in the order of the IDs. Missing ones are left out.</summary>
    Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default);

    /// <summary>Returns league documents as they were at `until`, for contests that are over. Leaves out players who came later.</summary>
    Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default);

    /// <summary>Replaces the document. Throws if it belongs to another player.</summary>
    Task Write(string collection, string id, Fields fields, CancellationToken stop = default);

    Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default);

    Task Send(string path, Stream file, CancellationToken stop = default);

    /// <summary>Deletes all that this computer has written without an account.</summary>
    Task DeleteEverything(CancellationToken stop = default);
}

public sealed record AccountProvider(string Name, string Authority, string Client);

/// <summary>The account that is signed in on this computer, and a new proof by one of its providers that its owner sits here.</summary>
public sealed record PresentAccount(string Pass, string Provider, string Proof);

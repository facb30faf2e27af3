namespace Fernwick;

public enum AccountDeed
{
    /// Returns the account's record, or replaces it by the one in the question.
    Meet,

    /// Empties the record, and raises the account's `Life` by one.
    Delete,

    /// Ends the pass.
    End,
}

/// A computer's request about the record of one account. The pass decides which account that is.
public sealed record AccountQuestion(AccountDeed Deed, string Pass, int Life)
{
    /// Stamp of the record that the computer has seen last.
    public string Stamp { get; init; } = "";

    /// New record. The server takes it only if its own record still has `Stamp`.
    public Fields? Record { get; init; }

    /// True if the server should answer only once the record is on its disk.
    public bool IsSure { get; init; }
}

/// An account's record on the server. Each write gives the record a new stamp. Each deletion raises `Life` by one.
public sealed record AccountState(int Life, string Stamp, Fields? Record)
{
    /// Gifts that the support has sent since the last deletion.
    public List<Fields> Gifts { get; init; } = [];

    /// Names of the providers that open the account. Null if `IsKnown`, and from older servers.
    public List<string>? Providers { get; init; }

    /// True if the computer already has this record, because it has just sent it, or because the question names its stamp. `Record` is null then.
    public bool IsKnown { get; init; }

    /// True if the record that the computer has sent is on the server's disk.
    public bool IsSure { get; init; }

    /// `IsRefused`: the pass has ended. `IsUnknown`: another server has made the pass.
    public bool IsRefused { get; init; }
    public bool IsUnknown { get; init; }

    /// True if there is a server, but it doesn't deal with the record: the record is too large, the disk is full, or somebody asks too much for this
    /// account.
    public bool IsTurnedAway { get; init; }
}

/// Answer to a successful sign-in, with a pass for this account only. Both begin with the name of the server (see `KnownServer`): the same person
/// has the same ID at all servers with the same provider.
public sealed record SignedIn(string Account, string Pass, AccountState State);

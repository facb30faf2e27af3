namespace Fernwick;

public enum AccountDeed
{
    /// <summary>Returns the account's record, or replaces it by the one in the question.</summary>
    Meet,

    /// <summary>Empties the record, and raises the account's `Life` by one.</summary>
    Delete,

    /// <summary>Ends the pass.</summary>
    End,
}

/// <summary>A computer's request about the record of one account. The pass decides which account that is.</summary>
public sealed record AccountQuestion(AccountDeed Deed, string Pass, int Life)
{
    /// <summary>Stamp of the record that the computer has seen last.</summary>
    public string Stamp { get; init; } = "";

    /// <summary>New record. The server takes it only if its own record still has `Stamp`.</summary>
    public Fields? Record { get; init; }

    /// <summary>True if the server should answer only once the record is on its disk.</summary>
    public bool IsSure { get; init; }
}

/// <summary>An account's record on the server. Each write gives the record a new stamp. Each deletion raises `Life` by one.</summary>
public sealed record AccountState(int Life, string Stamp, Fields? Record)
{
    /// <summary>Gifts that the support has sent since the last deletion.</summary>
    public List<Fields> Gifts { get; init; } = [];

    /// <summary>Names of the providers that open the account. Null if `IsKnown`, and from older servers.</summary>
    public List<string>? Providers { get; init; }

    /// <summary>True if the computer already has this record, because it has just sent it, or because the question names its stamp.
    /// `Record` is null then.</summary>
    public bool IsKnown { get; init; }

    /// <summary>True if the record that the computer has sent is on the server's disk.</summary>
    public bool IsSure { get; init; }

    /// <summary>`IsRefused`: the pass has ended. `IsUnknown`: another server has made the pass.</summary>
    public bool IsRefused { get; init; }
    public bool IsUnknown { get; init; }

    /// <summary>True if there is a server, but it doesn't deal with the record:
    /// the record is too large, the disk is full, or somebody asks too much for this account.</summary>
    public bool IsTurnedAway { get; init; }
}

/// <summary>Answer to a successful sign-in, with a pass for this account only. Both begin with the name of the server (see `KnownServer`): the same
/// person has the same ID at all servers with the same provider.</summary>
public sealed record SignedIn(string Account, string Pass, AccountState State);

namespace Fernwick;

public enum AccountDeed
{
    /// To hear what is there, and to put a record in its place.
    Meet,

    /// To empty the record, which begins the account's next life.
    Delete,

    /// That this pass counts no longer.
    End,
}

/// What a computer asks about the record of one account. The pass names that account and no other.
public sealed record AccountQuestion(AccountDeed Deed, string Pass, int Life)
{
    /// The state that the computer has seen there.
    public string Stamp { get; init; } = "";

    /// To take its place, if that state is still there.
    public Fields? Record { get; init; }

    /// The answer waits until the record is on the disk.
    public bool IsSure { get; init; }
}

/// What is there now. Each write has a stamp of its own, each deletion begins another life.
public sealed record AccountState(int Life, string Stamp, Fields? Record)
{
    /// What the support has sent to this life.
    public List<Fields> Gifts { get; init; } = [];

    /// The record is the one that the computer has sent, or has seen with the stamp of its question: it isn't told again.
    public bool IsKnown { get; init; }

    /// The computer's own record was written, and is on the disk.
    public bool IsSure { get; init; }

    /// The pass counts no longer, or another server has made it.
    public bool IsRefused { get; init; }
    public bool IsUnknown { get; init; }
}

/// Who has signed in, and what is there. The pass leads to this account alone.
public sealed record SignedIn(string Account, string Pass, AccountState State);

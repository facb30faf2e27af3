namespace Fernwick;

/// Notes that this computer saves beside a player's record, and never sends.
public sealed class RecordNotes
{
    /// `account`: the account that the record belongs to, or "" for none. `life`: how often the account had been deleted before this record began.
    public string account = "";
    public int life;

    /// True if something was won, spent or chosen since the record was last sent.
    public bool isNew;

    /// Purchases of this player that are paid, but not delivered yet.
    public List<StorePurchase> receipts = [];

    /// True until the player is told that one of their games was replaced by another: see `RecordKeeper.LoadAside`.
    public bool isAsideNews;
}

/// A paid purchase. Its ID is never used for another one.
public sealed class StorePurchase
{
    public string productID = "", transactionID = "";
}

namespace Fernwick;

/// Notes that this computer saves beside a player's record, and never sends.
public sealed class RecordNotes
{
    /// `account`: the account that the record belongs to, or "" for none. `life`: number of the account's life. Deleting an account begins its next
    /// life.
    public string account = "";
    public int life;

    /// True if something was won, spent or chosen since the record was last sent.
    public bool isNew;

    /// Purchases of this player that are paid, but not delivered yet.
    public List<StorePurchase> receipts = [];

    /// True until the player is told that another game was laid aside.
    public bool isAsideNews;
}

/// A paid purchase. Its ID is never used for another one.
public sealed class StorePurchase
{
    public string productID = "", transactionID = "";
}

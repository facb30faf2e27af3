namespace Fernwick;

/// <summary>Notes that this computer saves beside a player's record, and never sends.</summary>
public sealed class RecordNotes
{
    /// <summary>`account`: the account that the record belongs to, or "" for none.
    /// `life`: how often the account had been deleted before this record began.</summary>
    public string account = "";
    public int life;

    /// <summary>True if something was won, spent or chosen since the record was last sent.</summary>
    public bool isNew;

    /// <summary>Purchases of this player that are paid, but not delivered yet.</summary>
    public List<StorePurchase> receipts = [];

    /// <summary>True until the player is told that one of their games was replaced by another: see `RecordKeeper.LoadAside`.</summary>
    public bool isAsideNews;
}

/// <summary>A paid purchase. Its ID is never used for another one.</summary>
public sealed class StorePurchase
{
    public string productID = "", transactionID = "";
}

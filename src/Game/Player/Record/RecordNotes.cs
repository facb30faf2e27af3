namespace Fernwick;

/// What lies beside a player's record on this computer, and never leaves it.
public sealed class RecordNotes
{
    /// Whose record it is: an account's in one of its lives, or nobody's.
    public string account = "";
    public int life;

    /// Something was won, spent or chosen since the record was last sent.
    public bool isNew;

    /// What was paid for this player, and is yet to be handed over.
    public List<StorePurchase> receipts = [];

    /// The player has yet to be told that another game was laid aside.
    public bool isAsideNews;
}

/// Something paid for. The ID belongs to this one purchase for ever.
public sealed class StorePurchase
{
    public string productID = "", transactionID = "";
}

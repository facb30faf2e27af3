namespace Fernwick;

/// A shop outside the game, where things cost money. ConstData.store chooses it.
public interface IStore
{
    /// What every buyer should know, as the ID of a text; empty when there is nothing to say.
    string NoteID { get; }

    /// Players leave the game to pay, and want to hear how it ended. Others have just said so themselves.
    bool IsOutside { get; }

    /// Whether something can be bought at this moment.
    bool IsInReach { get; }

    /// From now on the listener hears how purchases end. Those that were never confirmed are delivered once more.
    void Open(List<InAppPurchaseData> products, IStoreListener listener);

    /// None when it is not for sale.
    StoreProduct? Find(string productID);

    void Buy(string productID);

    /// The player has it, and it will not be delivered again.
    void Confirm(string transactionID);
}

public sealed record StoreProduct(string ID, string Currency, decimal Price)
{
    public static StoreProduct Of(InAppPurchaseData row) => new(row.productID, "USD", row.Price);
}

public enum StoreFailReason { Unknown, UserCancelled, PaymentDeclined }

/// Everything is told on the thread of the game.
public interface IStoreListener
{
    void OnInitialized();

    /// True when the store can forget the purchase at once; otherwise it waits to be confirmed.
    bool ProcessPurchase(StorePurchase purchase);

    /// The store may say more about it.
    void OnPurchaseFailed(string productID, StoreFailReason reason, string description = "");
}

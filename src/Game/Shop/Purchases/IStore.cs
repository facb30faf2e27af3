namespace Fernwick;

/// A store that sells for money. `ConstData.store` chooses it.
public interface IStore
{
    /// ID of a text that every buyer should read; empty if there is none.
    string NoteID { get; }

    /// True if players leave the game to pay. The game then also thanks them for a purchase, and tells them if it was cancelled.
    bool IsOutside { get; }

    /// True if something can be bought now.
    bool IsInReach { get; }

    /// Opens the store, which tells `listener` how each purchase ends. Purchases that were never confirmed are delivered again.
    void Open(List<InAppPurchaseData> products, IStoreListener listener);

    /// Returns null if the product is not for sale.
    StoreProduct? Find(string productID);

    void Buy(string productID);

    /// Called when the player has got the purchase: it must not be delivered again.
    void Confirm(string transactionID);
}

public sealed record StoreProduct(string ID, string Currency, decimal Price)
{
    public static StoreProduct Of(InAppPurchaseData row) => new(row.productID, "USD", row.Price);
}

public enum StoreFailReason { Unknown, UserCancelled, PaymentDeclined }

/// All methods are called on the game's thread.
public interface IStoreListener
{
    void OnInitialized();

    /// Returns true if the store can close the purchase at once. Otherwise it must wait for `Confirm`.
    bool ProcessPurchase(StorePurchase purchase);

    /// `description`: details from the store, if it has any.
    void OnPurchaseFailed(string productID, StoreFailReason reason, string description = "");
}

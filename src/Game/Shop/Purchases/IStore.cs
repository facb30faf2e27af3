namespace Fernwick;

/// <summary>A store that sells for money. `ConstData.store` chooses it.</summary>
public interface IStore
{
    /// <summary>ID of a text that every buyer should read; empty if there is none.</summary>
    string NoteID { get; }

    /// <summary>True if players leave the game to pay. The game then also thanks them for a purchase, and tells them if it was cancelled.</summary>
    bool IsOutside { get; }

    /// <summary>True if something can be bought now.</summary>
    bool IsInReach { get; }

    /// <summary>Opens the store, which tells `listener` how each purchase ends. Purchases that were never confirmed are delivered again.</summary>
    void Open(List<InAppPurchaseData> products, IStoreListener listener);

    /// <summary>Returns null if the product is not for sale.</summary>
    StoreProduct? Find(string productID);

    void Buy(string productID);

    /// <summary>Called when the player has got the purchase: it must not be delivered again.</summary>
    void Confirm(string transactionID);
}

public sealed record StoreProduct(string ID, string Currency, decimal Price)
{
    public static StoreProduct Of(InAppPurchaseData row) => new(row.productID, "USD", row.Price);
}

public enum StoreFailReason { Unknown, UserCancelled, PaymentDeclined }

/// <summary>All methods are called on the game's thread.</summary>
public interface IStoreListener
{
    void OnInitialized();

    /// <summary>Returns true if the store can close the purchase at once. Otherwise it must wait for `Confirm`.</summary>
    bool ProcessPurchase(StorePurchase purchase);

    /// <summary>`description`: details from the store, if it has any.</summary>
    void OnPurchaseFailed(string productID, StoreFailReason reason, string description = "");
}

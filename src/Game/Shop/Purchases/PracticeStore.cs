namespace Fernwick;

/// <summary>Works like a store outside the game, but takes play money, and says so. Purchases that are not yet confirmed are saved.
/// `ask`: asks the player whether to buy, in the game by the sheet `UIPracticeStore`.</summary>
public sealed class PracticeStore(Action<StoreProduct, Action<PracticeStore.Answer>> ask) : IStore
{
    public enum Answer { Cancel, Decline, Buy }

    readonly Dictionary<string, StoreProduct> _products = [];
    IStoreListener _listener = null!;

    public string NoteID => "shop.practice_note";
    public bool IsOutside => true;
    public bool IsInReach => true;

    /// <summary>Unconfirmed purchases, saved beside the record of the player who has paid.</summary>
    static List<StorePurchase> Receipts => RecordKeeper.I.NotesOn(Player).receipts;
    static string Player => NotesKeeper.I.GetNotes()!.ID;

    public void Open(List<InAppPurchaseData> products, IStoreListener listener)
    {
        _listener = listener;
        foreach (var row in products)
            if (row.Price > 0) _products[row.productID] = StoreProduct.Of(row);
        listener.OnInitialized();
        foreach (var purchase in Receipts.ToArray()) Deliver(purchase);
    }

    public StoreProduct? Find(string productID) => _products.GetValueOrDefault(productID);

    public void Buy(string productID) => ask(_products[productID], answer =>
    {
        if (answer == Answer.Buy) Sell(productID);
        else _listener.OnPurchaseFailed(productID, answer == Answer.Cancel ? StoreFailReason.UserCancelled : StoreFailReason.PaymentDeclined);
    });

    /// <summary>Saves the purchase before anything else, so that it can't get lost.</summary>
    void Sell(string productID)
    {
        var purchase = new StorePurchase { productID = productID, transactionID = $"{Guid.NewGuid():N}" };
        RecordKeeper.I.ChangeNotes(Player, notes => notes.receipts.Add(purchase));
        Deliver(purchase);
    }

    void Deliver(StorePurchase purchase)
    {
        if (_listener.ProcessPurchase(purchase)) Confirm(purchase.transactionID);
    }

    public void Confirm(string transactionID) =>
        RecordKeeper.I.ChangeNotes(Player, notes => notes.receipts.RemoveAll(purchase => purchase.transactionID == transactionID));
}

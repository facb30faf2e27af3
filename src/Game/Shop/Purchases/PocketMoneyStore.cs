namespace Fernwick;

/// <summary>Sells for pocket money. Payment and reward are one step, so there is no receipt to keep.
/// `ask`: asks the player whether to buy, in the game by the sheet `UIPocketMoney`.</summary>
public sealed class PocketMoneyStore(Action<StoreProduct, Action<bool>> ask) : IStore
{
    readonly Dictionary<string, StoreProduct> _products = [];
    IStoreListener _listener = null!;

    /// <summary>Empty, because the shop tells more about pocket money than a note can.</summary>
    public string NoteID => "";
    public bool IsOutside => false;
    public bool IsInReach => true;

    public void Open(List<InAppPurchaseData> products, IStoreListener listener)
    {
        _listener = listener;
        foreach (var row in products)
            if (row.Price > 0) _products[row.productID] = StoreProduct.Of(row);
        listener.OnInitialized();
    }

    public StoreProduct? Find(string productID) => _products.GetValueOrDefault(productID);

    public void Buy(string productID) => ask(_products[productID], isWanted =>
    {
        if (isWanted) _listener.ProcessPurchase(new() { productID = productID });
        else _listener.OnPurchaseFailed(productID, StoreFailReason.UserCancelled);
    });

    public void Confirm(string transactionID) { }
}

using System.Globalization;

namespace Fernwick;

/// <summary>Connects the game with the store. The steps of a purchase, in their order: 1. `Purchase` asks the store. 2. The store answers by
/// `ProcessPurchase` or `OnPurchaseFailed`, which keep the result until the player can see it. 3. `Purchases` takes the result by `TakeNotShown`.
/// After a success, `DoFinalProcess` gives the player the goods, and confirms that to the store.</summary>
public sealed class IAPManager : SingletonComponent<IAPManager>, IStoreListener
{
    /// <summary>ID of the dimmer that is held while a purchase is handed over.</summary>
    const string InnerDimmerID = "IAP.FinalProcess";

    /// <summary>Called when the running purchase has a result; null while none is running.</summary>
    Action? _savedCallback;
    long _lastRequestedFrameCount = -1;

    public IStore? Store { get; private set; }
    public bool IsAvailable { get; private set; }
    public bool IsInReach => Store is { IsInReach: true };

    /// <summary>For developers: every purchase succeeds at once, without the store.</summary>
    public bool GivesForNothing { get; set; }

    /// <summary>Raised when the player has got a purchase.</summary>
    public event Action<ShopItemData>? HandedOver;

    /// <summary>Opens the store. The player must be loaded, because the store at once delivers purchases that an earlier run left open.
    /// Without a store nothing is for sale.</summary>
    public void InitializeIAP(IStore? store)
    {
        if (Store is not null) return;
        Log.Info("Shop", "###InitializeIAP");
        Store = store;
        var products = DataManager.I.GetAllIAPDataList();
        foreach (var row in products)
            if (!row.isConsumable) Log.Info("Shop", $"[IAP]{row.title}:nonConsumable");
        store?.Open(products, this);
    }

    public void OnInitialized()
    {
        IsAvailable = true;
        Log.Info("Shop", "[IAP]OnInitialized");
    }

    /// <summary>Starts a purchase. `callback` is called when it has ended; `TakeNotShown` then returns its result.</summary>
    public void Purchase(string productID, Action callback)
    {
        if (_lastRequestedFrameCount == World.Clock.Frame) return;
        _lastRequestedFrameCount = World.Clock.Frame;
        Log.Info("Shop", $"[IAP]Purchase:{productID}");
        if (!IsAvailable || Store!.Find(productID) is null)
        {
            Log.Info("Shop", IsAvailable ? "[IAP]Purchase.Fail:Product == null" : "[IAP]Purchase.Fail:Not Available");
            callback();
            return;
        }
        Log.Info("Shop", $"[IAP]Purchase.InitiatePurchase:{productID}");
        _savedCallback = callback;
        PurchaseLogs.TrySendIAPLog(IAPLogTiming.Try, productID);
        if (GivesForNothing) ProcessPurchase(new() { productID = productID, transactionID = $"{Guid.NewGuid():N}" });
        else Store.Buy(productID);
    }

    /// <summary>Called by the store for each paid purchase, also for those of an earlier run.
    /// Returns true if the player already has the goods.</summary>
    public bool ProcessPurchase(StorePurchase purchase)
    {
        Log.Info("Shop", "[IAP]ProcessPurchase.Start");
        // Encrypted, because anybody with the transaction ID could claim the purchase.
        CrashReporter.I?.SetCustomKey("last_iap_transaction", $"{purchase.productID}:{Cipher.Encrypt(purchase.transactionID)}");
        var isKnown = DataManager.I.FindIAPData(purchase.productID.ToLowerInvariant()) is not null;
        Log.Info("Shop", "[IAP]ProcessPurchase.PrepareSuccessfulCallback");
        Log.Info("Shop", $"[IAP]ProcessPurchase.PurchaseResult:{(isKnown ? PurchaseResultType.Success : PurchaseResultType.Fail)}");
        if (!isKnown)
        {
            // The purchase stays open at the store: a later version of the game may know the product. The player hears of it only if they have just
            // paid.
            var description = $"[IAP]Invalid Product ID:{purchase.productID}";
            ReportFailure(purchase.productID, StoreFailReason.Unknown, description, fromOnFailed: false);
            if (_savedCallback is null) return false;
            PurchaseLogs.TrySendIAPLog(IAPLogTiming.IAPResult, purchase.productID, StoreFailReason.Unknown, description);
            AddResult(purchase.productID, PurchaseResultType.Fail);
            return false;
        }
        // The purchase was handed over before, and only its confirmation is missing.
        if (Global.Player!.HasPurchase(purchase.transactionID)) return true;
        PurchaseLogs.TrySendIAPLog(IAPLogTiming.IAPResult, purchase.productID);
        AddResult(purchase.productID.ToLowerInvariant(), PurchaseResultType.Success, purchase.transactionID);
        return false;
    }

    public void OnPurchaseFailed(string productID, StoreFailReason reason, string description = "")
    {
        Log.Info("Shop", $"[IAP]PurchaseFailed:{productID}. reason:{reason}{(description == "" ? "" : $". description:{description}")}");
        PurchaseLogs.TrySendIAPLog(IAPLogTiming.IAPResult, productID, reason, description);
        var isCancelled = reason == StoreFailReason.UserCancelled;
        if (!isCancelled) ReportFailure(productID, reason, description, fromOnFailed: true);
        AddResult(productID, isCancelled ? PurchaseResultType.Cancel : PurchaseResultType.Fail);
    }

    /// <summary>Reports the failure to the developers: errors in the log are sent.</summary>
    static void ReportFailure(string productID, StoreFailReason reason, string description, bool fromOnFailed)
    {
        PurchaseLogs.SetFailureKeys(productID, reason, description);
        Log.Error("Shop", $"A purchase has failed. UserUID : {Global.Player?.UserUID}, productID : {productID}, "
            + $"purchaseFailReason : {reason}, fromOnFailed : {fromOnFailed}. {description}");
    }

    // ---- results that the player has not seen

    readonly Queue<NotShownPurchasedInfo> _notShown = [];

    /// <summary>Result of a purchase that the player has not seen yet.
    /// `TransactionID`: the store's ID of a paid purchase; empty without one.</summary>
    public sealed record NotShownPurchasedInfo(string ProductID, PurchaseResultType ResultType, string TransactionID, long Ticks);

    /// <summary>True while a result waits to be shown.</summary>
    public bool HasNotShown => _notShown.Count > 0;

    /// <summary>Returns the next result, which the caller has to show, or null if all were shown.</summary>
    public NotShownPurchasedInfo? TakeNotShown() => _notShown.TryDequeue(out var info) ? info : null;

    void AddResult(string productID, PurchaseResultType type, string transactionID = "")
    {
        _notShown.Enqueue(new(productID, type, transactionID, GameTimeManager.UtcNow.Ticks));
        var callback = _savedCallback;
        _savedCallback = null;
        Log.Info("Shop", $"[IAP]Invoke {(callback is null ? "Without" : "With")} Callback:{type}");
        callback?.Invoke();
    }

    // ---- giving the player the goods

    /// <summary>Gives the player all paid goods that are not confirmed yet, without a screen.
    /// Called when the player signs in or out, or goes on with another of their saved games.</summary>
    public static void GiveAllPaid()
    {
        foreach (var purchase in RecordKeeper.I.NotesOn(NotesKeeper.I.GetNotes()!.ID).receipts.ToArray())
            ProtocolManager.I.Request(ProtocolID.PurchaseShopItem, new Protocol_PurchaseShopItem.RequestParam
            {
                productID = purchase.productID.ToLowerInvariant(), transactionID = purchase.transactionID,
                lastPurchasedTicks = GameTimeManager.UtcNow.Ticks,
            }, null);
    }

    /// <summary>Gives the player what was bought. `onSuccess` gets the reward, or null if the player has it already. After an error the purchase
    /// stays open at the store, which delivers it again at the next start.</summary>
    public IEnumerator<Wait> DoFinalProcess(NotShownPurchasedInfo info, Action<GameRewardData?> onSuccess, Action onError)
    {
        Log.Info("Shop", $"[IAP]TryFinalProcess:{info.ProductID}");
        using var hold = TopDimmer.I?.Hold(InnerDimmerID);
        do yield return Wait.NextFrame;
        while (ProtocolManager.I.IsRunning);
        Log.Info("Shop", $"[IAP]RunFinalProcess:{info.ProductID}");

        var request = new Protocol_PurchaseShopItem.RequestParam { productID = info.ProductID, transactionID = info.TransactionID,
            lastPurchasedTicks = info.Ticks };
        yield return ProtocolManager.I.Ask<Protocol_PurchaseShopItem.ResponseParam>(ProtocolID.PurchaseShopItem, request, response =>
        {
            // Don't confirm before the reward is saved: in memory alone it could still be lost.
            if (RecordKeeper.I.IsSaved(request.userID) && !GivesForNothing) Store?.Confirm(info.TransactionID);
            // Stores give six digits behind the point; no currency has more than three.
            if (Store?.Find(info.ProductID) is { } sold && DataManager.I.FindIAPData(info.ProductID) is { } row)
                Log.Info("Shop", $"Purchase:{sold.Currency},{Prices.ParsePriceString(sold.Price.ToString(CultureInfo.InvariantCulture), 3)},"
                    + $"{row.title},{row.productID},{row.priceInUSD}");
            PurchaseLogs.TrySendIAPLog(IAPLogTiming.ReceiveReward, info.ProductID);
            onSuccess(response.rewardData);
            if (DataManager.I.GetShopItemDataByProductID(info.ProductID) is { } item) HandedOver?.Invoke(item);
        }, _ => onError());
    }
}

namespace Fernwick;

public static class PurchaseLogs
{
    /// <summary>Sends a log about a purchase; `failReason` is null unless it has failed.
    /// The next log of a level contains the number of these logs.</summary>
    public static void TrySendIAPLog(IAPLogTiming timing, string productID, StoreFailReason? failReason = null, string failDescription = "")
    {
        if (!PlayLogs.IsLogged) return;
        var isSent = PlayLogs.TrySendLog(LogEventType.InAppPurchase, () => $"""
            SendIAPLog Exception
            iapLogTiming : {timing}
            purchaseResult : {failReason is null}
            productID : {productID}
            failReason : {failReason ?? StoreFailReason.Unknown}
            failDescription : {failDescription}
            """, log =>
        {
            var row = DataManager.I.FindIAPData(productID);
            log.inAppPurchase = new()
            {
                productID = productID, productName = row?.title ?? "unknown", productPriceInUSD = row?.priceInUSD ?? "0",
                purchaseFailureReason = $"{failReason}", eventType = timing switch
                {
                    IAPLogTiming.Try => "try",
                    IAPLogTiming.ReceiveReward => "receiveReward",
                    _ => failReason is null ? "success" : "fail",
                },
            };
        });
        if (!isSent) SetFailureKeys(productID, failReason ?? StoreFailReason.Unknown, failDescription);
        Global.ChangeNotes(static notes => notes.madePurchaseCountBeforeEndInGame++);
    }

    /// <summary>Adds the failed purchase to the error reports.</summary>
    internal static void SetFailureKeys(string productID, StoreFailReason reason, string description)
    {
        CrashReporter.I?.SetCustomKey("purchase_productID", productID);
        CrashReporter.I?.SetCustomKey("purchase_failReason", $"{reason}");
        CrashReporter.I?.SetCustomKey("purchase_failDescription", description);
    }
}

namespace Fernwick;

public static class PurchaseLogs
{
    /// The next log of a level tells how many there were. A reason belongs to a purchase that has failed.
    public static void TrySendIAPLog(IAPLogTiming timing, string productID, StoreFailReason? failReason = null)
    {
        if (!PlayLogs.IsLogged) return;
        PlayLogs.TrySendLog(LogEventType.InAppPurchase, () => $"SendIAPLog Exception\niapLogTiming : {timing}\nproductID : {productID}", log =>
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
        Global.ChangeNotes(static notes => notes.madePurchaseCountBeforeEndInGame++);
    }
}

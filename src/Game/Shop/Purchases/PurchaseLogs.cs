namespace Fernwick;

public static partial class MainAssetCommon
{
    /// The next log of a level tells how many there were.
    public static void TrySendIAPLog(IAPLogTiming timing, string productID, bool purchaseResult = false, StoreFailReason failReason = StoreFailReason.Unknown)
    {
        if (!IsLogged) return;
        TrySendLog(LogEventType.InAppPurchase, () => $"SendIAPLog Exception\niapLogTiming : {timing}\npurchaseResult : {purchaseResult}\nproductID : {productID}\nfailReason : {failReason}", log =>
        {
            var row = DataManager.I.FindIAPData(productID);
            log.inAppPurchase = new()
            {
                productID = productID, productName = row?.title ?? "unknown", productPriceInUSD = row?.priceInUSD ?? "0",
                eventType = timing switch { IAPLogTiming.ReceiveReward => "receiveReward", IAPLogTiming.Try => "try", _ => purchaseResult ? "success" : "fail" },
                purchaseFailureReason = timing == IAPLogTiming.IAPResult && !purchaseResult ? $"{failReason}" : "",
            };
        });
        Global.ChangeUserInfo(static user => user.madePurchaseCountBeforeEndInGame++);
    }
}

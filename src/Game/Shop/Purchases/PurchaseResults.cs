using static Fernwick.IAPManager;

namespace Fernwick;

public static class PurchaseResults
{
    public static int GetSuccessCount(this List<PurchaseResultInfo> results) =>
        results.Count(result => result.resultType == PurchaseResultType.Success);
    public static PurchaseResultInfo? FindByProductID(this List<PurchaseResultInfo> results, string productID) =>
        results.Find(result => result.productID == productID);
}

using static Fernwick.IAPManager;

namespace Fernwick;

public static partial class ExtensionMethods
{
    public static int GetSuccessCount(this List<PurchaseResultInfo> results) => results.Count(result => result.resultType == PurchaseResultType.Success);
    public static PurchaseResultInfo? FindByProductID(this List<PurchaseResultInfo> results, string productID) => results.Find(result => result.productID == productID);

    public static PurchaseResultInfo? FindByIAPID(this List<PurchaseResultInfo> results, int iapID) =>
        DataManager.I.GetIAPData(iapID) is { } purchase ? results.FindByProductID(purchase.productID) : null;

    public static PurchaseResultInfo? FindByShopItemID(this List<PurchaseResultInfo> results, int shopItemID) =>
        DataManager.I.GetShopItemData(shopItemID) is { } item ? results.FindByIAPID(item.iapID) : null;
}

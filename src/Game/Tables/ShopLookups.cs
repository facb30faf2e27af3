namespace Fernwick;

using Key = DataManager.Key;

public static class ShopLookups
{
    public static NonCashShopData? GetNonCashShopData(this DataManager dataManager, int id) =>
        dataManager.GetData<NonCashShopData>(Key.NonCashShopData, id);

    public static ShopItemData? GetShopItemData(this DataManager dataManager, int id) => dataManager.GetData<ShopItemData>(Key.ShopItemData, id);

    public static List<ShopItemData> GetAllShopItemDataList(this DataManager dataManager) => dataManager.GetDataList<ShopItemData>(Key.ShopItemData);

    /// The product that is bought with the item.
    public static InAppPurchaseData? GetShopItemProductID(this DataManager dataManager, ShopItemData item) => dataManager.GetIAPData(item.iapID);

    public static ShopItemData? GetShopItemDataByProductID(this DataManager dataManager, string productID) =>
        dataManager.FindIAPData(productID) is { } product
            ? dataManager.FindData<ShopItemData>(Key.ShopItemData, row => row.iapID == product.ID) : null;

    public static InAppPurchaseData? GetIAPData(this DataManager dataManager, int id) =>
        dataManager.GetData<InAppPurchaseData>(Key.InAppPurchaseData, id);

    public static List<InAppPurchaseData> GetAllIAPDataList(this DataManager dataManager) =>
        dataManager.GetDataList<InAppPurchaseData>(Key.InAppPurchaseData);

    public static InAppPurchaseData? FindIAPData(this DataManager dataManager, string productID) =>
        dataManager.FindData<InAppPurchaseData>(Key.InAppPurchaseData, row => row.productID == productID);
}

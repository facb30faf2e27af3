namespace Fernwick;

public static partial class ExtensionMethods
{
    public static int GetCurrNeverEndingParadeID(this ServerUserData record) => FindParadeStep(record.neverEndingParadeID, record.purchasedShopItemDataList);
    public static int GetCurrNeverEndingParadeID(this ServerUserInfo player) => FindParadeStep(player.NeverEndingParadeID, player.PurchasedShopItemInfoList);

    /// The first step from this one on that is no offer, or one that was not bought; 0 at the end.
    static int FindParadeStep<T>(int id, List<T>? bought) where T : ServerUserData.ShopItemData => DataManager.I
        .GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData)
        .SkipWhile(step => step.ID != id)
        .FirstOrDefault(step => step.goodsIDType != GoodsIDType.Shop || bought?.Exists(item => item.id == step.goodsID) != true)?.ID ?? 0;
}

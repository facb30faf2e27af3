namespace Fernwick;

public static partial class ExtensionMethods
{
    public static int GetCurrNeverEndingParadeID(this ServerUserInfo player) => player.Record.GetCurrNeverEndingParadeID();

    /// The first step from the player's on that is no offer, or one that was not bought; 0 at the end.
    public static int GetCurrNeverEndingParadeID(this ServerUserData record) => DataManager.I
        .GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData)
        .SkipWhile(step => step.ID != record.neverEndingParadeID)
        .FirstOrDefault(step => step.goodsIDType != GoodsIDType.Shop || !record.IsPurchasedShopItem(step.goodsID, step.goodsID))?.ID ?? 0;
}

namespace Fernwick;

/// <summary>Purchases and gifts of the support belong to the player, whichever record goes on.
/// Each has an ID, so that no record gets it twice.</summary>
public static class PurchaseRules
{
    /// <summary>Returns whether the other record or the server's gifts hold something that this record lacks.</summary>
    public static bool Lacks(this PlayerRecord record, PlayerRecord other, List<PlayerRecord.CSRewardData> gifts) =>
        MissingPurchases(record, other).Any() || MissingGifts(record, [.. other.receivedGiftList, .. gifts]).Any();

    public static void GiveWhatIsMissing(this PlayerRecord record, PlayerRecord other, List<PlayerRecord.CSRewardData> gifts)
    {
        foreach (var purchase in MissingPurchases(record, other).ToArray())
        {
            (record.purchasedShopItemDataList ??= []).Add(CloudForm.Copy(purchase));
            if (DataManager.I.GetShopItemData(purchase.id) is not { } item || DataManager.I.GetRewardData(item.rewardID) is not { } reward) continue;
            record.ApplyRewardData(reward, true);
            FairEvents.Purchase(record, item, new(GameTimeManager.UtcNow, record.level));
        }
        // The player unpacks these gifts in the fair.
        foreach (var gift in MissingGifts(record, [.. other.receivedGiftList, .. gifts]).ToArray())
        {
            record.receivedGiftList.Add(gift.Clone());
            record.csRewardData.Add(gift);
        }
    }

    /// <summary>Removes the IDs of purchases and gifts that the player's `own` game lacks:
    /// they belong to somebody else, and stay in this record alone.</summary>
    public static void KeepGoodsOfOthers(this PlayerRecord record, PlayerRecord own)
    {
        foreach (var purchase in MissingPurchases(own, record)) purchase.transactionID = "";
        foreach (var gift in MissingGifts(own, record.receivedGiftList)) gift.UID = 0;
    }

    static IEnumerable<PlayerRecord.ShopItemData> MissingPurchases(PlayerRecord record, PlayerRecord other) =>
        (other.purchasedShopItemDataList ?? []).Where(purchase => !string.IsNullOrEmpty(purchase.transactionID)
            && record.purchasedShopItemDataList?.Exists(own => own.transactionID == purchase.transactionID) is not true);

    static IEnumerable<PlayerRecord.CSRewardData> MissingGifts(PlayerRecord record, List<PlayerRecord.CSRewardData> gifts) =>
        gifts.DistinctBy(static gift => gift.UID).Where(gift => gift.UID != 0 && !record.receivedGiftList.Exists(own => own.UID == gift.UID));
}

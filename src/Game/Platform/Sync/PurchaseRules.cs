namespace Fernwick;

/// What was paid for is never lost between two computers.
public static class PurchaseRules
{
    /// Of two records of one player the one that is further goes on. What was paid for in the other one comes along, once.
    public static bool TakeOverPurchases(PlayerRecord record, PlayerRecord other, DateTime now)
    {
        var bought = record.purchasedShopItemDataList ??= [];
        var known = bought.ConvertAll(static purchase => purchase.transactionID);
        var missing = other.purchasedShopItemDataList?
            .FindAll(purchase => !string.IsNullOrEmpty(purchase.transactionID) && !known.Contains(purchase.transactionID)) ?? [];
        foreach (var purchase in missing)
        {
            bought.Add(new() { id = purchase.id, transactionID = purchase.transactionID });
            if (DataManager.I.GetShopItemData(purchase.id) is { } item && DataManager.I.GetRewardData(item.rewardID) is { } reward)
                record.ApplyRewardData(reward, true);
        }
        // So the cloud hears of it, and the player's other computers.
        if (missing.Count > 0) record.lastSaveTimeTicks = Math.Max(record.lastSaveTimeTicks, now.Ticks);
        return missing.Count > 0;
    }
}

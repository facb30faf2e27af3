namespace Fernwick;

/// A row of gifts and offers, taken step by step.
public static class ParadeRules
{
    /// Takes a step. What is bought in the shop is paid out there.
    public static ProtocolErrorCode ObtainNeverEndingParade(PlayerRecord record, int neverEndingParadeID, out GameRewardData? rewardData,
        out int nextNeverEndingParadeID)
    {
        (rewardData, nextNeverEndingParadeID) = (null, 0);
        if (neverEndingParadeID == 0) return ProtocolErrorCode.NeverEndingParadeFinished;
        var rows = ParadeRows;
        var index = Array.FindIndex(rows, row => row.ID == neverEndingParadeID);
        var type = index < 0 ? GoodsIDType.None : rows[index].goodsIDType;
        if (type == GoodsIDType.Shop) rewardData = DataManager.I.GetRewardData(DataManager.I.GetShopItemData(rows[index].goodsID)?.rewardID ?? 0);
        else if (type == GoodsIDType.Reward) record.ApplyRewardData(rewardData = DataManager.I.GetRewardData(rows[index].goodsID), false);
        else
        {
            Log.Error("Protocol", $"ObtainNeverEndingParade failed. GoodsIDType: {type}");
            return ProtocolErrorCode.Fail;
        }
        record.neverEndingParadeID = nextNeverEndingParadeID = rows.ElementAtOrDefault(index + 1)?.ID ?? 0;
        return ProtocolErrorCode.Success;
    }

    /// A new parade follows some time after the last one.
    public static bool CheckRefreshNeverEndingParade(PlayerRecord record, DateTime utcNow)
    {
        var minutes = (long)ConstDataManager.I.Data.neverEndingParadeDuration + ConstDataManager.I.Data.neverEndingParadeCooltime;
        return utcNow.Ticks >= record.neverEndingParadeStartTimeTicks + minutes * TimeSpan.TicksPerMinute && RefreshNeverEndingParade(record, utcNow);
    }

    /// Its offers can be bought once more.
    public static bool RefreshNeverEndingParade(PlayerRecord record, DateTime utcNow)
    {
        foreach (var purchase in record.purchasedShopItemDataList ?? [])
            purchase.isPast |= Array.Exists(ParadeRows, row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == purchase.id);
        (record.neverEndingParadeID, record.neverEndingParadeStartTimeTicks) = (ParadeRows.FirstOrDefault()?.ID ?? 0, utcNow.Ticks);
        return true;
    }

    static NeverEndingParadeData[] ParadeRows => DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData);

    public static int GetCurrNeverEndingParadeID(this PlayerView player) => player.Record.GetCurrNeverEndingParadeID();

    /// The first step from the player's on that is no offer, or one that was not bought; 0 at the end.
    public static int GetCurrNeverEndingParadeID(this PlayerRecord record) => DataManager.I
        .GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData)
        .SkipWhile(step => step.ID != record.neverEndingParadeID)
        .FirstOrDefault(step => step.goodsIDType != GoodsIDType.Shop || !record.IsPurchasedShopItem(step.goodsID, step.goodsID))?.ID ?? 0;

    public static long GetNeverEndingParadeEndTicks(PlayerView player) =>
        player.NeverEndingParadeStartTimeTicks + ConstDataManager.I.Data.neverEndingParadeDuration * TimeSpan.TicksPerMinute;

    /// It passes now, and has a card left.
    public static bool IsNeverEndingParadeOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.NeverEndingParade) && !player.IsAbusingState()
        && GameTimeManager.UtcNow.Ticks < GetNeverEndingParadeEndTicks(player) && player.GetCurrNeverEndingParadeID() != 0;
}

namespace Fernwick;

/// The parade of gifts and offers, one step at a time.
public static partial class NetworkLogic
{
    /// What an offer brings is paid by its purchase, a gift here. After the last step comes 0.
    public static ProtocolErrorCode ObtainNeverEndingParade(ServerUserData record, int neverEndingParadeID, out GameRewardData? rewardData, out int nextNeverEndingParadeID)
    {
        (rewardData, nextNeverEndingParadeID) = (null, 0);
        if (neverEndingParadeID == 0) return ProtocolErrorCode.NeverEndingParadeFinished;
        var row = DataManager.I.GetNeverEndingParadeData(neverEndingParadeID);
        if (row is { goodsIDType: GoodsIDType.Shop }) rewardData = DataManager.I.GetShopItemData(row.goodsID) is { } item ? DataManager.I.GetRewardData(item.rewardID) : null;
        else if (row is { goodsIDType: GoodsIDType.Reward }) record.ApplyRewardData(rewardData = DataManager.I.GetRewardData(row.goodsID), false);
        else
        {
            Log.Error("Protocol", $"ObtainNeverEndingParade failed. GoodsIDType: {row?.goodsIDType}");
            return ProtocolErrorCode.Fail;
        }
        var rows = DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData);
        nextNeverEndingParadeID = rows.ElementAtOrDefault(Array.IndexOf(rows, row) + 1)?.ID ?? 0;
        record.neverEndingParadeID = nextNeverEndingParadeID;
        return ProtocolErrorCode.Success;
    }
}

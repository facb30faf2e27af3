namespace Fernwick;

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    /// Number of the parade. All its wagons have the same one.
    public int parade;

    /// Only in the first wagon: the parade is for players who won at least this many levels during the last one.
    public int winCount;
    public GoodsIDType goodsIDType;
    [SubDependency(DataManager.Key.GameRewardData, nameof(goodsIDType), GoodsIDType.Reward)]
    [SubDependency(DataManager.Key.ShopItemData, nameof(goodsIDType), GoodsIDType.Shop)]
    public int goodsID;
    public TreasureBoxType boxType;

    /// Mission that opens the wagon; 0 for none.
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;

    public GameRewardData? GetReward() =>
        DataManager.I.GetRewardData(goodsIDType == GoodsIDType.Shop ? DataManager.I.GetShopItemData(goodsID)?.rewardID ?? 0 : goodsID);
}

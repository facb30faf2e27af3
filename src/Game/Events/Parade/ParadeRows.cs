namespace Fernwick;

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    /// <summary>Number of the parade. All its wagons have the same one.</summary>
    public int parade;

    /// <summary>Only in the first wagon: the parade is for players who won at least this many levels during the last one.</summary>
    public int winCount;
    public GoodsIDType goodsIDType;
    [SubDependency(DataManager.Key.GameRewardData, nameof(goodsIDType), GoodsIDType.Reward)]
    [SubDependency(DataManager.Key.ShopItemData, nameof(goodsIDType), GoodsIDType.Shop)]
    public int goodsID;
    public TreasureBoxType boxType;

    /// <summary>Mission that opens the wagon; 0 for none.</summary>
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;

    public GameRewardData? GetReward() =>
        DataManager.I.GetRewardData(goodsIDType == GoodsIDType.Shop ? DataManager.I.GetShopItemData(goodsID)?.rewardID ?? 0 : goodsID);
}

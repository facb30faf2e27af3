namespace Fernwick;

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    /// Those with the same number pass together.
    public int parade;

    /// The first one leads them to those who have won so many levels while the last parade passed.
    public int winCount;
    public GoodsIDType goodsIDType;
    [SubDependency(DataManager.Key.GameRewardData, nameof(goodsIDType), GoodsIDType.Reward)]
    [SubDependency(DataManager.Key.ShopItemData, nameof(goodsIDType), GoodsIDType.Shop)]
    public int goodsID;
    public TreasureBoxType boxType;

    /// What opens the wagon; 0 for nothing.
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;

    public GameRewardData? GetReward() =>
        DataManager.I.GetRewardData(goodsIDType == GoodsIDType.Shop ? DataManager.I.GetShopItemData(goodsID)?.rewardID ?? 0 : goodsID);
}

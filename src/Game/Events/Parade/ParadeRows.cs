namespace Fernwick;

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    public GoodsIDType goodsIDType;
    [SubDependency(DataManager.Key.GameRewardData, nameof(goodsIDType), GoodsIDType.Reward)]
    [SubDependency(DataManager.Key.ShopItemData, nameof(goodsIDType), GoodsIDType.Shop)]
    public int goodsID;
    public TreasureBoxType boxType;
}

namespace Fernwick;

public sealed partial class ConstData
{
    public int mergeElementInventorySizeDefault;
    public int mergeElementInventorySizeMax;
    public int[] mergeElementInventoryExpandCoinCosts = [];
    public int[] mergeEnergyShopPurchaseCoinCosts = [];
    public int mergeEnergyShopRewardID;
    public int energyFillTimeMinute;
    public int energyMax;

    /// Building sites ask for less if the player wins fewer levels than this during a parade.
    public int mergeLightWinCount;

    public int[] alwaysActivateSpawnerExpGaugePermyriadArray = [];
}

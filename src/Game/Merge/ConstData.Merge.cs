namespace Fernwick;

public sealed partial class ConstData
{
    public int mergeElementInventorySizeMax;
    public int[] mergeElementInventoryExpandCoinCosts = [];

    /// <summary>Building sites ask for less if the player wins fewer levels than this during a parade.</summary>
    public int mergeLightWinCount;

    public int[] alwaysActivateSpawnerExpGaugePermyriadArray = [];
}

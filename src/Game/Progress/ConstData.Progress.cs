namespace Fernwick;

public sealed partial class ConstData
{
    public int successRewardCoinBase;
    public int successRewardCoinPerPowerUp;
    public int successRewardEnergyBase;

    /// How many times a level counts during double time.
    public int hotTimeRewardRate;

    [Dependency(DataManager.Key.LoseDegreeWeightData)] public int giveUpLoseDegreeWeightDataID;
    public int hardWinHistoryCount;
    public int hardWinScoreWeightPermyriad;
}

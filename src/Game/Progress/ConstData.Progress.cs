namespace Fernwick;

public sealed partial class ConstData
{
    public int successRewardCoinBase;
    public int successRewardCoinPerPowerUp;

    [Dependency(DataManager.Key.LoseDegreeWeightData)] public int giveUpLoseDegreeWeightDataID;
    public int hardWinHistoryCount;
    public int hardWinScoreWeightPermyriad;
    public int dynamicDifficultyIDMin;
    public int tryDifficultyIndexLoopFromLast;
    public int decreaseDifficulty_InAppPurchase;
    public int dynamicDifficultyTargetDiffThresholdPermyriadUp;
    public int dynamicDifficultyTargetDiffThresholdPermyriadDown;
}

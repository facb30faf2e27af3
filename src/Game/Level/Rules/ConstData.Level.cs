namespace Fernwick;

public sealed partial class ConstData
{
    public int numberOfMovesToShowNotice;

    /// <summary>`boosterInGameNotiNoWorthInputTime`: seconds without a useful move before a booster is hinted at. `boosterInGameNotiRemainMove`: with
    /// this number of moves or fewer, the hint comes at once.</summary>
    public float boosterInGameNotiNoWorthInputTime;
    public int boosterInGameNotiRemainMove;

    public int addPowerUpLineDirBlockerTarget;
    public int addPowerUpLineDirBlockerTargetMax;
    public int[] tryDifficultyIDListForDynamicDifficulty_1 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_2 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_3 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_4 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_5 = [];
    public int powerUpScore_LB;
    public int powerUpScore_AB;
    public int powerUpScore_CC;
    public int powerUpCombinationScore_CC_CC;
    public int powerUpCombinationScoreWeight_LB_LB;
    public int powerUpCombinationScoreWeight_AB_AB;
    public int powerUpCombinationScoreWeight_AB_LB;
    public int easyThresholdForDynamicDifficulty;
    public int easyThresholdExceedToleranceCount;
    public int difficultyChangeForEasyThreshold;
    public int dynamicDifficultyChangeDegreeWeightPermyriad;
    public int[] consecutivePieceSpawnProbabilityWeights = [];
    public int surplusPowerUpSkillPoint;
    public int skillGaugeWeightPermyriadForDynamicDifficulty;

    public int[] GetTryDifficultyIDListForDynamicDifficulty(int pieceCount)
    {
        switch (pieceCount)
        {
            case 1: return tryDifficultyIDListForDynamicDifficulty_1;
            case 2: return tryDifficultyIDListForDynamicDifficulty_2;
            case 3: return tryDifficultyIDListForDynamicDifficulty_3;
            case 4: return tryDifficultyIDListForDynamicDifficulty_4;
            case 5: return tryDifficultyIDListForDynamicDifficulty_5;
        }
        Log.Error("Data", $"Invalid piece count : {pieceCount}");
        return tryDifficultyIDListForDynamicDifficulty_4;
    }
}

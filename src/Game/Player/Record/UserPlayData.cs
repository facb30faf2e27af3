namespace Fernwick;

/// <summary>The player's results in one level category. The difficulty depends on them.</summary>
public sealed class UserPlayData
{
    [Field(0)] public int levelCategoryID;
    [Field(10)] public int loseStreakScore;
    [Field(11)] public int winStreakScore;
    [Field(12)] public int loseStreakCount;
    [Field(13)] public int winStreakCount;
    [Field(14)] public int tryDifficultySignedIndex;
    [Field(15)] public bool arrivedTryDifficultySequenceEnd;
    [Field(20)] public int clearStreakID;
    [Field(21)] public int hardClearStreakID;
    [Field(22)] public int failStreakID;
    [Field(23)] public int absoluteLogicPurchaseID;
    [Field(24)] public int absoluteLogicAccessTimeID;
    [Field(25)] public int accessTimeDiff;
    [Field(26)] public int hardClearStreakScore;

    public UserPlayData() { }
    public UserPlayData(int levelCategoryID) => this.levelCategoryID = levelCategoryID;

    /// <summary>Resets everything except the category and `arrivedTryDifficultySequenceEnd`.</summary>
    public void Reset()
    {
        (loseStreakScore, winStreakScore, loseStreakCount, winStreakCount, hardClearStreakScore) = (0, 0, 0, 0, 0);
        (tryDifficultySignedIndex, accessTimeDiff) = (0, 0);
        (clearStreakID, hardClearStreakID, failStreakID, absoluteLogicPurchaseID, absoluteLogicAccessTimeID) = (0, 0, 0, 0, 0);
    }
}

namespace Fernwick;

/// How the player fares in one level category. The difficulty follows it.
public sealed class UserPlayData
{
    [FireStoreField(0)] public int levelCategoryID;
    [FireStoreField(10)] public int loseStreakScore;
    [FireStoreField(11)] public int winStreakScore;
    [FireStoreField(12)] public int loseStreakCount;
    [FireStoreField(13)] public int winStreakCount;
    [FireStoreField(14)] public int tryDifficultySignedIndex;
    [FireStoreField(15)] public bool arrivedTryDifficultySequenceEnd;
    [FireStoreField(20)] public int clearStreakID;
    [FireStoreField(21)] public int hardClearStreakID;
    [FireStoreField(22)] public int failStreakID;
    [FireStoreField(23)] public int absolutLogicPurchaseID;
    [FireStoreField(24)] public int absolutLogicAccessTimeID;
    [FireStoreField(25)] public int accessTimeDiff;
    [FireStoreField(26)] public int hardClearStreakScore;

    public UserPlayData() { }
    public UserPlayData(int levelCategoryID) => this.levelCategoryID = levelCategoryID;

    /// The category stays, and whether the end of its sequence was reached.
    public void Reset()
    {
        (loseStreakScore, winStreakScore, loseStreakCount, winStreakCount, hardClearStreakScore) = (0, 0, 0, 0, 0);
        (tryDifficultySignedIndex, accessTimeDiff) = (0, 0);
        (clearStreakID, hardClearStreakID, failStreakID, absolutLogicPurchaseID, absolutLogicAccessTimeID) = (0, 0, 0, 0, 0);
    }

    public UserPlayData Clone() => (UserPlayData)MemberwiseClone();
}

namespace Fernwick;

/// How the player fares in each level category.
public sealed partial class PlayerRecord
{
    /// Makes the entry of a category that has none, and so changes the record.
    public UserPlayData GetUserPlayData(int levelCategoryID)
    {
        userPlayDataList ??= [];
        if (userPlayDataList.Find(data => data.levelCategoryID == levelCategoryID) is { } data) return data;
        data = new(levelCategoryID);
        var larger = userPlayDataList.FindLastIndex(other => other.levelCategoryID > levelCategoryID);
        userPlayDataList.Insert(larger < 0 ? userPlayDataList.Count : larger, data);
        return data;
    }

    public int GetLoseStreakScore(int levelCategoryID) => GetUserPlayData(levelCategoryID).loseStreakScore;
    public int GetWinStreakScore(int levelCategoryID) => GetUserPlayData(levelCategoryID).winStreakScore;
    public int GetLoseStreakCount(int levelCategoryID) => GetUserPlayData(levelCategoryID).loseStreakCount;
    public int GetWinStreakCount(int levelCategoryID) => GetUserPlayData(levelCategoryID).winStreakCount;
    public int GetTryDifficultySignedIndex(int levelCategoryID) => GetUserPlayData(levelCategoryID).tryDifficultySignedIndex;
    public bool GetArrivedTryDifficultySequenceEnd(int levelCategoryID) => GetUserPlayData(levelCategoryID).arrivedTryDifficultySequenceEnd;
    public int GetClearStreakID(int levelCategoryID) => GetUserPlayData(levelCategoryID).clearStreakID;
    public int GetHardClearStreakID(int levelCategoryID) => GetUserPlayData(levelCategoryID).hardClearStreakID;
    public int GetFailStreakID(int levelCategoryID) => GetUserPlayData(levelCategoryID).failStreakID;
    public int GetAbsoluteLogicPurchaseID(int levelCategoryID) => GetUserPlayData(levelCategoryID).absoluteLogicPurchaseID;
    public int GetAbsoluteLogicAccessTimeID(int levelCategoryID) => GetUserPlayData(levelCategoryID).absoluteLogicAccessTimeID;
    public int GetHardClearStreakScore(int levelCategoryID) => GetUserPlayData(levelCategoryID).hardClearStreakScore;

    public void SetLoseStreakScore(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).loseStreakScore = value;
    public void SetWinStreakScore(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).winStreakScore = value;
    public void SetLoseStreakCount(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).loseStreakCount = value;
    public void SetWinStreakCount(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).winStreakCount = value;
    public void SetArrivedTryDifficultySequenceEnd(int levelCategoryID, bool value) =>
        GetUserPlayData(levelCategoryID).arrivedTryDifficultySequenceEnd = value;
    public void SetClearStreakID(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).clearStreakID = value;
    public void SetHardClearStreakID(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).hardClearStreakID = value;
    public void SetFailStreakID(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).failStreakID = value;
    public void SetAbsoluteLogicPurchaseID(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).absoluteLogicPurchaseID = value;
    public void SetAbsoluteLogicAccessTimeID(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).absoluteLogicAccessTimeID = value;
    public void SetAccessTimeDiff(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).accessTimeDiff = value;
    public void SetHardClearStreakScore(int levelCategoryID, int value) => GetUserPlayData(levelCategoryID).hardClearStreakScore = value;

    /// The second entry from the end is the lowest that a sequence goes back to. What lies below is reported, and kept.
    public void SetTryDifficultySignedIndex(int levelCategoryID, int value)
    {
        if (value < Numbers.GetSignedBackwardIndex(1))
            Log.Error("Record",
                $"Invalid tryDifficultySignedIndex : {value}, useReleaseLevel : {useReleaseLevel}, levelGroupID : {levelGroupID}, level : {level}");
        GetUserPlayData(levelCategoryID).tryDifficultySignedIndex = value;
    }

    public void AddLoseStreakScore(int levelCategoryID, int amount) => GetUserPlayData(levelCategoryID).loseStreakScore += amount;
    public void AddWinStreakScore(int levelCategoryID, int amount) => GetUserPlayData(levelCategoryID).winStreakScore += amount;
    public void AddLoseStreakCount(int levelCategoryID, int amount) => GetUserPlayData(levelCategoryID).loseStreakCount += amount;
    public void AddWinStreakCount(int levelCategoryID, int amount) => GetUserPlayData(levelCategoryID).winStreakCount += amount;

    /// How a hard level went.
    public class HardWinResultData
    {
        [Field(0)] public int level;
        [Field(1)] public int loseCount;
        [Field(2)] public int degreeSum;
    }
}

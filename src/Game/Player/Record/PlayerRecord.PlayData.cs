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

    /// For whoever leads to harder levels. The second entry from the end is the lowest that a sequence goes back to. What lies below is
    /// reported, and kept.
    public void SetTryDifficultySignedIndex(int levelCategoryID, int value)
    {
        if (value < Numbers.GetSignedBackwardIndex(1))
            Log.Error("Record",
                $"Invalid tryDifficultySignedIndex : {value}, useReleaseLevel : {useReleaseLevel}, levelGroupID : {levelGroupID}, level : {level}");
        GetUserPlayData(levelCategoryID).tryDifficultySignedIndex = value;
    }

    /// How a hard level went.
    public class HardWinResultData
    {
        [Field(0)] public int level;
        [Field(1)] public int loseCount;
        [Field(2)] public int degreeSum;
    }
}

namespace Fernwick;

/// <summary>The player's results in each level category.</summary>
public sealed partial class PlayerRecord
{
    /// <summary>Returns the results in this category. Adds an entry to the record if there is none.</summary>
    public UserPlayData GetUserPlayData(int levelCategoryID)
    {
        userPlayDataList ??= [];
        if (userPlayDataList.Find(data => data.levelCategoryID == levelCategoryID) is { } data) return data;
        data = new(levelCategoryID);
        var larger = userPlayDataList.FindLastIndex(other => other.levelCategoryID > levelCategoryID);
        userPlayDataList.Insert(larger < 0 ? userPlayDataList.Count : larger, data);
        return data;
    }

    /// <summary>Sets the position in the sequence of difficulties, for rules that make levels harder.
    /// A position below the hardest entry is logged as an error, but set.</summary>
    public void SetTryDifficultySignedIndex(int levelCategoryID, int value)
    {
        if (value < Numbers.GetSignedBackwardIndex(1))
            Log.Error("Record",
                $"Invalid tryDifficultySignedIndex : {value}, useReleaseLevel : {useReleaseLevel}, levelGroupID : {levelGroupID}, level : {level}");
        GetUserPlayData(levelCategoryID).tryDifficultySignedIndex = value;
    }

    /// <summary>The losses at one level until it is won. `degreeSum`: sum of their weights, see `LoseDegreeWeightData`.</summary>
    public class HardWinResultData
    {
        [Field(0)] public int level;
        [Field(1)] public int loseCount;
        [Field(2)] public int degreeSum;
    }
}

namespace Fernwick;

/// <summary>The file of a level, by the number that players see. Group 1 is the main line.</summary>
public sealed class ReleaseLevelData : AData
{
    public int releaseGroup;
    public int releaseLevel;
    [Dependency(DataManager.Key.TryDifficultySequenceData, RelatedDataFieldName = "levelGroupID", Group = 0)] public int fileGroup;
    [Dependency(DataManager.Key.TryDifficultySequenceData, RelatedDataFieldName = "level", Group = 0)] public int fileLevel;

    public override DataID GetID() => MakeID(releaseGroup, releaseLevel);
    public static DoubleID MakeID(int releaseGroup, int releaseLevel) => new(releaseGroup, releaseLevel);
}

/// <summary>A category of levels. `ID`: 1 for the main levels, 2 for the grand carnival, 3 for the all-star arena.</summary>
public sealed class LevelCategoryData : ASingleIDData_Int
{
    public CurrencyType consumeCurrencyType;
    public bool applyContents;
    public bool useWinningStreak;
    public bool showAdsButton;

    /// <summary>True if the skill of a level can be used at once.</summary>
    public bool beginsWithSkill;
    public int[] addMoves = [];

    public int GetAddMove(int tryCount) => AddMoves.At(addMoves, tryCount);
}

/// <summary>Extra moves of levels with this skill: one entry for each number of tries that a level is meant to take.</summary>
public sealed class LevelOverrideBySkillData : AData
{
    [Dependency(DataManager.Key.SkillData)] public int skillID;
    public int[] addMoves = [];

    public override DataID GetID() => skillID;
    public int GetAddMove(int tryCount) => AddMoves.At(addMoves, tryCount);
}

static class AddMoves
{
    /// <summary>Returns the entry for this number of tries, or the last entry if there are fewer.</summary>
    public static int At(int[] addMoves, int tryCount) =>
        tryCount < 1 || addMoves.Length == 0 ? 0 : addMoves[Math.Min(tryCount, addMoves.Length) - 1];
}

/// <summary>Extra moves for the levels of a category that are meant to take `targetTryCount` tries and have at most `maxMoves` moves.</summary>
public sealed class LevelCategoryAddMovesData : AData
{
    [Dependency(DataManager.Key.LevelCategoryData)] public int ID;
    public int targetTryCount;
    public int maxMoves;
    public int addMoves;

    public override DataID GetID() => MakeID(ID, targetTryCount, maxMoves);
    public static TripleID MakeID(int id, int targetTryCount, int maxMoves) => new(id, targetTryCount, maxMoves);
}

public sealed class LevelCategoryStageLevelData : AData
{
    [Dependency(DataManager.Key.LevelCategoryData)] public int levelCategoryID;
    public int stage;
    public int level;

    /// <summary>Levels that the player must have won during a parade to get this level. Players with fewer wins get a shorter carnival.</summary>
    public int winCount;
    public int[] targetTryCounts = [];
    [Dependency(DataManager.Key.SkillData, NoneValue = 0)] public int skillID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public RewardBoxLevel rewardBoxLevel;

    /// <summary>Used instead of `rewardID` and `rewardBoxLevel` in a further carnival on the same day.</summary>
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int smallRewardID;
    public RewardBoxLevel smallRewardBoxLevel;

    public override DataID GetID() => MakeID(levelCategoryID, stage, level);
    public static TripleID MakeID(int levelCategoryID, int stage, int level) => new(levelCategoryID, stage, level);

    public override string CustomValidation(DataManager dataManager)
    {
        var name = $"LevelCategoryStageLevelData ID : {GetID()}";
        var faults = new List<string>();
        if (stage < 1) faults.Add($"Invalid stage. {name}");
        if (level < 1) faults.Add($"Invalid level. {name}");
        if (targetTryCounts.Length == 0) faults.Add($"targetTryCounts is empty. {name}");
        foreach (var count in targetTryCounts) if (count < 1) faults.Add($"Invalid targetTryCount. {name}, targetTryCount : {count}");
        return string.Join('\n', faults);
    }
}

public sealed class RandomLevelListData : ASingleIDData_Int
{
    public int[] randomLevelList = [];
}

/// <summary>The last level and the last episode of a version of the game.</summary>
public sealed class VersionData : ASingleIDData_String
{
    public int maxLevel;
    [Dependency(DataManager.Key.EpisodeData, NoneValue = 0)] public int maxEpisodeID;
}

namespace Fernwick;

/// Which file a level of the players' own count lies in. Group 1 is the line of main levels.
public sealed class ReleaseLevelData : AData
{
    public int releaseGroup;
    public int releaseLevel;
    [Dependency(DataManager.Key.TryDifficultySequenceData, RelatedDataFieldName = "levelGroupID", Group = 0)] public int fileGroup;
    [Dependency(DataManager.Key.TryDifficultySequenceData, RelatedDataFieldName = "level", Group = 0)] public int fileLevel;

    public override DataID GetID() => MakeID(releaseGroup, releaseLevel);
    public static DoubleID MakeID(int releaseGroup, int releaseLevel) => new(releaseGroup, releaseLevel);
}

/// How hard a level is, from try to try.
public sealed class TryDifficultySequenceData : AData
{
    public int levelGroupID;
    public int level;

    /// So many tries the level is meant to take.
    public int targetTryCount;
    public int earlySpawnMoveCount;
    public DisplayDifficultyType displayDifficultyType;
    [Dependency(DataManager.Key.DifficultySequenceTemplateData)] public int difficultySequenceID;

    /// After so many moves the boosters of the start are placed; below 0 the level takes none.
    public int prePlayBoosterMoveCount;

    /// A note of the author's: what the level does is said by the move count above.
    public bool noPrePlayBooster;

    /// Who is out of moves has lost, and nobody offers more.
    public bool noContinue;

    /// The level gives these away, as many as the player likes.
    [Dependency(DataManager.Key.BoosterData)] public int[] infiniteBoosterIDs = [];
    public bool noAllStarArena;

    public override DataID GetID() => MakeID(levelGroupID, level);
    public static DoubleID MakeID(int levelGroupID, int level) => new(levelGroupID, level);
}

/// One difficulty, for levels with so many colours.
public sealed class TryDifficultyData : APieceCountData
{
    public int initPieceConnection;
    public int powerUpLineDirBlockerTarget;
    [Dependency(DataManager.Key.PieceInitRateData, RelatedDataFieldName = "ID")] public int defaultPieceInitRate;
    [Dependency(DataManager.Key.PieceEarlySpawnChanceData, RelatedDataFieldName = "ID")] public int defaultPieceEarlySpawnChance;
    [Dependency(DataManager.Key.PieceSpawnChanceData, RelatedDataFieldName = "ID")] public int defaultPieceSpawnChance;
    public int consecutivePieceSpawnProbability;
    public int consecutivePieceSpawnProbabilityToBoard;

    public override string CustomValidation(DataManager dataManager) =>
        dataManager.GetPieceInitRateData(defaultPieceInitRate, pieceCount) is null
        || dataManager.GetPieceEarlySpawnChanceData(defaultPieceEarlySpawnChance, pieceCount) is null
        || dataManager.GetPieceSpawnChanceData(defaultPieceSpawnChance, pieceCount) is null
            ? $"No chances for {pieceCount} colours. TryDifficultyData ID : {ID}" : "";
}

/// The difficulties that the tries of a level walk along, easier and easier, and up to two that are harder than the first.
/// A position is 0 for the first try, 1 for the second and so on, -1 and -2 for the harder ones.
public sealed class DifficultySequenceTemplateData : ASingleIDData_Int
{
    public int targetTryCount;

    /// For those who write the table.
    public int targetTryTypeID;
    public string sequenceDescription = "";

    /// Where a player goes for whom the level shall be as easy as it gets: 1 is the first try, 2 the second. 0 is the first, too.
    public int clearDifficultyIndex;
    public int n2, n1;
    public int p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12, p13, p14, p15, p16, p17, p18, p19, p20;

    int[]? forward, backward;

    public override void Cook(DataManager dataManager, StringDataManager stringDataManager, ConstDataManager constDataManager) =>
        (forward, backward) = (MakeSequence_Forward(), MakeSequence_Backward());

    /// One difficulty for each try.
    public int[] GetSequence_Forward() => forward ??= MakeSequence_Forward();

    /// The harder ones.
    public int[] GetSequence_Backward() => backward ??= MakeSequence_Backward();

    int[] MakeSequence_Forward() =>
        Array.FindAll([p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12, p13, p14, p15, p16, p17, p18, p19, p20], static id => id != 0);
    int[] MakeSequence_Backward() => Array.FindAll([n1, n2], static id => id != 0);

    /// The position of a difficulty, 0 for one that isn't listed.
    public int FindSignedIndex(int tryDifficultyID)
    {
        var index = Array.IndexOf(GetSequence_Forward(), tryDifficultyID);
        if (index >= 0) return index;
        index = Array.IndexOf(GetSequence_Backward(), tryDifficultyID);
        return index >= 0 ? Numbers.GetSignedBackwardIndex(index) : 0;
    }

    /// The place itself, or the last one on the way there.
    public int FindNearest(int signedIndex) =>
        Math.Clamp(signedIndex, -GetSequence_Backward().Length, Math.Max(GetSequence_Forward().Length - 1, 0));

    /// 0 where there is none.
    public int GetTryDifficultyIDAt(int signedIndex) =>
        (signedIndex >= 0 ? GetSequence_Forward() : GetSequence_Backward()).ElementAtOrDefault(Numbers.GetUnsignedIndex(signedIndex));

    public override string CustomValidation(DataManager dataManager)
    {
        var faults = "";
        foreach (var column in GetType().GetFields())
        {
            if (column.Name[0] is not ('n' or 'p') || column.GetValue(this) is not (int id and not 0)) continue;
            if (dataManager.GetTryDifficultyData(id, 4) is null && dataManager.GetDynamicDifficultyData(id) is null)
                faults += $"Not found DifficultyData. ID : {id}, Field : {column.Name}\n";
        }
        return faults == "" ? "" : $"DifficultySequenceTemplateData ID : {ID}\n{faults}";
    }
}

/// A difficulty that follows a curve while the level is played.
public sealed class DynamicDifficultyData : ASingleIDData_Int
{
    public int curveID;
    public DynamicDifficultyEndValueType endValueType;
    public float endValue;
    public int startDifficultyIndexPermyriad;
    public int minDifficultyID;
    public int maxDifficultyID;
}

public sealed class DynamicDifficultyChangeDegreeData : ASingleIDData_Int
{
    public int threshold;
    public int difficultyChange;
}

/// What the players see of a level's difficulty, and what it brings.
public sealed class DisplayDifficultyData : ASingleIDData_Int
{
    public DisplayDifficultyType displayDifficultyType;
    public int starCount;
    public int rewardRate;
}

/// A score at which the difficulty changes by some steps.
public abstract class AStreakThresholdData : ASingleIDData_Int
{
    public int threshold;

    public abstract int Steps { get; }
}

public sealed class WinStreakThresholdData : AStreakThresholdData
{
    public int difficultyUp;

    public override int Steps => difficultyUp;
}

/// -1 is as easy as it gets.
public sealed class HardWinStreakThresholdData : AStreakThresholdData
{
    public int difficultyDown;

    public override int Steps => difficultyDown;
}

/// -1 is as easy as it gets.
public sealed class LoseStreakThresholdData : AStreakThresholdData
{
    public int difficultyDown;

    public override int Steps => difficultyDown;
}

/// How much a victory with more than so many moves left counts.
public sealed class WinDegreeWeightData : ASingleIDData_Int
{
    public int remainMoveMin;
    public int degreeWeight;
}

/// How much a loss with more than so much work left counts.
public sealed class LoseDegreeWeightData : ASingleIDData_Int
{
    public int blockerScorePermyriadMin;
    public int degreeWeight;
}

/// Who comes back after so many hours finds easier levels.
public sealed class AccessTimeDiffData : ASingleIDData_Int
{
    public int accessTimeDiff;
    public int decreaseDifficulty;
    public int applyAdditiveLevel;
    public int additiveLevelCondition_TargetTryCountMin;
}

/// 1 main levels, 2 grand carnival, 3 all-star arena.
public sealed class LevelCategoryData : ASingleIDData_Int
{
    public CurrencyType consumeCurrencyType;
    public bool applyContents;
    public bool useWinningStreak;
    public bool showAdsButton;

    /// Where a level has a skill, its gauge is full at the start.
    public bool beginsWithSkill;
    public int[] addMoves = [];

    public int GetAddMove(int tryCount) => AddMoves.At(addMoves, tryCount);
}

/// Moves that a level has on top where it brings this skill: an entry for each number of tries that it is meant to take.
public sealed class LevelOverrideBySkillData : AData
{
    [Dependency(DataManager.Key.SkillData)] public int skillID;
    public int[] addMoves = [];

    public override DataID GetID() => skillID;
    public int GetAddMove(int tryCount) => AddMoves.At(addMoves, tryCount);
}

static class AddMoves
{
    /// From the end of the list on, the last entry holds.
    public static int At(int[] addMoves, int tryCount) =>
        tryCount < 1 || addMoves.Length == 0 ? 0 : addMoves[Math.Min(tryCount, addMoves.Length) - 1];
}

/// Moves that the levels of a category have on top, if they are meant to take so many tries and have up to so many moves.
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

    /// Only for those who have won so many levels while the last parade passed. The others have a shorter way.
    public int winCount;
    public int[] targetTryCounts = [];
    [Dependency(DataManager.Key.SkillData, NoneValue = 0)] public int skillID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public RewardBoxLevel rewardBoxLevel;

    /// In their place in a further run on the same day.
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

/// How far a version of the game plays.
public sealed class VersionData : ASingleIDData_String
{
    public int maxLevel;
    [Dependency(DataManager.Key.EpisodeData, NoneValue = 0)] public int maxEpisodeID;
}

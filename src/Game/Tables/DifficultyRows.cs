namespace Fernwick;

/// <summary>The difficulty of a level from try to try, and what the player may use in it.</summary>
public sealed class TryDifficultySequenceData : AData
{
    public int levelGroupID;
    public int level;

    /// <summary>Tries that the level is meant to take.</summary>
    public int targetTryCount;
    public int earlySpawnMoveCount;
    public DisplayDifficultyType displayDifficultyType;
    [Dependency(DataManager.Key.DifficultySequenceTemplateData)] public int difficultySequenceID;

    /// <summary>Moves before the power-ups that were taken along come onto the board. Below 0: the level allows none.</summary>
    public int prePlayBoosterMoveCount;

    /// <summary>A note for authors. The game goes by `prePlayBoosterMoveCount`.</summary>
    public bool noPrePlayBooster;

    /// <summary>True if the player can't get more moves after the last one.</summary>
    public bool noContinue;

    /// <summary>Boosters that are free in this level, without a limit.</summary>
    [Dependency(DataManager.Key.BoosterData)] public int[] infiniteBoosterIDs = [];
    public bool noAllStarArena;

    public override DataID GetID() => MakeID(levelGroupID, level);
    public static DoubleID MakeID(int levelGroupID, int level) => new(levelGroupID, level);
}

/// <summary>One difficulty, for levels with `pieceCount` colours.</summary>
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

/// <summary>The difficulties of a level, one for each try. Position 0 is for the first try; 1, 2 and so on are easier;
/// -1 and -2 are harder than the first.</summary>
public sealed class DifficultySequenceTemplateData : ASingleIDData_Int
{
    public int targetTryCount;

    /// <summary>Notes for authors: no rule reads these two.</summary>
    public int targetTryTypeID;
    public string sequenceDescription = "";

    /// <summary>The try whose difficulty counts as "as easy as possible": 1 is the first try, 2 the second. 0 means the first, too.</summary>
    public int clearDifficultyIndex;
    public int n2, n1;
    public int p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12, p13, p14, p15, p16, p17, p18, p19, p20;

    int[]? _forward, _backward;

    public override void Cook(DataManager dataManager, StringDataManager stringDataManager, ConstDataManager constDataManager) =>
        (_forward, _backward) = (MakeSequence_Forward(), MakeSequence_Backward());

    /// <summary>Returns the difficulties from position 0 on.</summary>
    public int[] GetSequence_Forward() => _forward ??= MakeSequence_Forward();

    /// <summary>Returns the harder difficulties, from position -1 on.</summary>
    public int[] GetSequence_Backward() => _backward ??= MakeSequence_Backward();

    int[] MakeSequence_Forward() =>
        Array.FindAll([p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12, p13, p14, p15, p16, p17, p18, p19, p20], static id => id != 0);
    int[] MakeSequence_Backward() => Array.FindAll([n1, n2], static id => id != 0);

    /// <summary>Returns the position of a difficulty, or 0 if the template doesn't contain it.</summary>
    public int FindSignedIndex(int tryDifficultyID)
    {
        var index = Array.IndexOf(GetSequence_Forward(), tryDifficultyID);
        if (index >= 0) return index;
        index = Array.IndexOf(GetSequence_Backward(), tryDifficultyID);
        return index >= 0 ? Numbers.GetSignedBackwardIndex(index) : 0;
    }

    /// <summary>Returns this position, or the nearest one that exists.</summary>
    public int FindNearest(int signedIndex) =>
        Math.Clamp(signedIndex, -GetSequence_Backward().Length, Math.Max(GetSequence_Forward().Length - 1, 0));

    /// <summary>Returns 0 if there is no difficulty at this position.</summary>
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

/// <summary>A difficulty that changes while the level is played, along a curve.</summary>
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

/// <summary>The number of stars for a difficulty, and how many times a win counts.</summary>
public sealed class DisplayDifficultyData : ASingleIDData_Int
{
    public DisplayDifficultyType displayDifficultyType;
    public int starCount;
    public int rewardRate;
}

/// <summary>A score of wins or losses at which the difficulty changes by some steps.</summary>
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

/// <summary>Makes levels easier after wins that took many tries. A `difficultyDown` of -1 makes the next try as easy as possible.</summary>
public sealed class HardWinStreakThresholdData : AStreakThresholdData
{
    public int difficultyDown;

    public override int Steps => difficultyDown;
}

/// <summary>Makes levels easier after losses in a row. A `difficultyDown` of -1 makes the next try as easy as possible.</summary>
public sealed class LoseStreakThresholdData : AStreakThresholdData
{
    public int difficultyDown;

    public override int Steps => difficultyDown;
}

/// <summary>The weight of a win that leaves more than `remainMoveMin` moves.</summary>
public sealed class WinDegreeWeightData : ASingleIDData_Int
{
    public int remainMoveMin;
    public int degreeWeight;
}

/// <summary>The weight of a loss that leaves more than `blockerScorePermyriadMin` things to collect.
/// In spite of its name, that is a number of things.</summary>
public sealed class LoseDegreeWeightData : ASingleIDData_Int
{
    public int blockerScorePermyriadMin;
    public int degreeWeight;
}

/// <summary>Makes levels easier after an absence of `accessTimeDiff` hours.</summary>
public sealed class AccessTimeDiffData : ASingleIDData_Int
{
    public int accessTimeDiff;
    public int decreaseDifficulty;
    public int applyAdditiveLevel;
    public int additiveLevelCondition_TargetTryCountMin;
}

/*
 * Holds the rows that describe levels: how pieces appear, how difficulty changes with tries, which
 * tutorial belongs where, and which file a released level comes from. Rows derived from AData
 * build their ID from two fields in GetID, and lookups must pass the same pair in the same order.
 * The others inherit a single number as their ID.
 */
namespace Fernwick;

/// <summary>
/// ID alone does not name a row: ID 7 with 4 pieces and ID 7 with 5 pieces are two rows.
/// </summary>
public sealed class TryDifficultyData : AData
{
    public int ID;
    public int pieceCount;
    public int initPieceConnection;
    public int powerUpLineDirBlockerTarget;
    public int defaultPieceInitRate;
    public int defaultPieceEarlySpawnChance;
    public int defaultPieceSpawnChance;
    public int consecutivePieceSpawnProbability;
    public int consecutivePieceSpawnProbabilityToBoard;

    public override DataID GetID() => new DoubleID(ID, pieceCount);
}

public sealed class PieceInitRateData : AData
{
    public int ID;
    public int pieceCount;
    public int initRate1, initRate2, initRate3, initRate4, initRate5, initRate6;

    public override DataID GetID() => new DoubleID(ID, pieceCount);
    /// <summary>
    /// The index counts from 0 while the fields count from 1, so index 0 reads initRate1 and index
    /// 5 reads initRate6. Any other index, such as -1 or 6, gives 0 and does not throw.
    /// </summary>
    public int GetInitRateAt(int index) => index switch { 0 => initRate1, 1 => initRate2, 2 => initRate3, 3 => initRate4, 4 => initRate5, 5 => initRate6, _ => 0 };
}

public sealed class PieceEarlySpawnChanceData : AData
{
    public int ID;
    public int pieceCount;
    public int earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6;

    public override DataID GetID() => new DoubleID(ID, pieceCount);
    /// <summary>
    /// Shifted by one in the same way, with 0 for an index outside 0 to 5.
    /// </summary>
    public int GetEarlySpawnChanceAt(int index) =>
        index switch { 0 => earlySpawnChance1, 1 => earlySpawnChance2, 2 => earlySpawnChance3, 3 => earlySpawnChance4, 4 => earlySpawnChance5, 5 => earlySpawnChance6, _ => 0 };
}

public sealed class PieceSpawnChanceData : AData
{
    public int ID;
    public int pieceCount;
    public int spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6;

    public override DataID GetID() => new DoubleID(ID, pieceCount);
    /// <summary>
    /// A caller that walks over more than six pieces gets a chance of 0 for the rest, not an
    /// exception.
    /// </summary>
    public int GetSpawnChanceAt(int index) => index switch { 0 => spawnChance1, 1 => spawnChance2, 2 => spawnChance3, 3 => spawnChance4, 4 => spawnChance5, 5 => spawnChance6, _ => 0 };
}

public sealed class TryDifficultySequenceData : AData
{
    public int levelGroupID;
    public int level;
    public int targetTryCount;
    public int earlySpawnMoveCount;
    public DisplayDifficultyType displayDifficultyType;
    public int difficultySequenceID;
    public int prePlayBoosterMoveCount;
    public bool noPrePlayBooster;
    public bool noContinue;
    /// <summary>
    /// Starts empty and not null, so a row that sets nothing can still be looped over.
    /// </summary>
    public int[] infiniteBoosterIDs = [];
    public bool noAllStarArena;

    /// <summary>
    /// GetTryDifficultySequenceData builds the same pair; swapping the halves here would make it
    /// miss or find the wrong level.
    /// </summary>
    public override DataID GetID() => new DoubleID(levelGroupID, level);
}

public sealed class DynamicDifficultyData : ASingleIDData_Int
{
    public int curveID;
    public DynamicDifficultyEndValueType endValueType;
    public float endValue;
    /// <summary>
    /// In ten-thousandths, as the name says: 2500 is a quarter.
    /// </summary>
    public int startDifficultyIndexPermyriad;
    public int minDifficultyID;
    public int maxDifficultyID;
}

public sealed class DynamicDifficultyChangeDegreeData : ASingleIDData_Int
{
    public int threshold;
    public int difficultyChange;
}

public sealed class TutorialData : ASingleIDData_Int
{
    /// <summary>
    /// Says how the group and level below are counted. FindTutorialData translates the asked level
    /// when its own way of counting differs.
    /// </summary>
    public LevelIDType levelIDType;
    public int levelGroupID;
    public int level;
    public bool checkPastLevel;
    public TutorialConditionType conditionType;
    public string[] conditionValues = [];
    /// <summary>
    /// Points to another row of this same table; 0 means that there is none.
    /// </summary>
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int prerequisiteID;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int afterTutorialID;
    public string behaviorTreePath = "";
    public TutorialCommonType commonType;
    public int[] highlightElementIDList = [];
    [StringDataID] public string buttonTextBoxContentsID = "";
    public float[] buttonTextBoxOffset = [];
    public string[] availableStateList = [];
}

/// <summary>
/// Ties a level's released place to its place in the files. The release pair is the ID, so finding
/// a row from file numbers takes a search and not a lookup by ID.
/// </summary>
public sealed class ReleaseLevelData : AData
{
    public int releaseGroup;
    public int releaseLevel;
    public int fileGroup;
    public int fileLevel;

    public override DataID GetID() => new DoubleID(releaseGroup, releaseLevel);
}

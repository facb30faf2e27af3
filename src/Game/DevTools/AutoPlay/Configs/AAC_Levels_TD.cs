namespace Fernwick;

/// <summary>Configuration for the levels from `startLevelID` to `endLevelID`, each at several difficulties. 0: no limit at this end.</summary>
public abstract class AAC_Levels_TD : AAC_NonFormal
{
    public int startLevelID, endLevelID;
    public int continueLevelIndex, continueTDIndex = -1;

    /// <summary>Returns the difficulties in the order of play. `SignedIndex`: position of the difficulty in the level's sequence of tries.</summary>
    public abstract List<(int ID, int SignedIndex)> FindTryDifficulties(LevelNumbers level);

    public override void ResetContinue() => (continueRepeat, continueLevelIndex, continueTDIndex) = (-1, 0, -1);
}

/// <summary>Levels of one group.</summary>
public abstract class AAC_Range_TD : AAC_Levels_TD
{
    public int groupID;

    public override int GetGroupID() => groupID;
    public override string ToString() => $"{releaseOption}, {groupID}, {startLevelID}, {endLevelID}";
}

/// <summary>Levels whose files differ between two states of the sources in git.</summary>
public abstract class AAC_Modified : AAC_Levels_TD
{
    public string gitTarget1 = "", gitTarget2 = "";

    public override int GetGroupID() => 1;
    public override string ToString() => $"{releaseOption}, {startLevelID}, {endLevelID}";
}

// ---- difficulties between two IDs; if both are 0, the level's own difficulty

public sealed class AC_Range_TD_ID : AAC_Range_TD
{
    public int startTryDifficultyID, endTryDifficultyID;

    public override AutoModeType AutoModeType => AutoModeType.Range_TD_ID;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) => level.FindTryDifficulties(startTryDifficultyID, endTryDifficultyID);
    public override string ToString() => $"{base.ToString()}, {startTryDifficultyID}, {endTryDifficultyID}";
}

public sealed class AC_Modified_Range_TD_ID : AAC_Modified
{
    public int startTryDifficultyID, endTryDifficultyID;

    public override AutoModeType AutoModeType => AutoModeType.Modified_Range_TD_ID;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) => level.FindTryDifficulties(startTryDifficultyID, endTryDifficultyID);
    public override string ToString() => $"{base.ToString()}, {startTryDifficultyID}, {endTryDifficultyID}";
}

// ---- difficulties by their position in the level's sequence of tries: 0 is the first try, negative positions are harder

public sealed class AC_Range_TD_Index : AAC_Range_TD
{
    public int startTryDifficultyIndex, endTryDifficultyIndex;

    public override AutoModeType AutoModeType => AutoModeType.Range_TD_Index;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) =>
        level.FindTryDifficultiesAt(startTryDifficultyIndex, endTryDifficultyIndex);
    public override string ToString() => $"{base.ToString()}, {startTryDifficultyIndex}, {endTryDifficultyIndex}";
}

public sealed class AC_Modified_Range_TD_Index : AAC_Modified
{
    public int startTryDifficultyIndex, endTryDifficultyIndex;

    public override AutoModeType AutoModeType => AutoModeType.Modified_Range_TD_Index;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) =>
        level.FindTryDifficultiesAt(startTryDifficultyIndex, endTryDifficultyIndex);
    public override string ToString() => $"{base.ToString()}, {startTryDifficultyIndex}, {endTryDifficultyIndex}";
}

// ---- difficulties by a list of IDs

public sealed class AC_Range_TD_Multi : AAC_Range_TD
{
    public int[] tryDifficultyIDs = [];

    public override AutoModeType AutoModeType => AutoModeType.Range_TD_Multi;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) => level.FindTryDifficulties(tryDifficultyIDs);
    public override string ToString() => string.Join(", ", [base.ToString(), .. tryDifficultyIDs]);
}

public sealed class AC_Modified_Range_TD_Multi : AAC_Modified
{
    public int[] tryDifficultyIDs = [];

    public override AutoModeType AutoModeType => AutoModeType.Modified_Range_TD_Multi;
    public override List<(int, int)> FindTryDifficulties(LevelNumbers level) => level.FindTryDifficulties(tryDifficultyIDs);
    public override string ToString() => string.Join(", ", [base.ToString(), .. tryDifficultyIDs]);
}

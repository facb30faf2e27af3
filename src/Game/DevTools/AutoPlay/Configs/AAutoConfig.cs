using System.Text.Json.Serialization;

namespace Fernwick;

/// <summary>Configuration of unattended play: who plays which levels, how often and how hard.
/// Saved as JSON, with the name of its class as "__type".</summary>
[JsonDerivedType(typeof(AC_Formal), "AC_Formal")]
[JsonDerivedType(typeof(AC_Single), "AC_Single")]
[JsonDerivedType(typeof(AC_Multi), "AC_Multi")]
[JsonDerivedType(typeof(AC_Range_TD_ID), "AC_Range_TD_ID")]
[JsonDerivedType(typeof(AC_Range_TD_Index), "AC_Range_TD_Index")]
[JsonDerivedType(typeof(AC_Range_TD_Multi), "AC_Range_TD_Multi")]
[JsonDerivedType(typeof(AC_Modified_Range_TD_ID), "AC_Modified_Range_TD_ID")]
[JsonDerivedType(typeof(AC_Modified_Range_TD_Index), "AC_Modified_Range_TD_Index")]
[JsonDerivedType(typeof(AC_Modified_Range_TD_Multi), "AC_Modified_Range_TD_Multi")]
public abstract class AAutoConfig
{
    /// <summary>Numbers by which the configuration names levels: those that players see (`RELEASEGROUP`), or those of the files.
    /// `FILEGROUP_ONLY_RELEASE`: only files of levels that players meet; `FILEGROUP_EXCEPT_RELEASE`: only the other files.</summary>
    public enum ReleaseOptionType { FILEGROUP_ALL = 0, FILEGROUP_ONLY_RELEASE = 1, FILEGROUP_EXCEPT_RELEASE = 2, RELEASEGROUP = 3 }

    /// <summary>ID of the player, who is created anew for the run. If empty, the configuration's file name is used.</summary>
    public string userID = "";
    public string autoPlayMemo = "";

    /// <summary>The player's record at the start of the run, as JSON; "" for a new player.</summary>
    public string record = "";

    /// <summary>True if removed elements of the board stay where they are until they are reused, which is a little faster.</summary>
    public bool optimized;

    /// <summary>Weights for `MoveFinder`, one for each move from the second on.
    /// The work that is left after a move is multiplied by 1 plus its weight.</summary>
    public float[]? addBlockerScoreWeights;
    public int skillID;

    /// <summary>True to try only one of several taps that set off the same combination of power-ups.</summary>
    public bool optimizeCCCombination;
    public ReleaseOptionType releaseOption;

    /// <summary>Notes for play logs. `AutoPlaySprint`: label of the run. `MachineNumber`: number of the machine on which the game runs.</summary>
    public string AutoPlaySprint { get; set; } = "";
    public int MachineNumber { get; set; }

    public abstract AutoModeType AutoModeType { get; }

    /// <summary>Returns the group of levels that the player of the run belongs to.</summary>
    public abstract int GetGroupID();

    /// <summary>Resets the saved position, so that the run begins with its first level.</summary>
    public abstract void ResetContinue();
}

/// <summary>Plays the game's own levels one after another, like a person: the player pays for levels and keeps their rewards.</summary>
public sealed class AC_Formal : AAutoConfig
{
    public int groupID;

    /// <summary>First and last level of the run. Below 1: the player's current level, and the last level of the game.</summary>
    public int startLevel, endLevel;

    /// <summary>Number of times that all these levels are played.</summary>
    public int repeat;

    /// <summary>Tries after which the run goes on with the next level. Below 1: no limit.</summary>
    public int levelTryMax;

    // Level and round with which the run goes on after an interruption.
    public int continueLevel, continueRepeat;

    public override AutoModeType AutoModeType => AutoModeType.Formal;
    public override int GetGroupID() => groupID;
    public override void ResetContinue() => continueLevel = continueRepeat = 0;
    public override string ToString() => $"{releaseOption}, {groupID}";
}

/// <summary>Plays levels without changing the player's record.</summary>
public abstract class AAC_NonFormal : AAutoConfig
{
    public int winStreakDataID;

    /// <summary>Number of times that each level is played at each difficulty.</summary>
    public int repeat;
    public int continueRepeat = -1;

    public override void ResetContinue() => continueRepeat = -1;
}

/// <summary>Plays a single level.</summary>
public sealed class AC_Single : AAC_NonFormal
{
    public int groupID, levelID, tryDifficultyID;

    public override AutoModeType AutoModeType => AutoModeType.Single;
    public override int GetGroupID() => groupID;
    public override string ToString() => $"{releaseOption}, {groupID}, {levelID}, {tryDifficultyID}";
}

/// <summary>Plays any levels, or whole groups of levels.</summary>
public sealed class AC_Multi : AAC_NonFormal
{
    public sealed class SubConfig
    {
        public int groupID;

        /// <summary>ID of the level, or 0 for all levels of the group.</summary>
        public int levelID;
        public int tryDifficultyID;

        public override string ToString() => $"{groupID}, {levelID}, {tryDifficultyID}";
    }

    public SubConfig[] subConfigs = [];
    public int continueIndex = -1, continueIndexInGroup = -1;

    public override AutoModeType AutoModeType => AutoModeType.Multi;
    public override int GetGroupID() => 1;
    public override void ResetContinue() => continueRepeat = continueIndex = continueIndexInGroup = -1;
    public override string ToString() =>
        subConfigs.Length == 0 ? "" : $"{releaseOption}\n{string.Concat(subConfigs.Select(static sub => $"{sub}\n"))}";
}

using System.Text.Json.Serialization;

namespace Fernwick;

/// Configuration of a run of unattended play: who plays which levels, how often and how hard. It is saved as JSON, with the "__type" of one of its
/// kinds.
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
    /// Says how levels are numbered: as players see them (`RELEASEGROUP`), or by their files. For files, also which ones of a group are meant.
    public enum ReleaseOptionType { FILEGROUP_ALL = 0, FILEGROUP_ONLY_RELEASE = 1, FILEGROUP_EXCEPT_RELEASE = 2, RELEASEGROUP = 3 }

    /// ID of the player, who is created anew for the run. If empty, the name of the file is used.
    public string userID = "";
    public string autoPlayMemo = "";

    /// The player's record at the start of the run, as JSON; "" for a new player.
    public string record = "";

    /// True to reuse elements of the board without putting them away, which is a little faster.
    public bool optimized;

    /// Values that are added to the weights by which `MoveFinder` multiplies the work left after each move. The first value is for the second move.
    public float[]? addBlockerScoreWeights;
    public int skillID;

    /// True to try only one of several power-ups that lead to the same combination.
    public bool optimizeCCCombination;
    public ReleaseOptionType releaseOption;

    /// For play logs. `AutoPlaySprint`: label of the run. `MachineNumber`: the machine that it runs on.
    public string AutoPlaySprint { get; set; } = "";
    public int MachineNumber { get; set; }

    public abstract AutoModeType AutoModeType { get; }

    /// The group of levels that the player of the run belongs to.
    public abstract int GetGroupID();

    /// Forgets how far an earlier run has come.
    public abstract void ResetContinue();
}

/// Plays the game's own levels one after another, like a person. The player keeps what they bring.
public sealed class AC_Formal : AAutoConfig
{
    public int groupID;

    /// First and last level. Below 1: the player's own level, and the last one that there is.
    public int startLevel, endLevel;

    /// Number of times that all these levels are played.
    public int repeat;

    /// Tries after which the run goes on with the next level. Below 1: no limit.
    public int levelTryMax;

    // Where the run goes on after an interruption.
    public int continueLevel, continueRepeat;

    public override AutoModeType AutoModeType => AutoModeType.Formal;
    public override int GetGroupID() => groupID;
    public override void ResetContinue() => continueLevel = continueRepeat = 0;
    public override string ToString() => $"{releaseOption}, {groupID}";
}

/// Plays levels without changing the player's record.
public abstract class AAC_NonFormal : AAutoConfig
{
    public int winStreakDataID;

    /// Number of times that each level is played at each difficulty.
    public int repeat;
    public int continueRepeat = -1;

    public override void ResetContinue() => continueRepeat = -1;
}

/// Plays a single level.
public sealed class AC_Single : AAC_NonFormal
{
    public int groupID, levelID, tryDifficultyID;

    public override AutoModeType AutoModeType => AutoModeType.Single;
    public override int GetGroupID() => groupID;
    public override string ToString() => $"{releaseOption}, {groupID}, {levelID}, {tryDifficultyID}";
}

/// Plays any levels, or whole groups of levels.
public sealed class AC_Multi : AAC_NonFormal
{
    public sealed class SubConfig
    {
        public int groupID;

        /// ID of the level, or 0 for all levels of the group.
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

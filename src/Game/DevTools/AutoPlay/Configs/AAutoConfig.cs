using System.Text.Json.Serialization;

namespace Fernwick;

/// What a run of unattended play is told: who plays which levels, how often and how hard.
/// It is written as JSON, with the "__type" of one of its kinds.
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
    /// Whether level numbers are those that players count, or those of files; and which files of a group are meant.
    public enum ReleaseOptionType { FILEGROUP_ALL = 0, FILEGROUP_ONLY_RELEASE = 1, FILEGROUP_EXCEPT_RELEASE = 2, RELEASEGROUP = 3 }

    /// A player of this computer who is made anew for the run. The name of the file, if it says none.
    public string userID = "";
    public string autoPlayMemo = "";

    /// What the player owns when the run begins, as JSON; "" for a new player.
    public string record = "";

    /// Elements of the board are used again without being put away: a run is a little faster.
    public bool optimized;

    /// Added to the weights of the moves that a player looks ahead, the second move first.
    public float[]? addBlockerScoreWeights;
    public int skillID;

    /// Power-ups that would end in the same combination are tried once.
    public bool optimizeCCCombination;
    public ReleaseOptionType releaseOption;

    /// The label of the run, and the number of the machine, as play logs name them.
    public string AutoPlaySprint { get; set; } = "";
    public int MachineNumber { get; set; }

    public abstract AutoModeType AutoModeType { get; }

    /// The group of levels that the player of the run belongs to.
    public abstract int GetGroupID();

    /// Forgets how far an earlier run has come.
    public abstract void ResetContinue();
}

/// The game's own levels one after another, as a person plays them: what they bring is kept.
public sealed class AC_Formal : AAutoConfig
{
    public int groupID;

    /// Below 1: the player's own level, and the last one.
    public int startLevel, endLevel;

    /// So many times from the first level to the last.
    public int repeat;

    /// After so many tries it goes on with the next level. Below 1: never.
    public int levelTryMax;

    // Where the next start goes on.
    public int continueLevel, continueRepeat;

    public override AutoModeType AutoModeType => AutoModeType.Formal;
    public override int GetGroupID() => groupID;
    public override void ResetContinue() => continueLevel = continueRepeat = 0;
    public override string ToString() => $"{releaseOption}, {groupID}";
}

/// Levels that leave no trace with the player.
public abstract class AAC_NonFormal : AAutoConfig
{
    public int winStreakDataID;

    /// Plays of each level, at each difficulty.
    public int repeat;
    public int continueRepeat = -1;

    public override void ResetContinue() => continueRepeat = -1;
}

/// One level.
public sealed class AC_Single : AAC_NonFormal
{
    public int groupID, levelID, tryDifficultyID;

    public override AutoModeType AutoModeType => AutoModeType.Single;
    public override int GetGroupID() => groupID;
    public override string ToString() => $"{releaseOption}, {groupID}, {levelID}, {tryDifficultyID}";
}

/// Any levels, or whole groups of them.
public sealed class AC_Multi : AAC_NonFormal
{
    public sealed class SubConfig
    {
        public int groupID;

        /// 0: all of the group.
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

/*
 * Holds the rows for missions, the weekly mission periods, bingo boards and the levels at which
 * contents open. A period names a sequence, the sequence rows name missions, and a mission leads
 * to its type and its reward through the shared DataManager.I. The Dependency attributes name the
 * table that a number points into, and NoneValue gives the number that stands for no link.
 */
namespace Fernwick;

public sealed class MissionData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.MissionTypeData)] public int missionTypeID;
    public MissionContentsType missionContentsType;
    public MissionDifficultyType difficulty;
    public int missionGoalCount;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public bool useForRandom;
    [StringDataID] public string descriptionID = "";
    public bool countInDescription;

    /// <summary>
    /// Looked up anew on each call through DataManager.I, so the tables must be loaded first. The
    /// result can be null, as for a mission without a reward.
    /// </summary>
    public GameRewardData? GetRewardData() => DataManager.I.GetRewardData(rewardID);
    public MissionTypeData? GetMissionTypeData() => DataManager.I.GetMissionTypeData(missionTypeID);
}

/// What a mission counts.
public sealed class MissionTypeData : ASingleIDData_Int
{
    public MissionType missionType;
    public MissionAchieveMethod missionAchieveMethod;
    public MissionGroupType missionGroup;
    public int[] elementIDs = [];
    public string iconSpriteName = "";
}

/// A part of each week with its own row of missions.
public sealed class BasicMissionData : ASingleIDData_Int
{
    public bool use;
    public DayType startOfWeek;
    public int startHour;
    public DayType endOfWeek;
    public int endHour;

    /// Progress counts so many times, and so does each move left at the end of a level.
    public int missionCountWeight;
    public int moveCountWeight;
    /// <summary>
    /// Matches just the ID half of the sequence rows, so one number here stands for a whole series
    /// of missions.
    /// </summary>
    [Dependency(DataManager.Key.BasicMissionSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int sequenceID;
    [StringDataID] public string titleID = "";
    [StringDataID] public string rewardDescriptionID = "";
}

public sealed class BasicMissionSequenceData : AData
{
    public int ID;
    public int sequence;
    [Dependency(DataManager.Key.MissionData)] public int missionID;
    public BasicMissionBoxSpriteType boxSpriteType;
    public RewardBoxType rewardBoxType;

    /// <summary>
    /// Many rows share one ID, and the sequence number tells them apart.
    /// </summary>
    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

/// The difficulties of the cells of a bingo board.
public sealed class BingoMissionDifficultyTableData : ASingleIDData_Int
{
    public MissionDifficultyType[] missionDifficultyTypes = [];
}

public sealed class BingoMissionRewardData : AData
{
    public MissionDifficultyType difficulty;
    [ArrayGroup(1)] public int[] rewardChances = [];
    [ArrayGroup(1)] [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];

    /// Which of the rewards arrive with fireworks.
    public int[] specialEffectIndex = [];

    public override DataID GetID() => difficulty;
    /// <summary>
    /// specialEffectIndex holds positions in rewardIDs, not reward IDs. With rewardIDs 11, 12, 13
    /// and specialEffectIndex 2, reward 13 is special and 11 is not. A reward that is not in the
    /// row gives false before the second search.
    /// </summary>
    public bool IsSpecialEffectReward(int rewardID) => Array.IndexOf(rewardIDs, rewardID) is >= 0 and var index && Array.IndexOf(specialEffectIndex, index) >= 0;

    public override string CustomValidation(DataManager dataManager)
    {
        // Faults are gathered and not returned at the first, so one run shows all bad positions of
        // the row.
        var faults = new List<string>();
        foreach (var index in specialEffectIndex)
        {
            if (index < 0) faults.Add($"{index} is less than the minimum value.(Minimum Value: 0)");
            // Positions count from 0, so with three rewards 2 passes and 3 is a fault.
            if (index >= rewardIDs.Length) faults.Add($"{index} is greater than the maximum value.(Maximum Value: {rewardIDs.Length - 1})");
        }
        // One fault to a line, and an empty string when there are none.
        return string.Join('\n', faults);
    }
}

/// The level from which something is open to the player.
public sealed class ContentsOpenData : ASingleIDData_Int
{
    /// <summary>
    /// Lookups go by this type and stop at the first row that has it, so a second row for the same
    /// type would go unseen.
    /// </summary>
    public ContentsOpenType contentsOpenType;
    public int openLevel;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}

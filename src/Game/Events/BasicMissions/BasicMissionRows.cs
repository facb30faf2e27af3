namespace Fernwick;

/// <summary>Fair tasks for a part of the week, with missions of their own.</summary>
public sealed class BasicMissionData : ASingleIDData_Int
{
    public bool use;

    /// <summary>The tasks are for players who won at least this many levels during a parade.</summary>
    public int winCount;
    public DayType startOfWeek;
    public int startHour;
    public DayType endOfWeek;
    public int endHour;

    /// <summary>`missionCountWeight`: factor for all progress. `moveCountWeight`:
    /// progress for each move that is left at the end of a level.</summary>
    public int missionCountWeight;
    public int moveCountWeight;
    [Dependency(DataManager.Key.BasicMissionSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int sequenceID;

    /// <summary>Title of these tasks, shown below the common name of all fair tasks.</summary>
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

    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

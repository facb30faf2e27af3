namespace Fernwick;

/// Fair tasks for a part of the week, with missions of their own.
public sealed class BasicMissionData : ASingleIDData_Int
{
    public bool use;

    /// The tasks are for players who won at least this many levels during a parade.
    public int winCount;
    public DayType startOfWeek;
    public int startHour;
    public DayType endOfWeek;
    public int endHour;

    /// `missionCountWeight`: factor for all progress. `moveCountWeight`: progress for each move that is left at the end of a level.
    public int missionCountWeight;
    public int moveCountWeight;
    [Dependency(DataManager.Key.BasicMissionSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int sequenceID;

    /// Title of these tasks, shown below the common name of all fair tasks.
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

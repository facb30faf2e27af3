namespace Fernwick;

/// A part of each week with its own row of missions.
public sealed class BasicMissionData : ASingleIDData_Int
{
    public bool use;

    /// It is for those who have won so many levels while the last parade passed.
    public int winCount;
    public DayType startOfWeek;
    public int startHour;
    public DayType endOfWeek;
    public int endHour;

    /// Progress counts so many times, and so does each move left at the end of a level.
    public int missionCountWeight;
    public int moveCountWeight;
    [Dependency(DataManager.Key.BasicMissionSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int sequenceID;

    /// What this one is about, below the name that all have.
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

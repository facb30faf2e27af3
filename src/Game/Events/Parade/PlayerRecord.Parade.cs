namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>ID of the next wagon; 0 once all are taken.</summary>
    [Field(115)] public int paradeID;
    [Field(116)] public long paradeStartTicks;

    /// <summary>Mission of the next wagon. Null or with an ID of 0 if that wagon has none.</summary>
    [Field(2070)] public MissionData? paradeMission;

    /// <summary>Mission of the wagon behind the next one. Levels count for this mission while the next wagon waits to be taken.</summary>
    [Field(2361)] public MissionData? paradeMissionBehind;

    /// <summary>IDs of the missions of all wagons, which stay as the player has read them at the beginning; 0 for none.</summary>
    [Field(2282)] public List<int> paradeMissionIDs = [];

    /// <summary>Size of all missions in this parade, in percent of their rows. 0 means 100.</summary>
    [Field(2114)] public int paradeSize;

    /// <summary>`missedParadeID`: the wagon that was in front when the last parade left; 0 if all were taken.
    /// `missedParadeStartTicks`: start of that parade.</summary>
    [Field(2261)] public int missedParadeID;
    [Field(2262)] public long missedParadeStartTicks;

    public sealed partial class OtherRunsData
    {
        [Field(7)] public int paradeID;
        [Field(8)] public long paradeStartTicks;
        [Field(9)] public MissionData? paradeMission;
        [Field(10)] public MissionData? paradeMissionBehind;
        [Field(11)] public List<int> paradeMissionIDs = [];
        [Field(12)] public int paradeSize;
    }
}

public sealed partial class PlayerNotes
{
    public long lastShowAppearParadeTicks;
    public long lastOpenedParadeTicks;
    public int lastShownParadeProgress;

    /// <summary>Start of the last unfinished parade that the player was told of.</summary>
    public long toldMissedParadeTicks;
}

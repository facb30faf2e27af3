namespace Fernwick;

public sealed partial class PlayerRecord
{
    [Field(105)] public MissionData? singleQuest;
    [Field(106)] public int singleQuestMissionIndex;

    /// A day of the player's own calendar: on a journey, one may come twice.
    [Field(2052)] public int singleQuestDay;

    public sealed partial class OtherRunsData
    {
        [Field(4)] public MissionData? quest;
        [Field(5)] public int questIndex;
        [Field(6)] public int questDay;
    }
}

public sealed partial class PlayerView
{
    public PlayerRecord.MissionData? SingleQuest => Record.singleQuest;
}

public sealed partial class PlayerNotes
{
    public uint showRefreshSingleQuestUID;
    public uint showProgressSingleQuestUID;
    public int ShowProgressSingleQuestProgress;

    public bool ShowRefreshSingleQuest(uint uid) => uid == showRefreshSingleQuestUID;
    public void ResetShowRefreshSingleQuest() => showRefreshSingleQuestUID = 0;
}

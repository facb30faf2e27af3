namespace Fernwick;

public sealed partial class PlayerRecord
{
    [Field(105)] public MissionData? wish;
    [Field(106)] public int wishMissionIndex;

    /// <summary>Indexes of all wishes in their list: today's, tomorrow's, and then the others, with the oldest first.</summary>
    [Field(2283)] public List<int> wishOrder = [];

    /// <summary>Day of the wish in local time. If a change of the time zone brings the same day again, no new wish comes.</summary>
    [Field(2052)] public int wishDay;

    public sealed partial class OtherRunsData
    {
        [Field(4)] public MissionData? wish;
        [Field(5)] public int wishIndex;
        [Field(6)] public int wishDay;
    }
}

public sealed partial class PlayerView
{
    public PlayerRecord.MissionData? Wish => Record.wish;
}

public sealed partial class PlayerNotes
{
    public uint showRefreshWishUID;
    public uint showProgressWishUID;
    public int ShowProgressWishProgress;

    public bool ShowRefreshSingleQuest(uint uid) => uid == showRefreshWishUID;
    public void ResetShowRefreshSingleQuest() => showRefreshWishUID = 0;
}

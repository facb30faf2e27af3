namespace Fernwick;

public sealed partial class ServerUserData
{
    /// An event of a season: a row of quests, or a frame that fills deal by deal.
    public sealed partial class ContentEventData
    {
        [FireStoreField(0)] public long startTick;
        [FireStoreField(1)] public ContentsOpenType contentsOpenType;
        [FireStoreField(2)] public ContentEventState state;
        [FireStoreField(3)] public int currentSequence;
        [FireStoreField(5)] public int currentObjectiveCount;
        [FireStoreField(6)] public bool isFinalRewarded;
        [FireStoreField(7)] public MissionData? prevMissionData;
        [FireStoreField(8)] public List<MissionData> missionDataList = [];
        [FireStoreField(10)] public List<int> frameDealOrderList = [];
        [FireStoreField(11)] public int ID;
    }
}

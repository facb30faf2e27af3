namespace Fernwick;

/// Missions, and the events that bring them.
public sealed partial class ServerUserInfo
{
    /// The missions that a level of this category can bring forward.
    public List<MissionInfo> GetAllNotAchievedMissionInfoList(int levelCategoryID)
    {
        var missions = new List<MissionInfo>();
        if (GetLevelCategory(levelCategoryID) is not { applyContents: true }) return missions;

        Add(IsOpenContents(ContentsOpenType.SingleQuest) ? SingleQuest : null);
        Add(BingoMissionInfo is not null && IsOpenContents(ContentsOpenType.Bingo) ? ToInfo(BingoMissionInfo.GetPlayingMissionData(), MissionListType.None) : null);
        Add(IsOpenContents(ContentsOpenType.BasicMission) ? BasicMissionInfo.currentMissionInfo : null);
        foreach (var contentEvent in ContentEventInfoList) Add(contentEvent.GetCurrentMissionInfo()?.Clone());
        return missions;

        void Add(MissionInfo? mission)
        {
            if (mission is not null && !mission.IsAchieved()) missions.Add(mission);
        }
    }

    static LevelCategoryData? GetLevelCategory(int id)
    {
        if (DataManager.I.GetLevelCategoryData(id) is { } category) return category;
        Log.Error("Record", $"Not found LevelCategoryData. ID : {id}");
        return DataManager.I.GetLevelCategoryData(Common.LEVELCATEGORYID_MAIN);
    }

    public MissionInfo? GetMissionInfoByUID_Bingo(uint missionUID) => ToInfo(BingoMissionInfo?.GetMissionDataByUID(missionUID), MissionListType.Bingo);

    static MissionInfo? ToInfo(ServerUserData.MissionData? mission, MissionListType type)
    {
        if (mission is null) return null;
        var info = new MissionInfo { missionListType = type };
        info.SetInfo(mission);
        return info;
    }

    // ---- events

    public ContentEventInfo? GetContentEventInfo(int contentsEventID) => ContentEventInfoList.Find(contentEvent => contentEvent.ID == contentsEventID);

    /// An event without a row counts for every frame.
    public bool PurchasedFrameDeal(int frameDealID, int order) => ContentEventInfoList.Exists(contentEvent =>
        (DataManager.I.GetContentsEventData(contentEvent.ID) is not { } row || row.frameDealID == frameDealID) && contentEvent.frameDealOrderList.Contains(order));

    public bool PurchasedAllFrameDeal(int frameDealID) => DataManager.I.GetContentEventFrameDealData(frameDealID).TrueForAll(deal => PurchasedFrameDeal(deal.ID, deal.order));

    public sealed class ContentEventInfo : AContentEvent<MissionInfo>
    {
        /// The current mission as it was when last looked at.
        [FireStoreField(7)] public MissionInfo? prevMissionInfo;
        [FireStoreField(8)] public List<MissionInfo> missionInfoList = [];

        private protected override List<MissionInfo> Missions => missionInfoList;
        MissionInfo? LastMission => IsLastMission() ? missionInfoList[^1] : null;

        public MissionInfo? GetCurrentMissionInfo() => CurrentMission;
        public int GetAllMissionProgress() => IsFrameDeal ? 0 : missionInfoList.Sum(mission => mission.progress);

        /// -1 where the event should have a mission, and has none.
        public int GetCurrentMissionProgress()
        {
            if (IsFrameDeal) return 0;
            if (GetCurrentMissionInfo() is { } mission) return mission.progress;
            Log.Error("Record", "[ContentEvent]CurrentMission : null");
            return -1;
        }

        public bool IsLastMissionAchieved() => LastMission is { } mission && mission.IsAchieved();
        public bool IsAchieved() => LastMission is { } mission && (mission.isRewarded || mission.IsAchieved());
        public bool IsEnded() => LastMission is { isRewarded: true } mission && mission.IsAchieved();
        public bool IsCompletedButDidNotReceiveFinalReward() => !isFinalRewarded && IsAchieved();
        public bool IsCompletedState() => isFinalRewarded && IsEnded();
        public bool IsDifferentProgress() => GetCurrentMissionInfo() is { } mission && mission.progress != (prevMissionInfo?.progress ?? 0);
    }
}

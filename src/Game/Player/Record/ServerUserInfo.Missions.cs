namespace Fernwick;

/// Missions, and the events that bring them.
public sealed partial class ServerUserInfo
{
    /// The missions that a level of this category can bring forward.
    public List<ServerUserData.MissionData> GetAllNotAchievedMissionInfoList(int levelCategoryID)
    {
        var missions = new List<ServerUserData.MissionData>();
        if (GetLevelCategory(levelCategoryID) is not { applyContents: true }) return missions;

        Add(IsOpenContents(ContentsOpenType.BasicMission) ? BasicMissionInfo.currentMissionData : null);
        if (IsAbusingState()) return missions;
        Add(IsOpenContents(ContentsOpenType.SingleQuest) ? SingleQuest : null);
        Add(IsOpenContents(ContentsOpenType.Bingo) ? BingoMissionInfo?.GetPlayingMissionData() : null);
        foreach (var contentEvent in ContentEventInfoList)
            if (Global.ContentsEventManager.lastShownContentEventIDSet.Contains(contentEvent.ID)) Add(contentEvent.GetCurrentMissionData());
        return missions;

        void Add(ServerUserData.MissionData? mission)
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

    public BingoMissionData.MissionData? GetMissionInfoByUID_Bingo(uint missionUID) => BingoMissionInfo?.GetMissionDataByUID(missionUID);

    // ---- events

    public ServerUserData.ContentEventData? GetContentEventInfo(int contentsEventID) => Record.GetContentEventData(contentsEventID);
}

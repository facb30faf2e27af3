namespace Fernwick;

using Key = DataManager.Key;

public static partial class DataManagerExtension
{
    public static MissionData? GetMissionData(this DataManager dataManager, int id) => dataManager.GetData<MissionData>(Key.MissionData, id);

    public static MissionTypeData? GetMissionTypeData(this DataManager dataManager, int id) => dataManager.GetData<MissionTypeData>(Key.MissionTypeData, id);

    public static bool IsReadyToRewardedMission(this DataManager dataManager, int missionID, int progress, bool isRewarded) =>
        !isRewarded && dataManager.GetMissionData(missionID) is { } mission && progress >= mission.missionGoalCount;

    /// The missions that chance may choose, without the given ones.
    public static List<MissionData> GetRandomMissionDataList(this DataManager dataManager, List<int>? exceptMissionIDList) =>
        dataManager.FindDataList<MissionData>(Key.MissionData, row => row.useForRandom && exceptMissionIDList?.Contains(row.ID) != true);
}

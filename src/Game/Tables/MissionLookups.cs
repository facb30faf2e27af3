namespace Fernwick;

using Key = DataManager.Key;

public static class MissionLookups
{
    public static MissionData? GetMissionData(this DataManager dataManager, int id) => dataManager.GetData<MissionData>(Key.MissionData, id);

    /// The goal of its row is reached, and the prize is still to be had. One that asks for more (`WithSize`) isn't done by that.
    public static bool IsReadyToRewardedMission(this DataManager dataManager, int id, int progress, bool isRewarded) =>
        !isRewarded && progress >= dataManager.GetMissionData(id)?.missionGoalCount;

    /// Those that may be drawn by lot, but for some.
    public static List<MissionData> GetRandomMissionDataList(this DataManager dataManager, params IEnumerable<int> exceptMissionIDs) =>
        dataManager.FindDataList<MissionData>(Key.MissionData, row => row.useForRandom && !exceptMissionIDs.Contains(row.ID));

    public static MissionTypeData? GetMissionTypeData(this DataManager dataManager, int id) =>
        dataManager.GetData<MissionTypeData>(Key.MissionTypeData, id);
}

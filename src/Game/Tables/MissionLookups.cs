namespace Fernwick;

using Key = DataManager.Key;

public static class MissionLookups
{
    public static MissionData? GetMissionData(this DataManager dataManager, int id) => dataManager.GetData<MissionData>(id);

    /// <summary>Returns whether the count of the mission's row is reached, and the reward not taken yet.
    /// Ignores the size of a mission (`WithSize`).</summary>
    public static bool IsReadyToRewardedMission(this DataManager dataManager, int id, int progress, bool isRewarded) =>
        !isRewarded && progress >= dataManager.GetMissionData(id)?.missionGoalCount;

    /// <summary>Returns all missions that may be drawn at random, except these.</summary>
    public static List<MissionData> GetRandomMissionDataList(this DataManager dataManager, params IEnumerable<int> exceptMissionIDs) =>
        dataManager.FindDataList<MissionData>(Key.MissionData, row => row.useForRandom && !exceptMissionIDs.Contains(row.ID));

    public static MissionTypeData? GetMissionTypeData(this DataManager dataManager, int id) =>
        dataManager.GetData<MissionTypeData>(id);
}

namespace Fernwick;

using Key = DataManager.Key;

public static class MissionLookups
{
    public static MissionData? GetMissionData(this DataManager dataManager, int id) => dataManager.GetData<MissionData>(Key.MissionData, id);

    public static MissionTypeData? GetMissionTypeData(this DataManager dataManager, int id) =>
        dataManager.GetData<MissionTypeData>(Key.MissionTypeData, id);
}

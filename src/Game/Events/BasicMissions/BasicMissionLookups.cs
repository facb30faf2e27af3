namespace Fernwick;

using Key = DataManager.Key;

public static class BasicMissionLookups
{
    public static BasicMissionData? GetBasicMissionData(this DataManager dataManager, int id) =>
        dataManager.GetData<BasicMissionData>(id);

    public static List<BasicMissionData> GetAllBasicMissionDataList(this DataManager dataManager) =>
        dataManager.FindDataList<BasicMissionData>(Key.BasicMissionData, static row => row.use);

    public static IEnumerable<BasicMissionSequenceData> GetCurrentBasicMissionSequenceDataEnumerable(
        this BasicMissionSequenceData[] rows, int sequenceID) => rows.Where(row => row.ID == sequenceID);
}

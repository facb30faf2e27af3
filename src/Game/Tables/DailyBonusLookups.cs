namespace Fernwick;

using Key = DataManager.Key;

public static class DailyBonusLookups
{
    public static DailyBonusData? GetDailyBonusData(this DataManager dataManager, int id) =>
        dataManager.GetData<DailyBonusData>(id);

    public static List<DailyBonusData> GetAllDailyBonusDataList(this DataManager dataManager) =>
        dataManager.GetDataList<DailyBonusData>(Key.DailyBonusData);
}

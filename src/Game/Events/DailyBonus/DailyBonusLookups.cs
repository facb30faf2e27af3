namespace Fernwick;

using Key = DataManager.Key;

public static class DailyBonusLookups
{
    public static List<DailyBonusData> GetAllDailyBonusDataList(this DataManager dataManager) =>
        dataManager.GetDataList<DailyBonusData>(Key.DailyBonusData);
}

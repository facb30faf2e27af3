namespace Fernwick;

using Key = DataManager.Key;

public static partial class DataManagerExtension
{
    public static List<DailyBonusData> GetAllDailyBonusDataList(this DataManager dataManager) =>
        dataManager.GetDataList<DailyBonusData>(Key.DailyBonusData);
}

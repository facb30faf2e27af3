namespace Fernwick;

using Key = DataManager.Key;

public static class DailyBonusLookups
{
    public static DailyBonusData? GetDailyBonusData(this DataManager dataManager, int id) =>
        dataManager.GetData<DailyBonusData>(Key.DailyBonusData, id);

    public static List<DailyBonusData> GetAllDailyBonusDataList(this DataManager dataManager) =>
        dataManager.GetDataList<DailyBonusData>(Key.DailyBonusData);

    /// Whether a day brings it.
    public static bool IsInCalendar(this DataManager dataManager, GameRewardData reward) =>
        dataManager.FindData<DailyBonusData>(Key.DailyBonusData, day => day.rewardID == reward.ID) is not null;
}

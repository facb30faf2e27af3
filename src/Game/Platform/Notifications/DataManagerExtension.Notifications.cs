namespace Fernwick;

using Key = DataManager.Key;

public static partial class DataManagerExtension
{
    public static NotificationScheduleData? GetNotiScheduleDataList(this DataManager dataManager, int id) => dataManager.GetData<NotificationScheduleData>(Key.NotificationScheduleData, id);

    public static List<NotificationScheduleData> GetAllNotiScheduleDataList(this DataManager dataManager) => dataManager.GetDataList<NotificationScheduleData>(Key.NotificationScheduleData);
}

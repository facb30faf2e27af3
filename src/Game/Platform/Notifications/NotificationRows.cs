namespace Fernwick;

public sealed class NotificationScheduleData : ASingleIDData_Int
{
    public bool release;
    public string channel = "";
    public NotificationTrigger triggerType;
    public ContentsOpenType contentsType;
    public NotificationTriggerParam paramType;
    public int[] paramValue1 = [];
    public int[] paramValue2 = [];
    [ArrayGroup(1)] [StringDataID] public string[] titleIDs = [];
    [ArrayGroup(1)] [StringDataID] public string[] messageIDs = [];
}

namespace Fernwick;

public enum NotificationTrigger
{
    None = 0, DailyAttend = 1, LifeRefill = 2, AfterInstall = 3, ContentsFixedTime = 4, ContentsRelativeTime = 5, EnergyRefill = 100,
}

public enum NotificationTriggerParam
{
    None = 0, ContentsFixedTime_Sunday = 1, ContentsFixedTime_Monday = 2, ContentsFixedTime_Tuesday = 3,
    ContentsFixedTime_Wednesday = 4, ContentsFixedTime_Thursday = 5, ContentsFixedTime_Friday = 6,
    ContentsFixedTime_Saturday = 7, ContentsRelativeTime_ContentsStart = 8, ContentsRelativeTime_ContentsEnd = 9,
}

/// <summary>A reminder for those who have left the game.</summary>
public sealed class NotificationScheduleData : ASingleIDData_Int
{
    /// <summary>False for reminders that are not used yet.</summary>
    public bool release;

    /// <summary>Group of reminders: on some desktops the player can silence a group.</summary>
    public string channel = "DefaultChannel";
    public NotificationTrigger triggerType;

    /// <summary>The reminder is shown only if this content is open to the player and has something to offer then.</summary>
    public ContentsOpenType contentsType;

    /// <summary>The weekday of a fixed time; `None` for every day.</summary>
    public NotificationTriggerParam paramType;

    /// <summary>`DailyAttend`: days after the player has left. `AfterInstall`: days on which the reminder is shown; 1 is the day of the installation.
    /// `ContentsFixedTime`: minute of the day. `ContentsRelativeTime`: minutes after each end; before the end, if negative.</summary>
    public int[] paramValue1 = [];

    /// <summary>`AfterInstall`: minute of the day. `ContentsFixedTime` and `ContentsRelativeTime`: days to plan ahead.</summary>
    public int[] paramValue2 = [];

    /// <summary>Titles, in the order of `messageIDs`. A message without a title gets the game's name.</summary>
    [StringDataID] public string[] titleIDs = [];

    /// <summary>`AfterInstall`: one text for each day. All others: the texts take turns from day to day.</summary>
    [StringDataID] public string[] messageIDs = [];
}

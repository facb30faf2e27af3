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

/// A reminder for those who have left the game.
public sealed class NotificationScheduleData : ASingleIDData_Int
{
    /// Those without it wait for their time.
    public bool release;

    /// Those that a desktop may show, or silence, together.
    public string channel = "DefaultChannel";
    public NotificationTrigger triggerType;

    /// It must be open, and have something to offer then.
    public ContentsOpenType contentsType;

    /// The weekday of a fixed time; none for every day.
    public NotificationTriggerParam paramType;

    /// DailyAttend: so many days after the player has left. AfterInstall: on these days, of which the first is 1.
    /// ContentsFixedTime: at this minute of the day. ContentsRelativeTime: so many minutes after each end, or before it if below 0.
    public int[] paramValue1 = [];

    /// AfterInstall: at this minute of the day. ContentsFixedTime and ContentsRelativeTime: for so many days ahead.
    public int[] paramValue2 = [];

    /// One for each message; that of the game when there are none.
    [StringDataID] public string[] titleIDs = [];

    /// After an installation one for each day, else in turn.
    [StringDataID] public string[] messageIDs = [];
}

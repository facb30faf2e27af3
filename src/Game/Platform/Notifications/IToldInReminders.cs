namespace Fernwick;

/// <summary>An event that reminders on the desktop can be about. `NotificationScheduleData` holds their times and texts.</summary>
public interface IToldInReminders
{
    ContentsOpenType Contents { get; }

    /// <summary>Returns whether the event will have something for the player at this time, in UTC.</summary>
    bool HasOffer(PlayerView player, DateTime time) => true;

    /// <summary>Returns the end of the event's current run, in UTC, or null if the player can't miss anything.</summary>
    DateTime? FindEnd(PlayerView player) => null;

    /// <summary>Time from one end to the next, if the event repeats; otherwise zero.</summary>
    TimeSpan Cycle => TimeSpan.Zero;
}

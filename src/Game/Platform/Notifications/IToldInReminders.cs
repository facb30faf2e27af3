namespace Fernwick;

/// An event that reminders on the desktop can be about. `NotificationScheduleData` holds their times and texts.
public interface IToldInReminders
{
    ContentsOpenType Contents { get; }

    /// Returns whether the event will have something for the player at this time, in UTC.
    bool HasOffer(PlayerView player, DateTime time) => true;

    /// Returns the end of the event's current run, in UTC, or null if the player can't miss anything.
    DateTime? FindEnd(PlayerView player) => null;

    /// Time from one end to the next, if the event repeats; otherwise zero.
    TimeSpan Cycle => TimeSpan.Zero;
}

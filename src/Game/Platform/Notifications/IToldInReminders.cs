namespace Fernwick;

/// An event that the desktop may remind of while the player is away. NotificationScheduleData says when, and in which words.
public interface IToldInReminders
{
    ContentsOpenType Contents { get; }

    /// Whether there will be something for the player at this time, in UTC.
    bool HasOffer(PlayerView player, DateTime time) => true;

    /// Until when the player can go on with what was begun, in UTC; none while nothing can be missed.
    DateTime? FindDeadline(PlayerView player) => null;
}

namespace Fernwick;

/// An event that the desktop may remind of while the player is away. NotificationScheduleData says when, and in which words.
public interface IToldInReminders
{
    ContentsOpenType Contents { get; }

    /// Whether there will be something for the player at this time, in UTC.
    bool HasOffer(PlayerView player, DateTime time) => true;

    /// When what runs now is over, in UTC; none while nothing can be missed.
    DateTime? FindEnd(PlayerView player) => null;

    /// How long each of those lasts that follow; nothing if none does.
    TimeSpan Cycle => TimeSpan.Zero;
}

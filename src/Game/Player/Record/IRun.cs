namespace Fernwick;

/// A run of an event that comes again and again, such as a bingo board or a week of the carnival.
public interface IRun
{
    /// Number of the run, and its start in UTC ticks; 0 if it has not begun.
    (long UID, long Start) Beginning { get; }
}

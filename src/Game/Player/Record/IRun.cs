namespace Fernwick;

/// One time of an event that comes again and again: a bingo board, a week of the carnival.
public interface IRun
{
    /// Number of the run, and its start in UTC ticks; 0 if it has not begun.
    (long UID, long Start) Beginning { get; }
}

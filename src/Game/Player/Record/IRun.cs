namespace Fernwick;

/// One time of an event that comes again and again: a bingo board, a week of the carnival.
public interface IRun
{
    /// Its number, and when it began: 0 when it has not.
    (long UID, long Start) Beginning { get; }
}

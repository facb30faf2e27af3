namespace Fernwick;

/// <summary>A run of an event that comes again and again, such as a bingo board or a week of the carnival.</summary>
public interface IRun
{
    /// <summary>Number of the run, and its start in UTC ticks; 0 if it has not begun.</summary>
    (long UID, long Start) Beginning { get; }
}

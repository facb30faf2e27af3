namespace Fernwick;

/// A clock that was ahead shows the time again. What a record knows from the time to come happened on the day before, so that nobody waits
/// for it, and nobody gets it twice.
public readonly record struct ClockPutRight(long Now)
{
    public long Yesterday => Now - TimeSpan.TicksPerDay;

    /// In the player's own calendar.
    public int DayBefore => Calendar.LocalDayOf(GameTimeManager.At(Now)) - 1;

    public void BringBack(ref long moment)
    {
        if (moment > Now) moment = Yesterday;
    }

    public void BringBack(ref int day) => day = Math.Min(day, DayBefore);
}

namespace Fernwick;

/// <summary>The clock was ahead and is right again. Times in the record that now lie in the future are set to yesterday: so nobody has to wait for
/// them, and nobody gets the same thing twice.</summary>
public readonly record struct ClockPutRight(long Now)
{
    public long Yesterday => Now - TimeSpan.TicksPerDay;

    /// <summary>Yesterday, in the player's own calendar.</summary>
    public int DayBefore => Calendar.LocalDayOf(GameTimeManager.At(Now)) - 1;

    public void BringBack(ref long moment)
    {
        if (moment > Now) moment = Yesterday;
    }

    public void BringBack(ref int day) => day = Math.Min(day, DayBefore);
}

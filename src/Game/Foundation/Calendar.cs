namespace Fernwick;

/// Weeks run from Monday to Monday; days are those of the value itself, whatever its zone.
public static class Calendar
{
    /// Times shorter than a millisecond are kept, like the rest of the game keeps them.
    static DateTime DayOf(long ticks)
    {
        var time = GameTimeManager.At(ticks);
        return time.Date.AddTicks(time.Ticks % TimeSpan.TicksPerMillisecond);
    }

    /// Monday 1 to Sunday 7.
    static int DayInWeek(DateTime time) => time.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)time.DayOfWeek;

    public static long GetWeekStartTimeTicks(long ticks) => GetDayStartTimeTicks(ticks, DayType.Monday);

    public static long GetWeekEndTimeTicks(long ticks)
    {
        var day = DayOf(ticks);
        return day.AddDays(8 - DayInWeek(day)).Ticks;
    }

    /// Whether the week of one moment is over at another.
    public static bool IsWeekPassed(long weekTicks, long currentTicks) => currentTicks >= GetWeekEndTimeTicks(weekTicks);

    public static long GetDayStartTimeTicks(long ticks, DayType dayType)
    {
        var day = DayOf(ticks);
        var wanted = dayType == DayType.Sunday ? 7 : (int)DayTypeToDayOfWeek(dayType);
        return day.AddDays(wanted - DayInWeek(day)).Ticks;
    }

    public static DayOfWeek DayTypeToDayOfWeek(DayType dayType)
    {
        if (dayType is >= DayType.Sunday and <= DayType.Saturday) return (DayOfWeek)(dayType - 1);
        Log.Error("Protocol", $"Invalid DayType : {dayType}");
        return DayOfWeek.Sunday;
    }

    public static DayType DayOfWeekToDayType(DayOfWeek dayOfWeek)
    {
        if (dayOfWeek is >= DayOfWeek.Sunday and <= DayOfWeek.Saturday) return (DayType)(dayOfWeek + 1);
        Log.Error("Protocol", $"Invalid DayOfWeek : {dayOfWeek}");
        return DayType.None;
    }

    // ---- the player's own days

    /// The next local midnight, in UTC.
    public static DateTime GetLocalTomorrowMidnightTime(DateTime localNow) => new(GameTimeManager.ToUtc(localNow.Date.AddDays(1).Ticks));

    /// Some time from now, but no later than the next local midnight. All in UTC.
    public static long GetAddedTimeTicksInLocalTomorrowMidnightTime(DateTime utcNow, long addedTicks) =>
        Math.Min(utcNow.Ticks + addedTicks, GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(utcNow)).Ticks);

    public static bool IsEarlierDateInLocalTime(DateTime utcTime, DateTime otherUtcTime) => LocalDayOf(utcTime) < LocalDayOf(otherUtcTime);

    /// The number of the day on the player's calendar.
    public static int LocalDayOf(DateTime utcTime) => (int)(GameTimeManager.ToLocal(utcTime).Ticks / TimeSpan.TicksPerDay);
    public static int Today => LocalDayOf(GameTimeManager.UtcNow);

    public static bool IsEqualDate(DateTime time, DateTime other) => time.Date == other.Date;

    /// Of the same day, minute and second; a clock that shows those has nothing to write anew. The hour doesn't matter.
    public static bool IsEqualSeconds(DateTime time, DateTime other) =>
        IsEqualDate(time, other) && time.Minute == other.Minute && time.Second == other.Second;
}

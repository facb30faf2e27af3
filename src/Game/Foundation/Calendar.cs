namespace Fernwick;

/// <summary>Days and weeks. Weeks begin on Monday. Only the functions for the player's own days convert between time zones.</summary>
public static class Calendar
{
    /// <summary>Returns the start of the day, plus the part of the time that is shorter than a millisecond.</summary>
    static DateTime DayOf(long ticks)
    {
        var time = GameTimeManager.At(ticks);
        return time.Date.AddTicks(time.Ticks % TimeSpan.TicksPerMillisecond);
    }

    /// <summary>Returns 1 for Monday to 7 for Sunday.</summary>
    static int DayInWeek(DateTime time) => time.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)time.DayOfWeek;

    public static long GetWeekStartTimeTicks(long ticks) => GetDayStartTimeTicks(ticks, DayType.Monday);

    public static long GetWeekEndTimeTicks(long ticks)
    {
        var day = DayOf(ticks);
        return day.AddDays(8 - DayInWeek(day)).Ticks;
    }

    /// <summary>Returns whether the week that contains `weekTicks` is over.</summary>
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

    /// <summary>Returns the next local midnight, in UTC.</summary>
    public static DateTime GetLocalTomorrowMidnightTime(DateTime localNow) => new(GameTimeManager.ToUtc(localNow.Date.AddDays(1).Ticks));

    /// <summary>Returns the time that comes `addedTicks` after `utcNow`, but not later than the next local midnight. All in UTC.</summary>
    public static long GetAddedTimeTicksInLocalTomorrowMidnightTime(DateTime utcNow, long addedTicks) =>
        Math.Min(utcNow.Ticks + addedTicks, GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(utcNow)).Ticks);

    public static bool IsEarlierDateInLocalTime(DateTime utcTime, DateTime otherUtcTime) => LocalDayOf(utcTime) < LocalDayOf(otherUtcTime);

    /// <summary>Returns the number of the local day.</summary>
    public static int LocalDayOf(DateTime utcTime) => (int)(GameTimeManager.ToLocal(utcTime).Ticks / TimeSpan.TicksPerDay);
    public static int Today => LocalDayOf(GameTimeManager.UtcNow);

    public static bool IsEqualDate(DateTime time, DateTime other) => time.Date == other.Date;

    /// <summary>Compares day, minute and second, but not the hour.</summary>
    public static bool IsEqualSeconds(DateTime time, DateTime other) =>
        IsEqualDate(time, other) && time.Minute == other.Minute && time.Second == other.Second;
}

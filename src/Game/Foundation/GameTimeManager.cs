namespace Fernwick;

/// The only source of "now" for every rule. A test sets a TimeProvider of its own in its world.
public sealed partial class GameTimeManager
{
    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime.AddSeconds(DevSettings.I?.DateTimeOffset ?? 0);
    public static DateTime Now => ToLocal(UtcNow);

    /// Rules count some days or months from what a record names: the calendar must not end there.
    static readonly long first = DateTime.MinValue.AddYears(1).Ticks, last = DateTime.MaxValue.AddYears(-1).Ticks;

    /// The time that a record names, whatever somebody has written there.
    public static DateTime At(long ticks) => new(Math.Clamp(ticks, first, last));

    /// Ticks of a local time as ticks of the same moment in UTC; 0, which is never, stays 0.
    public static long ToUtc(long localTicks) =>
        localTicks <= 0 ? 0 : Math.Max(localTicks - Source.LocalTimeZone.GetUtcOffset(At(localTicks)).Ticks, 0);

    /// As the player's clocks showed it then, in summer or in winter.
    public static DateTime ToLocal(DateTime utc) =>
        At(utc.Ticks + Source.LocalTimeZone.GetUtcOffset(DateTime.SpecifyKind(utc, DateTimeKind.Utc)).Ticks);

    static TimeProvider Source => World.Current.Find<TimeProvider>() ?? TimeProvider.System;

    /// Whether so many minutes have passed. Never is long ago.
    public static bool HasPassed(long sinceTicks, int minutes) =>
        sinceTicks < 1 || (GameTimeManager.UtcNow - GameTimeManager.At(sinceTicks)).TotalMinutes >= minutes;
}

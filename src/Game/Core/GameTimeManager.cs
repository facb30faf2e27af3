namespace Fernwick;

/// The only source of "now" for every rule. A test sets a TimeProvider of its own in its world.
public sealed partial class GameTimeManager
{
    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;
    public static DateTime Now => Source.GetLocalNow().DateTime;

    /// Ticks of a local time as ticks of the same moment in UTC; 0, which is never, stays 0.
    public static long ToUtc(long localTicks) =>
        localTicks <= 0 ? 0 : Math.Max(localTicks - Source.LocalTimeZone.GetUtcOffset(new DateTime(localTicks)).Ticks, 0);

    public static DateTime ToLocal(DateTime utc) => new(Math.Clamp(utc.Ticks + (Now - UtcNow).Ticks, 0, DateTime.MaxValue.Ticks));

    static TimeProvider Source => World.Current.Find<TimeProvider>() ?? TimeProvider.System;
}

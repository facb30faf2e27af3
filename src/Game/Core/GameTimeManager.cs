namespace Fernwick;

/// The only source of "now" for every rule. A test sets a TimeProvider of its own in its world.
public sealed partial class GameTimeManager
{
    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;
    public static DateTime Now => Source.GetLocalNow().DateTime;

    static TimeProvider Source => World.Current.Find<TimeProvider>() ?? TimeProvider.System;
}

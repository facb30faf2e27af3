namespace Fernwick;

/// A clock that stands until somebody moves it.
public sealed class MovedClock(DateTime begin, TimeZoneInfo? zone = null) : TimeProvider
{
    readonly DateTime right = begin;

    /// In UTC.
    public DateTime Now { get; set; } = begin;

    /// Where the player is.
    public TimeZoneInfo Zone { get; set; } = zone ?? TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => new(Now.Ticks, TimeSpan.Zero);
    public override TimeZoneInfo LocalTimeZone => Zone;

    /// Whoever moves it lets time pass.
    public override long GetTimestamp() => Now.Ticks;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// Mostly it goes on. Now and then it is set back by a year, forward by ten, or right again.
    public void Disturb(Random random) => Now = random.Next(100) switch
    {
        0 => Now.AddYears(-1),
        1 => Now.AddYears(10),
        2 => right,
        _ => Now.AddSeconds(random.Next(3000)),
    };
}

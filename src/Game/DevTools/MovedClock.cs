namespace Fernwick;

/// A clock that stands until somebody moves it.
public sealed class MovedClock(DateTime begin, TimeZoneInfo? zone = null) : TimeProvider
{
    readonly DateTime _right = begin;

    /// In UTC.
    public DateTime Now { get; set; } = begin;

    /// Time zone of the player.
    public TimeZoneInfo Zone { get; set; } = zone ?? TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => new(Now.Ticks, TimeSpan.Zero);
    public override TimeZoneInfo LocalTimeZone => Zone;

    /// Moving the clock also lets time pass in the running game.
    public override long GetTimestamp() => Now.Ticks;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// Mostly moves the clock on a little. Sometimes sets it back by a year, forward by ten, or right again.
    public void Disturb(Random random) => Now = random.Next(100) switch
    {
        0 => Now.AddYears(-1),
        1 => Now.AddYears(10),
        2 => _right,
        _ => Now.AddSeconds(random.Next(3000)),
    };
}

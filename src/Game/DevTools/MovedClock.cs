namespace Fernwick;

/// <summary>A clock for tests and automatic players. Its time stands still until `Now` is set.</summary>
public sealed class MovedClock(DateTime begin, TimeZoneInfo? zone = null) : TimeProvider
{
    readonly DateTime _right = begin;

    /// <summary>Current time in UTC.</summary>
    public DateTime Now { get; set; } = begin;

    /// <summary>Time zone of the player.</summary>
    public TimeZoneInfo Zone { get; set; } = zone ?? TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => new(Now.Ticks, TimeSpan.Zero);
    public override TimeZoneInfo LocalTimeZone => Zone;

    /// <summary>Returns a time stamp that follows `Now`, so that time also passes in the running game.</summary>
    public override long GetTimestamp() => Now.Ticks;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// <summary>Changes the time at random: mostly a little forward, sometimes years back or forward, or back to the start.</summary>
    public void Disturb(Random random) => Now = random.Next(100) switch
    {
        0 => Now.AddYears(-1),
        1 => Now.AddYears(10),
        2 => _right,
        _ => Now.AddSeconds(random.Next(3000)),
    };
}

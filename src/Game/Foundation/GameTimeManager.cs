namespace Fernwick;

/// <summary>The only source of the present time for rules: the computer's clock, corrected by a server if there is one.
/// Tests set a `TimeProvider` of their own in the world.</summary>
public sealed partial class GameTimeManager
{
    public static DateTime UtcNow => At(Source.GetUtcNow().Ticks + (World.Current.Find<Correction>()?.Ticks ?? 0))
        .AddSeconds(DevSettings.I?.DateTimeOffset ?? 0);
    public static DateTime Now => ToLocal(UtcNow);

    /// <summary>`Ticks`: how far the computer's clock is behind the server's. `ServerTicks`: the server's time at the timestamp `Stamp`.</summary>
    sealed record Correction(long Ticks, long ServerTicks, long Stamp);

    /// <summary>Corrects the game's clock by the server's present time, if the difference is a minute or more.</summary>
    public static void PutRight(DateTime serverTime)
    {
        var ticks = serverTime.Ticks - Source.GetUtcNow().Ticks;
        World.Current.Set(new Correction(Math.Abs(ticks) < TimeSpan.TicksPerMinute ? 0 : ticks, serverTime.Ticks, Source.GetTimestamp()));
    }

    /// <summary>True if the server's clock shows this time now, within a minute.</summary>
    public static bool IsConfirmed(long utcTicks) => World.Current.Find<Correction>() is { } known
        && Math.Abs(known.ServerTicks + Source.GetElapsedTime(known.Stamp).Ticks - utcTicks) <= TimeSpan.TicksPerMinute;

    /// <summary>First and last time that `At` returns: a year within the limits of `DateTime`,
    /// because rules add days or months to the times of a record.</summary>
    static readonly long _first = DateTime.MinValue.AddYears(1).Ticks, _last = DateTime.MaxValue.AddYears(-1).Ticks;

    /// <summary>Converts ticks from a record to a time. Limits the values, because a record may be damaged or changed by hand.</summary>
    public static DateTime At(long ticks) => new(Math.Clamp(ticks, _first, _last));

    /// <summary>Converts ticks of a local time to UTC. 0 means never, and stays 0.</summary>
    public static long ToUtc(long localTicks) =>
        localTicks <= 0 ? 0 : Math.Max(localTicks - Source.LocalTimeZone.GetUtcOffset(At(localTicks)).Ticks, 0);

    /// <summary>Converts UTC to local time, with the time zone's offset at that moment (summer or winter time).</summary>
    public static DateTime ToLocal(DateTime utc) =>
        At(utc.Ticks + Source.LocalTimeZone.GetUtcOffset(DateTime.SpecifyKind(utc, DateTimeKind.Utc)).Ticks);

    static TimeProvider Source => World.Current.Find<TimeProvider>() ?? TimeProvider.System;

    // ---- time that passes while the game runs, even if somebody sets the clock meanwhile

    sealed record Watched(long Since, long Stamp, long Explained);

    /// <summary>Begins to measure how much time passes. `utcTicks`: time that the clock shows now.</summary>
    public static void Watch(long utcTicks) => World.Current.Set(new Watched(utcTicks, Source.GetTimestamp(), ExplainedTicks));

    /// <summary>Returns the ticks by which the clock has leapt since `sinceTicks`. If it has moved from 12:00 to 13:00 within ten minutes of play,
    /// these are 50 minutes. After a closed game, the whole time counts as a leap. Below 0 if the clock was set back.</summary>
    public static long GetLeap(long sinceTicks, long utcTicks) => utcTicks - sinceTicks - (GetElapsed(sinceTicks) ?? 0);

    /// <summary>Returns null if the game was closed since `sinceTicks`.</summary>
    static Watched? FindWatched(long sinceTicks) => World.Current.Find<Watched>() is { } watched && watched.Since == sinceTicks ? watched : null;

    static long GetTicksSince(long stamp) => Math.Max(Source.GetElapsedTime(stamp).Ticks, 0);

    /// <summary>Returns how much time has passed since `sinceTicks`, whatever the clock shows; null if the game was closed since then.</summary>
    public static long? GetElapsed(long sinceTicks) => FindWatched(sinceTicks) is { } watched ? GetTicksSince(watched.Stamp) : null;

    /// <summary>True while the game explains something. Time limits stand still meanwhile.</summary>
    public static bool IsExplaining
    {
        get => World.Current.Find<Explained>() is { Since: not null };
        set
        {
            if (value == IsExplaining) return;
            World.Current.Set(new Explained(ExplainedTicks, value ? Source.GetTimestamp() : null));
        }
    }

    /// <summary>`Ticks`: length of all explanations that are over. `Since`: timestamp at which the running explanation began, or null.</summary>
    sealed record Explained(long Ticks, long? Since);

    static long ExplainedTicks => World.Current.Find<Explained>() is not { } known ? 0
        : known.Ticks + (known.Since is { } since ? GetTicksSince(since) : 0);

    /// <summary>Returns how much of the time since `sinceTicks` was spent on explanations.</summary>
    public static long GetExplained(long sinceTicks) => FindWatched(sinceTicks) is { } watched ? ExplainedTicks - watched.Explained : 0;

    /// <summary>True if somebody has set the clock, or the computer has slept, since the last `AProtocol` ran.</summary>
    public static bool HasLeapt =>
        World.Current.Find<Watched>() is { Since: > 0 } watched && Math.Abs(GetLeap(watched.Since, UtcNow.Ticks)) > TimeSpan.TicksPerMinute;

    /// <summary>True if `minutes` have passed since `sinceTicks`, or if `sinceTicks` is 0, which means never.</summary>
    public static bool HasPassed(long sinceTicks, int minutes) =>
        sinceTicks < 1 || (GameTimeManager.UtcNow - GameTimeManager.At(sinceTicks)).TotalMinutes >= minutes;
}

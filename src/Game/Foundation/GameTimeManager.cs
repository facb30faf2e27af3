namespace Fernwick;

/// The only source of "now" for every rule: the computer's clock, put right by the server where there is one.
/// A test sets a TimeProvider of its own in its world.
public sealed partial class GameTimeManager
{
    public static DateTime UtcNow => At(Source.GetUtcNow().Ticks + (World.Current.Find<Correction>()?.Ticks ?? 0))
        .AddSeconds(DevSettings.I?.DateTimeOffset ?? 0);
    public static DateTime Now => ToLocal(UtcNow);

    /// By how much the computer's clock is wrong, and the server's time at a moment.
    sealed record Correction(long Ticks, long ServerTicks, long Stamp);

    /// What the server's clock shows now. Less than a minute makes no difference.
    public static void PutRight(DateTime serverTime)
    {
        var ticks = serverTime.Ticks - Source.GetUtcNow().Ticks;
        World.Current.Set(new Correction(Math.Abs(ticks) < TimeSpan.TicksPerMinute ? 0 : ticks, serverTime.Ticks, Source.GetTimestamp()));
    }

    /// Whether a server's clock shows this time now.
    public static bool IsConfirmed(long utcTicks) => World.Current.Find<Correction>() is { } known
        && Math.Abs(known.ServerTicks + Source.GetElapsedTime(known.Stamp).Ticks - utcTicks) <= TimeSpan.TicksPerMinute;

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

    // ---- time that passes while the game runs, whatever the clock is set to meanwhile

    sealed record Watched(long Since, long Stamp, long Explained);

    /// From this moment on the game sees time pass.
    public static void Watch(long utcTicks) => World.Current.Set(new Watched(utcTicks, Source.GetTimestamp(), ExplainedTicks));

    /// By how much more the clock has moved since a moment than the game has seen; all of it, when it wasn't running. Negative when it was set back.
    public static long GetUnseen(long sinceTicks, long utcTicks) => utcTicks - sinceTicks - (GetSeen(sinceTicks) ?? 0);

    /// None when the game wasn't running then.
    static Watched? FindWatched(long sinceTicks) => World.Current.Find<Watched>() is { } watched && watched.Since == sinceTicks ? watched : null;

    static long GetTicksSince(long stamp) => Math.Max(Source.GetElapsedTime(stamp).Ticks, 0);

    /// How much time has passed since a moment, whatever the clock shows. None when the game wasn't running.
    public static long? GetSeen(long sinceTicks) => FindWatched(sinceTicks) is { } watched ? GetTicksSince(watched.Stamp) : null;

    /// While the game explains something, all that runs out waits for the player.
    public static bool IsExplaining
    {
        get => World.Current.Find<Explained>() is { Since: not null };
        set
        {
            if (value == IsExplaining) return;
            World.Current.Set(new Explained(ExplainedTicks, value ? Source.GetTimestamp() : null));
        }
    }

    /// For how long it has explained, without what goes on since a moment.
    sealed record Explained(long Ticks, long? Since);

    static long ExplainedTicks => World.Current.Find<Explained>() is not { } known ? 0
        : known.Ticks + (known.Since is { } since ? GetTicksSince(since) : 0);

    /// How much of the time that the game has seen since a moment went by with that.
    public static long GetExplained(long sinceTicks) => FindWatched(sinceTicks) is { } watched ? ExplainedTicks - watched.Explained : 0;

    /// Somebody has set the clock, or the computer has slept, and no rule knows of it yet.
    public static bool HasLeapt =>
        World.Current.Find<Watched>() is { Since: > 0 } watched && Math.Abs(GetUnseen(watched.Since, UtcNow.Ticks)) > TimeSpan.TicksPerMinute;

    /// Whether so many minutes have passed. Never is long ago.
    public static bool HasPassed(long sinceTicks, int minutes) =>
        sinceTicks < 1 || (GameTimeManager.UtcNow - GameTimeManager.At(sinceTicks)).TotalMinutes >= minutes;
}

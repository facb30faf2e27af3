using System.Globalization;

namespace Fernwick;

/// A search for players near a level: up to `Lower` below it, and up to `Upper` at or above it. If there are fewer than `Enough`, invented players
/// are added. `Me` is the ID of the searcher's league document, which ends with the ticks of the player's first day.
public sealed record PlayerSearch(string Me, int Level, int Lower, int Upper, int Enough)
{
    /// Keys of up to ten periods of ten minutes (see `KeyOf`). The search looks for players whose last visit was in one of these periods.
    public List<string>? SeenIn { get; init; }

    /// Days that the search looks back for real players if `SeenIn` finds too few. Older games don't send it.
    public int Days { get; init; } = 3;

    /// Returns the key of a period of ten minutes: year, day of the year, hour and minute, such as 2024_32_13_40.
    public static string KeyOf(DateTime time) =>
        string.Create(CultureInfo.InvariantCulture, $"{time.Year}_{time.DayOfYear}_{time.Hour}_{time.Minute / 10 * 10}");

    /// Names of the searcher and of the present rivals. A searcher without an account may have a game on each of several computers: so no real player
    /// with one of these names is found then, and only one of several with the same name.
    public List<string> Names { get; init; } = [];

    /// Levels that the player usually wins a day; rivals win about as many. If null, the average since the player's first day is used.
    public double? Pace { get; init; }

    /// Start of the arena that the players must be in, in ticks; 0 for any player.
    public long Cycle { get; init; }

    /// Arena rounds that the player usually wins; null means all.
    public int? Rounds { get; init; }

    /// True to find only players who have won all levels.
    public bool IsLastLevel { get; init; }
}

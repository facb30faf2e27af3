using System.Globalization;

namespace Fernwick;

/// <summary>A search for players near a level: up to `Lower` below it, and up to `Upper` at or above it. If there are fewer than `Enough`, invented
/// players are added. `Me` is the ID of the searcher's league document, which ends with the ticks of the player's first day.</summary>
public sealed record PlayerSearch(string Me, int Level, int Lower, int Upper, int Enough)
{
    /// <summary>Keys of up to ten periods of ten minutes (see `KeyOf`).
    /// The search looks for players whose last visit was in one of these periods.</summary>
    public List<string>? SeenIn { get; init; }

    /// <summary>Days that the search looks back for real players if `SeenIn` finds too few. Older games don't send it.</summary>
    public int Days { get; init; } = 3;

    /// <summary>Returns the key of a period of ten minutes: year, day of the year, hour and minute, such as 2024_32_13_40.</summary>
    public static string KeyOf(DateTime time) =>
        string.Create(CultureInfo.InvariantCulture, $"{time.Year}_{time.DayOfYear}_{time.Hour}_{time.Minute / 10 * 10}");

    /// <summary>Names of the searcher and of the present rivals. A searcher without an account may have a game on each of several computers: so no
    /// real player with one of these names is found then, and only one of several with the same name.</summary>
    public List<string> Names { get; init; } = [];

    /// <summary>Levels that the player usually wins a day; rivals win about as many.
    /// If null, the average since the player's first day is used.</summary>
    public double? Pace { get; init; }

    /// <summary>Start of the arena that the players must be in, in ticks; 0 for any player.</summary>
    public long Cycle { get; init; }

    /// <summary>Arena rounds that the player usually wins; null means all.</summary>
    public int? Rounds { get; init; }

    /// <summary>True to find only players who have won all levels.</summary>
    public bool IsLastLevel { get; init; }
}

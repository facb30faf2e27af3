using static Fernwick.PlayerFields;

namespace Fernwick.CloudServer;

/// <summary>Lowers results to what can be won in the time since the player's last document. A player with two computers may really have won more:
/// that counts in a later document.</summary>
public sealed partial class LeagueRules
{
    /// <summary>Most levels that a player can win between two documents: `LevelsAtOnce`, and `LevelsADay` more for each day between them.</summary>
    const int LevelsAtOnce = 30, LevelsADay = 50;

    /// <summary>Limit for the races that a player can win in a day.</summary>
    const int RacesADay = 8;

    /// <summary>Most stars that a level can bring in the league: a very hard one, at double time.</summary>
    const int MostScore = 6;

    /// <summary>`_spare`: wins may come this much sooner, since some levels are very short.</summary>
    static readonly TimeSpan _shortestLevel = TimeSpan.FromMinutes(1), _spare = TimeSpan.FromMinutes(2);

    /// <summary>Changes the document where it claims too much, and returns the pace for the next one.
    /// `before`: the last document; null for the first one.</summary>
    public static Pace Bound(Fields document, Fields? before, Pace pace)
    {
        if (before is null) return Begin(document, pace);
        var now = document.NumberOf(ToldAt);
        // The clock of the server may have been ahead.
        var then = Math.Min(before.NumberOf(ToldAt), now);
        var days = pace.Days + (now / TimeSpan.TicksPerDay > then / TimeSpan.TicksPerDay ? 1 : 0);
        // Each country has a ranking: nobody is in several of them on one day.
        if (days == pace.Days && before.GetValueOrDefault(Country) is string { Length: > 0 } country) document[Country] = country;
        var start = Math.Max(Math.Min(pace.BusyUntil, now), then - _spare.Ticks);
        var wins = WinsIn(now - start);
        var rounds = Lower(Rounds, Math.Min(wins, Crowd.ArenaRounds * Math.Max(0, 1 + ArenaAt(now) - ArenaAt(then))));
        var levels = Lower(Level, wins - rounds);
        // Stars also come from the carnival, whose levels no document counts.
        var stars = Lower(Score, MostScore * wins);
        document[LevelWonAt] = levels > 0 ? Math.Max(Math.Min(document.NumberOf(LevelWonAt), now), then) : before.NumberOf(LevelWonAt);
        document[RaceStreak] = Math.Min(document.NumberOf(RaceStreak), RacesADay * days);
        BoundLeague(document, before);
        BoundArena(document, before, rounds, start);
        return new(days, start + Math.Max(levels + rounds, (stars + MostScore - 1) / MostScore) * _shortestLevel.Ticks);

        // Lowers the field if it has grown by more than `mostGain` since the last document. Returns how much it has grown then.
        long Lower(string field, long mostGain)
        {
            var (value, known) = (document.NumberOf(field), before.NumberOf(field));
            document[field] = value = Math.Min(value, known + mostGain);
            return Math.Max(0, value - known);
        }
    }

    /// <summary>Bounds a player's first document. The server has not seen its wins, so they bring no advantage.</summary>
    static Pace Begin(Fields document, Pace pace)
    {
        var now = document.NumberOf(ToldAt);
        foreach (var field in (string[])[RaceStreak, Trophies, LastLeagueScore, LastLeagueEnd]) document[field] = 0L;
        (document[LevelWonAt], document[StartScore]) = (now, document.NumberOf(Score));
        return new(0, Math.Max(pace.BusyUntil, now - _spare.Ticks));
    }

    /// <summary>In a league, only stars count that were won since it began for this player.</summary>
    static void BoundLeague(Fields document, Fields before)
    {
        var isSame = document.NumberOf(LeagueEnd) == before.NumberOf(LeagueEnd);
        document[StartScore] = Math.Max(document.NumberOf(StartScore), before.NumberOf(isSame ? StartScore : Score));
        document[LastLeagueScore] = Math.Min(document.NumberOf(LastLeagueScore), document.NumberOf(Score));
    }

    /// <summary>In an arena, only trophies count whose rounds were won there. `rounds`: those won since `start`.</summary>
    static void BoundArena(Fields document, Fields before, long rounds, long start)
    {
        var now = document.NumberOf(ToldAt);
        // Keep the time at which the player has first entered this arena: with a later one, newcomers would meet a winner of all rounds.
        if (before.NumberOf(Arena) is > 0 and var arena && arena <= now && document.NumberOf(Arena) <= arena)
            (document[Arena], document[ArenaEntered]) = (arena, before.NumberOf(ArenaEntered));
        // A new arena begins without trophies, and those of earlier rounds don't count in it.
        var roundsHere = Math.Min(rounds, WinsIn(now - Math.Max(start, document.NumberOf(Arena))));
        var trophies = document.NumberOf(Arena) == before.NumberOf(Arena) ? before.NumberOf(Trophies) : 0;
        // Trophies never fall within an arena: games prefer rivals with few of them.
        document[Trophies] = Math.Clamp(document.NumberOf(Trophies), trophies, trophies + MostTrophies * roundsHere);
    }

    /// <summary>Returns the levels and rounds that somebody can win in this time.</summary>
    static long WinsIn(long ticks) => Math.Max(0, Math.Min(ticks / _shortestLevel.Ticks, LevelsAtOnce + ticks / (TimeSpan.TicksPerDay / LevelsADay)));

    /// <summary>Returns whether the player comes first in the rankings: the level can be reached in the days that `pace` has counted. All others only
    /// get places that are left, so that newcomers crowd out nobody.</summary>
    public static bool IsRanked(Fields document, Pace pace) => document.NumberOf(Level) <= LevelsAtOnce + LevelsADay * pace.Days;
}

/// <summary>A player's pace, as the server remembers it. `Days`: days with a document, without the first one. `BusyUntil`: earliest time, in ticks,
/// at which the player can have won all levels so far.</summary>
public readonly record struct Pace(int Days, long BusyUntil);

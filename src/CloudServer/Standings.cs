using System.Text.Json;
using static Fernwick.PlayerFields;

namespace Fernwick.CloudServer;

/// <summary>Keeps a player's results at the end of past contests, so that players who ask weeks later see the same standings as all others.</summary>
public static class Standings
{
    /// <summary>Fields that contests compare.</summary>
    static readonly string[] _kept =
        [Level, Score, ToldAt, LeagueEnd, LastLeagueEnd, LastLeagueScore, Arena, ArenaEntered, Trophies, LastTrophies, Rounds, HasWonAll];

    const int MostKept = 160;

    /// <summary>Time for which results are kept, as long as the documents themselves.</summary>
    static readonly TimeSpan _keptFor = TimeSpan.FromDays(Housekeeping.DaysOfDocuments);

    public static Fields Of(Fields document) => _kept.Where(document.ContainsKey).ToDictionary(static field => field, field => document[field]);

    /// <summary>Returns the results of past contests. Adds those in `before`, the player's last document, if a contest may have ended since it was
    /// written. Results that come after the end don't count, even if they were won in time: nobody could check that.</summary>
    public static string? Keep(string? past, Fields before, DateTime now)
    {
        if (PeriodOf(new(before.NumberOf(ToldAt), DateTimeKind.Utc)) == PeriodOf(now)) return past;
        var (standings, oldest) = (Read(past), (now - _keptFor).Ticks);
        standings.Add(Of(before));
        standings.RemoveAll(standing => standing.NumberOf(ToldAt) <= oldest);
        return CloudJson.Write(standings.Skip(standings.Count - MostKept));
    }

    /// <summary>Returns the document with the results that the player had then.</summary>
    public static Fields PutBack(Fields document, string then)
    {
        // Fields that the old document didn't have must not show later results.
        foreach (var field in _kept) document.Remove(field);
        foreach (var (field, value) in Of(CloudJson.ReadFields(then))) document[field] = value;
        return document;
    }

    static List<Fields> Read(string? past)
    {
        if (past is null) return [];
        using var json = JsonDocument.Parse(past);
        return [.. json.RootElement.EnumerateArray().Select(CloudJson.ReadFields)];
    }

    /// <summary>Returns the period that this time lies in. No contest ends within a period: it lasts as long as an arena or, around Sunday noon, a
    /// quarter of an hour, because leagues end at noon of each player's own time.</summary>
    static (long Arena, long Week, long Quarter) PeriodOf(DateTime time)
    {
        var sinceFirst = (time - Crowd.FirstArena).Ticks;
        // Weeks are counted from the start of the first arena, on a Monday at 8:00. The first leagues end in the 36 hours before, from Saturday at
        // 20:00.
        var (week, part) = Math.DivRem(sinceFirst, 7 * TimeSpan.TicksPerDay);
        var sinceSaturday = part - (7 * 24 - 36) * TimeSpan.TicksPerHour;
        return (sinceFirst / Crowd.ArenaLength.Ticks, week, sinceSaturday < 0 ? 0 : 1 + sinceSaturday / (TimeSpan.TicksPerHour / 4));
    }
}

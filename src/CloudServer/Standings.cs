using System.Text.Json;

namespace Fernwick.CloudServer;

/// Keeps a player's results at the end of past contests, so that players who ask weeks later see the same standings as all others.
public static class Standings
{
    /// Numbers of the fields that contests compare: level, score, time, arena, trophies and rounds.
    static readonly string[] _kept = ["3", "4", "6", "10", "11", "12", "13", "15", "16"];

    const int MostKept = 60;
    static readonly TimeSpan _keptFor = TimeSpan.FromDays(35);

    public static Fields Of(Fields document) => _kept.Where(document.ContainsKey).ToDictionary(static field => field, field => document[field]);

    /// Returns the past results, with two additions: those in `before`, if a contest may have ended since they were written, and late ones from
    /// `next`.
    public static string? Keep(string? past, Fields before, Fields next, DateTime now)
    {
        var (standings, oldest) = (Read(past), (now - _keptFor).Ticks);
        var hasEnded = MomentOf(new(LeagueRules.NumberOf(before, "6"), DateTimeKind.Utc)) != MomentOf(now);
        if (hasEnded) standings.Add(Of(before));
        if (!TakeLateNews(standings, next, now) && !hasEnded) return past;
        standings.RemoveAll(standing => LeagueRules.NumberOf(standing, "6") <= oldest);
        return CloudJson.Write(standings.Skip(standings.Count - MostKept));
    }

    /// Adds results that were won in time but sent after the end of the contest, as when the network was down. Returns false if there are none.
    static bool TakeLateNews(List<Fields> standings, Fields next, DateTime now)
    {
        var (last, previous) = (LeagueRules.NumberOf(next, "31"), LeagueRules.NumberOf(next, "32"));
        var arenaEnd = LeagueRules.NumberOf(next, "10") + Crowd.ArenaLength.Ticks;
        // A player who has left a league keeps its final score in field 33. Until then, field 4 still has it.
        var (end, score) = last > now.Ticks || previous >= last ? (previous, "33") : (last, "4");
        var isNews = Take(end, "4", LeagueRules.NumberOf(next, score));
        return arenaEnd <= now.Ticks && Take(arenaEnd - 1, "12", LeagueRules.NumberOf(next, "12")) || isNews;

        bool Take(long end, string field, long value)
        {
            var place = standings.FindLastIndex(standing => LeagueRules.NumberOf(standing, "6") <= end);
            if (place < 0 || LeagueRules.NumberOf(standings[place], field) >= value) return false;
            standings.Insert(place + 1, new(standings[place]) { ["6"] = end, [field] = value });
            return true;
        }
    }

    /// Returns the document with the results at this time, or null if the player came later.
    public static Fields? At(DateTime time, Fields document, string? past)
    {
        if (past is null) return document;
        if (Read(past).LastOrDefault(standing => LeagueRules.NumberOf(standing, "6") <= time.Ticks) is not { } standing) return null;
        foreach (var (field, value) in standing) document[field] = value;
        return document;
    }

    static List<Fields> Read(string? past)
    {
        if (past is null) return [];
        using var json = JsonDocument.Parse(past);
        return [.. json.RootElement.EnumerateArray().Select(CloudJson.ReadFields)];
    }

    /// Returns a period in which no contest ends. Leagues end on Sunday at noon of each player's own time, so around then each half hour is a period.
    /// Otherwise it lasts as long as an arena.
    static (long Arena, long Week, long HalfHour) MomentOf(DateTime time)
    {
        var sinceFirst = (time - Crowd.FirstArena).Ticks;
        // Weeks are counted from the start of the first arena, on a Monday at 8:00. The first leagues end in the 36 hours before, from Saturday at
        // 20:00.
        var (week, part) = Math.DivRem(sinceFirst, 7 * TimeSpan.TicksPerDay);
        var sinceSaturday = part - (7 * 24 - 36) * TimeSpan.TicksPerHour;
        return (sinceFirst / Crowd.ArenaLength.Ticks, week, sinceSaturday < 0 ? 0 : 1 + sinceSaturday / (TimeSpan.TicksPerHour / 2));
    }
}

using System.Text.Json;

namespace Fernwick.CloudServer;

/// How a player stood at the end of past contests: whoever asks weeks later sees the same end as everybody else.
public static class Standings
{
    /// What contests look at: level, score, time, arena, trophies and rounds.
    static readonly string[] kept = ["3", "4", "6", "10", "11", "12", "13", "15", "16"];

    const int MostKept = 60;
    static readonly TimeSpan keptFor = TimeSpan.FromDays(35);

    public static Fields Of(Fields document) => kept.Where(document.ContainsKey).ToDictionary(static field => field, field => document[field]);

    /// The standings of the past with the one that ends now, if a contest may have ended in between, and with what the next one tells of them.
    public static string? Keep(string? past, Fields before, Fields next, DateTime now)
    {
        var (standings, oldest) = (Read(past), (now - keptFor).Ticks);
        var hasEnded = MomentOf(new(LeagueRules.NumberOf(before, "6"), DateTimeKind.Utc)) != MomentOf(now);
        if (hasEnded) standings.Add(Of(before));
        if (!TakeLateNews(standings, next, now) && !hasEnded) return past;
        standings.RemoveAll(standing => LeagueRules.NumberOf(standing, "6") <= oldest);
        return CloudJson.Write(standings.Skip(standings.Count - MostKept));
    }

    /// What was won in time counts, even if the way to the server was gone until the contest had ended.
    static bool TakeLateNews(List<Fields> standings, Fields next, DateTime now)
    {
        var (last, previous) = (LeagueRules.NumberOf(next, "31"), LeagueRules.NumberOf(next, "32"));
        var arenaEnd = LeagueRules.NumberOf(next, "10") + Crowd.ArenaLength.Ticks;
        // Whoever has left a league remembers its end; until then nothing else is won.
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

    /// Null for who wasn't there yet.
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

    /// Leagues end on Sunday at noon, each player's own: every half hour counts then. The rest of the week is one moment for each arena.
    static (long Arena, long Week, long HalfHour) MomentOf(DateTime time)
    {
        var sinceFirst = (time - Crowd.FirstArena).Ticks;
        // The first arena began on a Monday at 8; from Saturday at 20 it is 36 hours until then.
        var (week, part) = Math.DivRem(sinceFirst, 7 * TimeSpan.TicksPerDay);
        var sinceSaturday = part - (7 * 24 - 36) * TimeSpan.TicksPerHour;
        return (sinceFirst / Crowd.ArenaLength.Ticks, week, sinceSaturday < 0 ? 0 : 1 + sinceSaturday / (TimeSpan.TicksPerHour / 2));
    }
}

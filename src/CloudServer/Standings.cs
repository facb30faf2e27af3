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

    /// The standings of the past with the one that ends now, if a contest may have ended in between.
    public static string? Keep(string? past, Fields before, DateTime now)
    {
        var seen = new DateTime(LeagueRules.NumberOf(before, "6"), DateTimeKind.Utc);
        if (MomentOf(seen) == MomentOf(now)) return past;
        var oldest = (now - keptFor).Ticks;
        List<object?> standings = [.. Read(past).Where(standing => LeagueRules.NumberOf(standing, "6") > oldest), Of(before)];
        return CloudJson.Write(standings.Skip(standings.Count - MostKept));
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

    /// Leagues end on Sunday at noon, each player's own, and the arena on Monday morning: every half hour counts until then, and the rest
    /// of the week is one moment.
    static long MomentOf(DateTime time)
    {
        var (week, part) = Math.DivRem((time - Crowd.FirstArena).Ticks, 7 * TimeSpan.TicksPerDay);
        // An arena begins on Monday at 8, and from Saturday at 20 it is 36 hours to the next one.
        var sinceSaturday = part - (7 * 24 - 36) * TimeSpan.TicksPerHour;
        return week * 100 + (sinceSaturday < 0 ? 0 : 1 + sinceSaturday / (TimeSpan.TicksPerHour / 2));
    }
}

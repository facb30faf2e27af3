using System.Text.Json;
using static Fernwick.CloudServer.LeagueRules;
using static Fernwick.PlayerFields;

namespace Fernwick.CloudServer;

/// Keeps a player's results at the end of past contests, so that players who ask weeks later see the same standings as all others.
public static class Standings
{
    /// Fields that contests compare.
    static readonly string[] _kept =
        [Level, Score, ToldAt, LeagueEnd, LastLeagueEnd, LastLeagueScore, Arena, ArenaEntered, Trophies, LastTrophies, Rounds, HasWonAll];

    const int MostKept = 60;

    /// `_lateFor`: after this time nobody can change a result any more.
    static readonly TimeSpan _keptFor = TimeSpan.FromDays(35), _lateFor = TimeSpan.FromDays(3);

    public static Fields Of(Fields document) => _kept.Where(document.ContainsKey).ToDictionary(static field => field, field => document[field]);

    /// Returns the results of past contests, with new ones added: the results in `before`, if a contest may have ended since that document was
    /// written, and those in `next` that were won in time but sent too late.
    public static string? Keep(string? past, Fields before, Fields next, DateTime now)
    {
        var (standings, oldest) = (Read(past), (now - _keptFor).Ticks);
        var hasEnded = MomentOf(new(NumberOf(before, ToldAt), DateTimeKind.Utc)) != MomentOf(now);
        if (hasEnded) standings.Add(Of(before));
        if (!TakeLateNews(standings, next, now) && !hasEnded) return past;
        standings.RemoveAll(standing => NumberOf(standing, ToldAt) <= oldest);
        return CloudJson.Write(standings.Skip(standings.Count - MostKept));
    }

    /// Adds results that were won in time but sent after the end of the contest, as when the network was down. Returns false if there are none.
    static bool TakeLateNews(List<Fields> standings, Fields next, DateTime now)
    {
        var (last, previous) = (NumberOf(next, LeagueEnd), NumberOf(next, LastLeagueEnd));
        var arenaEnd = NumberOf(next, Arena) + Crowd.ArenaLength.Ticks;
        // While the player is still in the ended league, its final score is `Score`. After they have left it, it is `LastLeagueScore`.
        var (end, score) = last > now.Ticks || previous >= last ? (previous, LastLeagueScore) : (last, Score);
        var isNews = Take(end, Score, NumberOf(next, score));
        return arenaEnd <= now.Ticks && Take(arenaEnd - 1, Trophies, NumberOf(next, Trophies)) || isNews;

        bool Take(long end, string field, long value)
        {
            var place = standings.FindLastIndex(standing => NumberOf(standing, ToldAt) <= end);
            // Compare with the last result that came in time, not with a late one: otherwise many late results could each add a little.
            var toldInTime = standings.FindLast(standing => NumberOf(standing, ToldAt) <= end && !standing.ContainsKey(IsFinal));
            if (toldInTime is null || end < (now - _lateFor).Ticks) return false;
            value = Math.Min(value, MostAt(end, field, NumberOf(toldInTime, field), NumberOf(toldInTime, ToldAt)));
            if (NumberOf(standings[place], field) >= value) return false;
            standings.Insert(place + 1, new(standings[place]) { [ToldAt] = end, [field] = value, [IsFinal] = true });
            return true;
        }
    }

    /// Returns the document with the results at this time, or null if the player came later.
    public static Fields? At(DateTime time, Fields document, string? past)
    {
        if (past is null) return document;
        if (Read(past).LastOrDefault(standing => NumberOf(standing, ToldAt) <= time.Ticks) is not { } standing) return null;
        foreach (var (field, value) in Of(standing)) document[field] = value;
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

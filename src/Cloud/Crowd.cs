using System.Globalization;

namespace Fernwick;

/// The invented players who join contests where real ones lack: 86,400 at any time, each here for sixty days.
public sealed class Crowd(IReadOnlyList<string> names, int lastLevel, Random? chance = null)
{
    /// Whose best players have a list.
    public RankingPlaces Places { get; init; } = new([]);

    /// Who of them is met. Only tests bring their own.
    readonly Random chance = chance ?? Random.Shared;

    /// Arenas have followed each other since then. The game's own constant says how long each is, too; its tests hold them together.
    public static readonly DateTime FirstArena = new(2022, 12, 12, 8, 0, 0, DateTimeKind.Utc);
    public static readonly TimeSpan ArenaLength = TimeSpan.FromDays(2);

    /// So many stand in a list of the best, and as many of the crowd compete for each.
    public const int Ranked = 100;

    /// In the league, on average.
    public const long StarsOfSixLevels = 11;

    const int DaysOfLeague = 7;

    /// An odd number: every fourth one comes to an arena, also of those in a list.
    const int RankedOf = Villager.MinutesOfStay / Ranked - 1;

    /// A contest is for those who play about as much as the player usually does, and the more they do, the fewer come. Who then plays
    /// more than usual wins.
    const double LeastPace = 0.2;

    /// As far as anybody in the crowd plays so little or so much.
    const double LeastUsual = 0.8, MostUsual = 35;

    /// Who plays little would meet too many who play more: these are here more often.
    static double MostPace(double usual) => 1.2 + 0.35 * Math.Log(usual);

    /// Where those stand who have won all levels.
    int HighestLevel => lastLevel + 1;

    public static bool IsInvented(string id) => id.StartsWith(Villager.Prefix, StringComparison.Ordinal);

    /// Null for an ID that no villager has.
    public Fields? Find(string id, DateTime now) =>
        FindNumber(id) is { } number && number <= Villager.NewestAt(now) ? Describe(new(number), now) : null;

    /// Of the arena that began then, with no more than so many rounds. Null for an ID that no villager has.
    public static ArenaResult? FindArenaResult(string id, DateTime start, DateTime now, int mostRounds = Villager.ArenaRounds) =>
        FindNumber(id) is { } number ? new Villager(number).InArena(start, now, mostRounds) : null;

    static int? FindNumber(string id) =>
        IsInvented(id) && int.TryParse(id.AsSpan(Villager.Prefix.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number : null;

    /// The lists change every hour.
    public Fields DescribeRanking(DateTime now)
    {
        var hour = now.Ticks / TimeSpan.TicksPerHour;
        return new()
        {
            [CloudNames.WORLD_RANKING_GLOBAL_UID_FIELD_ID] = hour, [CloudNames.COUNTRY_RANKING_GLOBAL_UID_FIELD_ID] = hour,
            [CloudNames.MAX_LEVEL_GLOBAL_FIELD_ID] = (long)HighestLevel,
        };
    }

    /// By level, then trophies, then who got there first.
    public static IEnumerable<Fields> Rank(IEnumerable<Fields> players)
    {
        return players.OrderByDescending(static player => Number(player, "3")).ThenByDescending(static player => Number(player, "12"))
            .ThenBy(static player => Number(player, "17")).Take(Ranked);

        static long Number(Fields player, string key) => player.GetValueOrDefault(key) as long? ?? 0;
    }

    /// One of so many competes for the world's list. Nobody who stands there is missing in the list of their own country: of each group
    /// the first who lives in a place competes for its list.
    public List<Fields> FindRanked(string place, DateTime now)
    {
        var newest = Villager.NewestAt(now);
        var ranked = new List<Fields>();
        for (var group = newest - newest % RankedOf; group > newest - Villager.MinutesOfStay; group -= RankedOf)
        {
            var number = Enumerable.Range(group, Math.Min(RankedOf, newest + 1 - group)).Where(number => Places.IsIn(place, CountryOf(new(number))))
                .DefaultIfEmpty(-1).First();
            if (number >= 0) ranked.Add(Describe(new(number), now));
        }
        return ranked;
    }

    string CountryOf(Villager who) => Places.Inhabited[(int)(Places.Inhabited.Count * who.Luck(Villager.Chance.Country))];

    /// As many as are asked for, those below the level first. In an arena they are the nearest; elsewhere it is their pace that counts.
    public List<Fields> Find(PlayerSearch search, int count, DateTime now)
    {
        var found = search.Cycle == 0 ? FindByPace(search, count, now) : FindInArena(search, count, now);
        return [.. found.OrderBy(found => found.Level >= search.Level).ThenBy(found => Math.Abs(found.Level - search.Level))
            .Select(found => Describe(new(found.Number), now))];
    }

    /// Who plays at this hour does so every day: against them, a contest moves while the player is there.
    List<(int Number, int Level)> FindByPace(PlayerSearch search, int count, DateTime now) =>
        FindByPace(search, count, now, onlyNow: true) is var found && found.Count == count
            ? found : FindByPace(search, count, now, onlyNow: false);

    /// Each who fits has the same chance.
    List<(int Number, int Level)> FindByPace(PlayerSearch search, int count, DateTime now, bool onlyNow)
    {
        var hasWonAll = search.IsLastLevel || search.Level > lastLevel;
        var usual = hasWonAll ? null : UsualPace(search, now);
        var (least, most) = usual is { } own ? (LeastPace * own, MostPace(own) * own) : (0, double.MaxValue);
        var (found, fitting) = (new List<(int, int)>(count), 0);
        foreach (var part in MomentAt(now).SeenIn(search.SeenIn?.Select(TenMinutesOf)))
        {
            foreach (ref readonly var who in part.AsSpan())
            {
                if (onlyNow && !who.HasJustCome) continue;
                if (who.Pace < least || who.Pace > most || who.Pace > most - usual && who.Pace > most - chance.NextDouble() * usual) continue;
                if (hasWonAll ? who.Won < lastLevel : usual is not null && who.Won + DaysOfLeague * who.Pace > lastLevel) continue;
                var place = fitting++ < count ? found.Count : chance.Next(fitting);
                if (place == found.Count && place < count) found.Add((who.Number, LevelAfter(who.Won)));
                else if (place < count) found[place] = (who.Number, LevelAfter(who.Won));
            }
        }
        return found;
    }

    /// An arena is for those who play about as many rounds as the player usually does. Who wins these at the first try passes most of them: only a
    /// third play more. Another third win one round at the second try: so nobody is last with a good one.
    IEnumerable<(int Number, int Level)> FindInArena(PlayerSearch search, int count, DateTime now)
    {
        if (search.Cycle != Villager.ArenaAt(now).Ticks) return [];
        var (moment, least) = (MomentAt(now), search.IsLastLevel || search.Level > lastLevel ? lastLevel : 0);
        var rounds = Math.Clamp(search.Rounds ?? Villager.ArenaRounds, 1, Villager.ArenaRounds);
        var (few, all) = (Villager.MostTrophies * rounds / 2, Villager.MostTrophies * rounds);
        var third = count / 3;
        // Among those who play one round as a rule there are enough of them.
        var weak = rounds > 1 ? third : 0;
        return Find(weak, (1, Villager.MostTrophies - 1)).Concat(rounds == Villager.ArenaRounds ? Find(count - weak, (few, all))
            : Find(count - weak - third, (few, all - 1)).Concat(Find(third, (all, all + Villager.MostTrophies))));

        // Half of them have just sat down: at this hour they will get on each day, like the player. Some more than are needed, so that not everybody
        // at a level meets the same.
        IEnumerable<(int Number, int Level)> Find(int count, (int, int) trophies) =>
            Near(onlyNow: true, count / 2, trophies).Concat(Near(onlyNow: false, count, trophies)).Distinct().Take(count);

        IEnumerable<(int Number, int Level)> Near(bool onlyNow, int most, (int, int) trophies) =>
            moment.InArena(least, search.Level - 1, 4 * most, trophies, onlyNow).Select(who => (who.Number, Level: LevelAfter(who.Won)))
                .OrderBy(found => Math.Abs(found.Level - search.Level)).ThenBy(_ => chance.Next()).Take(most);
    }

    // ---- where they are now is worked out once in a minute

    CrowdMoment? moment;
    readonly Lock renewing = new();

    /// While one question works it out, the others go on with what was true a minute ago.
    CrowdMoment MomentAt(DateTime now)
    {
        var minute = now.Ticks / TimeSpan.TicksPerMinute;
        if (moment is { } known && known.Minute == minute) return known;
        if (!renewing.TryEnter())
        {
            if (moment is { } last && minute - last.Minute is 1 or 2) return last;
            renewing.Enter();
        }
        try
        {
            return moment is { } made && made.Minute == minute ? made : moment = new(now);
        }
        finally
        {
            renewing.Exit();
        }
    }

    /// Levels a day, if nobody says it since the player began. Who has just begun plays more than they will later: the first days count as four.
    static double? UsualPace(PlayerSearch search, DateTime now)
    {
        if (search.Pace is { } pace) return Math.Clamp(pace, LeastUsual, MostUsual);
        if (!long.TryParse(search.Me.AsSpan(search.Me.LastIndexOf('_') + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var began))
            return null;
        var days = Math.Max(0, (now.Ticks - began) / (double)TimeSpan.TicksPerDay);
        return Math.Clamp(search.Level / Math.Max(days + 1, 4), LeastUsual, MostUsual);
    }

    int LevelAfter(int won) => 1 + Math.Min(won, lastLevel);

    // ---- documents

    /// -1 for anything else.
    static long TenMinutesOf(string key)
    {
        var numbers = Array.ConvertAll(key.Split('_'),
            static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1);
        return numbers is [> 0 and < 9999 and var year, > 0 and < 367 and var day, >= 0 and < 24 and var hour, >= 0 and < 60 and var minute]
            ? new DateTime(year, 1, 1, hour, minute, 0).AddDays(day - 1).Ticks / CrowdMoment.TicksOfTenMinutes : -1;
    }

    /// A league document.
    Fields Describe(Villager who, DateTime now)
    {
        var won = who.WonAt(now);
        var seen = who.TimeOf(won);
        var arena = Villager.ArenaAt(now);
        var result = who.InArena(arena, now);
        var rounds = who.ArenaRoundsUntil(now);
        var leagueEnd = LastLeagueEnd(now);
        return new()
        {
            ["999"] = who.ID,
            ["0"] = who.ID,
            // They enter a league with their latest win: it is under way when somebody joins.
            ["2"] = won > lastLevel ? ScoreOf(won, Math.Max(0, rounds - 1)) : ScoreOf(Math.Max(0, won - 1), rounds),
            ["3"] = (long)LevelAfter(won),
            ["4"] = ScoreOf(won, rounds),
            ["5"] = PlayerSearch.KeyOf(seen),
            ["6"] = seen.Ticks,
            ["7"] = NameOf(who),
            ["10"] = arena.Ticks,
            ["11"] = result.Entered.Ticks,
            ["12"] = (long)result.Trophies,
            ["13"] = (long)who.InArena(Villager.ArenaAt(arena.AddTicks(-1)), arena).Trophies,
            ["15"] = (long)rounds,
            ["16"] = won >= lastLevel,
            ["17"] = who.TimeOf(Math.Min(won, lastLevel)).Ticks,
            ["18"] = CountryOf(who),
            ["20"] = who.TimeOf(0).Ticks,
            ["32"] = leagueEnd.Ticks,
            ["33"] = ScoreOf(who.WonAt(leagueEnd), who.ArenaRoundsUntil(leagueEnd)),
        };
    }

    /// What a level brings on average, and one point for each round.
    long ScoreOf(int won, int rounds) => Math.Min(won, lastLevel) * StarsOfSixLevels / 6 + rounds;

    /// Leagues end on Sunday at noon, each player's own. This is when the first of them do.
    static DateTime LastLeagueEnd(DateTime now)
    {
        var end = now.Date.AddDays(-(((int)now.DayOfWeek + 1) % 7)).AddHours(22);
        return end <= now ? end : end.AddDays(-7);
    }

    /// One in eight carries a number. Where two in a list are called alike, the game finds another name.
    string NameOf(Villager who)
    {
        var name = names[(int)(names.Count * who.Luck(Villager.Chance.Name))].TrimEnd([.. "0123456789"]);
        return who.Luck(Villager.Chance.HasNumber) >= 1 / 8.0 ? name : $"{name}{2 + (int)(98 * who.Luck(Villager.Chance.Number))}";
    }
}

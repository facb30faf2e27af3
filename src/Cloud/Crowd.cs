using System.Globalization;
using static Fernwick.PlayerFields;

namespace Fernwick;

/// <summary>The invented players who join contests when real ones are missing.
/// One arrives every minute, and stays for `Villager.MinutesOfStay`.</summary>
public sealed class Crowd(IReadOnlyList<string> names, int lastLevel, Random? chance = null)
{
    /// <summary>The world, countries and region with a ranking.</summary>
    public RankingPlaces Places { get; init; } = new([]);

    /// <summary>Random numbers that decide who is found. Only tests pass their own.</summary>
    readonly Random _chance = chance ?? Random.Shared;

    /// <summary>Start of the first arena; the next one begins whenever one ends.
    /// The game's `allStarArenaLengthInHours` must be the same as `ArenaLength`.</summary>
    public static readonly DateTime FirstArena = new(2022, 12, 12, 8, 0, 0, DateTimeKind.Utc);
    public static readonly TimeSpan ArenaLength = TimeSpan.FromDays(2);

    /// <summary>Must be the same as the game's `allStarArenaRoundMax`.</summary>
    public const int ArenaRounds = 5;

    /// <summary>Players in a ranking. For each ranking, the same number of invented players competes.</summary>
    public const int Ranked = 100;

    /// <summary>Average number of stars that six levels bring in the league.</summary>
    public const long StarsOfSixLevels = 11;

    const int DaysOfLeague = 7;

    /// <summary>Number of invented players in a group. The first one of each group competes for the world's ranking. The number is odd to spread
    /// these players over all arenas, because each player takes part in every fourth arena only.</summary>
    const int GroupSize = Villager.MinutesOfStay / Ranked - 1;

    /// <summary>Slowest pace of a rival, as a part of the player's usual pace. Rivals play about as much as the player usually does, and faster ones
    /// are rarer: a player who plays more than usual wins.</summary>
    const double LeastPace = 0.2;

    /// <summary>Limits of the player's usual pace, in levels a day. Nearly all invented players lie between them.</summary>
    const double LeastUsual = 0.8, MostUsual = 35;

    /// <summary>Returns the fastest pace of a rival, as a multiple of the player's pace. The multiple is lower for players who play little: otherwise
    /// they would meet too many fast rivals, because fast ones visit the game more often.</summary>
    static double MostPace(double usual) => 1.2 + 0.35 * Math.Log(usual);

    /// <summary>Level of players who have won all levels.</summary>
    int HighestLevel => lastLevel + 1;

    /// <summary>Beginning of the IDs of rivals whom a game has invented for itself. They are not in this crowd.</summary>
    public const string InventedByGames = "did.multiPlay.fake";

    public static bool IsInvented(string id) => id.StartsWith(Villager.Prefix, StringComparison.Ordinal);

    /// <summary>Returns the league document of an invented player. Returns null if none has this ID, or if the player has left long ago: it takes
    /// longer to describe players who came earlier.</summary>
    public Fields? Find(string id, DateTime now) =>
        FindNumber(id) is { } number && Villager.NewestAt(now) - number is >= 0 and < 4 * Villager.MinutesOfStay ? Describe(new(number), now) : null;

    /// <summary>Returns an invented player's result in the arena that began at `start`, after at most `mostRounds` rounds.
    /// Null if no invented player has this ID.</summary>
    public static ArenaResult? FindArenaResult(string id, DateTime start, DateTime now, int mostRounds = ArenaRounds) =>
        FindNumber(id) is { } number ? new Villager(number).InArena(start, now, mostRounds) : null;

    static int? FindNumber(string id) =>
        IsInvented(id) && int.TryParse(id.AsSpan(Villager.Prefix.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number : null;

    /// <summary>Returns the document that tells games the highest level, and which version of the rankings is current:
    /// a new one every ten minutes.</summary>
    public Fields DescribeRanking(DateTime now)
    {
        var version = now.Ticks / CrowdMoment.TicksOfTenMinutes;
        return new()
        {
            [CloudNames.WorldRankingGlobalUIDFieldID] = version, [CloudNames.CountryRankingGlobalUIDFieldID] = version,
            [CloudNames.MaxLevelGlobalFieldID] = (long)HighestLevel,
        };
    }

    /// <summary>Returns the best players: by level, then by trophies, then by who reached the level first.</summary>
    public static IEnumerable<Fields> Rank(IEnumerable<Fields> players) =>
        players.OrderByDescending(static player => player.NumberOf(Level)).ThenByDescending(static player => player.NumberOf(Trophies))
            .ThenBy(static player => player.NumberOf(LevelWonAt)).Take(Ranked);

    /// <summary>Returns the invented players who compete for the ranking of a place. For the world that is the first one of each group of
    /// `GroupSize`, for a country the first one of the group who lives there.
    /// So players in the world's ranking are also in their country's.</summary>
    public List<Fields> FindRanked(string place, DateTime now)
    {
        var newest = Villager.NewestAt(now);
        var ranked = new List<Fields>();
        for (var group = newest - newest % GroupSize; group > newest - Villager.MinutesOfStay; group -= GroupSize)
        {
            var number = Enumerable.Range(group, Math.Min(GroupSize, newest + 1 - group)).Where(number => Places.IsIn(place, CountryOf(new(number))))
                .DefaultIfEmpty(-1).First();
            if (number >= 0) ranked.Add(Describe(new(number), now));
        }
        return ranked;
    }

    string CountryOf(Villager who) => Places.Inhabited[(int)(Places.Inhabited.Count * who.Luck(Villager.Chance.Country))];

    /// <summary>Returns up to `count` invented players, those below the level first.
    /// For an arena it chooses the nearest levels, otherwise a pace like the player's.</summary>
    public List<Fields> Find(PlayerSearch search, int count, DateTime now)
    {
        var found = search.Cycle == 0 ? FindByPace(search, count, now) : FindInArena(search, count, now);
        return [.. found.OrderBy(found => found.Level >= search.Level).ThenBy(found => Math.Abs(found.Level - search.Level))
            .Select(found => Describe(new(found.Number), now))];
    }

    /// <summary>Prefers invented players who have just come. They play at this hour every day,
    /// so the standings of a contest change while the player is there.</summary>
    List<(int Number, int Level)> FindByPace(PlayerSearch search, int count, DateTime now) =>
        FindByPace(search, count, now, onlyNow: true) is var found && found.Count == count
            ? found : FindByPace(search, count, now, onlyNow: false);

    /// <summary>Draws up to `count` players who fit, each with the same chance.</summary>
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
                if (who.Pace < least || who.Pace > most || who.Pace > most - usual && who.Pace > most - _chance.NextDouble() * usual) continue;
                if (hasWonAll ? who.Won < lastLevel : usual is not null && who.Won + DaysOfLeague * who.Pace > lastLevel) continue;
                var place = fitting++ < count ? found.Count : _chance.Next(fitting);
                if (place == found.Count && place < count) found.Add((who.Number, LevelAfter(who.Won)));
                else if (place < count) found[place] = (who.Number, LevelAfter(who.Won));
            }
        }
        return found;
    }

    /// <summary>Returns rivals who play about as many arena rounds as the player usually does. If the player wins all of these at the first try, only
    /// a third reach as many trophies. Another third win just one round, and not at the first try,
    /// so that a player with one good round isn't last.</summary>
    IEnumerable<(int Number, int Level)> FindInArena(PlayerSearch search, int count, DateTime now)
    {
        if (search.Cycle != Villager.ArenaAt(now).Ticks) return [];
        var (moment, least) = (MomentAt(now), search.IsLastLevel || search.Level > lastLevel ? lastLevel : 0);
        var rounds = Math.Clamp(search.Rounds ?? ArenaRounds, 1, ArenaRounds);
        var (few, all) = (Villager.MostTrophies * rounds / 2, Villager.MostTrophies * rounds);
        var third = count / 3;
        // A player who usually plays one round needs no extra rivals with one round: the searches below find enough of them.
        var weak = rounds > 1 ? third : 0;
        return Find(weak, (1, Villager.MostTrophies - 1)).Concat(rounds == ArenaRounds ? Find(count - weak, (few, all))
            : Find(count - weak - third, (few, all - 1)).Concat(Find(third, (all, all + Villager.MostTrophies))));

        // Half of the rivals have just come, so they play at the same hour as the player every day. `Near` chooses from more players than needed, so
        // that not all players at a level meet the same rivals.
        IEnumerable<(int Number, int Level)> Find(int count, (int, int) trophies) =>
            Near(onlyNow: true, count / 2, trophies).Concat(Near(onlyNow: false, count, trophies)).Distinct().Take(count);

        IEnumerable<(int Number, int Level)> Near(bool onlyNow, int most, (int, int) trophies) =>
            moment.InArena(least, search.Level - 1, 4 * most, trophies, onlyNow).Select(who => (who.Number, Level: LevelAfter(who.Won)))
                .OrderBy(found => Math.Abs(found.Level - search.Level)).ThenBy(_ => _chance.Next()).Take(most);
    }

    // ---- the state of this minute

    CrowdMoment? _moment;
    readonly Lock _renewing = new();

    /// <summary>Returns the state of this minute. While one thread computes it, others get the last one.</summary>
    CrowdMoment MomentAt(DateTime now)
    {
        var minute = now.Ticks / TimeSpan.TicksPerMinute;
        if (_moment is { } known && known.Minute == minute) return known;
        if (!_renewing.TryEnter())
        {
            if (_moment is { } last && minute - last.Minute is 1 or 2) return last;
            _renewing.Enter();
        }
        try
        {
            return _moment is { } made && made.Minute == minute ? made : _moment = new(now);
        }
        finally
        {
            _renewing.Exit();
        }
    }

    /// <summary>Returns the levels that the player usually wins a day: as the search says, or else the average since the player's first day. New
    /// players play more than they will later, so their average is taken over at least four days. Null if the first day is unknown.</summary>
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

    /// <summary>Returns the number of the period of ten minutes that a key names (see `PlayerSearch.KeyOf`), or -1 for a wrong key.</summary>
    static long TenMinutesOf(string key)
    {
        var numbers = Array.ConvertAll(key.Split('_'),
            static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1);
        return numbers is [> 0 and < 9999 and var year, > 0 and < 367 and var day, >= 0 and < 24 and var hour, >= 0 and < 60 and var minute]
            ? new DateTime(year, 1, 1, hour, minute, 0).AddDays(day - 1).Ticks / CrowdMoment.TicksOfTenMinutes : -1;
    }

    /// <summary>Returns the player's league document.</summary>
    Fields Describe(Villager who, DateTime now)
    {
        var won = who.WonAt(now);
        var seen = who.TimeOf(won);
        var arena = Villager.ArenaAt(now);
        var result = who.InArena(arena, now);
        var rounds = who.ArenaRoundsUntil(now);
        var leagueEnd = FindLastLeagueEnd(now);
        return new()
        {
            [ID] = who.ID,
            [Device] = who.ID,
            // The start score is the score before the last win, so an invented player who joins a league already has stars.
            [StartScore] = won > lastLevel ? ScoreOf(won, Math.Max(0, rounds - 1)) : ScoreOf(Math.Max(0, won - 1), rounds),
            [Level] = (long)LevelAfter(won),
            [Score] = ScoreOf(won, rounds),
            [Seen] = PlayerSearch.KeyOf(seen),
            [ToldAt] = seen.Ticks,
            [Name] = NameOf(who),
            [Arena] = arena.Ticks,
            [ArenaEntered] = result.Entered.Ticks,
            [Trophies] = (long)result.Trophies,
            [LastTrophies] = (long)who.InArena(Villager.ArenaAt(arena.AddTicks(-1)), arena).Trophies,
            [Rounds] = (long)rounds,
            [HasWonAll] = won >= lastLevel,
            [LevelWonAt] = who.TimeOf(Math.Min(won, lastLevel)).Ticks,
            [Country] = CountryOf(who),
            [Installed] = who.TimeOf(0).Ticks,
            [LastLeagueEnd] = leagueEnd.Ticks,
            [LastLeagueScore] = ScoreOf(who.WonAt(leagueEnd), who.ArenaRoundsUntil(leagueEnd)),
        };
    }

    /// <summary>Returns the league score: as many stars as these levels bring on average, and one point for each arena round.</summary>
    long ScoreOf(int won, int rounds) => Math.Min(won, lastLevel) * StarsOfSixLevels / 6 + rounds;

    /// <summary>Returns when the last league ended, in UTC. Leagues end on Sunday at noon of each player's own time;
    /// this is the earliest time zone.</summary>
    static DateTime FindLastLeagueEnd(DateTime now)
    {
        var end = now.Date.AddDays(-(((int)now.DayOfWeek + 1) % 7)).AddHours(22);
        return end <= now ? end : end.AddDays(-7);
    }

    /// <summary>One name in eight ends with a number. If two players in a list have the same name, the game changes one.</summary>
    string NameOf(Villager who)
    {
        var name = names[(int)(names.Count * who.Luck(Villager.Chance.Name))].TrimEnd([.. "0123456789"]);
        return who.Luck(Villager.Chance.HasNumber) >= 1 / 8.0 ? name : $"{name}{2 + (int)(98 * who.Luck(Villager.Chance.Number))}";
    }
}

namespace Fernwick;

/// <summary>The state of all invented players in one minute, computed once for all searches.</summary>
sealed class CrowdMoment
{
    public const long TicksOfTenMinutes = 10 * TimeSpan.TicksPerMinute;

    public readonly record struct Place(int Number, int Won, double Pace, bool HasJustCome)
    {
        /// <summary>Trophies that the player will have at the end of the present arena.</summary>
        public int Trophies { get; init; }
    }

    readonly DateTime _now;

    /// <summary>Time of each player's last visit, in periods of ten minutes. Sorted, and in the same order as `_places`.</summary>
    readonly long[] _seenIn = new long[Villager.MinutesOfStay];
    readonly Place[] _places = new Place[Villager.MinutesOfStay];

    /// <summary>`_arena`: players with trophies in the present arena, sorted by levels won. `_arenaNow`: those of them who have just come.</summary>
    readonly Lazy<Place[]> _arena, _arenaNow;

    public CrowdMoment(DateTime now)
    {
        _now = now;
        var newest = Villager.NewestAt(now);
        for (var i = 0; i < _places.Length; i++)
        {
            var who = new Villager(newest - i);
            var won = who.WonAt(now);
            (_places[i], _seenIn[i]) = (new(newest - i, won, who.Pace, who.HasJustCome(now)), who.TimeOf(won).Ticks / TicksOfTenMinutes);
        }
        Array.Sort(_seenIn, _places);
        _arena = new(FindArena);
        _arenaNow = new(() => Array.FindAll(_arena.Value, static place => place.HasJustCome));
    }

    public long Minute => _now.Ticks / TimeSpan.TicksPerMinute;

    /// <summary>Returns the players who were here last in one of these periods of ten minutes, or all players if `choice` is null.</summary>
    public List<ArraySegment<Place>> SeenIn(IEnumerable<long>? choice) => choice is null ? [_places] : [.. choice.Distinct().Select(ten =>
    {
        var start = StartOf(ten);
        return new ArraySegment<Place>(_places, start, StartOf(ten + 1) - start);
    })];

    int StartOf(long ten) => FirstFrom(_seenIn.Length, i => _seenIn[i] >= ten);

    /// <summary>Returns up to `count` players whose number of won levels is nearest to `won`. All have won at least `least` levels, and will end the
    /// arena with a number of trophies in this range.</summary>
    public List<Place> InArena(int least, int won, int count, (int Least, int Most) trophies, bool onlyNow)
    {
        var players = Array.FindAll(onlyNow ? _arenaNow.Value : _arena.Value,
            place => place.Trophies >= trophies.Least && place.Trophies <= trophies.Most);
        var (first, near) = (FirstFrom(players.Length, i => players[i].Won >= least), FirstFrom(players.Length, i => players[i].Won >= won));
        var (start, end) = (Math.Max(first, near), Math.Max(first, near));
        while (end - start < count && (start > first || end < players.Length))
        {
            if (start == first || end < players.Length && players[end].Won - won <= won - players[start - 1].Won) end++;
            else start--;
        }
        return [.. players[start..end]];
    }

    Place[] FindArena()
    {
        var start = Villager.ArenaAt(_now);
        return [.. _places.Where(place => new Villager(place.Number).InArena(start, _now).Trophies > 0)
            .Select(place => place with { Trophies = new Villager(place.Number).InArena(start, start + Crowd.ArenaLength).Trophies })
            .OrderBy(static place => place.Won)];
    }

    /// <summary>Returns the first index for which `isTrue` holds, or `count`. Once true, it must stay true for all higher ones.</summary>
    static int FirstFrom(int count, Predicate<int> isTrue)
    {
        var (low, high) = (0, count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (isTrue(middle)) high = middle;
            else low = middle + 1;
        }
        return low;
    }
}

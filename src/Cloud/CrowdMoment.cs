namespace Fernwick;

/// The state of all invented players in one minute, computed once for all searches.
sealed class CrowdMoment
{
    public const long TicksOfTenMinutes = 10 * TimeSpan.TicksPerMinute;

    public readonly record struct Place(int Number, int Won, double Pace, bool HasJustCome)
    {
        /// Trophies that the player will have at the end of the present arena.
        public int Trophies { get; init; }
    }

    readonly DateTime now;

    /// When each player was here last, counted in periods of ten minutes. Sorted, and in the same order as `places`.
    readonly long[] seenIn = new long[Villager.MinutesOfStay];
    readonly Place[] places = new Place[Villager.MinutesOfStay];

    /// Players with trophies in the present arena, sorted by levels won. `arenaNow` has those of them who have just come.
    readonly Lazy<Place[]> arena, arenaNow;

    public CrowdMoment(DateTime now)
    {
        this.now = now;
        var newest = Villager.NewestAt(now);
        for (var i = 0; i < places.Length; i++)
        {
            var who = new Villager(newest - i);
            var won = who.WonAt(now);
            (places[i], seenIn[i]) = (new(newest - i, won, who.Pace, who.HasJustCome(now)), who.TimeOf(won).Ticks / TicksOfTenMinutes);
        }
        Array.Sort(seenIn, places);
        arena = new(FindArena);
        arenaNow = new(() => Array.FindAll(arena.Value, static place => place.HasJustCome));
    }

    public long Minute => now.Ticks / TimeSpan.TicksPerMinute;

    /// Returns the players who were here last in one of these periods of ten minutes, or all players if `choice` is null.
    public List<ArraySegment<Place>> SeenIn(IEnumerable<long>? choice) => choice is null ? [places] : [.. choice.Distinct().Select(ten =>
    {
        var start = StartOf(ten);
        return new ArraySegment<Place>(places, start, StartOf(ten + 1) - start);
    })];

    int StartOf(long ten) => FirstFrom(seenIn.Length, i => seenIn[i] >= ten);

    /// Returns up to `count` players whose levels won are nearest to `won`. All have at least `least` levels, and will have a number of trophies in
    /// this range.
    public List<Place> InArena(int least, int won, int count, (int Least, int Most) trophies, bool onlyNow)
    {
        var players = Array.FindAll(onlyNow ? arenaNow.Value : arena.Value,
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
        var start = Villager.ArenaAt(now);
        return [.. places.Where(place => new Villager(place.Number).InArena(start, now).Trophies > 0)
            .Select(place => place with { Trophies = new Villager(place.Number).InArena(start, start + Crowd.ArenaLength).Trophies })
            .OrderBy(static place => place.Won)];
    }

    /// Returns the first index for which `isTrue` holds, or `count`. Once true, it must stay true for all higher ones.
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

namespace Fernwick;

/// How far all of the crowd are in one minute, so that a search only has to look.
sealed class CrowdMoment
{
    public const long TicksOfTenMinutes = 10 * TimeSpan.TicksPerMinute;

    public readonly record struct Place(int Number, int Won, double Pace, bool HasJustCome)
    {
        /// At the end of the present arena.
        public int Trophies { get; init; }
    }

    readonly DateTime now;

    /// In the order of the ten minutes in which they were here last.
    readonly long[] seenIn = new long[Villager.MinutesOfStay];
    readonly Place[] places = new Place[Villager.MinutesOfStay];

    /// Those who have won something in the present arena, by levels, and those of them who have just come.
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

    /// Those who were here last in one of these ten minutes; all without a choice.
    public List<ArraySegment<Place>> SeenIn(IEnumerable<long>? choice) => choice is null ? [places] : [.. choice.Distinct().Select(ten =>
    {
        var start = StartOf(ten);
        return new ArraySegment<Place>(places, start, StartOf(ten + 1) - start);
    })];

    int StartOf(long ten) => FirstFrom(seenIn.Length, i => seenIn[i] >= ten);

    /// The nearest to those who have won so much, of those who have won at least so much and will have so many trophies.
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

    /// The first index from which on it is true.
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

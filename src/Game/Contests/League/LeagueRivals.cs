namespace Fernwick;

/// The invented players of a league go by the player's stars, too, each by a share of their own: so a long evening has rivals from the first
/// place to the last. All follows from the record, and is the same whenever and wherever the player looks.
static class LeagueRivals
{
    /// Each wins so much less than the one before, in parts of the player's stars.
    const double GapToNext = 0.06;

    /// So many they lack at a bad time, and make up for at a good one; it changes with the player's stars.
    const int StarsOfForm = 6, StarsBetweenForms = 30;

    /// They win a level once in so many of the player's stars, each at another moment.
    const int Stride = 3;

    /// Nobody wins more stars with one, or in less time.
    const int MostAtOnce = 3, SecondsForLevel = 50;

    /// One of them passes now and then, by a star, and several overnight, by some more.
    const double AheadInPlay = 1.08, AheadOvernight = 5;

    /// At the beginning all are close, and the first places want to be won.
    const double StarsOfClimb = 24;

    /// What a good night is to them, in the player's stars.
    const double StarsOfNight = 8, HoursOfNight = 8;

    public static void KeepUp(PlayerRecord.ForestLeagueData league) => KeepUp(league, league.GetCompetitorList() ?? []);

    public static void KeepUp(PlayerRecord.ForestLeagueData league, List<Competitor> competitors)
    {
        // On the last day they win nothing but with the player: nobody is overtaken in their sleep.
        var (now, won) = (GameTimeManager.UtcNow, league.GetTotalScore());
        var end = Math.Min(now.Ticks, Math.Max(LastDayOf(league).Ticks, league.lastUpdateTicks));
        var night = Math.Clamp((end - league.lastUpdateTicks) / (HoursOfNight * TimeSpan.TicksPerHour), 0, 1);
        var rivals = competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID()));
        foreach (var (i, rival) in rivals.Index())
        {
            var score = Math.Min(rival.startScore + GainOf(rival.GetID(), GapToNext * i, won, night), MostOf(league, rival, end));
            if (rival.lockUpdate || score <= rival.currentScore) continue;
            // Of equals, the player was there first.
            (rival.currentScore, rival.lastUpdateTicks) = (score, now.AddSeconds(i + 1).Ticks);
        }
    }

    /// Whatever they do elsewhere: while the player plays they get on like people, and while the player is away by more.
    public static int MostOf(PlayerRecord.ForestLeagueData league, Competitor rival, long now) =>
        now - rival.lastUpdateTicks < SecondsForLevel * TimeSpan.TicksPerSecond ? rival.currentScore
            : rival.currentScore + MostAtOnce * (1 + (int)Math.Max(0, (now - league.lastUpdateTicks) / TimeSpan.TicksPerHour));

    /// So many stars are theirs after so many of the player's.
    static int GainOf(string id, double gap, int won, double night)
    {
        var phase = LuckOf(id);
        var stride = Math.Floor((double)won / Stride + phase);
        var luck = LuckOf($"{id} {stride}");
        var reached = Stride * (stride + luck - phase) + StarsOfNight * night * luck;
        var lack = gap * reached + StarsOfForm * LuckOf($"{id} form {Math.Floor((double)won / StarsBetweenForms + phase)}");
        return (int)Math.Min(reached - Math.Min(1, reached / StarsOfClimb) * lack, won + Math.Floor(luck * (AheadInPlay + AheadOvernight * night)));
    }

    static double LuckOf(string what) => new Rng(Portraits.HashOf(what)).Value;

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

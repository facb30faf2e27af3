namespace Fernwick;

/// The invented players of a league go by the player's stars, too, each by a share of their own: so a long evening has rivals from the first
/// place to the last. All follows from the record, and is the same whenever and wherever the player looks.
static class LeagueRivals
{
    /// What they lack of the player's latest stars, in parts of 100. A lead grows no further.
    static readonly int[] gaps = [0, 4, 12, 22, 32, 42, 52, 62, 72];
    const int LatestStars = 50;

    /// They move once in so many of the player's stars, each at another moment. The best are then ahead now and then, for a win or two.
    const int Stride = 6;
    const double Lag = 0.4;
    const int MostAhead = 1;

    /// At the beginning all are close, and the first places want to be won.
    const double StridesOfClimb = 4;

    /// What a night is to them, in strides.
    const double StridesOfNight = 0.5, HoursOfNight = 8;

    public static void KeepUp(PlayerRecord.ForestLeagueData league) => KeepUp(league, league.GetCompetitorList() ?? []);

    public static void KeepUp(PlayerRecord.ForestLeagueData league, List<Competitor> competitors)
    {
        var (now, won) = (GameTimeManager.UtcNow, league.GetTotalScore());
        // Nobody is overtaken in their sleep on the last day.
        var end = Math.Min(now.Ticks, LastDayOf(league).Ticks);
        var night = Math.Clamp((end - league.lastUpdateTicks) / (HoursOfNight * TimeSpan.TicksPerHour), 0, 1);
        var rivals = competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID()));
        foreach (var (i, rival) in rivals.Index())
        {
            var gain = Math.Min(GainOf(rival, gaps[Math.Min(i, gaps.Length - 1)], won + StridesOfNight * night * Stride), won + MostAhead);
            if (rival.lockUpdate || gain <= rival.currentScore - rival.startScore) continue;
            // Of equals, the player was there first.
            (rival.currentScore, rival.lastUpdateTicks) = (rival.startScore + gain, now.AddSeconds(i + 1).Ticks);
        }
    }

    /// So many stars are theirs after so many of the player's.
    static int GainOf(Competitor rival, int gap, double won)
    {
        var id = rival.GetID();
        var phase = new Rng(Portraits.HashOf(id)).Value;
        var stride = Math.Floor(won / Stride + phase);
        var distance = Math.Min(1, stride / StridesOfClimb);
        var reached = Stride * (stride + new Rng(Portraits.HashOf($"{id} {stride}")).Value - phase - Lag * distance);
        return (int)Math.Floor(reached - distance * gap / 100 * Math.Min(reached, LatestStars));
    }

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

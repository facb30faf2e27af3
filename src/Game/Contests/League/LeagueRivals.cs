namespace Fernwick;

/// The invented players of a league go by the player's stars, too, each by a share of their own: so a long evening has rivals from the first
/// place to the last. They get on with each win, and come closer while the player is away. All follows from the record: a look changes nothing,
/// and each computer shows the same.
static class LeagueRivals
{
    /// Each wins so much less than the one before, in parts of the player's stars.
    const double GapToNext = 0.06;

    /// So many they lack at a bad time, and make up for at a good one; it changes with the player's stars.
    const int StarsOfForm = 6, StarsBetweenForms = 30;

    /// They win a level once in so many of the player's stars, each at another moment.
    const int Stride = 3;

    /// Nobody wins more stars with one.
    const int MostAtOnce = 3;

    /// Until the player has so many, nobody wins more than one at once, and the player stands before all equals.
    const int StarsForMore = 6;

    /// One of them passes now and then, by a star, and several overnight, by some more.
    const double AheadInPlay = 1.08, AheadOvernight = 5;

    /// At the beginning all are close, and the first places want to be won.
    const double StarsOfClimb = 24;

    /// What a good night is to them, in the player's stars.
    const double StarsOfNight = 8, HoursOfNight = 6;

    /// Nobody comes closer while the player only has a rest between two levels.
    const double LeastHours = 1;

    /// Who has won all levels meets others who have, and hardly any win of theirs is heard of. So a day without the player brings the best of them
    /// a little more than what the player won on one of the last league.
    const double MostOfDay = 1.1;

    /// The player has just won a level. What that brings them is seen later, but not after the end.
    public static void PlayOn(PlayerRecord.ForestLeagueData league)
    {
        var (competitors, won) = (league.GetCompetitorList() ?? [], league.GetTotalScore());
        var isBeginning = won < StarsForMore;
        // The first wins lead past all equals, too.
        if (isBeginning)
            foreach (var equal in competitors.FindAll(rival => rival.IsInvented() && rival.GetLeagueStars() == won))
                equal.lastUpdateTicks = league.lastUpdateTicks + TimeSpan.TicksPerSecond;
        foreach (var (rival, gain) in FindGains(league, competitors, 0))
        {
            var moment = Competitors.LuckOf($"{rival.GetID()} after {won}");
            rival.currentScore += rival.GainLater(gain, isBeginning ? 1 : MostAtOnce, league.lastUpdateTicks, moment);
            rival.gainComesTicks = Math.Min(rival.gainComesTicks, league.forestLeagueLastCycleEndUtcTicks);
        }
        foreach (var rival in competitors) rival.scoreAtWin = rival.currentScore;
    }

    /// What the time since the player's last win has brought them. On the last day they win nothing but with the player: nobody is overtaken in
    /// their sleep.
    public static void Rest(PlayerRecord record, List<Competitor> competitors)
    {
        var league = record.contests.forestLeagueData;
        var end = Math.Min(GameTimeManager.UtcNow.Ticks, LastDayOf(league).Ticks);
        var hours = (end - league.lastUpdateTicks) / (double)TimeSpan.TicksPerHour;
        // Whoever wins little would hardly make up for a night.
        var night = league.GetTotalScore() < StarsOfClimb ? 0 : Math.Min(1, hours / HoursOfNight);
        var starsOfDays = record.IsOverAllLevel(record.useReleaseLevel) ? hours / 24 * league.lastLeagueStars / ForestLeagueMatching.WholeDays : 0;
        if (hours < LeastHours || night + starsOfDays == 0) return;
        foreach (var (i, (rival, gain)) in FindGains(league, competitors, night, starsOfDays).Index())
            // Of equals, the player was there first.
            (rival.currentScore, rival.lastUpdateTicks) = (rival.currentScore + gain, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
    }

    static IEnumerable<(Competitor Rival, int Gain)> FindGains(PlayerRecord.ForestLeagueData league, List<Competitor> competitors, double night,
        double starsOfDays = 0) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID()))
            .Select((rival, i) => (rival, Math.Max(
                rival.startScore + GainOf(rival.GetID(), GapToNext * i, league.GetTotalScore(), night),
                Math.Max(rival.startScore, rival.scoreAtWin) + (int)(starsOfDays * MostOfDay * Competitors.LuckOf($"{rival.GetID()} alone")))
                - rival.currentScore))
            .Where(static next => next.Item2 > 0 && !next.rival.lockUpdate);

    /// So many stars are theirs after so many of the player's. A longer night never brings less.
    static int GainOf(string id, double gap, int won, double night)
    {
        var phase = Competitors.LuckOf(id);
        var stride = Math.Floor((double)won / Stride + phase);
        var luck = Competitors.LuckOf($"{id} {stride}");
        var reached = Stride * (stride + luck - phase) + StarsOfNight * night * luck;
        var lack = gap * reached + StarsOfForm * Competitors.LuckOf($"{id} form {Math.Floor((double)won / StarsBetweenForms + phase)}");
        return (int)Math.Min(reached - Math.Min(1, won / StarsOfClimb) * lack, won + Math.Floor(luck * (AheadInPlay + AheadOvernight * night)));
    }

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

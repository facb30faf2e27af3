namespace Fernwick;

/// The invented players of a league play weeks of their own, whether the player plays, waits or sleeps, leads or lags behind: each has a pace, an
/// hour at which they sit down, good and bad days, and some off. All follows from the record and the time: a look changes nothing, and each computer
/// shows the same.
static class LeagueRivals
{
    /// In the player's usual days: what they win on one. Most are slower than the player, each by another number, and only rare luck adds much. So
    /// one to three are near, and a night seldom brings several past.
    const double UsualPace = 0.38, PaceOfFew = 0.87, Rarity = 6;

    /// The luckiest of them has so much luck at least: nobody wins without being chased.
    const double LuckOfFavourite = 0.84;

    /// All are so much faster with each step of the company.
    const double PaceOfCompany = 0.12;

    /// What a day brings, measured by their own usual one, and how many of all days are off.
    const double WorstDay = 0.6, BestDay = 1.7, PartOfDaysOff = 0.13;

    /// Some sit down after breakfast and some after supper, on no two days at the same minute, and win their levels within so many hours.
    const double FirstHour = 7, LastHour = 20, HoursApart = 1.5, HoursOfPlay = 3;

    const double DaysToCatchUp = 4;

    /// However many a damaged save says.
    const int MostStarsOfDay = 1000;

    const long TicksOfWeek = 7 * TimeSpan.TicksPerDay;

    /// Whoever joins finds what their last day has brought, or a part of it where fewer days are left to catch up.
    public static void Begin(PlayerRecord record, Competitor rival)
    {
        var now = GameTimeManager.UtcNow;
        PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        var part = Math.Clamp((end - ContestManager.SyncedNow).TotalDays / DaysToCatchUp, 0, 1);
        rival.startScore = rival.currentScore - (int)(part * FindWins(record, rival, now.AddDays(-1), now).Count);
    }

    /// The player is about to win a level, and everybody has got on until then.
    public static void Settle(PlayerRecord record)
    {
        var league = record.contests.forestLeagueData;
        PlayOn(record, league.competitorList);
        foreach (var rival in league.competitorList) rival.scoreAtWin = rival.currentScore;
    }

    /// Where the time since the player's last win has brought them.
    public static void PlayOn(PlayerRecord record, List<Competitor> competitors)
    {
        var league = record.contests.forestLeagueData;
        var now = GameTimeManager.At(Math.Min(GameTimeManager.UtcNow.Ticks, GameTimeManager.ToUtc(league.leagueEndTicks)));
        var since = GameTimeManager.At(Math.Max(league.lastUpdateTicks, now.Ticks - TicksOfWeek));
        var favourite = competitors.Where(static rival => rival.IsInvented()).MaxBy(rival => LuckOf(rival, WeekOf(now), "pace"));
        foreach (var rival in competitors.Where(static rival => rival.IsInvented() && !rival.lockUpdate))
            if (FindWins(record, rival, since, now, rival == favourite ? LuckOfFavourite : 0) is { Count: > 0 } wins
                && rival.scoreAtWin + wins.Count > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (rival.scoreAtWin + wins.Count, GameTimeManager.ToUtc(wins[^1].Ticks));
    }

    /// The moment of each star between two times, by the player's clock.
    static List<DateTime> FindWins(PlayerRecord record, Competitor rival, DateTime since, DateTime until, double leastLuck = 0)
    {
        var (from, to) = (GameTimeManager.ToLocal(since), GameTimeManager.ToLocal(until));
        var (week, moments) = (WeekOf(until), new List<DateTime>());
        var (league, luck) = (record.contests.forestLeagueData, Math.Max(leastLuck, Luck("pace")));
        // As it was at the player's last win, whose day counts as a whole one.
        var levelsOfDay = ForestLeagueMatching.FindPace(record.contests, league.currentLevel > 0 ? league.currentLevel : record.level,
            since.AddDays(1).Ticks);
        var pace = (UsualPace * luck + PaceOfFew * Math.Pow(luck, Rarity)) * (1 + PaceOfCompany * league.company)
            * levelsOfDay * Crowd.StarsOfSixLevels / 6;
        var usualHour = double.Lerp(FirstHour, LastHour, Luck("hour"));
        for (var day = from.Date.AddDays(-1); day < to; day = day.AddDays(1))
        {
            if (Luck($"rest {day.Ticks}") < PartOfDaysOff) continue;
            var stars = (int)Math.Min(MostStarsOfDay,
                pace * double.Lerp(WorstDay, BestDay, Luck($"day {day.Ticks}")) + Luck($"last star {day.Ticks}"));
            var begins = day.AddHours(usualHour + HoursApart * Luck($"hour {day.Ticks}"));
            for (var star = 1; star <= stars; star++)
                if (begins.AddHours(HoursOfPlay * star / stars) is var moment && moment > from && moment <= to) moments.Add(moment);
        }
        return moments;

        double Luck(string what) => LuckOf(rival, week, what);
    }

    static long WeekOf(DateTime time) => GameTimeManager.ToLocal(time).Ticks / TicksOfWeek;

    static double LuckOf(Competitor rival, long week, string what) => Competitors.LuckOf($"{rival.GetID()} {week} {what}");
}

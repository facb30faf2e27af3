namespace Fernwick;

/// The invented players of a league live their own days, whether the player plays, waits or sleeps, leads or lags behind: each has a pace, better and
/// worse days, and one busy day. All follows from the record and the time: a look changes nothing, and each computer shows the same.
static class LeagueRivals
{
    /// The first one wins so many of the player's days on each, and each other one such a part of what the one before does.
    const double BestPace = 1.2, PartOfNext = 0.88;

    /// In a good week all are so much faster than in a bad one. So whoever goes on as ever is not first each time, and an evening's lead that is soon
    /// lost in one week lasts in another.
    const double LuckOfWeek = 0.5;

    /// What a day brings, measured by their own usual one. Each has one busy day a week.
    const double WorstDay = 0.85, BestDay = 1.15, BusyDay = 1.4;

    const int DaysOfWeek = 7;

    /// The player's usual day counts like so many days of this week. So a busy or a quiet week has rivals, too, and no single day moves them.
    const int UsualDays = 2;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 1.75;

    /// At this hour all are asleep, and another day begins. Half a day later they win twice as much as on average.
    const double HourOfLeast = 4;

    /// The player has just won a level, and everybody has got on until then.
    public static void Note(PlayerRecord.ForestLeagueData league)
    {
        foreach (var rival in league.GetCompetitorList() ?? []) rival.scoreAtWin = rival.currentScore;
    }

    /// Where the time since the player's last win has brought them. On the last day nobody is overtaken in their sleep: who is behind makes up half
    /// of what they lack at most.
    public static void PlayOn(PlayerRecord record, List<Competitor> competitors)
    {
        var league = record.contests.forestLeagueData;
        var (won, since, lastDay) = (league.GetTotalScore(), GameTimeManager.At(league.lastUpdateTicks), LastDayOf(league));
        // Whoever joins late has fewer days, and rivals who know it.
        var joined = new DateTime(Math.Max(league.leagueStartTicks, GameTimeManager.ToLocal(GameTimeManager.At(league.joinedTicks)).Ticks));
        var days = Math.Max(1.0, (GameTimeManager.ToLocal(since).Date - joined.Date).Days + 1);
        var starsOfDay = Math.Pow(Math.Max(LeastStarsOfDay, won / days), days / (days + UsualDays))
            * Math.Pow(Math.Max(LeastStarsOfDay, FindStarsOfDay(record)), UsualDays / (days + UsualDays));
        var now = new DateTime(Math.Min(GameTimeManager.UtcNow.Ticks, lastDay.AddDays(1).Ticks));
        var companion = NewcomersLeague.FindCompanion(record.contests, competitors);
        foreach (var (i, rival) in InOrder(competitors))
        {
            if (rival.lockUpdate) continue;
            var score = rival == companion
                ? NewcomersLeague.FindScore(league, rival, now - since, DaysUntil(now < lastDay ? now : lastDay) - DaysUntil(since))
                : Math.Min(Math.Max(FindScore(rival, i), NewcomersLeague.FindLeast(record.contests, rival, i, now - since)),
                    NewcomersLeague.FindMost(record.contests, rival));
            // Several would stand on the player's number now and then, which looks arranged: they wait for the star that leads past it.
            if (score == rival.startScore + won) score--;
            // Of equals, the player was there first.
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }

        int FindScore(Competitor rival, int i)
        {
            var (last, mine) = (Math.Max(rival.startScore, rival.scoreAtWin), rival.startScore + won);
            var pace = starsOfDay * (1 + LuckOfWeek * (Competitors.LuckOf($"week {league.leagueStartTicks}") - 0.5))
                * BestPace * Math.Pow(PartOfNext, i + Competitors.LuckOf(rival.GetID()));
            var score = ScoreAt(now);
            return now > lastDay && ScoreAt(since > lastDay ? since : lastDay) is var before && before < mine
                ? Math.Min(score, (before + mine) / 2) : score;

            // In whole stars on both sides: so no win of the player's costs anybody a part of one.
            int ScoreAt(DateTime time) => last + StarsUntil(time) - StarsUntil(since);
            int StarsUntil(DateTime time) => (int)(pace * FindDays(rival, DaysUntil(time)));
        }

        // Since the league began, each from one night to the next.
        double DaysUntil(DateTime utc)
        {
            var days = TimeSpan.FromTicks(GameTimeManager.ToLocal(utc).Ticks - league.leagueStartTicks).TotalDays - HourOfLeast / 24;
            return Math.Max(0, days - Math.Sin(Math.Tau * days) / Math.Tau);
        }
    }

    /// So many of their own usual ones are the first days of the league.
    static double FindDays(Competitor rival, double days)
    {
        var (busy, sum) = ((int)(DaysOfWeek * Competitors.LuckOf($"{rival.GetID()} busy")), 0.0);
        for (var day = 0; day < days; day++)
            sum += Math.Min(1, days - day) * (day == busy ? BusyDay
                : double.Lerp(WorstDay, BestDay, Competitors.LuckOf($"{rival.GetID()} on day {day}")));
        return sum;
    }

    /// Each has a place of its own there, the fastest first.
    public static IEnumerable<(int Index, Competitor Item)> InOrder(List<Competitor> competitors) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index();

    /// What the player usually wins on one.
    static double FindStarsOfDay(PlayerRecord record) =>
        ForestLeagueMatching.FindPace(record.contests, record.level, record.contests.forestLeagueData.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6;

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

namespace Fernwick;

/// The invented players of a league live their own days, whether the player plays, waits or sleeps, leads or lags behind: each has a pace, an hour at
/// which they sit down, better and worse days, and a day off. All follows from the record and the time: a look changes nothing, and each computer
/// shows the same.
static class LeagueRivals
{
    /// The first one wins so many of the player's days on each, and each other one such a part of what the one before does.
    const double BestPace = 1.28, PartOfNext = 0.92;

    /// All are so much faster with each step of the company.
    const double PaceOfCompany = 0.13;

    /// In a good week all are so much faster than in a bad one. So whoever goes on as ever is not first each time, and an evening's lead that is soon
    /// lost in one week lasts in another.
    const double LuckOfWeek = 0.6;

    /// What a day brings, measured by their own usual one.
    const double WorstDay = 0.85, BestDay = 1.4;

    const int DaysOfWeek = 7;

    /// Some sit down after breakfast and some after supper, on no two days at the same minute, and win their levels within so many hours.
    const double FirstHour = 6, LastHour = 20, HoursApart = 2, HoursOfPlay = 5;

    /// The player's usual day counts like so many days of this week. So a busy or a quiet week has rivals, too, and no single day moves them.
    const int UsualDays = 2;

    /// In the player's days: nobody wins more in a night and a day, and nobody is further ahead in the morning. Each day off adds to that lead.
    const double MostOfDay = 1.1, MostAheadInMorning = 0.5, MostAheadAfterDay = 1.5, MoreForDayOff = 3;

    /// So not all of them get that far.
    const double LeastPartOfLead = 0.6;

    /// Until the player has been away for so many days, no more than so many pass: who led in the evening is among the first three in the morning.
    const int MostPassing = 2, DaysOfFewPassing = 2;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 1.75;

    /// Who was passed is seen to get on only when the player has won nothing for a while: a lead lasts as long as the evening.
    const double LeastPause = 16, MostPause = 30;

    /// The player is about to win a level, and everybody has got on until then, also those who are not seen to yet.
    public static void Settle(PlayerRecord record)
    {
        var competitors = record.contests.forestLeagueData.GetCompetitorList() ?? [];
        foreach (var (rival, score) in PlayOn(record, competitors)) rival.scoreAtWin = Math.Max(score, rival.currentScore);
    }

    /// Where the time since the player's last win has brought them. On the last day nobody is overtaken in their sleep: who is behind makes up half
    /// of what they lack at most.
    public static List<(Competitor Rival, int Score)> PlayOn(PlayerRecord record, List<Competitor> competitors)
    {
        var league = record.contests.forestLeagueData;
        var (won, since, lastDay) = (league.GetTotalScore(), GameTimeManager.At(league.lastUpdateTicks), LastDayOf(league));
        var starsOfDay = FindStarsOfDay(record, since);
        var now = new DateTime(Math.Min(GameTimeManager.UtcNow.Ticks, lastDay.AddDays(1).Ticks));
        var scores = new List<(Competitor, int)>();
        var end = since.AddDays(DaysOfFewPassing);
        // The same ones whenever somebody looks: who would be furthest by then.
        var mayPass = InOrder(competitors).Where(static one => !one.Item.wasAheadAtWin)
            .OrderByDescending(one => LeagueChase.IsIn(league, one.Item))
            .ThenByDescending(one => FindScore(one.Item, one.Index, end) - one.Item.startScore)
            .Take(MostPassing).Select(static one => one.Item.GetID()).ToHashSet();
        foreach (var (i, rival) in InOrder(competitors))
        {
            if (rival.lockUpdate) continue;
            var (mine, score) = (rival.startScore + won, FindScore(rival, i, now));
            // Then the others don't all pass at once, either.
            if (won > 0 && !rival.wasAheadAtWin && !mayPass.Contains(rival.GetID()))
                score = Math.Min(score, mine - 1 + (int)(starsOfDay * Math.Max(0, (now - end).TotalDays)));
            if (LeagueChase.IsIn(league, rival) && now - since < FindPause(rival, won))
            {
                var next = LeagueChase.FindNext(league, rival);
                scores.Add((rival, next.Score));
                // What came before the player's last win is there with it.
                var (seen, ticks) = now >= next.Time ? (next.Score, next.Time.Ticks) : (rival.scoreAtWin, league.lastUpdateTicks - 1);
                if (seen > rival.currentScore) (rival.currentScore, rival.lastUpdateTicks) = (seen, ticks);
                continue;
            }
            scores.Add((rival, score));
            if (rival.currentScore <= mine && won > 0 && now - since < FindPause(rival, won)) continue;
            // Several would stand on the player's number now and then, which looks arranged: they wait for the star that leads past it.
            if (score == mine) score--;
            // Of equals, the player was there first.
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }
        return scores;

        int FindScore(Competitor rival, int i, DateTime now)
        {
            var (last, mine) = (Math.Max(rival.startScore, rival.scoreAtWin), rival.startScore + won);
            var haste = 1 + PaceOfCompany * league.company;
            var pace = haste * starsOfDay * (1 + LuckOfWeek * (Competitors.LuckOf($"week {league.leagueStartTicks}") - 0.5))
                * BestPace * Math.Pow(PartOfNext, i + Competitors.LuckOf(rival.GetID()));
            var days = (now - since).TotalDays;
            var lead = Math.Max(MostAheadInMorning, MostAheadAfterDay + MoreForDayOff * (days - 1))
                * double.Lerp(LeastPartOfLead, 1, Competitors.LuckOf($"{rival.GetID()} ahead after {won}"));
            var score = Math.Min(Math.Min(ScoreAt(now), last + (int)Math.Ceiling(haste * MostOfDay * starsOfDay * Math.Max(1, days))),
                Math.Max(last, mine + (int)(starsOfDay * lead)));
            if (now > lastDay && ScoreAt(since > lastDay ? since : lastDay) is var before && before < mine)
                score = Math.Min(score, (before + mine) / 2);
            return Math.Min(score, NewcomersLeague.FindMost(record.contests, rival));

            // In whole stars on both sides: so no win of the player's costs anybody a part of one.
            int ScoreAt(DateTime time) => last + StarsUntil(time) - StarsUntil(since);
            int StarsUntil(DateTime time) =>
                (int)(pace * FindDays($"{rival.GetID()} {league.leagueStartTicks}",
                    TimeSpan.FromTicks(GameTimeManager.ToLocal(time).Ticks - league.leagueStartTicks)));
        }
    }

    /// What counts as the player's day in this league.
    static double FindStarsOfDay(PlayerRecord record, DateTime since)
    {
        var league = record.contests.forestLeagueData;
        // Whoever joins late has fewer days, and rivals who know it.
        var joined = new DateTime(Math.Max(league.leagueStartTicks, GameTimeManager.ToLocal(GameTimeManager.At(league.joinedTicks)).Ticks));
        var days = Math.Max(1.0, (GameTimeManager.ToLocal(since).Date - joined.Date).Days + 1);
        var ofWeek = Math.Max(LeastStarsOfDay, league.GetTotalScore() / days);
        if (NewcomersLeague.IsFor(record.contests)) return NewcomersLeague.Haste * ofWeek;
        var usual = ForestLeagueMatching.FindPace(record.contests, record.level, league.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6;
        return Math.Pow(ofWeek, days / (days + UsualDays)) * Math.Pow(Math.Max(LeastStarsOfDay, usual), UsualDays / (days + UsualDays));
    }

    static TimeSpan FindPause(Competitor rival, int won) =>
        TimeSpan.FromMinutes(double.Lerp(LeastPause, MostPause, Competitors.LuckOf($"{rival.GetID()} pauses after {won}")));

    /// So many of their own usual ones have gone by since the league began.
    static double FindDays(string who, TimeSpan time)
    {
        var (off, usualHour, sum) = ((int)(DaysOfWeek * Luck("off")), double.Lerp(FirstHour, LastHour, Luck("hour")), 0.0);
        for (var day = 0; day < time.TotalDays; day++)
        {
            var hours = time.TotalHours - 24 * day - usualHour - HoursApart * Luck($"hour {day}");
            if (day != off && hours > 0) sum += Math.Min(1, hours / HoursOfPlay) * double.Lerp(WorstDay, BestDay, Luck($"day {day}"));
        }
        return sum;

        double Luck(string what) => Competitors.LuckOf($"{who} {what}");
    }

    /// Each has a place of its own there, the fastest first.
    static IEnumerable<(int Index, Competitor Item)> InOrder(List<Competitor> competitors) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index();

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

namespace Fernwick;

/// The invented players of a league play by the clock, whether the player plays, waits or sleeps. Each has a place of its own beside the player:
/// who is behind it plays more, who is ahead of it less, and nobody ever stands still. All follows from the record: a look changes nothing, and each
/// computer shows the same.
static class LeagueRivals
{
    /// The first one's place is so many of the player's days ahead, once the league is some days old: about as far as an evening leads back.
    const double Lead = 1.6, DaysToLead = 5;

    /// Each wins so much less than the one before, in parts of the player's stars.
    const double GapToNext = 0.14;

    /// Who is in their place wins about half of the player's usual day on one, on worse days less and on better ones more.
    const double LeastEffort = 0.3, MostEffort = 0.9;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 2.5;

    /// Nobody wins a star in less, with the levels that they lose.
    const double MinutesForStar = 4;

    /// Most of a day's levels are won in the evening: at this hour so many times more than on average, and in the morning so much less.
    const double HourOfMost = 20, Evening = 0.8;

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
        var starsOfDay = Math.Max(LeastStarsOfDay, Math.Min(FindStarsOfDay(record), won));
        var now = new DateTime(Math.Min(GameTimeManager.UtcNow.Ticks, lastDay.AddDays(1).Ticks));
        var companion = NewcomersLeague.FindCompanion(record.contests, competitors);
        foreach (var (i, rival) in InOrder(competitors))
        {
            if (rival.lockUpdate) continue;
            var score = rival == companion ? NewcomersLeague.FindScore(league, rival, now - since, DaysPlayed(since, now < lastDay ? now : lastDay))
                : Math.Min(Math.Max(FindScore(rival, i), NewcomersLeague.FindLeast(record.contests, rival, i, now - since)),
                    NewcomersLeague.FindMost(record.contests, rival));
            // Of equals, the player was there first.
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }

        int FindScore(Competitor rival, int i)
        {
            var (last, mine) = (Math.Max(rival.startScore, rival.scoreAtWin), rival.startScore + won);
            var place = mine + Lead * Math.Min(starsOfDay, won / DaysToLead) - GapToNext * won * (i + Competitors.LuckOf(rival.GetID()));
            var effort = double.Lerp(LeastEffort, MostEffort, LuckAlone(rival, won)) * Math.Exp((place - last) / starsOfDay);
            var score = ScoreAt(now);
            if (now > lastDay && ScoreAt(since > lastDay ? since : lastDay) is var before && before < mine) score = Math.Min(score, (before + mine) / 2);
            // Each is in the middle of a level when the player wins one.
            return (int)(score + Competitors.LuckOf($"{rival.GetID()} after {won}"));

            double ScoreAt(DateTime time) => last + Math.Min((time - since).TotalMinutes / MinutesForStar,
                starsOfDay * Math.Log(1 + effort * DaysPlayed(since, time)));
        }
    }

    static double DaysPlayed(DateTime from, DateTime to)
    {
        return Math.Max(0, Until(to) - Until(from));

        static double Until(DateTime utc)
        {
            var days = TimeSpan.FromTicks(GameTimeManager.ToLocal(utc).Ticks).TotalDays;
            return days + Evening / Math.Tau * Math.Sin(Math.Tau * (days - HourOfMost / 24));
        }
    }

    /// Another one after each of the player's wins, and the same all the time until the next.
    public static double LuckAlone(Competitor rival, int won) => Competitors.LuckOf($"{rival.GetID()} alone after {won}");

    /// Each has a place of its own there, the first one next to the player.
    public static IEnumerable<(int Index, Competitor Item)> InOrder(List<Competitor> competitors) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index();

    /// What the player usually wins on one.
    static double FindStarsOfDay(PlayerRecord record) =>
        ForestLeagueMatching.FindPace(record.contests, record.level, record.contests.forestLeagueData.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6;

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

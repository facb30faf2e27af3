namespace Fernwick;

/// The invented players of a league play by the clock, whether the player plays, waits or sleeps. Each has a place of its own beside the player:
/// who is behind it plays more, who is ahead of it less, and nobody ever stands still. All follows from the record: a look changes nothing, and each
/// computer shows the same.
static class LeagueRivals
{
    /// The first one's place is so many of the player's days ahead, once the league is some days old. It is hardly reached before the end.
    const double Lead = 3.5, DaysToLead = 5;

    /// Each wins such a part of what the one before does.
    const double PartOfNext = 0.75;

    /// Who is so many of the player's days behind their place wins nearly three times as much as there, and who is ahead of it a third.
    const double DaysToHurry = 3;

    /// Who is in their place wins so much of the player's usual day on one, at worst and at best.
    const double LeastEffort = 0.1, MostEffort = 1.4;

    /// Busy and quiet days are mostly the same for all. So a lead lasts until the next evening now and then.
    const double SharedLuck = 0.7;

    /// Whoever plays less than usual this week meets others who do, too: nobody's day is worth more than so many of the player's here.
    const double MostHurry = 1.6;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 1.75;

    /// Nobody wins a star in less, with the levels that they lose.
    const double MinutesForStar = 4;

    /// At this hour they win twice as much as on average, and nothing when all are asleep.
    const double HourOfMost = 16;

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
        var days = Math.Ceiling((since - GameTimeManager.At(GameTimeManager.ToUtc(league.leagueStartTicks))).TotalDays);
        var starsOfDay = Math.Max(LeastStarsOfDay, Math.Min(FindStarsOfDay(record), MostHurry * won / Math.Max(days, 1)));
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
            var (last, mine, scale) = (Math.Max(rival.startScore, rival.scoreAtWin), rival.startScore + won, DaysToHurry * starsOfDay);
            var best = won + Lead * Math.Min(starsOfDay, won / DaysToLead);
            var place = rival.startScore + best * Math.Pow(PartOfNext, i + Competitors.LuckOf(rival.GetID()));
            var luck = double.Lerp(LuckAlone(rival, won), Competitors.LuckOf($"{league.leagueStartTicks} after {won}"), SharedLuck);
            var effort = double.Lerp(LeastEffort, MostEffort, luck) * Math.Exp((place - last) / scale) / DaysToHurry;
            var score = ScoreAt(now);
            if (now > lastDay && ScoreAt(since > lastDay ? since : lastDay) is var before && before < mine)
                score = Math.Min(score, (before + mine) / 2);
            // Each is in the middle of a level when the player wins one.
            return (int)(score + Competitors.LuckOf($"{rival.GetID()} after {won}"));

            double ScoreAt(DateTime time) => last + Math.Min((time - since).TotalMinutes / MinutesForStar,
                scale * Math.Log(1 + effort * DaysPlayed(since, time)));
        }
    }

    static double DaysPlayed(DateTime from, DateTime to)
    {
        return Math.Max(0, Until(to) - Until(from));

        static double Until(DateTime utc)
        {
            var days = TimeSpan.FromTicks(GameTimeManager.ToLocal(utc).Ticks).TotalDays;
            return days + Math.Sin(Math.Tau * (days - HourOfMost / 24)) / Math.Tau;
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

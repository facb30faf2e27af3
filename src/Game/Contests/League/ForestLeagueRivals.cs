namespace Fernwick;

/// <summary>The invented rivals of a league. Each has a pace, a usual hour to play, good and bad days, and days off, whatever the player does. All of
/// this is computed from the record and the time: looking at the league changes nothing, and all computers show the same.</summary>
static class ForestLeagueRivals
{
    /// <summary>Pace of a rival, as parts of the player's usual pace. `UsualPace` is multiplied by the rival's luck, a random number from 0 to 1.
    /// `PaceOfFew` is added in full only for the luckiest rivals: the higher `Rarity` is, the fewer rivals come near the player's pace.</summary>
    const double UsualPace = 0.38, PaceOfFew = 0.87, Rarity = 6;

    /// <summary>Luck of the fastest rival, from 0 to 1, is at least this: so a player who leads is always chased.</summary>
    const double LuckOfFavourite = 0.84;

    /// <summary>Part by which all rivals are faster for each step of `RivalStrength`.</summary>
    const double PaceOfStrength = 0.12;

    /// <summary>`WorstDay`, `BestDay`: a rival's usual number of wins is multiplied by a number between these two, another one each day.
    /// `PartOfDaysOff`: part of all days on which a rival doesn't play.</summary>
    const double WorstDay = 0.6, BestDay = 1.7, PartOfDaysOff = 0.13;

    /// <summary>Earliest and latest hour at which a rival usually begins to play. On a given day a rival begins up to `HoursApart` later than usual,
    /// and wins all stars of that day within `HoursOfPlay`.</summary>
    const double FirstHour = 7, LastHour = 20, HoursApart = 1.5, HoursOfPlay = 3;

    const double DaysToCatchUp = 4;

    /// <summary>Most stars of a rival in a day. Limits a loop, in case a damaged save has huge numbers.</summary>
    const int MostStarsOfDay = 1000;

    const long TicksOfWeek = 7 * TimeSpan.TicksPerDay;

    /// <summary>Lets a new rival begin with the stars of the last 24 hours.
    /// If the league ends in less than `DaysToCatchUp`, the rival gets only a part of them.</summary>
    public static void Begin(PlayerRecord record, Competitor rival)
    {
        var now = GameTimeManager.UtcNow;
        PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        var part = Math.Clamp((end - ContestManager.SyncedNow).TotalDays / DaysToCatchUp, 0, 1);
        rival.startScore = rival.currentScore - (int)(part * FindWins(record, rival, now.AddDays(-1), now).Count);
    }

    /// <summary>Called just before a win of the player counts. Notes the stars that the rivals have won until now.</summary>
    public static void Settle(PlayerRecord record)
    {
        var league = record.contests.forestLeagueData;
        PlayOn(record, league.competitorList);
        foreach (var rival in league.competitorList) rival.scoreAtWin = rival.currentScore;
    }

    /// <summary>Adds the stars that the rivals have won since the player's last win.</summary>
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

    /// <summary>Returns when the rival wins each star between two times, in the player's local time.</summary>
    static List<DateTime> FindWins(PlayerRecord record, Competitor rival, DateTime since, DateTime until, double leastLuck = 0)
    {
        var (from, to) = (GameTimeManager.ToLocal(since), GameTimeManager.ToLocal(until));
        var (week, moments) = (WeekOf(until), new List<DateTime>());
        var (league, luck) = (record.contests.forestLeagueData, Math.Max(leastLuck, Luck("pace")));
        // Use the player's pace at the last win, so that the pace stays the same until the next win. The day of the last win counts as a whole day.
        var levelsOfDay = ForestLeagueMatching.FindPace(record.contests, league.currentLevel > 0 ? league.currentLevel : record.level,
            since.AddDays(1).Ticks);
        var pace = (UsualPace * luck + PaceOfFew * Math.Pow(luck, Rarity)) * (1 + PaceOfStrength * league.company)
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

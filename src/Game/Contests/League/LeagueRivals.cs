namespace Fernwick;

/// The invented players of a league go by the player's stars, too, each by a share of their own: so a long evening has rivals from the first
/// place to the last. They get on with each win, and by a pace of their own while the player is away. All follows from the record: a look changes
/// nothing, and each computer shows the same.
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

    /// One of them passes now and then, by a star.
    const double AheadInPlay = 1.08;

    /// At the beginning all are close, and the first places want to be won.
    const double StarsOfClimb = 24;

    /// Nobody gets on by this while the player only has a rest between two levels.
    const double LeastHours = 1;

    /// A day without the player brings the best of them so much of what the player has won on one, whatever place that is.
    const double MostOfDay = 1.4;

    /// In so many nights nearly all of them have a slow day: those get close to the player, but not past.
    const double QuietNights = 0.5, PartWithSlowDay = 0.88;

    /// A slow day is over after so long without the player. The last of those who would have passed is so many stars behind.
    const int HoursOfSlowDay = 36, MostBehind = 5;

    /// The player has just won a level. What that brings them is seen later, but not after the end.
    public static void PlayOn(PlayerRecord.ContestData contests)
    {
        var league = contests.forestLeagueData;
        var (competitors, won) = (league.GetCompetitorList() ?? [], league.GetTotalScore());
        var (companion, isBeginning) = (NewcomersLeague.FindCompanion(contests, competitors), won < StarsForMore);
        // The first wins lead past all equals, too.
        if (isBeginning)
            foreach (var equal in competitors.FindAll(rival => rival.IsInvented() && rival.GetLeagueStars() == won))
                equal.lastUpdateTicks = league.lastUpdateTicks + TimeSpan.TicksPerSecond;
        foreach (var (i, rival) in competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index())
        {
            var gain = (rival == companion ? NewcomersLeague.FindScoreAtWin(league, rival)
                : rival.startScore + GainOf(rival.GetID(), GapToNext * i, won)) - rival.currentScore;
            if (gain <= 0 || rival.lockUpdate) continue;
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
        var (league, won) = (record.contests.forestLeagueData, record.contests.forestLeagueData.GetTotalScore());
        var end = Math.Min(GameTimeManager.UtcNow.Ticks, LastDayOf(league).Ticks);
        var hours = (end - league.lastUpdateTicks) / (double)TimeSpan.TicksPerHour;
        if (hours < LeastHours) return;
        var companion = NewcomersLeague.FindCompanion(record.contests, competitors);
        if (companion is { lockUpdate: false })
            GetOn(companion, NewcomersLeague.FindScoreAfter(league, companion, hours), competitors.Count);
        // Who has won all levels meets others who have: hardly any win of theirs is heard of. Else that is enough at the beginning.
        if (won < StarsOfClimb && !record.IsOverAllLevel(record.useReleaseLevel)) return;
        var partAfterSlowDay = Math.Max(0, 1 - HoursOfSlowDay / hours);
        var most = hours / 24 * MostOfDay * FindStarsOfDay(record);
        foreach (var (i, rival) in competitors.FindAll(rival => rival.IsInvented() && !rival.lockUpdate && rival != companion).Index())
        {
            var before = Math.Max(rival.startScore, rival.scoreAtWin);
            var gain = most * Competitors.LuckOf($"{rival.GetID()} alone");
            var score = before + (int)gain;
            if (HadSlowDay(league, rival))
                score = Math.Min(score, Math.Max(before, rival.startScore + won - 1 - i % MostBehind) + (int)(gain * partAfterSlowDay));
            GetOn(rival, Math.Min(score, NewcomersLeague.FindMost(record.contests, rival)), i + 1);
        }

        // Of equals, the player was there first.
        void GetOn(Competitor rival, int score, int seconds)
        {
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + seconds * TimeSpan.TicksPerSecond);
        }
    }

    /// Whoever has won a place may keep it overnight. Nobody can foresee when: it follows from the moment of the player's last win. Such a day is
    /// over before the last one begins.
    static bool HadSlowDay(PlayerRecord.ForestLeagueData league, Competitor rival)
    {
        var night = league.lastUpdateTicks;
        return rival.IsInvented() && IsPause(league) && new DateTime(night).AddHours(HoursOfSlowDay) <= LastDayOf(league)
            && Competitors.LuckOf($"night after {night}") < QuietNights && Competitors.LuckOf($"{rival.GetID()} after {night}") < PartWithSlowDay;
    }

    /// The player has won something, but nothing since they came back.
    public static bool IsPause(PlayerRecord.ForestLeagueData league) => league.GetTotalScore() > 0 && HoursSinceWin(league) >= LeastHours;

    static double HoursSinceWin(PlayerRecord.ForestLeagueData league) =>
        TimeSpan.FromTicks(GameTimeManager.UtcNow.Ticks - league.lastUpdateTicks).TotalHours;

    /// As far as an invented one may be seen to get by what they win elsewhere: no further on a slow day, and with each win of the player by no more
    /// than one level brings. The rest comes later, or all that was held back would come together with the next win.
    public static int FindMost(PlayerRecord.ForestLeagueData league, Competitor rival) =>
        league.GetTotalScore() == 0 ? int.MaxValue
        : !IsPause(league) ? Math.Max(rival.startScore, rival.scoreAtWin) + MostAtOnce
        : HoursSinceWin(league) < HoursOfSlowDay && HadSlowDay(league, rival) ? rival.currentScore : int.MaxValue;

    /// What the player wins on one in this league. Whoever has hardly begun is measured by what is usual, by a third of it.
    static double FindStarsOfDay(PlayerRecord record)
    {
        var league = record.contests.forestLeagueData;
        var usual = ForestLeagueMatching.FindPace(record.contests, record.level, league.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6;
        var days = (league.lastUpdateTicks - GameTimeManager.ToUtc(league.leagueStartTicks)) / (double)TimeSpan.TicksPerDay;
        return Math.Clamp(league.GetTotalScore() / Math.Max(1, days), usual / 3, usual);
    }

    /// So many stars are theirs after so many of the player's.
    static int GainOf(string id, double gap, int won)
    {
        var phase = Competitors.LuckOf(id);
        var stride = Math.Floor((double)won / Stride + phase);
        var luck = Competitors.LuckOf($"{id} {stride}");
        var reached = Stride * (stride + luck - phase);
        var lack = gap * reached + StarsOfForm * Competitors.LuckOf($"{id} form {Math.Floor((double)won / StarsBetweenForms + phase)}");
        return (int)Math.Min(reached - Math.Min(1, won / StarsOfClimb) * lack, won + Math.Floor(luck * AheadInPlay));
    }

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

namespace Fernwick;

/// The invented players of a league go by the player's stars, too, each by a share of their own: so a long evening has rivals from the first
/// place to the last. They get on with each win, and by a pace of their own while the player is away. All follows from the record: a look changes
/// nothing, and each computer shows the same.
static class LeagueRivals
{
    /// Each wins so much less than the one before, in parts of the player's stars.
    const double GapToNext = 0.08;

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
    const double StarsOfClimb = 12;

    /// Nobody gets on by this while the player only has a rest between two levels.
    const double LeastHours = 1;

    /// The first ones stay close to the player, and play about as much without them.
    const int Favourites = 2;

    /// But every second time one of them has a rest, too. Where all do, the player keeps the lead.
    public const double PartOfRests = 0.5;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 3;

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
        foreach (var (i, rival) in InOrder(competitors))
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

    /// What the time since the player's last win has brought them. On the last day nobody is overtaken in their sleep: who is behind makes up half
    /// of what they lack at most.
    public static void Rest(PlayerRecord record, List<Competitor> competitors)
    {
        var league = record.contests.forestLeagueData;
        if (HoursSinceWin(league) < LeastHours) return;
        var (lastDay, end) = (LastDayOf(league), LastDayOf(league).AddDays(1));
        var (days, onLastDay) = (DaysAway(DateTime.MinValue, lastDay), DaysAway(lastDay, end));
        var (won, starsOfDay) = (league.GetTotalScore(), FindStarsOfDay(record));
        var companion = NewcomersLeague.FindCompanion(record.contests, competitors);
        foreach (var (i, rival) in InOrder(competitors))
        {
            if (rival.lockUpdate) continue;
            var score = rival == companion ? NewcomersLeague.FindScoreAfter(league, rival, 24 * days)
                : Math.Min(FindScore(rival, starsOfDay * PaceAlone(rival, i, won)), NewcomersLeague.FindMost(record.contests, rival));
            // Of equals, the player was there first.
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }

        int FindScore(Competitor rival, double pace)
        {
            var score = Math.Max(rival.startScore, rival.scoreAtWin) + pace * days;
            var lack = rival.startScore + won - score;
            return (int)(score + (lack < 0 ? pace * onLastDay : Math.Min(pace * onLastDay, lack / 2)));
        }

        double DaysAway(DateTime from, DateTime to) => Math.Max(0, TimeSpan.FromTicks(
            Math.Min(GameTimeManager.UtcNow.Ticks, to.Ticks) - Math.Max(league.lastUpdateTicks, from.Ticks)).TotalDays);
    }

    /// What a day without the player brings, in parts of the player's usual one. Whoever gets on less with the player's wins makes up for about that.
    static double PaceAlone(Competitor rival, int i, int won)
    {
        var luck = LuckAlone(rival, won);
        return i >= Favourites ? GapToNext * i * (0.5 + luck) : luck < PartOfRests ? 0 : 0.5 + luck;
    }

    /// Another one after each of the player's wins, and the same all the time until the next.
    public static double LuckAlone(Competitor rival, int won) => Competitors.LuckOf($"{rival.GetID()} alone after {won}");

    /// Each has a place of its own there, the first one next to the player.
    public static IEnumerable<(int Index, Competitor Item)> InOrder(List<Competitor> competitors) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index();

    /// The player has won something, but nothing since they came back.
    public static bool IsPause(PlayerRecord.ForestLeagueData league) => league.GetTotalScore() > 0 && HoursSinceWin(league) >= LeastHours;

    static double HoursSinceWin(PlayerRecord.ForestLeagueData league) =>
        TimeSpan.FromTicks(GameTimeManager.UtcNow.Ticks - league.lastUpdateTicks).TotalHours;

    /// What the player usually wins on one.
    static double FindStarsOfDay(PlayerRecord record) => Math.Max(LeastStarsOfDay,
        ForestLeagueMatching.FindPace(record.contests, record.level, record.contests.forestLeagueData.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6);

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

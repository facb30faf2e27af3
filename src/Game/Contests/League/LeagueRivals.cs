namespace Fernwick;

/// The invented players of a league play by the clock, whether the player plays, waits or sleeps. What they are heading for goes by the player's
/// stars, by a share of their own: so a long evening has rivals from the first place to the last. All follows from the record: a look changes
/// nothing, and each computer shows the same.
static class LeagueRivals
{
    /// Each wins so much less than the one before, in parts of the player's stars.
    const double GapToNext = 0.06;

    /// So many they lack at a bad time, and make up for at a good one; it changes with the player's stars.
    const int StarsOfForm = 6, StarsBetweenForms = 30;

    /// At the beginning all are close, and the first places want to be won.
    const double StarsOfClimb = 12;

    /// What the player wins leads them on over hours: the first one has made up for an evening before midnight, and each of the others takes so much
    /// longer than the one before. The last one needs a day.
    const double DaysToFollow = 0.1;

    /// The first ones stay close to the player, and play about as much without them.
    const int Favourites = 2;

    /// But every second time one of them has a rest, too. Where all do, the player keeps the lead.
    public const double PartOfRests = 0.5;

    /// Of the others, each wins so much more alone than the one before, in parts of the player's day.
    const double PaceToNext = 0.08;

    /// They take nobody's day for less.
    const double LeastStarsOfDay = 2.5;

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
        var (won, starsOfDay) = (league.GetTotalScore(), FindStarsOfDay(record));
        var (since, lastDay) = (GameTimeManager.At(league.lastUpdateTicks), LastDayOf(league));
        var now = new DateTime(Math.Min(GameTimeManager.UtcNow.Ticks, lastDay.AddDays(1).Ticks));
        var (days, onLastDay) = (DaysPlayed(since, now < lastDay ? now : lastDay), DaysPlayed(since > lastDay ? since : lastDay, now));
        var companion = NewcomersLeague.FindCompanion(record.contests, competitors);
        foreach (var (i, rival) in InOrder(competitors))
        {
            if (rival.lockUpdate) continue;
            var score = rival == companion ? NewcomersLeague.FindScore(league, rival, now - since, days)
                : Math.Min(Math.Max(FindScore(rival, i), NewcomersLeague.FindLeast(record.contests, rival, i, now - since)),
                    NewcomersLeague.FindMost(record.contests, rival));
            // Of equals, the player was there first.
            if (score > rival.currentScore)
                (rival.currentScore, rival.lastUpdateTicks) = (score, league.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }

        int FindScore(Competitor rival, int i)
        {
            var (last, pace) = (Math.Max(rival.startScore, rival.scoreAtWin), starsOfDay * PaceAlone(rival, i, won));
            var missing = Math.Max(0, rival.startScore + GoalOf(rival.GetID(), GapToNext * i, won) - last);
            var score = last + missing * Math.Min(1, (days + onLastDay) / (DaysToFollow * (i + 2))) + pace * days;
            var lack = rival.startScore + won - score;
            // Each is in the middle of a level when the player wins one.
            return (int)(score + (lack < 0 ? pace * onLastDay : Math.Min(pace * onLastDay, lack / 2))
                + Competitors.LuckOf($"{rival.GetID()} after {won}"));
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

    /// What a day without the player brings, in parts of the player's usual one. Whoever gets on less with the player's wins makes up for about that.
    static double PaceAlone(Competitor rival, int i, int won)
    {
        var luck = LuckAlone(rival, won);
        return i < Favourites && luck < PartOfRests ? 0 : (0.4 + luck) * (i < Favourites ? 1 : PaceToNext * i);
    }

    /// Another one after each of the player's wins, and the same all the time until the next.
    public static double LuckAlone(Competitor rival, int won) => Competitors.LuckOf($"{rival.GetID()} alone after {won}");

    /// Each has a place of its own there, the first one next to the player.
    public static IEnumerable<(int Index, Competitor Item)> InOrder(List<Competitor> competitors) =>
        competitors.Where(static rival => rival.IsInvented()).OrderBy(static rival => Portraits.HashOf(rival.GetID())).Index();

    /// What the player usually wins on one.
    static double FindStarsOfDay(PlayerRecord record) => Math.Max(LeastStarsOfDay,
        ForestLeagueMatching.FindPace(record.contests, record.level, record.contests.forestLeagueData.lastUpdateTicks) * Crowd.StarsOfSixLevels / 6);

    /// So many stars they are heading for when the player has won so many.
    static double GoalOf(string id, double gap, int won)
    {
        var form = Competitors.LuckOf($"{id} form {Math.Floor((double)won / StarsBetweenForms + Competitors.LuckOf(id))}");
        return won - Math.Min(1, won / StarsOfClimb) * (gap * won + StarsOfForm * form);
    }

    /// In UTC.
    public static DateTime LastDayOf(PlayerRecord.ForestLeagueData league) =>
        new DateTime(Math.Max(league.forestLeagueLastCycleEndUtcTicks, TimeSpan.TicksPerDay)).AddDays(-1);
}

namespace Fernwick;

/// One rival plays on the same evening as the player: is ahead at first, is passed, comes back once, and then stays behind until the night.
/// The others have days of their own.
static class LeagueChase
{
    /// A usual evening, in levels; whoever has come to their first league has one without that.
    const double LeastPace = 6;

    /// Of those on which somebody is near enough. So there is a chase on about every second one.
    const double PartOfEvenings = 0.7;

    /// Nobody further ahead would be passed on that evening.
    const int MostAhead = 12;

    /// The rival gets on until the player has won so many levels.
    const int FewestWins = 7, MostWins = 9;

    /// And passes again so many wins after having been passed.
    const int SoonestBack = 2, LatestBack = 3;

    /// In stars: what a lead is made up to, and by how much at once. Only on the way back a hard level may bring more.
    const int SmallLead = 4, FairLead = 6, MostAtOnce = 2, MostOnWayBack = 4;
    const double PartOfMoves = 0.4;

    /// After the player's win, in seconds.
    const double SoonestMove = 10, LatestMove = 45;

    /// Once the rival has come back. Before that, the win with which the player has passed, or 0.
    const int IsOver = -1;

    /// The player is about to win a level. The first one of an evening finds the rival: who leads.
    public static void Begin(PlayerRecord record)
    {
        var league = record.contests.forestLeagueData;
        var (won, now) = (league.GetTotalScore(), GameTimeManager.UtcNow);
        if (won > 0 && now - GameTimeManager.At(league.lastUpdateTicks) < TimeSpan.FromHours(DailyGreeting.HoursAway)) return;
        (league.chaserID, league.chaseBeganTicks, league.chaseWins, league.chasePassedAt) = (null, now.Ticks, 0, 0);
        // Newcomers have others near on each later evening, and whoever plays on the last day as on all others wins.
        if (NewcomersLeague.IsFor(record.contests) || now > LeagueRivals.LastDayOf(league)) return;
        var isFirst = won == 0 && NewcomersLeague.IsOpenTo(record.contests, now.Ticks);
        if (!isFirst && (ForestLeagueMatching.FindPace(record.contests, record.level, now.Ticks) < LeastPace
            || Competitors.LuckOf($"chase {league.joinedTicks} {won}") >= PartOfEvenings)) return;
        var first = league.GetCompetitorList()?.MaxBy(static rival => rival.GetLeagueStars());
        if (first is { lockUpdate: false } && first.IsInvented() && first.GetLeagueStars() - won is > 0 and <= MostAhead)
            league.chaserID = first.GetID();
    }

    /// The player has won so many stars.
    public static void CountWin(PlayerRecord.ForestLeagueData league, int stars)
    {
        if (league.chaserID is null || league.competitorList.Find(rival => rival.GetID() == league.chaserID) is not { } chaser) return;
        league.chaseWins++;
        var lead = LeadOf(league, chaser);
        if (league.chasePassedAt > 0 && lead + stars > 0) league.chasePassedAt = IsOver;
        else if (league.chasePassedAt == 0 && lead < 0) league.chasePassedAt = league.chaseWins;
    }

    public static bool IsIn(PlayerRecord.ForestLeagueData league, Competitor rival) => league.chaseWins > 0 && league.chaserID == rival.GetID();

    /// What the rival wins until the player's next win, and when that is seen.
    public static (int Score, DateTime Time) FindNext(PlayerRecord.ForestLeagueData league, Competitor rival)
    {
        var (lead, wins, passedAt) = (LeadOf(league, rival), league.chaseWins, league.chasePassedAt);
        var stars = passedAt == IsOver ? 0
            : passedAt > 0 ? wins - passedAt < Draw("back", SoonestBack, LatestBack) ? Math.Clamp(-1 - lead, 0, MostAtOnce)
                : Math.Clamp(1 - lead, 0, MostOnWayBack)
            : wins >= Draw("rest", FewestWins, MostWins) || lead >= FairLead ? 0
            : lead < SmallLead ? MostAtOnce : Luck($"move {wins}") < PartOfMoves ? 1 : 0;
        return (rival.scoreAtWin + stars,
            GameTimeManager.At(league.lastUpdateTicks).AddSeconds(double.Lerp(SoonestMove, LatestMove, Luck($"moment {wins}"))));

        int Draw(string what, int least, int most) => least + (int)((most - least + 1) * Math.Min(Luck(what), 0.999));
        double Luck(string what) => Competitors.LuckOf($"{league.chaserID} {league.chaseBeganTicks} {what}");
    }

    static int LeadOf(PlayerRecord.ForestLeagueData league, Competitor rival) => rival.scoreAtWin - rival.startScore - league.GetTotalScore();
}

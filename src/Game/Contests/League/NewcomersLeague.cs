namespace Fernwick;

/// A league in the first days of a player is a race until its last one. Nobody gets out of reach, and one rival keeps up with the player, who soon
/// passes all others: ahead by turns, and on most mornings. A second one stays close behind.
static class NewcomersLeague
{
    /// From the player's first day to the beginning of the league.
    const int MostDays = 7;

    /// In stars. The first is for the second one, the other for all.
    const int MostApart = 2, MostAhead = 3;

    /// In wins of the player. During the first ones the companion runs ahead, and rests until the player has passed. From the given win on they are
    /// ahead and behind by turns.
    const int WinsOfStart = 3, FirstReturn = 9, WinsAhead = 3, WinsBehind = 4;

    /// In stars. The player's next win brings one or two, and shall not always be enough.
    const int LeadAtStart = 6, LeastLead = 2, MostLead = 3;

    /// Both play at the same time as the player, whatever the hour. For each win of the player they win a level at most, at a moment of its own
    /// after that, and before somebody quick has won the next one. It brings what a hard one does in a streak, or the hardest if the player had that.
    const double FirstSeconds = 8, LastSeconds = 30;
    const int MostAtOnce = 4, MostOfAll = 6;

    /// While the player is away, a star takes them so long.
    const double HoursForStar = 1.5;

    /// But more often than not nobody passes.
    const double PartOfRests = 0.6;

    /// Once they have won something there.
    static bool IsFor(PlayerRecord.ContestData contests) => contests.forestLeagueData.GetTotalScore() > 0
        && IsOpenTo(contests, GameTimeManager.ToUtc(contests.forestLeagueData.leagueStartTicks));

    public static bool IsOpenTo(PlayerRecord.ContestData contests, long utcTicks) =>
        utcTicks - contests.installedTicks < MostDays * TimeSpan.TicksPerDay;

    /// Who keeps up. None in other leagues.
    public static Competitor? FindCompanion(PlayerRecord.ContestData contests, List<Competitor> competitors) =>
        IsFor(contests) ? LeagueRivals.InOrder(competitors).FirstOrDefault().Item : null;

    /// Where they are so long after the player's last win: soon next to the player, and in the morning some stars ahead, or where they were. On the
    /// last day they stay behind: whoever plays then passes them.
    public static int FindScore(PlayerRecord.ForestLeagueData league, Competitor companion, TimeSpan sinceWin, double days)
    {
        var won = league.GetTotalScore();
        var score = Follow(league, companion, won + FindLead(league, companion), sinceWin);
        if (AllRest(league)) return score;
        var lead = 1 + (int)(MostAhead * Competitors.LuckOf($"{companion.GetID()} alone after {won}"));
        return Math.Max(score, Math.Min(companion.startScore + won + lead, score + (int)(24 * days / HoursForStar)));
    }

    static int FindLead(PlayerRecord.ForestLeagueData league, Competitor companion)
    {
        var wins = league.currentLevel - league.startLevel;
        if (IsLastDay(league)) return -1;
        if (wins <= WinsOfStart) return LeadAtStart;
        if (wins < FirstReturn || (wins - FirstReturn) % (WinsAhead + WinsBehind) >= WinsAhead) return -1;
        // By another number each time: who always stands as many stars above looks arranged.
        return LeastLead + (int)((MostLead - LeastLead + 1) * Competitors.LuckOf($"{companion.GetID()} beside {league.GetTotalScore()}"));
    }

    static int Follow(PlayerRecord.ForestLeagueData league, Competitor rival, int goal, TimeSpan sinceWin)
    {
        var (won, last) = (league.GetTotalScore(), Math.Max(rival.startScore, rival.scoreAtWin));
        var moment = double.Lerp(FirstSeconds, LastSeconds, Competitors.LuckOf($"{rival.GetID()} gets on after {won}"));
        return sinceWin.TotalSeconds < moment ? last
            : last + Math.Clamp(rival.startScore + goal - last, 0, Math.Clamp(rival.startScore + won - 1 - last, MostAtOnce, MostOfAll));
    }

    /// As far as the second one gets in any case: two or three stars behind the player.
    public static int FindLeast(PlayerRecord.ContestData contests, Competitor rival, int place, TimeSpan sinceWin)
    {
        if (place != 1 || !IsFor(contests)) return 0;
        var league = contests.forestLeagueData;
        return Follow(league, rival, league.GetTotalScore() - 1 - DistanceOf(league, rival), sinceWin);
    }

    static int DistanceOf(PlayerRecord.ForestLeagueData league, Competitor companion) =>
        1 + (int)(MostApart * Competitors.LuckOf($"{companion.GetID()} turn {(league.currentLevel - league.startLevel) / WinsBehind}"));

    static bool AllRest(PlayerRecord.ForestLeagueData league) =>
        Competitors.LuckOf($"{league.joinedTicks} rest after {league.GetTotalScore()}") < PartOfRests;

    /// As far as each of the others gets: on the last day, and while all rest, not to the player.
    public static int FindMost(PlayerRecord.ContestData contests, Competitor rival)
    {
        if (!IsFor(contests)) return int.MaxValue;
        var (league, won) = (contests.forestLeagueData, contests.forestLeagueData.GetTotalScore());
        return rival.startScore + won + (IsLastDay(league) || AllRest(league) ? -1
            : (int)((MostAhead + 1) * Competitors.LuckOf($"{rival.GetID()} from {won}")));
    }

    /// The player has won something on it.
    static bool IsLastDay(PlayerRecord.ForestLeagueData league) => league.lastUpdateTicks >= LeagueRivals.LastDayOf(league).Ticks;
}

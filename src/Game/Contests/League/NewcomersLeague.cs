namespace Fernwick;

/// A league in the first days of a player is a race until its last one. Nobody gets out of reach, and one rival keeps up with the player, who soon
/// passes all others: ahead by turns, and on most mornings. A second one stays close behind.
static class NewcomersLeague
{
    /// From the player's first day to the beginning of the league.
    const int MostDays = 7;

    /// In stars. The first is for those two.
    const int MostApart = 2, MostAhead = 5;

    /// Each turn lasts for so many of the player's stars.
    const int StarsOfTurn = 4;

    /// Both play at the same time as the player, whatever the hour. For each win of the player they win a level at most, at a moment of its own
    /// after that. It brings no more than a hard one does, unless the player's has brought more.
    const double FirstSeconds = 20, LastSeconds = 90;
    const int MostAtOnce = 3;

    /// While the player is away, a star takes them so long.
    const double HoursForStar = 1.5;

    /// But every second time they have a rest.
    const double PartOfRests = 0.5;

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
        var (won, luck) = (league.GetTotalScore(), Competitors.LuckOf($"{companion.GetID()} alone after {league.GetTotalScore()}"));
        // Ahead by another number each time: who always stands one star above looks arranged.
        var lead = won / StarsOfTurn % 2 == 0 && !IsLastDay(league)
            ? 1 + (int)(MostApart * Competitors.LuckOf($"{companion.GetID()} beside {won}")) : -1;
        var score = Follow(league, companion, won + lead, sinceWin);
        return luck < PartOfRests ? score
            : Math.Max(score, Math.Min(companion.startScore + won + 1 + (int)(MostAhead * luck), score + (int)(24 * days / HoursForStar)));
    }

    static int Follow(PlayerRecord.ForestLeagueData league, Competitor rival, int goal, TimeSpan sinceWin)
    {
        var (won, last) = (league.GetTotalScore(), Math.Max(rival.startScore, rival.scoreAtWin));
        var moment = double.Lerp(FirstSeconds, LastSeconds, Competitors.LuckOf($"{rival.GetID()} gets on after {won}"));
        return sinceWin.TotalSeconds < moment ? last
            : last + Math.Clamp(rival.startScore + goal - last, 0, Math.Max(MostAtOnce, rival.startScore + won - 1 - last));
    }

    /// As far as the second one gets in any case: two or three stars behind the player.
    public static int FindLeast(PlayerRecord.ContestData contests, Competitor rival, int place, TimeSpan sinceWin)
    {
        if (place != 1 || !IsFor(contests)) return 0;
        var league = contests.forestLeagueData;
        return Follow(league, rival, league.GetTotalScore() - 1 - DistanceOf(league, rival), sinceWin);
    }

    static int DistanceOf(PlayerRecord.ForestLeagueData league, Competitor companion) =>
        1 + (int)(MostApart * Competitors.LuckOf($"{companion.GetID()} turn {league.GetTotalScore() / StarsOfTurn}"));

    /// As far as each of the others gets: on the last day, not to the player.
    public static int FindMost(PlayerRecord.ContestData contests, Competitor rival)
    {
        if (!IsFor(contests)) return int.MaxValue;
        var (league, won) = (contests.forestLeagueData, contests.forestLeagueData.GetTotalScore());
        return rival.startScore + won + (IsLastDay(league) ? -1 : (int)((MostAhead + 1) * Competitors.LuckOf($"{rival.GetID()} from {won}")));
    }

    /// The player has won something on it.
    static bool IsLastDay(PlayerRecord.ForestLeagueData league) => league.lastUpdateTicks >= LeagueRivals.LastDayOf(league).Ticks;
}

namespace Fernwick;

/// A league in the first days of a player is a race until its last one. Nobody gets out of reach, and one rival keeps up with the player, who soon
/// passes all others: ahead by turns, and on most mornings.
static class NewcomersLeague
{
    /// From the player's first day to the beginning of the league.
    const int MostDays = 7;

    /// In stars. The first is for who keeps up.
    const int MostApart = 2, MostAhead = 5;

    /// Each turn lasts for so many of the player's stars.
    const int StarsOfTurn = 7;

    /// While the player is away, a star takes them so long.
    const double HoursForStar = 1.5;

    /// Once they have won something there.
    static bool IsFor(PlayerRecord.ContestData contests) => contests.forestLeagueData.GetTotalScore() > 0
        && GameTimeManager.ToUtc(contests.forestLeagueData.leagueStartTicks) - contests.installedTicks < MostDays * TimeSpan.TicksPerDay;

    /// Who keeps up. None in other leagues.
    public static Competitor? FindCompanion(PlayerRecord.ContestData contests, List<Competitor> competitors) =>
        IsFor(contests) ? LeagueRivals.InOrder(competitors).FirstOrDefault().Item : null;

    /// Where they are heading for when the player has just won a level. On the last day that is behind: whoever plays then passes them.
    public static int FindScoreAtWin(PlayerRecord.ForestLeagueData league, Competitor companion)
    {
        var (won, apart) = (league.GetTotalScore(), DistanceOf(league, companion));
        var isAhead = won / StarsOfTurn % 2 == 0 && !IsLastDay(league);
        return companion.startScore + Math.Max(0, isAhead ? won + apart : won - apart);
    }

    /// Where they are after a time without the player: some stars ahead, or where they were.
    public static int FindScoreAfter(PlayerRecord.ForestLeagueData league, Competitor companion, double hours)
    {
        var (won, last) = (league.GetTotalScore(), Math.Max(companion.startScore, companion.scoreAtWin));
        var luck = LeagueRivals.LuckAlone(companion, won);
        return luck < LeagueRivals.PartOfRests ? last
            : Math.Min(companion.startScore + won + 1 + (int)(MostAhead * luck), last + (int)(hours / HoursForStar));
    }

    static int DistanceOf(PlayerRecord.ForestLeagueData league, Competitor companion) =>
        1 + (int)(MostApart * Competitors.LuckOf($"{companion.GetID()} turn {league.GetTotalScore() / StarsOfTurn}"));

    /// As far as each of the others gets by what they win elsewhere: only while the player is away, and not on the last day.
    public static int FindMost(PlayerRecord.ContestData contests, Competitor rival)
    {
        if (!IsFor(contests)) return int.MaxValue;
        var (league, won) = (contests.forestLeagueData, contests.forestLeagueData.GetTotalScore());
        return LeagueRivals.IsPause(league) && !IsLastDay(league)
            ? rival.startScore + won + (int)((MostAhead + 1) * Competitors.LuckOf($"{rival.GetID()} from {won}")) : rival.currentScore;
    }

    /// The player has won something on it.
    static bool IsLastDay(PlayerRecord.ForestLeagueData league) => league.lastUpdateTicks >= LeagueRivals.LastDayOf(league).Ticks;
}

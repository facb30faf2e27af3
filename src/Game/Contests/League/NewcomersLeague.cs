namespace Fernwick;

/// A league in the first days of a player is a race until its last one: nobody gets out of reach, and whoever plays on that day wins.
static class NewcomersLeague
{
    /// From the player's first day to the beginning of the league.
    const int MostDays = 7;

    /// In stars, and each as far as luck says. The next win brings one or two, and shall not always be enough.
    const int MostAhead = 5, MostBehind = 7;

    /// Nobody stands still for a whole day: so much is always open to who is behind.
    const int MostInAnyCase = 4;

    /// As often nobody passes while the player is away, however fast they are.
    const double PartOfRests = 0.25;

    /// A newcomer has no usual day yet: what counts is that of this league, and so much more brings the others near again by the next morning.
    public const double Haste = 1.8;

    /// Once they have won something there.
    public static bool IsFor(PlayerRecord.ContestData contests) => contests.forestLeagueData.GetTotalScore() > 0
        && IsOpenTo(contests, GameTimeManager.ToUtc(contests.forestLeagueData.leagueStartTicks));

    public static bool IsOpenTo(PlayerRecord.ContestData contests, long utcTicks) =>
        utcTicks - contests.installedTicks < MostDays * TimeSpan.TicksPerDay;

    /// As far as each of them gets until the player's next win: on the last day, and while all rest, not to the player.
    public static int FindMost(PlayerRecord.ContestData contests, Competitor rival)
    {
        if (!IsFor(contests)) return int.MaxValue;
        var (league, won) = (contests.forestLeagueData, contests.forestLeagueData.GetTotalScore());
        var mayPass = league.lastUpdateTicks < LeagueRivals.LastDayOf(league).Ticks
            && Competitors.LuckOf($"{league.joinedTicks} rest after {won}") >= PartOfRests;
        var luck = Competitors.LuckOf($"{rival.GetID()} from {won}");
        return Math.Max(rival.startScore + won - MostBehind + (int)((MostBehind + (mayPass ? MostAhead + 1 : 0)) * luck),
            Math.Min(rival.startScore + won - 1, rival.scoreAtWin + 1 + (int)(MostInAnyCase * luck)));
    }
}

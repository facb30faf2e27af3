namespace Fernwick;

public sealed partial class ForestLeagueMatching : AMatching
{
    /// Levels that somebody wins a day who plays some twenty minutes.
    const double NormalPace = 4;

    protected override ProtocolID Protocol => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> Present => Contests.forestLeagueData.GetCompetitorList() ?? [];
    protected override bool IsOver => !Contests.IsRunningTimeForestLeague(ContestManager.SyncedNow);
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.forestLeagueLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterForestLeagueEndedFetch;

    /// The first leagues are easier.
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var (lower, upper) = Contests.forestLeagueData.attendedCount <= Constants.forestLeagueEarlyMatchingThreshold
            ? (Constants.forestLeagueEarlyMatchingLowerUserCount, Constants.forestLeagueEarlyMatchingUpperUserCount)
            : (Constants.forestLeagueNormalMatchingLowerUserCount, Constants.forestLeagueNormalMatchingUpperUserCount);
        return new(Player.UserUID!, Player.Level, lower, upper, MostPlayers - 1)
        {
            SeenIn = ContestManager.MakeKeysOfLast(Constants.forestLeagueSearchTimeInMinutes), Pace = FindPace(),
        };
    }

    /// In levels a day, as the last league showed it. After a week of much play it is half way back to what is normal: so no quieter week is lost
    /// from its start. What was won before the first league, often in a few evenings, says nothing of the weeks that follow.
    static double FindPace()
    {
        if (Contests.forestLeagueData.lastLeagueStars is not (> 0 and var stars)) return NormalPace;
        var days = Constants.forestLeagueContentsLengthInMinutes.Max() / (24 * 60.0);
        var pace = stars * 6 / Crowd.StarsOfSixLevels / days;
        return pace < NormalPace ? pace : Math.Sqrt(pace * NormalPace);
    }

    /// Real players begin where they stand. Invented ones have won nothing, something or their latest level: each of the first stars leads past
    /// some of them. Who has entered the same league, and is met later, has what was won in it, but is not ahead.
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (!moreUser && found.Count + 1 < MostPlayers * Constants.releaseForestLeagueJoinUserCountPermyriadMin / 10000) return [];
        var known = moreUser ? Present.Select(static competitor => competitor.GetID()).ToHashSet() : [];
        // On both sides of the player's level.
        var near = found.Where(other => !known.Contains(other.GetID())).OrderBy(static other => other.IsInvented())
            .ThenBy(static other => Math.Abs(other.currentLevel - Player.Level));
        return [.. near.Take(moreUser ? Room : MostPlayers - 1).Select((other, i) =>
        {
            var competitor = other.ToCompetitor();
            var won = other.currentScore - other.startScore;
            var ahead = other.IsInvented() ? won * (i % 3) / 2
                : moreUser && IsInSameLeague(other) ? Math.Clamp(won, 0, Contests.forestLeagueData.GetTotalScore()) : 0;
            (competitor.startScore, competitor.startLevel) = (competitor.currentScore - ahead, competitor.currentLevel);
            return competitor;
        })];
    }

    /// Leagues end at the same hour, but each by the player's own clock.
    static bool IsInSameLeague(PlayerDocument other) => !other.IsInvented()
        && Math.Abs(other.forestLeagueLastCycleEndUtcTicks - Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks)
            < 2 * TimeSpan.TicksPerDay;

    protected override DateTime End => At(Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks);

    /// A score never falls, and who stays at it has had it first.
    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        foreach (var document in documents)
        {
            if (competitors.Find(competitor => competitor.GetID() == document.GetID()) is not { lockUpdate: false } competitor) continue;
            if (document.currentScore <= competitor.startScore || document.currentScore < competitor.currentScore) continue;
            if (document.currentScore > competitor.currentScore) competitor.lastUpdateTicks = ContestManager.ToGameClock(document.lastUpdateTicks);
            (competitor.currentLevel, competitor.currentScore) = (document.currentLevel, document.currentScore);
            (competitor.nickName, competitor.face) = (document.nickName, document.face);
            competitor.lastUpdateHour = document.lastUpdateHour;
        }
        UpdateForestLeagueFakeUserData(Player.Level + Contests.totalAllStarArenaPlayCount, Contests.forestLeagueData.GetTotalScore(), competitors);
        Cheats.MoveInLeague(competitors, Contests.forestLeagueData.GetTotalScore());
    }
}

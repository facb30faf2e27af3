namespace Fernwick;

using Competitor = PlayerRecord.MultiPlayUserData;

public sealed class ForestLeagueMatching : AMatching
{
    protected override ProtocolID Protocol => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> Present => Contests.forestLeagueInfo.GetCompetitorList() ?? [];
    protected override bool IsOver => !Contests.IsRunningTimeForestLeague(MultiPlayManager.SyncedNow);
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.forestLeagueLastServerSyncTick;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterForestLeagueEndedFetch;

    /// The first leagues are easier.
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var (lower, upper) = Contests.forestLeagueInfo.attendedCount <= Constants.forestLeagueEarlyMatchingThreshold
            ? (Constants.forestLeagueEarlyMatchingLowerUserCount, Constants.forestLeagueEarlyMatchingUpperUserCount)
            : (Constants.forestLeagueNormalMatchingLowerUserCount, Constants.forestLeagueNormalMatchingUpperUserCount);
        return new(Player.UserUID!, Player.Level, lower, upper, MostPlayers - 1)
        {
            SeenIn = MultiPlayManager.MakeKeysOfLast(Constants.forestLeagueSearchTimeInMinutes),
        };
    }

    /// All begin where they stand.
    protected override List<Competitor> Choose(List<LeagueCollectionFieldData> found, bool moreUser)
    {
        if (!moreUser && found.Count + 1 < MostPlayers * Constants.releaseForestLeagueJoinUserCountPermyriadMin / 10000) return [];
        var known = moreUser ? Present.Select(static competitor => competitor.GetID()).ToHashSet() : [];
        return [.. found.Where(other => !known.Contains(other.GetID())).Take(moreUser ? Room : MostPlayers - 1).Select(static other =>
        {
            var competitor = other.ToMultiPlayUserData();
            (competitor.startScore, competitor.startLevel) = (competitor.currentScore, competitor.currentLevel);
            return competitor;
        })];
    }

    /// A score never falls. Who has gone on after the end of the player's league keeps what they had at its end.
    protected override void Merge(List<LeagueCollectionFieldData> documents, List<Competitor> competitors)
    {
        var end = Contests.forestLeagueInfo.forestLeagueLastCycleEndUtcTimeTick;
        var hasEnded = MultiPlayManager.SyncedUtcNow.Ticks >= end;
        foreach (var document in documents)
        {
            if (competitors.Find(competitor => competitor.GetID() == document.GetID()) is not { } competitor) continue;
            var (score, tick) = (document.currentScore, document.lastUpdateTick);
            if (hasEnded && tick > end)
            {
                if (IsUntil(document.forestLeagueLastCycleEndUtcTimeTick)) tick = document.forestLeagueLastCycleEndUtcTimeTick;
                else if (IsUntil(document.forestLeaguePrevCycleEndUtcTimeTick))
                    (score, tick) = (document.forestLeaguePrevScore, document.forestLeaguePrevCycleEndUtcTimeTick);
                else continue;
            }
            if (score <= competitor.startScore || score < competitor.currentScore) continue;
            (competitor.currentLevel, competitor.currentScore, competitor.nickName) = (document.currentLevel, score, document.nickName);
            (competitor.lastUpdateHour, competitor.lastUpdateTick) = (document.lastUpdateHour, MultiPlayManager.ToGameClock(tick));
        }

        bool IsUntil(long cycleEnd) => cycleEnd >= 1 && cycleEnd <= end;
    }
}

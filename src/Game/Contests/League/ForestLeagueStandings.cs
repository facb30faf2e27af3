namespace Fernwick;

/// What the league is for the player now.
public enum ForestLeagueStage { Closed, Open, Running, Over, Lapsed }

/// What the league is for the player now, and who stands where.
public static class ForestLeagueStandings
{
    public static ForestLeagueStage GetForestLeagueStage(PlayerView player)
    {
        var contests = player.multiPlayInfo;
        if (!player.IsOpenContents(ContentsOpenType.ForestLeague) || player.IsAbusingState()) return ForestLeagueStage.Closed;
        if (contests.IsReadyToStartForestLeague())
            return contests.IsNewForestLeagueOpen() ? ForestLeagueStage.Open : ForestLeagueStage.Closed;
        if (contests.HasForestLeagueCompetitors() && contests.IsRunningTimeForestLeague(MultiPlayManager.SyncedNow)) return ForestLeagueStage.Running;
        // Nobody to compete with, or nothing done: there is no result.
        return contests.HasForestLeagueCompetitors() && contests.IsForestLeagueClearFirstLevel() ? ForestLeagueStage.Over : ForestLeagueStage.Lapsed;
    }

    /// All who take part, in order.
    public static List<UIScrollLeaderBoardListUnitData> GetForestLeagueStandings(PlayerView player)
    {
        var (contests, league) = (player.multiPlayInfo, player.multiPlayInfo.forestLeagueData);
        var me = new PlayerRecord.MultiPlayUserData
        {
            userUID = player.UserUID, nickName = contests.nickName, startScore = league.startScore, currentScore = league.currentScore,
            lastUpdateTick = league.lastUpdateTick,
        };
        List<PlayerRecord.MultiPlayUserData> all = [me, .. league.GetCompetitorList() ?? []];
        all.Sort(MultiPlayManager.SortForestLeague);
        var rewards = DataManager.I.GetForestLeagueRankRewardList().ConvertAll(static row => (row.rank, row.rewardID));
        return UIScrollLeaderBoardListUnitData.MakeStandings(all.Select(competitor =>
            new UIScrollLeaderBoardListUnitData(competitor.GetID(), competitor.nickName, competitor.currentScore - competitor.startScore,
                competitor == me)
            {
                ScoreIcon = Picture.Get("ui/star"), Face = competitor.face,
            }), rewards);
    }
}

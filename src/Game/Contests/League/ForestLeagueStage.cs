namespace Fernwick;

/// What the league is for the player now.
public enum ForestLeagueStage { Closed, Open, Running, Over, Lapsed }

public static partial class MainAssetCommon
{
    public static ForestLeagueStage GetForestLeagueStage(ServerUserInfo player)
    {
        var contests = player.multiPlayInfo;
        if (!player.IsOpenContents(ContentsOpenType.ForestLeague) || player.IsAbusingState()) return ForestLeagueStage.Closed;
        if (contests.IsReadyToStartForestLeague())
        {
            contests.CanEnterNewForestLeague(player.LevelGroupID, player.Level, player.UseReleaseLevel, out _, out _, out var isOpen, out _);
            return isOpen ? ForestLeagueStage.Open : ForestLeagueStage.Closed;
        }
        if (contests.HasForestLeagueCompetitors() && contests.IsRunningTimeForestLeague(MultiPlayManager.SyncedNow)) return ForestLeagueStage.Running;
        // Nobody to compete with, or nothing done: there is no result.
        return contests.HasForestLeagueCompetitors() && contests.IsForestLeagueClearFirstLevel() ? ForestLeagueStage.Over : ForestLeagueStage.Lapsed;
    }

    /// All who take part, in order. Prizes are those that the ranks would bring now.
    public static List<UIScrollLeaderBoardListUnitData> GetForestLeagueStandings(ServerUserInfo player)
    {
        var (contests, league) = (player.multiPlayInfo, player.multiPlayInfo.forestLeagueInfo);
        var me = new ServerUserData.MultiPlayUserData
        {
            userUID = player.UserUID, nickName = contests.nickName, startScore = league.startScore, currentScore = league.currentScore, lastUpdateTick = league.lastUpdateTick,
        };
        List<ServerUserData.MultiPlayUserData> all = [me, .. league.GetCompetitorList() ?? []];
        all.Sort(MultiPlayManager.SortForestLeague);
        var prizes = DataManager.I.GetForestLeagueRankRewardList();
        return [.. all.Select((competitor, i) =>
        {
            var tier = prizes.FindIndex(row => row.rank > i);
            return new UIScrollLeaderBoardListUnitData(competitor.GetID(), competitor.nickName, competitor.currentScore - competitor.startScore, competitor == me)
            {
                Rank = i + 1, ScoreIcon = Picture.Get("ui/star"), Prize = tier < 0 ? null : UIScrollLeaderBoardListUnitData.PrizeOf(tier), Reward = tier < 0 ? null : DataManager.I.GetRewardData(prizes[tier].rewardID),
            };
        })];
    }
}

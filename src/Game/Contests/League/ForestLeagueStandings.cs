namespace Fernwick;

/// What the league is for the player now.
public enum ForestLeagueStage { Closed, Open, Running, Over, Lapsed }

/// What the league is for the player now, and who stands where.
public static class ForestLeagueStandings
{
    public static ForestLeagueStage GetForestLeagueStage(PlayerView player)
    {
        var contests = player.Contests;
        if (!player.IsOpenContents(ContentsOpenType.ForestLeague) || player.IsAbusingState()) return ForestLeagueStage.Closed;
        if (contests.IsReadyToStartForestLeague())
            return contests.IsNewForestLeagueOpen() ? ForestLeagueStage.Open : ForestLeagueStage.Closed;
        if (contests.HasForestLeagueCompetitors() && contests.IsRunningTimeForestLeague(ContestManager.SyncedNow)) return ForestLeagueStage.Running;
        // Nobody to compete with, or nothing done: there is no result.
        return contests.HasForestLeagueCompetitors() && contests.IsForestLeagueClearFirstLevel() ? ForestLeagueStage.Over : ForestLeagueStage.Lapsed;
    }

    /// All who take part, in order: as it is, or as it was seen at a moment since the player's last win.
    public static List<RankingRow> GetForestLeagueStandings(PlayerView player, long seenTicks = long.MaxValue)
    {
        var me = player.Contests.CreateMyLeagueData();
        me.userUID = player.UserUID;
        List<Competitor> all = [me, .. (player.Contests.forestLeagueData.GetCompetitorList() ?? []).Select(rival => rival.SeenAt(seenTicks))];
        all.Sort(ContestManager.SortForestLeague);
        var rewards = DataManager.I.GetForestLeagueRankRewardList().ConvertAll(static row => (row.rank, row.rewardID));
        return RankingRow.MakeStandings(all.Select(competitor =>
            new RankingRow(competitor.GetID(), competitor.nickName, competitor.GetLeagueStars(), competitor == me)
            {
                ScoreIcon = Picture.Get("ui/star"), Face = competitor.face,
            }), rewards);
    }
}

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

    /// All who take part, in order.
    public static List<RankingRow> GetForestLeagueStandings(PlayerView player)
    {
        var me = player.Contests.CreateMyLeagueData();
        me.userUID = player.UserUID;
        List<Competitor> all = [me, .. player.Contests.forestLeagueData.GetCompetitorList() ?? []];
        all.Sort(ContestManager.SortForestLeague);
        var rewards = DataManager.I.GetForestLeagueRankRewardList().ConvertAll(static row => (row.rank, row.rewardID));
        var (streak, yesterday) = (player.Contests.forestLeagueData.streak, GameTimeManager.UtcNow.AddDays(-1).Ticks);
        var standings = RankingRow.MakeStandings(all.Select(competitor =>
            new RankingRow(competitor.GetID(), competitor.nickName, competitor.GetLeagueStars(), competitor == me)
            {
                ScoreIcon = Picture.Get("ui/star"), Face = competitor.face,
                Gain = competitor == me ? 0 : competitor.GetLeagueGain(), IsResting = competitor != me && competitor.lastUpdateTicks < yesterday,
            }), rewards);
        return streak == 0 ? standings : standings.ConvertAll(row => row with
        {
            More = DataManager.I.GetRewardData(DataManager.I.GetForestLeagueStreakReward(row.Rank, streak)?.rewardID ?? 0), Streak = streak,
        });
    }

    /// Two who come to a win: one of the league, each time another, and the next one ahead of the player, or behind who leads. None without a league.
    public static List<RankingRow> GetGuests(PlayerView player, int number)
    {
        if (GetForestLeagueStage(player) != ForestLeagueStage.Running) return [];
        var standings = GetForestLeagueStandings(player);
        var place = standings.FindIndex(static row => row.IsMe);
        var neighbour = standings.ElementAtOrDefault(place == 0 ? 1 : place - 1);
        var others = standings.FindAll(row => !row.IsMe && row != neighbour);
        return neighbour is null || others.Count == 0 ? [] : [others[number % others.Count], neighbour];
    }

    /// The least that leads past the next one, and the place that this brings in any case: who stands side by side with them may get on meanwhile.
    public static (long Missing, int Rank)? GetPlaceAbove(List<RankingRow> standings) =>
        RankingRow.GetNextPlace(standings) is var (missing, _) ? (missing, standings.FindIndex(static row => row.IsMe)) : null;
}

namespace Fernwick;

/// <summary>Stages of the league for the player. `Lapsed`: the league is over, and the player has no result in it.</summary>
public enum ForestLeagueStage { Closed, Open, Running, Over, Lapsed }

/// <summary>State of the league for the player, and the standings.</summary>
public static class ForestLeagueStandings
{
    public static ForestLeagueStage GetForestLeagueStage(PlayerView player)
    {
        var contests = player.Contests;
        if (!player.IsOpenContents(ContentsOpenType.ForestLeague) || player.IsAbusingState()) return ForestLeagueStage.Closed;
        if (contests.IsReadyToStartForestLeague())
            return contests.IsNewForestLeagueOpen() ? ForestLeagueStage.Open : ForestLeagueStage.Closed;
        if (contests.HasForestLeagueCompetitors() && contests.IsRunningTimeForestLeague(ContestManager.SyncedNow)) return ForestLeagueStage.Running;
        // Without rivals, or without a star of the player, there is no result.
        return contests.HasForestLeagueCompetitors() && contests.IsForestLeagueClearFirstLevel() ? ForestLeagueStage.Over : ForestLeagueStage.Lapsed;
    }

    /// <summary>Returns the player and the rivals in the order of their places.</summary>
    public static List<RankingRow> GetForestLeagueStandings(PlayerView player)
    {
        var me = player.Contests.CreateMyLeagueData();
        me.userUID = player.UserUID;
        List<Competitor> all = [me, .. player.Contests.forestLeagueData.GetCompetitorList() ?? []];
        all.Sort(ContestManager.SortForestLeague);
        var rewards = DataManager.I.GetForestLeagueRankRewardList().ConvertAll(static row => (row.rank, row.rewardID));
        var (streak, yesterday) = (player.Contests.forestLeagueData.streak, GameTimeManager.UtcNow.AddDays(-1).Ticks);
        var isRunning = player.Contests.IsRunningTimeForestLeague(ContestManager.SyncedNow);
        var standings = RankingRow.MakeStandings(all.Select(competitor =>
            new RankingRow(competitor.GetID(), competitor.nickName, competitor.GetLeagueStars(), competitor == me)
            {
                ScoreIcon = Picture.Get("ui/star"), Face = competitor.face,
                Gain = competitor == me ? 0 : competitor.GetLeagueGain(),
                IsResting = isRunning && competitor != me && competitor.lastUpdateTicks < yesterday,
            }), rewards);
        // A player without a star gets no prize.
        if (standings.FindIndex(static row => row is { IsMe: true, Score: 0 }) is >= 0 and var place)
            standings[place] = standings[place] with { Prize = null, Reward = null };
        return streak == 0 ? standings : standings.ConvertAll(row => row with
        {
            More = DataManager.I.GetRewardData(DataManager.I.GetForestLeagueStreakReward(row.Rank, streak)?.rewardID ?? 0), Streak = streak,
        });
    }

    /// <summary>Returns two rivals who come to celebrate a won level: one who is chosen by `number`, and the next one ahead of the player, or behind
    /// a player who leads. Empty without a running league.</summary>
    public static List<RankingRow> GetGuests(PlayerView player, int number)
    {
        if (GetForestLeagueStage(player) != ForestLeagueStage.Running) return [];
        var standings = GetForestLeagueStandings(player);
        var place = standings.FindIndex(static row => row.IsMe);
        var neighbour = standings.ElementAtOrDefault(place == 0 ? 1 : place - 1);
        var others = standings.FindAll(row => !row.IsMe && row != neighbour);
        return neighbour is null || others.Count == 0 ? [] : [others[number % others.Count], neighbour];
    }

    /// <summary>Returns the stars to pass the next rival, and the place that this brings; null for a player who leads. The place is only one better,
    /// even if several rivals have as many stars: some of them may win a level meanwhile.</summary>
    public static (long Missing, int Rank)? GetPlaceAbove(List<RankingRow> standings) =>
        RankingRow.GetNextPlace(standings) is var (missing, _) ? (missing, standings.FindIndex(static row => row.IsMe)) : null;
}

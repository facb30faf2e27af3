namespace Fernwick;

/// What the arena is for the player now. Locked: more levels must be won first. Lapsed: there is nothing to be paid for.
public enum AllStarArenaStage { Closed, Locked, Open, Running, Over, Lapsed }

/// What the arena is for the player now, and who stands where.
public static class AllStarArenaStandings
{
    /// Without the cloud, too: then the clock of this computer counts.
    public static AllStarArenaStage GetAllStarArenaStage(PlayerView player)
    {
        var (contests, arena) = (player.Contests, player.Contests.allStarData);
        if (!player.IsOpenContents(ContentsOpenType.AllStarArena) || player.IsAbusingState()) return AllStarArenaStage.Closed;
        if (player.AllStarArenaPlayData is not { } run) return AllStarArenaStage.Closed;
        var hasPlayed = arena.currentTrophy > 0 || contests.HasAllStarArenaCompetitors();
        if (arena.sequence == AllStarArenaSequence.IsPlaying)
        {
            if (!contests.IsEndedAllStarArena()) return AllStarArenaStage.Running;
            return hasPlayed || run.remainObtainedStar > 0 ? AllStarArenaStage.Over : AllStarArenaStage.Lapsed;
        }
        var isOver = ArenaRules.GetAllStarArenaEndTimeTicks(run) <= ContestManager.SyncedUtcNow.Ticks;
        // The player has won it before its end. Until then, the trophies count in the rankings.
        if (!isOver && arena.arenaStartTicks >= run.startTicks) return AllStarArenaStage.Closed;
        // The last one was paid for, but not put away; or it went by without the player.
        if (hasPlayed || isOver) return AllStarArenaStage.Lapsed;
        return IsAllStarArenaEnabled(player) ? AllStarArenaStage.Open : AllStarArenaStage.Locked;
    }

    /// There is one, and still time for it.
    public static bool HasNextRound(PlayerView player) =>
        GetAllStarArenaStage(player) == AllStarArenaStage.Running && player.AllStarArenaPlayData?.IsFinished() is false;

    /// The end of the arena by the clock of this computer, for countdowns.
    public static long GetAllStarArenaEndGameTicks(PlayerView player)
    {
        var contests = player.Contests;
        var end = contests.IsPlayingAllStarArena() ? contests.allStarData.arenaEndTicks
            : ArenaRules.GetAllStarArenaEndTimeTicks(player.AllStarArenaPlayData);
        return end - (ContestManager.SyncedUtcNow - GameTimeManager.UtcNow).Ticks;
    }

    /// All who take part, in order.
    public static List<RankingRow> GetAllStarArenaStandings(PlayerView player)
    {
        var me = player.CreateMyArenaData();
        List<Competitor> all = [me, .. player.Contests.allStarData.GetCompetitorList() ?? []];
        all.Sort(ContestManager.SortAllStarArena);
        var rewards = DataManager.I.GetAllStarArenaRewardDataList(player.AllStarArenaPlayData!.rewardGroupID)
            .ConvertAll(static row => (row.rank, row.rewardID));
        return RankingRow.MakeStandings(all.Select(competitor =>
            new RankingRow(competitor.GetID(), competitor.nickName, competitor.currentTrophy, competitor == me)
            {
                ScoreIcon = Picture.Get("rewards/trophy_small"), Face = competitor.face,
            }), rewards);
    }

    /// Whom to beat in the last round: the best of the others. Null before it, and where one of the two is out of the other's reach.
    public static string? DescribeFinal(PlayerView player)
    {
        if (player.AllStarArenaPlayData is not { } run || run.IsFinished() || run.currRound != ConstDataManager.I.Data.allStarArenaRoundMax)
            return null;
        var standings = GetAllStarArenaStandings(player);
        var (me, rival) = (standings.Find(static row => row.IsMe)!, standings.Find(static row => !row.IsMe));
        return rival is null || Math.Abs(rival.Score - me.Score) >= ArenaRules.GetAllStarArenaTrophyCount(1) ? null
            : StringDataManager.I.GetString("all_star_arena.final", rival.NickName);
    }

    /// Who has won all rounds hears who can still pass.
    public static string DescribeWait(PlayerView player, List<RankingRow> standings)
    {
        var (me, round) = (standings.Find(static row => row.IsMe)!, ArenaRules.GetAllStarArenaTrophyCount(1));
        // Who plays beside the player has none left, either.
        var champion = ArenaChampion.Find(player.Contests.allStarData)?.GetID();
        var next = standings.Skip(me.Rank).Where(row => row.ID != champion)
            .FirstOrDefault(row => row.Score + round > me.Score && row.Score + round <= ArenaRules.MostTrophies && HasRounds(row.ID));
        return next is null ? StringDataManager.I.GetString("all_star_arena.popup.all_clear.desc")
            : StringDataManager.I.GetString("all_star_arena.popup.all_clear.followed", next.NickName);

        // Of real players nobody knows it.
        bool HasRounds(string? id) => Crowd.FindArenaResult(id ?? "", new(player.Contests.allStarData.arenaStartTicks), ContestManager.SyncedUtcNow)
            is not { } result || result.Rounds < ConstDataManager.I.Data.allStarArenaRoundMax;
    }

    /// Whether the player has cleared enough levels since the arena began, or has no more to clear.
    public static bool IsAllStarArenaEnabled(PlayerView? player)
    {
        if (player is null || !player.IsOpenContents(ContentsOpenType.AllStarArena)) return false;
        if (player.AllStarArenaPlayData is not { } arena || arena.GetCurrLevelData() is null) return false;
        var began = arena.mainCategoryLevelAtRefresh;
        return player.Level >= began + ArenaRules.GetAllStarArenaRequiredClearCount(began) || player.IsOverAllLevel();
    }
}

namespace Fernwick;

/// <summary>Stages of the arena for the player. `Locked`: more levels must be won first. `Lapsed`: there is no prize to collect.</summary>
public enum AllStarArenaStage { Closed, Locked, Open, Running, Over, Lapsed }

/// <summary>State of the arena for the player, and the standings.</summary>
public static class AllStarArenaStandings
{
    /// <summary>Returns the state of the arena for the player. Without the cloud, uses the clock of this computer.</summary>
    public static AllStarArenaStage GetAllStarArenaStage(PlayerView player)
    {
        var (contests, arena) = (player.Contests, player.Contests.allStarData);
        if (!player.IsOpenContents(ContentsOpenType.AllStarArena) || player.IsAbusingState()) return AllStarArenaStage.Closed;
        if (player.AllStarArenaPlayData is not { } run) return AllStarArenaStage.Closed;
        var hasResult = arena.currentTrophy > 0 || run.remainObtainedStar > 0 || contests.HasAllStarArenaCompetitors();
        if (arena.sequence == AllStarArenaSequence.IsPlaying)
        {
            if (!contests.IsEndedAllStarArena()) return AllStarArenaStage.Running;
            return hasResult ? AllStarArenaStage.Over : AllStarArenaStage.Lapsed;
        }
        var isOver = AllStarArenaRules.GetAllStarArenaEndTimeTicks(run) <= ContestManager.SyncedUtcNow.Ticks;
        // The player has collected the prize before the end of the arena. The arena isn't reset until its end, because its trophies count in the
        // rankings.
        if (!isOver && arena.arenaStartTicks >= run.startTicks) return AllStarArenaStage.Closed;
        // Either the prize was collected but the arena not reset, or the arena has ended without the player.
        if (hasResult || isOver) return AllStarArenaStage.Lapsed;
        return IsAllStarArenaEnabled(player) ? AllStarArenaStage.Open : AllStarArenaStage.Locked;
    }

    /// <summary>True if the player has a round left, and time for it.</summary>
    public static bool HasNextRound(PlayerView player) =>
        GetAllStarArenaStage(player) == AllStarArenaStage.Running && player.AllStarArenaPlayData?.IsFinished() is false;

    /// <summary>The end of the arena by the clock of this computer, for countdowns.</summary>
    public static long GetAllStarArenaEndGameTicks(PlayerView player)
    {
        var contests = player.Contests;
        return ContestManager.ToGameClock(contests.IsPlayingAllStarArena() ? contests.allStarData.arenaEndTicks
            : AllStarArenaRules.GetAllStarArenaEndTimeTicks(player.AllStarArenaPlayData));
    }

    /// <summary>Returns the player and the rivals in the order of their places.</summary>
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

    /// <summary>Returns the text that names the best rival, before the last round.
    /// Null in other rounds, and if the last round can't change which of the two is ahead.</summary>
    public static string? DescribeFinal(PlayerView player)
    {
        if (player.AllStarArenaPlayData is not { } run || run.IsFinished() || run.currRound != ConstDataManager.I.Data.allStarArenaRoundMax)
            return null;
        var standings = GetAllStarArenaStandings(player);
        var (me, rival) = (standings.Find(static row => row.IsMe)!, standings.Find(static row => !row.IsMe));
        return rival is null || Math.Abs(rival.Score - me.Score) >= AllStarArenaRules.GetAllStarArenaTrophyCount(1) ? null
            : StringDataManager.I.GetString("all_star_arena.final", rival.NickName);
    }

    /// <summary>Returns the text for a player who has won all rounds. It names the next rival who can still pass, if there is one.</summary>
    public static string DescribeWait(PlayerView player, List<RankingRow> standings)
    {
        var (me, round) = (standings.Find(static row => row.IsMe)!, AllStarArenaRules.GetAllStarArenaTrophyCount(1));
        // The champion plays each round beside the player, and so has none left.
        var champion = AllStarArenaChampion.Find(player.Contests.allStarData)?.GetID();
        var next = standings.Skip(me.Rank).Where(row => row.ID != champion)
            .FirstOrDefault(row => row.Score + round > me.Score && row.Score + round <= AllStarArenaRules.MostTrophies && HasRounds(row.ID));
        return next is null ? StringDataManager.I.GetString("all_star_arena.popup.all_clear.desc")
            : StringDataManager.I.GetString("all_star_arena.popup.all_clear.followed", next.NickName);

        // Real players may always have rounds left, since only those of invented ones are known.
        bool HasRounds(string? id) => Crowd.FindArenaResult(id ?? "", new(player.Contests.allStarData.arenaStartTicks), ContestManager.SyncedUtcNow)
            is not { } result || result.Rounds < ConstDataManager.I.Data.allStarArenaRoundMax;
    }

    /// <summary>True if the player has won enough levels since the arena began, or has won all levels.</summary>
    public static bool IsAllStarArenaEnabled(PlayerView? player)
    {
        if (player is null || !player.IsOpenContents(ContentsOpenType.AllStarArena)) return false;
        if (player.AllStarArenaPlayData is not { } arena || arena.GetCurrLevelData() is null) return false;
        var began = arena.mainCategoryLevelAtRefresh;
        return player.Level >= began + AllStarArenaRules.GetAllStarArenaRequiredClearCount(began) || player.IsOverAllLevel();
    }
}

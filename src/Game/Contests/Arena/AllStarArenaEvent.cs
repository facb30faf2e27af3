namespace Fernwick;

public sealed class AllStarArenaEvent : AFieldRunEvent<AllStarArenaPlayData>, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => ArenaLogs.DescribeAllStarArena(player, log);

    public ContentsOpenType Contents => ContentsOpenType.AllStarArena;

    /// In the present one as long as rounds are left.
    public bool HasOffer(PlayerView player, DateTime time) => player.AllStarArenaPlayData?.IsFinished() is false || time > FindEnd(player);

    public DateTime? FindEnd(PlayerView player) =>
        AllStarArenaStandings.GetAllStarArenaStage(player) is AllStarArenaStage.Open or AllStarArenaStage.Running
            ? GameTimeManager.At(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player)) : null;

    public TimeSpan Cycle => ArenaRules.Length;

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.Played.levelCategoryID != LevelCategory.ALLSTARARENA || !level.Played.applyContents || record.IsAbusingState()
            || !record.IsOpenContents(ContentsOpenType.AllStarArena)) return;
        var contest = record.contests;
        if (level.IsWon)
        {
            if (contest.IsEndedAllStarArena()) Log.Info("Protocol", "[AllStarArena]UpdateArena:End");
            else FairMoment.IsNew(ref contest.allStarData.lastUpdateTicks, ContestManager.SyncedUtcNow);
            contest.totalAllStarArenaPlayCount++;
        }
        level.Afterwards(static () => Global.ContestManager.AllStarArena.Fetch(FetchData.AfterLevel));
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (!ArenaRules.CheckRefreshAllStarArena(record) && record.allStarArenaPlayData is { } arena) KeepRewards(arena);
        // One that has paid is over.
        if (moment is not EndedLevel && record.contests.allStarData is { isRewarded: true } entered) entered.ResetArena();
    }

    /// The rewards of the run may have gone with the last version.
    static void KeepRewards(AllStarArenaPlayData arena)
    {
        if (DataManager.I.GetRewardData(arena.joinRewardID) is null) ArenaRules.RefreshAllStarArenaJoinReward(arena);
        var groups = DataManager.I.GetDatas<AllStarArenaRewardData>(DataManager.Key.AllStarArenaRewardData);
        if (!Array.Exists(groups, row => row.groupID == arena.rewardGroupID)) arena.rewardGroupID = groups.FirstOrDefault()?.groupID ?? 0;
    }

    // ---- the clock

    /// It counts from now on.
    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        var contest = record.contests.allStarData;
        contest.lastUpdateTicks = Math.Min(contest.lastUpdateTicks, now);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        if (record.allStarArenaPlayData is { } arena && arena.startTicks > clock.Now)
            arena.startTicks = arena.endTicks = clock.Yesterday;
        if (record.contests.allStarData is { } entered && entered.arenaStartTicks > clock.Now)
            entered.arenaStartTicks = entered.arenaEndTicks = clock.Yesterday;
    }

    protected override ref AllStarArenaPlayData? FieldOf(PlayerRecord record) => ref record.allStarArenaPlayData;
    protected override ref AllStarArenaPlayData? FieldOf(PlayerRecord.OtherRunsData other) => ref other.arena;
}

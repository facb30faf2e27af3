namespace Fernwick;

public sealed class AllStarArenaEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.Played.levelCategoryID != LevelCategory.ALLSTARARENA || !level.Played.applyContents || record.IsAbusingState()
            || !record.IsOpenContents(ContentsOpenType.AllStarArena)) return;
        var contest = record.multiPlayData;
        if (level.IsWon)
        {
            if (contest.IsEndedAllStarArena()) Log.Info("Protocol", "[AllStarArena]UpdateArena:End");
            else FairMoment.IsNew(ref contest.allStarData.lastUpdateTick, MultiPlayManager.SyncedUtcNow);
            contest.totalAllStarArenaPlayCount++;
        }
        level.Afterwards(static () => Global.MultiPlayManager.AllStarArena.Fetch(FetchData.AfterLevel));
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (!ArenaRules.CheckRefreshAllStarArena(record) && record.allStarArenaPlayData is { } arena) KeepRewards(arena);
    }

    /// The rewards of the run may have gone with the last version.
    static void KeepRewards(AllStarArenaPlayData arena)
    {
        if (DataManager.I.GetRewardData(arena.joinRewardID) is null) ArenaRules.RefreshAllStarArenaJoinReward(arena);
        var groups = DataManager.I.GetDatas<AllStarArenaRewardData>(DataManager.Key.AllStarArenaRewardData);
        if (!Array.Exists(groups, row => row.groupID == arena.rewardGroupID)) arena.rewardGroupID = groups.FirstOrDefault()?.groupID ?? 0;
    }
}

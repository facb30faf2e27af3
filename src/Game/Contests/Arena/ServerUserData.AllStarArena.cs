namespace Fernwick;

public sealed partial class ServerUserData
{
    /// The arena: who wins most trophies.
    public sealed class AllStarArenaData
    {
        [FireStoreField(1)] public long arenaStartTimeTick;
        [FireStoreField(2)] public long arenaEndTimeTick;
        [FireStoreField(3)] public int attendedCount;
        [FireStoreField(4)] public List<MultiPlayUserData> competitorList = [];
        [FireStoreField(5)] public long lastUpdateTick;
        [FireStoreField(7)] public int currentTrophy;
        [FireStoreField(8)] public int prevTrophy;
        [FireStoreField(9)] public bool isRewarded;
        [FireStoreField(10)] public AllStarArenaSequence sequence;
        [FireStoreField(11)] public long arenaEnteredTimeTick;
        [FireStoreField(12)] public List<string> prevArenaCompetitorIDList = [];
        [FireStoreField(13)] public int arenaWinCount;
        [FireStoreField(14)] public int arenaAccumulatedTrophy;
        [FireStoreField(15)] public int arenaMaxTrophyInCycle;
        [FireStoreField(16)] public int arenaMaxWinStreakCount;

        static ConstData Constants => ConstDataManager.I.Data;

        /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
        public List<MultiPlayUserData>? GetCompetitorList() => Competitors.Tidy(competitorList,
            Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationMax, MultiPlayManager.SortAllStarArena);

        /// After the end of an arena.
        public void ResetArena()
        {
            (prevTrophy, currentTrophy) = (currentTrophy, 0);
            prevArenaCompetitorIDList = [.. (GetCompetitorList() ?? []).Select(competitor => competitor.deviceID ?? "")];
            competitorList = [];
            sequence = AllStarArenaSequence.None;
            Global.ChangeUserInfo(static user =>
            {
                (user.allStarArenaOnceAnimation, user.afterAllStarArenaEndedFetch) = (false, false);
                user.allStarArenaLastPopupShownRanking = -1;
            });
        }
    }

    public sealed partial class AsyncMultiPlayData
    {
        public bool HasAllStarArenaCompetitors() => allStarData.GetCompetitorList() is { Count: > 0 };
        public bool IsPlayingAllStarArena() => HasNickName() && allStarData.sequence == AllStarArenaSequence.IsPlaying;

        /// The end doesn't belong to the arena any more.
        public bool IsRunningTimeAllStarArena(DateTime time) =>
            allStarData.arenaStartTimeTick <= time.Ticks && time.Ticks < allStarData.arenaEndTimeTick;

        public bool IsEndedAllStarArena() => !IsRunningTimeAllStarArena(MultiPlayManager.SyncedUtcNow);
    }

    // ---- as the protocols see the arena

    /// Also without an arena.
    public bool IsAllStarArenaTimeFinished()
    {
        if (allStarArenaPlayData is null) return true;
        var entered = multiPlayData.allStarData.arenaEndTimeTick;
        return (entered >= 1 ? entered : NetworkCommon.GetAllStarArenaEndTimeTicks(allStarArenaPlayData)) <= MultiPlayManager.SyncedUtcNow.Ticks;
    }

    public bool CanEnterNewAllStarArena(out DateTime start, out DateTime end)
    {
        (start, end) = (default, default);
        return MultiPlayManager.IsConnected && NetworkLogic.GetAllStarArenaContentsCycleTime(MultiPlayManager.SyncedUtcNow, out start, out end);
    }
}

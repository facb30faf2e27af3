namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The arena: who wins most trophies.
    public sealed class AllStarArenaData
    {
        [Field(1)] public long arenaStartTimeTick;
        [Field(2)] public long arenaEndTimeTick;
        [Field(3)] public int attendedCount;
        [Field(4)] public List<Competitor> competitorList = [];
        [Field(5)] public long lastUpdateTick;
        [Field(7)] public int currentTrophy;
        [Field(8)] public int prevTrophy;
        [Field(9)] public bool isRewarded;
        [Field(10)] public AllStarArenaSequence sequence;
        [Field(11)] public long arenaEnteredTimeTick;
        [Field(12)] public List<string> prevArenaCompetitorIDList = [];
        [Field(13)] public int arenaWinCount;
        [Field(14)] public int arenaAccumulatedTrophy;
        [Field(15)] public int arenaMaxTrophyInCycle;
        [Field(16)] public int arenaMaxWinStreakCount;

        static ConstData Constants => ConstDataManager.I.Data;

        /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
        public List<Competitor>? GetCompetitorList() => Competitors.Tidy(competitorList,
            Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationMax, MultiPlayManager.SortAllStarArena);

        /// After the end of an arena.
        public void ResetArena()
        {
            (prevTrophy, currentTrophy) = (currentTrophy, 0);
            prevArenaCompetitorIDList = [.. (GetCompetitorList() ?? []).Select(competitor => competitor.deviceID ?? "")];
            competitorList = [];
            sequence = AllStarArenaSequence.None;
            Global.ChangeNotes(static notes =>
            {
                (notes.allStarArenaOnceAnimation, notes.afterAllStarArenaEndedFetch) = (false, false);
                notes.allStarArenaLastPopupShownRanking = -1;
            });
        }
    }

    public sealed partial class OtherRunsData
    {
        [Field(1)] public AllStarArenaPlayData? arena;
    }

    public sealed partial class AsyncMultiPlayData
    {
        [Field(6)] public AllStarArenaData allStarData = new();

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
        return (entered >= 1 ? entered : ArenaRules.GetAllStarArenaEndTimeTicks(allStarArenaPlayData)) <= MultiPlayManager.SyncedUtcNow.Ticks;
    }

    public bool CanEnterNewAllStarArena(out DateTime start, out DateTime end)
    {
        (start, end) = (default, default);
        return MultiPlayManager.IsConnected && ArenaRules.GetAllStarArenaContentsCycleTime(MultiPlayManager.SyncedUtcNow, out start, out end);
    }
}

public sealed partial class PlayerNotes
{
    public long allStarArenaLastServerSyncTick;
    public int allStarArenaLastPopupShownRanking = -1;
    public bool allStarArenaOnceAnimation;
    public uint lastShowAllStarArenaStartPopupUID, lastShowAllStarArenaStartLockedPopupUID;
    public bool afterAllStarArenaEndedFetch;
}

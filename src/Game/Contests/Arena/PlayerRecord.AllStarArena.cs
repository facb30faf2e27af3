namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The arena: who wins most trophies.
    public sealed class AllStarArenaData
    {
        [Field(1)] public long arenaStartTicks;
        [Field(2)] public long arenaEndTicks;
        [Field(3)] public int attendedCount;
        [Field(4)] public List<Competitor> competitorList = [];
        [Field(5)] public long lastUpdateTicks;
        [Field(7)] public int currentTrophy;
        [Field(8)] public int prevTrophy;
        [Field(9)] public bool isRewarded;
        [Field(10)] public AllStarArenaSequence sequence;
        [Field(11)] public long arenaEnteredTicks;
        [Field(12)] public List<string> prevArenaCompetitorIDList = [];
        [Field(13)] public int arenaWinCount;
        [Field(14)] public int arenaAccumulatedTrophy;
        [Field(15)] public int arenaMaxTrophyInCycle;
        [Field(16)] public int arenaMaxWinStreakCount;

        /// Won in the last arena that was paid for.
        [Field(17)] public int lastRounds;

        /// How strong the champion is: see Company.
        [Field(18)] public int championStrength;

        /// Won by the player until the last round.
        [Field(19)] public int trophiesBeforeFinal;

        static ConstData Constants => ConstDataManager.I.Data;

        /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
        public List<Competitor>? GetCompetitorList() => Competitors.Tidy(competitorList,
            Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationMax, ContestManager.SortAllStarArena);

        /// After the end of an arena.
        public void ResetArena()
        {
            (prevTrophy, currentTrophy, trophiesBeforeFinal) = (currentTrophy, 0, 0);
            prevArenaCompetitorIDList = [.. (GetCompetitorList() ?? []).Select(competitor => competitor.deviceID ?? "")];
            competitorList = [];
            sequence = AllStarArenaSequence.None;
            var start = arenaStartTicks;
            Global.ChangeNotes(notes => notes.BeginAllStarArena(start));
        }
    }

    public sealed partial class OtherRunsData
    {
        [Field(1)] public AllStarArenaPlayData? arena;
    }

    public sealed partial class ContestData
    {
        [Field(6)] public AllStarArenaData allStarData = new();

        public bool HasAllStarArenaCompetitors() => allStarData.GetCompetitorList() is { Count: > 0 };
        public bool IsReadyToStartAllStarArena() => !HasNickName() || allStarData.sequence == AllStarArenaSequence.None;
        public bool IsPlayingAllStarArena() => HasNickName() && allStarData.sequence == AllStarArenaSequence.IsPlaying;

        /// The end doesn't belong to the arena any more.
        public bool IsRunningTimeAllStarArena(DateTime time) =>
            allStarData.arenaStartTicks <= time.Ticks && time.Ticks < allStarData.arenaEndTicks;

        public bool IsEndedAllStarArena() => !IsRunningTimeAllStarArena(ContestManager.SyncedUtcNow);
    }

    // ---- as the protocols see the arena

    /// Also without an arena.
    public bool IsAllStarArenaTimeFinished()
    {
        if (allStarArenaPlayData is null) return true;
        var entered = contests.allStarData.arenaEndTicks;
        return (entered >= 1 ? entered : ArenaRules.GetAllStarArenaEndTimeTicks(allStarArenaPlayData)) <= ContestManager.SyncedUtcNow.Ticks;
    }

    public bool CanEnterNewAllStarArena(out DateTime start, out DateTime end)
    {
        (start, end) = (default, default);
        return ContestManager.IsConnected && ArenaRules.GetAllStarArenaContentsCycleTime(ContestManager.SyncedUtcNow, out start, out end);
    }
}

public sealed partial class PlayerNotes
{
    /// The start of the arena that was last looked at here; another computer may have entered the next one.
    public long allStarArenaNoted;
    public long allStarArenaLastServerSyncTicks;
    public int allStarArenaLastPopupShownRanking = -1;
    public bool allStarArenaOnceAnimation;
    public uint lastShowAllStarArenaStartPopupUID, lastShowAllStarArenaStartLockedPopupUID;
    public bool afterAllStarArenaEndedFetch;

    /// How the player stands after the last round.
    public bool hasSeenArenaFinish;

    /// Of the player's calendar, when they last began a round from its card with nothing to choose there.
    public int arenaCardPassedDay;

    /// Of the player's calendar, when they went into the arena; 0 once they have left it.
    public int insideArenaDay;

    internal void BeginAllStarArena(long start) => (allStarArenaNoted, allStarArenaOnceAnimation, afterAllStarArenaEndedFetch,
        allStarArenaLastPopupShownRanking, hasSeenArenaFinish) = (start, false, false, -1, false);
}

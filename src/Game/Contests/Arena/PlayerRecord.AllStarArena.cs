namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>The player's arena, in which the competitor with most trophies wins.</summary>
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

        /// <summary>Rounds won in the last arena whose prize was collected.</summary>
        [Field(17)] public int lastRounds;

        /// <summary>Strength of the champion: see `RivalStrength`.</summary>
        [Field(18)] public int championStrength;

        /// <summary>Trophies that the player has won before the last round.</summary>
        [Field(19)] public int trophiesBeforeFinal;

        static ConstData Constants => ConstDataManager.I.Data;

        /// <summary>Returns the rivals. Removes duplicates as long as enough rivals remain, and the last ones if there are too many.</summary>
        public List<Competitor>? GetCompetitorList() => Competitors.Tidy(competitorList,
            Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationMax, ContestManager.SortAllStarArena);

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

        /// <summary>`arenaEndTicks` itself belongs to the next arena.</summary>
        public bool IsRunningTimeAllStarArena(DateTime time) =>
            allStarData.arenaStartTicks <= time.Ticks && time.Ticks < allStarData.arenaEndTicks;

        public bool IsEndedAllStarArena() => !IsRunningTimeAllStarArena(ContestManager.SyncedUtcNow);
    }

    // ---- the arena, for protocols

    /// <summary>True after the end of the arena, and if there is none.</summary>
    public bool IsAllStarArenaTimeFinished()
    {
        if (allStarArenaPlayData is null) return true;
        var entered = contests.allStarData.arenaEndTicks;
        return (entered >= 1 ? entered : AllStarArenaRules.GetAllStarArenaEndTimeTicks(allStarArenaPlayData)) <= ContestManager.SyncedUtcNow.Ticks;
    }

    public bool CanEnterNewAllStarArena(out DateTime start, out DateTime end)
    {
        (start, end) = (default, default);
        return ContestManager.IsConnected && AllStarArenaRules.GetAllStarArenaContentsCycleTime(ContestManager.SyncedUtcNow, out start, out end);
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Start of the arena that these notes are about. The notes begin anew if the player has entered another arena,
    /// perhaps on another computer.</summary>
    public long allStarArenaNoted;
    public long allStarArenaLastServerSyncTicks;
    public int allStarArenaLastPopupShownRanking = -1;
    public bool allStarArenaOnceAnimation;
    public uint lastShowAllStarArenaStartPopupUID, lastShowAllStarArenaStartPopupForLastMainLevelUID, lastShowAllStarArenaStartLockedPopupUID;
    public bool afterAllStarArenaEndedFetch;

    /// <summary>True once the player has seen the standings after the last round.</summary>
    public bool hasSeenArenaFinish;

    /// <summary>Day on which the player last began a round without choosing anything in the popup before it.
    /// For the rest of that day, this popup is skipped.</summary>
    public int arenaCardPassedDay;

    /// <summary>Day on which the player went into the arena; 0 once the player has left.</summary>
    public int insideArenaDay;

    internal void BeginAllStarArena(long start) => (allStarArenaNoted, allStarArenaOnceAnimation, afterAllStarArenaEndedFetch,
        allStarArenaLastPopupShownRanking, hasSeenArenaFinish) = (start, false, false, -1, false);
}

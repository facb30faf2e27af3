namespace Fernwick;

public sealed partial class ServerUserData
{
    /// Where the player stands in the three contests. Without a nickname nobody takes part.
    public sealed partial class AsyncMultiPlayData
    {
        [FireStoreField(0)] public string? nickName;
        [FireStoreField(1)] public int nickNameEditCount;
        [FireStoreField(2)] public string? deviceID;
        [FireStoreField(3)] public ForestLeagueData forestLeagueData = new();
        [FireStoreField(4)] public PonyRaceData ponyRaceData = new();
        [FireStoreField(6)] public AllStarArenaData allStarData = new();
        [FireStoreField(100)] public int totalAllStarArenaPlayCount;
        [FireStoreField(101)] public long recentLevelClearTime;
        [FireStoreField(102)] public long installedTicks;
        [FireStoreField(103)] public int mainLevelMaxWinStreakCount;
        [FireStoreField(104)] public int firstTryClearCount;
        [FireStoreField(105)] public int bingoClearCount;
        [FireStoreField(106)] public int grandCarnivalClearCount;

        public bool HasNickName() => !string.IsNullOrEmpty(nickName);
        public bool IsReadyToStartForestLeague() => !HasNickName() || forestLeagueData.sequence == ForestLeagueSequence.None;
        public bool IsPlayingForestLeague() => HasNickName() && forestLeagueData.sequence == ForestLeagueSequence.IsPlaying;
        public bool IsPlayingPonyRace() => HasNickName() && ponyRaceData.sequence == PonyRaceSequence.IsPlaying;
        public bool IsPlayingAllStarArena() => HasNickName() && allStarData.sequence == AllStarArenaSequence.IsPlaying;

        /// Both ends belong to the league; the end of the arena doesn't belong to it.
        public bool IsRunningTimeForestLeague(DateTime time) => forestLeagueData.leagueStartTimeTick <= time.Ticks && time.Ticks <= forestLeagueData.leagueEndTimeTick;
        public bool IsRunningTimeAllStarArena(DateTime time) => allStarData.arenaStartTimeTick <= time.Ticks && time.Ticks < allStarData.arenaEndTimeTick;
        public bool IsRunningLevelPonyRace() => ponyRaceData.currentLevel - ponyRaceData.startLevel < ConstDataManager.I.Data.ponyRaceObjectiveCount;
    }

    /// Who gathers most points in a fixed time.
    public sealed partial class ForestLeagueData
    {
        [FireStoreField(0)] public long leagueStartTimeTick;
        [FireStoreField(1)] public long leagueEndTimeTick;
        [FireStoreField(2)] public int startLevel;
        [FireStoreField(3)] public int currentLevel;
        [FireStoreField(4)] public int startScore;
        [FireStoreField(5)] public int currentScore;
        [FireStoreField(6)] public long lastUpdateTick;
        [FireStoreField(7)] public List<MultiPlayUserData> competitorList = [];
        [FireStoreField(8)] public ForestLeagueSequence sequence;
        [FireStoreField(9)] public int attendedCount;
        [FireStoreField(10)] public bool isRewarded;
        [FireStoreField(11)] public bool lastLeaguePlayState;
        [FireStoreField(12)] public long lastAttendedLeagueStartTimeTick;
        [FireStoreField(13)] public long lastRewardedDate;
        [FireStoreField(14)] public int autoAttendedStartScore;
        [FireStoreField(15)] public int autoAttendedStartLevel;
        [FireStoreField(16)] public int autoAttendedCurrentScore;
        [FireStoreField(17)] public int autoAttendedCurrentLevel;
        [FireStoreField(18)] public int leagueWinCount;
        [FireStoreField(19)] public long forestLeagueLastCycleEndUtcTimeTick;
        [FireStoreField(20)] public long forestLeaguePrevCycleEndUtcTimeTick;
        [FireStoreField(21)] public int forestLeaguePrevScore;

        public bool IsAttended() => attendedCount > 0;
    }

    /// Who first clears a number of levels.
    public sealed partial class PonyRaceData
    {
        [FireStoreField(1)] public long raceStartTimeTick;
        [FireStoreField(2)] public int winnersStreak;
        [FireStoreField(3)] public int accumulatedAttendedCount;
        [FireStoreField(4)] public PonyRaceSequence sequence;
        [FireStoreField(5)] public List<MultiPlayUserData> competitorList = [];
        [FireStoreField(6)] public long lastUpdateTick;
        [FireStoreField(7)] public int startLevel;
        [FireStoreField(8)] public int currentLevel;
        [FireStoreField(9)] public bool isRewarded;
        [FireStoreField(10)] public List<long> rewardedDateList = [];
        [FireStoreField(11)] public int cycleAttendedCount;
        [FireStoreField(12)] public int startedArenaPlayCount;
        [FireStoreField(13)] public int ponyRaceWinCount;
    }

    /// Who wins most trophies in the arena.
    public sealed partial class AllStarArenaData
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
    }

    /// What other players may know of one who competes.
    public sealed partial class MultiPlayUserData : ICalculatableRanking
    {
        [FireStoreField(99)] public string? userUID;
        [FireStoreField(0)] public string? deviceID;
        [FireStoreField(1)] public int startLevel;
        [FireStoreField(2)] public int startScore;
        [FireStoreField(3)] public int currentLevel;
        [FireStoreField(4)] public int currentScore;
        [FireStoreField(5)] public string? lastUpdateHour;
        [FireStoreField(6)] public long lastUpdateTick;
        [FireStoreField(7)] public string? nickName;
        [FireStoreField(8)] public int fakeTargetLevel;
        [FireStoreField(9)] public int ponyRaceWinnersStreak;
        [FireStoreField(10)] public long allStarArenaLastCycleStartTimeTick;
        [FireStoreField(11)] public long allStarArenaEnteredTick;
        [FireStoreField(12)] public int currentTrophy;
        [FireStoreField(13)] public int prevTrophy;
        [FireStoreField(14)] public int startAllStarPlayCount;
        [FireStoreField(15)] public int currentAllStarPlayCount;
        [FireStoreField(16)] public bool isLastLevel;
        [FireStoreField(17)] public long recentLevelClearTime;
        [FireStoreField(18)] public string? countryCode;
        [FireStoreField(19)] public string? currentVersion;
        [FireStoreField(100)] public bool lockUpdate;

        public string GetID() => string.IsNullOrEmpty(userUID) ? deviceID ?? "" : userUID;
        public bool IsFakeUser() => deviceID?.StartsWith("did.multiPlay.fake", StringComparison.Ordinal) ?? false;
        public string? GetCountryCode() => countryCode;
        public string? GetCurrentVersion() => currentVersion;

        public bool IsOverLevelPonyRace() =>
            currentLevel + currentAllStarPlayCount - startAllStarPlayCount >= startLevel + ConstDataManager.I.Data.ponyRaceObjectiveCount;

        public int GetStartedScore() => startScore;
        public int GetCurrentScore() => currentScore;
        public int GetStartedLevel() => startLevel;
        public int GetCurrentLevel() => currentLevel;
        public long GetLastUpdateTick() => lastUpdateTick;
        public int GetCurrentTrophy() => currentTrophy;
        public long GetRecentLevelClearTime() => recentLevelClearTime;
        public long GetAllStarArenaEnteredTick() => allStarArenaEnteredTick;
    }
}

namespace Fernwick;

public sealed partial class ServerUserData
{
    /// What other players may know of one who competes.
    public class MultiPlayUserData : ICalculatableRanking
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
        public bool IsFakeUser() => deviceID?.StartsWith(MultiPlayManager.MULTI_PLAY_FAKE_DEVICE_ID, StringComparison.Ordinal) ?? false;

        /// Levels of the arena count in the race.
        public int GetPonyRaceCurrentLevel() => currentLevel + currentAllStarPlayCount - startAllStarPlayCount;
        public int GetPonyRacePlayLevel() => Math.Min(GetPonyRaceCurrentLevel() - startLevel, ConstDataManager.I.Data.ponyRaceObjectiveCount);
        public bool IsOverLevelPonyRace() => GetPonyRaceCurrentLevel() >= startLevel + ConstDataManager.I.Data.ponyRaceObjectiveCount;

        public int GetStartedScore() => startScore;
        public int GetCurrentScore() => currentScore;
        public int GetStartedLevel() => startLevel;
        public virtual int GetCurrentLevel() => currentLevel;
        public long GetLastUpdateTick() => lastUpdateTick;
        public int GetCurrentTrophy() => currentTrophy;
        public long GetRecentLevelClearTime() => recentLevelClearTime;
        public long GetAllStarArenaEnteredTick() => allStarArenaEnteredTick;
    }
}

namespace Fernwick;

/// Where the player stands in the three contests. Without a nickname nobody takes part.
public abstract class AAsyncMultiPlay<TCompetitor> where TCompetitor : ServerUserData.MultiPlayUserData
{
    [FireStoreField(0)] public string? nickName;
    [FireStoreField(1)] public int nickNameEditCount;
    [FireStoreField(2)] public string? deviceID;
    [FireStoreField(100)] public int totalAllStarArenaPlayCount;
    [FireStoreField(101)] public long recentLevelClearTime;
    [FireStoreField(102)] public long installedTicks;
    [FireStoreField(103)] public int mainLevelMaxWinStreakCount;
    [FireStoreField(104)] public int firstTryClearCount;
    [FireStoreField(105)] public int bingoClearCount;
    [FireStoreField(106)] public int grandCarnivalClearCount;

    private protected abstract AForestLeague<TCompetitor> League { get; }
    private protected abstract APonyRace<TCompetitor> Race { get; }
    private protected abstract AAllStarArena<TCompetitor> Arena { get; }

    public bool HasNickName() => !string.IsNullOrEmpty(nickName);

    public bool IsReadyToStartForestLeague() => !HasNickName() || League.sequence == ForestLeagueSequence.None;
    public bool IsReadyToStartPonyRace() => !HasNickName() || Race.sequence == PonyRaceSequence.None;
    public bool IsReadyToStartAllStarArena() => !HasNickName() || Arena.sequence == AllStarArenaSequence.None;

    public bool IsPlayingForestLeague() => HasNickName() && League.sequence == ForestLeagueSequence.IsPlaying;
    public bool IsPlayingPonyRace() => HasNickName() && Race.sequence == PonyRaceSequence.IsPlaying;
    public bool IsPlayingAllStarArena() => HasNickName() && Arena.sequence == AllStarArenaSequence.IsPlaying;

    /// The end belongs to the league, but not to the arena.
    public bool IsRunningTimeForestLeague(DateTime time) => League.leagueStartTimeTick <= time.Ticks && time.Ticks <= League.leagueEndTimeTick;
    public bool IsRunningTimeAllStarArena(DateTime time) => Arena.arenaStartTimeTick <= time.Ticks && time.Ticks < Arena.arenaEndTimeTick;
    public bool IsEndedAllStarArena() => !IsRunningTimeAllStarArena(MultiPlayManager.SyncedUtcNow);
    public bool IsRunningLevelPonyRace() => Race.currentLevel - Race.startLevel < ConstDataManager.I.Data.ponyRaceObjectiveCount;
}

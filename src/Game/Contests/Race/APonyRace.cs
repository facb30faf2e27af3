namespace Fernwick;

/// The race: who first clears a number of levels.
public abstract class APonyRace<TCompetitor> where TCompetitor : ServerUserData.MultiPlayUserData
{
    [FireStoreField(1)] public long raceStartTimeTick;
    [FireStoreField(2)] public int winnersStreak;
    [FireStoreField(3)] public int accumulatedAttendedCount;
    [FireStoreField(4)] public PonyRaceSequence sequence;
    [FireStoreField(5)] public List<TCompetitor> competitorList = [];
    [FireStoreField(6)] public long lastUpdateTick;
    [FireStoreField(7)] public int startLevel;
    [FireStoreField(8)] public int currentLevel;
    [FireStoreField(9)] public bool isRewarded;
    [FireStoreField(10)] public List<long> rewardedDateList = [];
    [FireStoreField(11)] public int cycleAttendedCount;
    [FireStoreField(12)] public int startedArenaPlayCount;
    [FireStoreField(13)] public int ponyRaceWinCount;

    /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
    public List<TCompetitor>? GetCompetitorList() =>
        Competitors.Tidy(competitorList, Constants.ponyRaceParticipationMin, Constants.ponyRaceParticipationMax, MultiPlayManager.SortPonyRace);

    static ConstData Constants => ConstDataManager.I.Data;
}

namespace Fernwick;

/// The arena: who wins most trophies.
public abstract class AAllStarArena<TCompetitor> where TCompetitor : ServerUserData.MultiPlayUserData
{
    [FireStoreField(1)] public long arenaStartTimeTick;
    [FireStoreField(2)] public long arenaEndTimeTick;
    [FireStoreField(3)] public int attendedCount;
    [FireStoreField(4)] public List<TCompetitor> competitorList = [];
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

    /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
    public List<TCompetitor>? GetCompetitorList() =>
        Competitors.Tidy(competitorList, Constants.allStarArenaParticipationStartMin, Constants.allStarArenaParticipationMax, MultiPlayManager.SortAllStarArena);

    static ConstData Constants => ConstDataManager.I.Data;
}

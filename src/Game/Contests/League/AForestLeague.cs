namespace Fernwick;

/// The league: who gathers most points in a fixed time. The record and the screens' copy of it have competitors of their own classes.
public abstract class AForestLeague<TCompetitor> where TCompetitor : ServerUserData.MultiPlayUserData
{
    [FireStoreField(0)] public long leagueStartTimeTick;
    [FireStoreField(1)] public long leagueEndTimeTick;
    [FireStoreField(2)] public int startLevel;
    [FireStoreField(3)] public int currentLevel;
    [FireStoreField(4)] public int startScore;
    [FireStoreField(5)] public int currentScore;
    [FireStoreField(6)] public long lastUpdateTick;
    [FireStoreField(7)] public List<TCompetitor> competitorList = [];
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

    /// Each competitor once, and no more than fit in beside the player.
    public List<TCompetitor>? GetCompetitorList() =>
        Competitors.Tidy(competitorList, 0, ConstDataManager.I.Data.forestLeagueAttendUserCount, MultiPlayManager.SortForestLeague);
}

namespace Fernwick;

public sealed partial class ConstData
{
    public int allStarArenaRandomLevelNearCurrLevelThreshold;
    public int allStarArenaRandomLevelMinReleaseLevel;
    public int allStarArenaLengthInHours;
    public int allStarArenaDevLengthInHours;
    public int allStarArenaParticipationStartMin;
    public int allStarArenaParticipationStartMax;
    public int allStarArenaParticipationMax;
    public int allStarArenaLevelDiffWithMe;
    public int allStarArenaFirstTrophyLimit;
    public int allStarArenaFirstSortingCount;
    [Dependency(DataManager.Key.GameRewardData)] public int[] allStarArenaEnterReward = [];
}

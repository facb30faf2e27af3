namespace Fernwick;

/// The reward for a rank and for those above it that no earlier row has.
public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int topTierFlag;
}

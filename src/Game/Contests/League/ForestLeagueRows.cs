namespace Fernwick;

/// Reward for a place and for all better places without a row of their own, or additional reward for a streak.
public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    /// Place that the reward is for; 0 in rows for a streak.
    public int rank;

    /// Number of leagues in a row, before this one, that the player has ended among the first places; 0 in rows for a place.
    public int streak;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;

    /// Above 0 for the first places, which count for a streak.
    public int topTierFlag;
}

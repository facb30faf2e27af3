namespace Fernwick;

/// <summary>Reward for a place and for all better places without a row of their own, or additional reward for a streak.</summary>
public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    /// <summary>Place that the reward is for; 0 in rows for a streak.</summary>
    public int rank;

    /// <summary>Number of leagues in a row, before this one, that the player has ended among the first places; 0 in rows for a place.</summary>
    public int streak;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;

    /// <summary>Above 0 for the first places, which count for a streak.</summary>
    public int topTierFlag;
}

namespace Fernwick;

/// The reward for a rank and for those above it that no earlier row has; or what the first places bring on top of that.
public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    /// None in rows for a streak.
    public int rank;

    /// So many leagues among the first, one after another, before this one.
    public int streak;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;

    /// The first places: whoever ends there again and again has a streak.
    public int topTierFlag;
}

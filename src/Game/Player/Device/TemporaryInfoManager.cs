namespace Fernwick;

/// What one screen leaves for the next.
public sealed class TemporaryInfoManager
{
    /// The player before the last level ended.
    public ServerUserInfo? oldServerUserInfo;
    public int lastClearedLevelIndex;
    public int addedStarOriginal;
    public bool hotTimeApplied;
    public int rewardRate = 1;

    /// There are new levels since the last start.
    public bool changedMaxLevel;
    public PrePlayBoosterType videoRewardedPrePlayBoosterType;
}

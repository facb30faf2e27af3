namespace Fernwick;

/// What one screen leaves for the next.
public sealed class TemporaryInfoManager
{
    /// The player before the last level ended.
    public ServerUserInfo? oldServerUserInfo;
    public int addedStarOriginal;
    public bool hotTimeApplied;
    public int rewardRate = 1;

    /// The answer that tells of a level which the last end of the game broke off, until the player has read it.
    public Protocol_GetServerUserData.ResponseParam? brokenOff;

    /// Lessons that began in the fair since the last level.
    public int lobbyTutorialPlayCount;

    /// There are new levels since the last start.
    public bool changedMaxLevel;
    public PrePlayBoosterType videoRewardedPrePlayBoosterType;
}

namespace Fernwick;

/// The report of a level at its end.
public abstract class PlayedLevel : ASettlingRequestParam
{
    public int levelCategoryID, fileLevelGroupID, fileLevel;

    /// Start of the level in UTC ticks; 0 if it is unknown.
    public long beganTicks;

    /// True if the level counts for missions, events and contests.
    public bool applyContents;
    public bool success;
    public int remainingMoveCount;

    public int[]? destroyedElementIDs, destroyedElementCounts, destroyedElementByPowerUpIDs, destroyedElementByPowerUpCounts, generatedPowerUpIDs,
        generatedPowerUpCounts;
    public bool canEnterNewLeague;
}

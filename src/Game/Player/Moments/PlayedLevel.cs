namespace Fernwick;

/// <summary>The report of a level at its end.</summary>
public abstract class PlayedLevel : ASettlingRequestParam
{
    public int levelCategoryID, fileLevelGroupID, fileLevel;

    /// <summary>Start of the level in UTC ticks; 0 if it is unknown.</summary>
    public long beganTicks;

    /// <summary>True if the level counts for missions, events and contests.</summary>
    public bool applyContents;
    public bool success;
    public int remainingMoveCount;

    public int[]? destroyedElementIDs, destroyedElementCounts, destroyedElementByPowerUpIDs, destroyedElementByPowerUpCounts, generatedPowerUpIDs,
        generatedPowerUpCounts;
    public bool canEnterNewLeague;
}

namespace Fernwick;

/// What one screen leaves for the next.
public sealed partial class TemporaryInfoManager
{
    /// The player before the last level ended.
    public PlayerView? oldPlayer;
    public int addedStarOriginal;
    public bool hotTimeApplied;
    public int rewardRate = 1;

    /// The player is on the way to the merge board.
    public bool goesToMerge;

    /// The player has asked for the next level, and for its card.
    public bool goesOn, wantsCard;

    /// Where on the screen, until the first move there: a hand that goes on tapping means nothing else.
    public Vector2? touchOfNext;

    /// The player comes back to the fair, though its page is new: out of a level that the game began with, or since the fair has changed its dress.
    public bool isBack;

    /// Lessons that began in the fair since the last level.
    public int lobbyTutorialPlayCount;

    /// Of the level that was last offered.
    public DisplayDifficultyType selectedDisplayDifficultyType;

    /// There are new levels since the last start.
    public bool changedMaxLevel;
    public PrePlayBoosterType videoRewardedPrePlayBoosterType;
}

namespace Fernwick;

/// Values that one screen leaves for the next. Not saved.
public sealed partial class TemporaryInfoManager
{
    /// The player's state before the last level ended.
    public PlayerView? oldPlayer;
    public int addedStarOriginal;
    public bool hotTimeApplied;
    public int rewardRate = 1;

    /// The player's next place, chosen on the last screen. The fair leads the player there.
    public WayOn wayOn;

    /// Position of the player's tap on "next" in the result; null after the first move. Further taps at this place are ignored: they were meant for
    /// "next".
    public Vector2? touchOfNext;

    /// True if the fair must treat the player as coming from a level, although its page is new: after a level that the game had opened at its start,
    /// after a change of the theme, or after a restart by a new player. No level then opens in place of the fair.
    public bool isBack;

    /// True if an update has replaced the level that waited for the player. The fair says so.
    public bool hasLevelChanged;

    /// Lessons that have begun at the fair since the last level.
    public int lobbyTutorialPlayCount;

    /// Difficulty of the level that was last offered or begun.
    public DisplayDifficultyType selectedDisplayDifficultyType;

    /// True if there are new levels since the last start.
    public bool changedMaxLevel;
    public PrePlayBoosterType videoRewardedPrePlayBoosterType;
}

/// Places to which the fair leads the player on. `Card`: the card of the next level, and not the level itself.
public enum WayOn { Stay, Level, Card, MergeBoard }

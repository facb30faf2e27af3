namespace Fernwick;

/// <summary>Values that one screen leaves for the next. Not saved.</summary>
public sealed partial class TemporaryInfoManager
{
    /// <summary>The player's state before the last level ended.</summary>
    public PlayerView? oldPlayer;
    public int addedStarOriginal;
    public bool hotTimeApplied;
    public int rewardRate = 1;

    /// <summary>The player's next place, chosen on the last screen. The fair leads the player there.</summary>
    public WayOn wayOn;

    /// <summary>Position of the player's tap on "next" in the result; null after the first move.
    /// Further taps at this place are ignored: they were meant for "next".</summary>
    public Vector2? touchOfNext;

    /// <summary>True if the fair must treat the player as coming from a level, although its page is new: after a level that the game had opened at
    /// its start, after a change of the theme, or after a restart by a new player. No level then opens in place of the fair.</summary>
    public bool isBack;

    /// <summary>True if an update has replaced the level that waited for the player. The fair says so.</summary>
    public bool hasLevelChanged;

    /// <summary>Lessons that have begun at the fair since the last level.</summary>
    public int lobbyTutorialPlayCount;

    /// <summary>Difficulty of the level that was last offered or begun.</summary>
    public DisplayDifficultyType selectedDisplayDifficultyType;

    /// <summary>True if there are new levels since the last start.</summary>
    public bool changedMaxLevel;
    public PrePlayBoosterType videoRewardedPrePlayBoosterType;
}

/// <summary>Places to which the fair leads the player on. `Card`: the card of the next level, and not the level itself.</summary>
public enum WayOn { Stay, Level, Card, MergeBoard }

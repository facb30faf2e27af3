namespace Fernwick;

/// A moment at which a protocol changes the player's record, and events may change it too.
public class FairMoment(DateTime now, int oldLevel)
{
    Action? _afterwards;

    public DateTime Now => now;

    /// The player's level before this change.
    public int OldLevel => oldLevel;

    /// Adds an action that runs when the record is saved, such as a note on this computer or a question to the cloud.
    public void Afterwards(Action action) => _afterwards += action;
    public void Note(Action<PlayerNotes> change) => Afterwards(() => Global.ChangeNotes(change));
    internal void Keep() => _afterwards?.Invoke();

    /// Returns false if the clock shows an earlier time than at the last update: events then give nothing new. Otherwise notes the time.
    public static bool IsNew(ref long lastUpdateTicks, DateTime now)
    {
        if (now.Ticks < lastUpdateTicks)
        {
            Log.Info("Protocol", "This user changed the time");
            return false;
        }
        lastUpdateTicks = now.Ticks;
        return true;
    }
}

/// A level that has ended, and what its player gets for it.
public sealed class EndedLevel(DateTime now, int oldLevel, PlayedLevel played) : FairMoment(now, oldLevel)
{
    public PlayedLevel Played => played;

    /// True for a win that counts for events.
    public bool IsWon => played.success && played.applyContents;

    /// `WinStreak`: wins in a row, including this level. `LoseStreak`: losses in a row before this level.
    public int WinStreak { get; init; }
    public int LoseStreak { get; init; }

    /// `RewardRate`: factor for a winning streak or double time. `DifficultyRate`: factor for a hard level.
    public int RewardRate { get; init; } = 1;
    public int DifficultyRate { get; init; } = 1;
    public int LeagueScore { get; init; }

    /// Progress that the level has brought to each mission, before any multiplier.
    public List<(uint UID, int count)> MissionOrigins { get; } = [];
}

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

namespace Fernwick;

/// When a protocol changes the player's record, and events may have something to add.
public class FairMoment(DateTime now, int oldLevel)
{
    Action? _afterwards;

    public DateTime Now => now;

    /// The player's level until now.
    public int OldLevel => oldLevel;

    /// What follows once the record is kept: notes of this computer, questions to the cloud.
    public void Afterwards(Action action) => _afterwards += action;
    public void Note(Action<PlayerNotes> change) => Afterwards(() => Global.ChangeNotes(change));
    internal void Keep() => _afterwards?.Invoke();

    /// A clock that was set back wins nothing.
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

    /// A win that counts for events.
    public bool IsWon => played.success && played.applyContents;

    /// Wins in a row with this one, and lost tries before it.
    public int WinStreak { get; init; }
    public int LoseStreak { get; init; }

    /// What a streak and a hard level multiply.
    public int RewardRate { get; init; } = 1;
    public int DifficultyRate { get; init; } = 1;
    public int LeagueScore { get; init; }

    /// What each mission has counted, before any rate.
    public List<(uint UID, int count)> MissionOrigins { get; } = [];
}

/// What a level tells when it ends.
public abstract class PlayedLevel : ASettlingRequestParam
{
    public int levelCategoryID, fileLevelGroupID, fileLevel;

    /// 0 when nobody has noted it.
    public long beganTicks;

    /// It counts for missions, events and contests.
    public bool applyContents;
    public bool success;
    public int remainingMoveCount;

    public int[]? destroyedElementIDs, destroyedElementCounts, destroyedElementByPowerUpIDs, destroyedElementByPowerUpCounts, generatedPowerUpIDs,
        generatedPowerUpCounts;
    public bool canEnterNewLeague;
}

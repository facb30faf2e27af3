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

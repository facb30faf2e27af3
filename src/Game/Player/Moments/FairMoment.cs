namespace Fernwick;

/// <summary>A moment at which a protocol changes the player's record, and events may change it too.</summary>
public class FairMoment(DateTime now, int oldLevel)
{
    Action? _afterwards;

    public DateTime Now => now;

    /// <summary>The player's level before this change.</summary>
    public int OldLevel => oldLevel;

    /// <summary>Adds an action that runs when the record is saved, such as a note on this computer or a question to the cloud.</summary>
    public void Afterwards(Action action) => _afterwards += action;
    public void Note(Action<PlayerNotes> change) => Afterwards(() => Global.ChangeNotes(change));
    internal void Keep() => _afterwards?.Invoke();

    /// <summary>Returns false if the clock shows an earlier time than at the last update: events then give nothing new.
    /// Otherwise notes the time.</summary>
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

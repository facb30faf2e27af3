namespace Fernwick;

public sealed partial class MultiPlayManager
{
    /// The time of competitions.
    public static DateTime SyncedUtcNow => GameTimeManager.UtcNow;
}

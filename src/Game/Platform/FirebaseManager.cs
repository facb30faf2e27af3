namespace Fernwick;

/// The cloud, as the rules see it: whether documents can be reached, and what time it is there. A game without a cloud has none.
public sealed class FirebaseManager : Singleton<FirebaseManager>
{
    public bool IsAvailableDatabase { get; set; } = true;
    public bool HasServerTime { get; set; } = true;
    public DateTime ServerTimeInUTC => GameTimeManager.UtcNow;
    public DateTime ServerTimeInLocal => GameTimeManager.Now;
}

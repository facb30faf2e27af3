using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// The cloud, as the rules see it: whether documents can be reached, and what time it is there.
public sealed partial class FirebaseManager
{
    /// Empty in a game without a cloud.
    [AllowNull] public static FirebaseManager I { get => World.Current.Find<FirebaseManager>()!; set => World.Current.Set(value); }

    public bool IsAvailableDatabase { get; set; } = true;
    public bool HasServerTime { get; set; } = true;
    public DateTime ServerTimeInUTC => GameTimeManager.UtcNow;
    public DateTime ServerTimeInLocal => GameTimeManager.Now;
}

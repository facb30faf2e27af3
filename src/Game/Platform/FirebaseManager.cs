global using Fields = System.Collections.Generic.Dictionary<string, object?>;

namespace Fernwick;

/// The game's client of the cloud. All of it runs on the game's thread; what a cloud answers arrives there too, see HandleTask.
public sealed partial class FirebaseManager(ICloud cloud) : Singleton<FirebaseManager>
{
    public ICloud Cloud => cloud;

    /// The game answers itself: nothing can fail, and its own clock is the one that counts.
    public bool IsAlone => cloud is LocalCloud;

    public bool IsAvailableDatabase => true;

    /// Whenever the game begins again. What runs on belongs to the owner, and ends with it.
    public void Initialize(Component owner) => owner.StartRoutine(ProcessInitServerTimeSync());
}

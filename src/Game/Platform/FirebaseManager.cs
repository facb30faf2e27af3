global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Security.Cryptography;

namespace Fernwick;

/// The game's client of the cloud. All of it runs on the game's thread; what a cloud answers arrives there too, see HandleTask.
public sealed partial class FirebaseManager(ICloud cloud) : Singleton<FirebaseManager>
{
    public ICloud Cloud => cloud;

    /// The game answers itself: nothing can fail, and its own clock is the one that counts.
    public bool IsAlone => cloud is LocalCloud;

    public bool IsAvailableDatabase => true;

    /// Keeps its pass on this computer: for another address there is another one.
    public static FirebaseManager Connect(Uri server)
    {
        var world = World.Current;
        return new(new RemoteCloud(server, FindPass(server), pass => world.Post(() => PlatformData.Change(data =>
            (data.cloudServer, data.cloudPass) = ($"{server}", ExtensionMethods.Encrypt(pass))))));
    }

    static string FindPass(Uri server)
    {
        try
        {
            return PlatformData.Load() is var data && data.cloudServer == $"{server}" ? ExtensionMethods.Decrypt(data.cloudPass) : "";
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error("Firebase", "The pass for the server can't be read; there will be a new one.", e);
            return "";
        }
    }

    Component _owner = null!;

    /// Whenever the game begins again. What runs on belongs to the owner, and ends with it.
    public void Initialize(Component owner)
    {
        _owner = owner;
        _lobbyServerTimeSyncWaitTime = World.Current.Clock.RealNow + ConstDataManager.I.Data.lobbyNetworkWaitTimeInSeconds;
        owner.StartRoutine(ProcessInitServerTimeSync());
        owner.StartRoutine(ProcessSendReservedAnalytics());
        FakeServer.I.Changed += LogCurrencies;
        if (IsAlone) return;
        (_owed, IsUploadingToFireStore) = (null, false);
        FakeServer.I.Changed += OnChanged;
        ListenFireStoreData();
        owner.StartRoutine(ProcessSignIn());
        owner.StartRoutine(ProcessUploadToFireStoreRetryUntilSuccess());
        owner.StartRoutine(ProcessCheckArrivedDataList());
        World.Current.App.Paused -= OnPaused;
        World.Current.App.Paused += OnPaused;
    }

    void OnPaused(bool isPaused)
    {
        if (isPaused || !_owner.Exists()) return;
        _owner.StartRoutine(ProcessInitServerTimeSync());
        ListenFireStoreData();
    }
}

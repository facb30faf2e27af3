global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Security.Cryptography;

namespace Fernwick;

/// The game's client of the cloud. All of it runs on the game's thread; what a cloud answers arrives there too, see HandleTask.
public sealed partial class CloudLink(ICloud cloud) : Singleton<CloudLink>
{
    public ICloud Cloud => cloud;

    /// The game answers itself: nothing can fail, and its own clock is the one that counts.
    public bool IsAlone => cloud is LocalCloud;

    /// Keeps its pass on this computer: for another address there is another one.
    public static CloudLink Connect(Uri server)
    {
        var world = World.Current;
        return new(new RemoteCloud(server, FindPass(server), pass => world.Post(() => PlatformData.Change(data =>
            (data.cloudServer, data.cloudPass) = ($"{server}", Cipher.Encrypt(pass)))))
        {
            Secret = FindSecret(),
        });
    }

    static string FindPass(Uri server) => PlatformData.Load() is var data && data.cloudServer == $"{server}" ? ReadKept(data.cloudPass) : "";

    /// What servers know this game by, whatever their address is. It is made up at first use.
    static string FindSecret()
    {
        if (ReadKept(PlatformData.Load().cloudSecret) is { Length: > 0 } known) return known;
        var secret = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        PlatformData.Change(data => data.cloudSecret = Cipher.Encrypt(secret));
        return secret;
    }

    static string ReadKept(string enciphered)
    {
        try
        {
            return enciphered == "" ? "" : Cipher.Decrypt(enciphered);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error("Cloud", "What servers know this game by can't be read; there will be another one.", e);
            return "";
        }
    }

    Component _owner = null!;

    /// Whenever the game begins again. What runs on belongs to the owner, and ends with it.
    public void Initialize(Component owner)
    {
        _owner = owner;
        // Whoever can read documents can do all the rest.
        MainThreadHelper.I?.Ping = stop => cloud.Read(CloudNames.LEAGUE_COLLECTION_ID, [], stop);
        _lobbyServerTimeSyncWaitTime = World.Current.Clock.RealNow + ConstDataManager.I.Data.lobbyNetworkWaitTimeInSeconds;
        owner.StartRoutine(ProcessInitServerTimeSync());
        owner.StartRoutine(ProcessSendReservedAnalytics());
        RecordKeeper.I.Changed += LogCurrencies;
        if (IsAlone) return;
        SetPass(ReadKept(PlatformData.Load().accountPass));
        if (!IsSignedIn && SignedInWith.Count > 0) PlatformData.Change(static data => data.signedInWith = []);
        owner.StartRoutine(ProcessSignIn());
        owner.StartRoutine(ProcessMeetings());
        World.Current.App.Paused -= OnPaused;
        World.Current.App.Paused += OnPaused;
    }

    void OnPaused(bool isPaused)
    {
        if (isPaused || !_owner.Exists()) return;
        AskTime();
        IsFirstSyncCompleted = false;
        Look();
    }
}

global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Security.Cryptography;

namespace Fernwick;

/// <summary>Asks the cloud for the record of the player's account, and deals with the answers.
/// Runs on the game's thread only; `HandleTask` brings the answers there.</summary>
public sealed partial class CloudLink(ICloud cloud) : Singleton<CloudLink>
{
    public ICloud Cloud => cloud;
    public ServerTime Time => field ??= new(cloud);
    public KnownServers Servers => field ??= new(cloud);
    public AccountProviders Providers => field ??= new(this);

    /// <summary>ID of this installation. The server keeps the logs from here in a folder of that name.</summary>
    public string InstallationID => cloud.User;

    /// <summary>True without a server: the game answers itself, nothing can fail, and its own clock counts.</summary>
    public bool IsAlone => cloud is LocalCloud;

    /// <summary>Connects to a server. The pass that this computer gets there is stored with the server's address,
    /// and not used for other servers.</summary>
    public static CloudLink Connect(Uri server)
    {
        var world = World.Current;
        // Older versions have noted only the last server. The account's pass begins with its ID.
        if (PlatformData.Load() is { servers: [], cloudServer: not "" and var last, accountPass: not "" and var account })
            PlatformData.Change(data => data.servers = [new() { address = last.TrimEnd('/'), name = KnownServer.NameIn(ReadKept(account)) }]);
        return new(new RemoteCloud(server, FindPass(server), pass => world.Post(() => PlatformData.Change(data =>
            (data.cloudServer, data.cloudPass) = ($"{server}", Cipher.Encrypt(pass)))))
        {
            Secret = FindSecret(), Known = PlatformData.Load().servers,
        });
    }

    static string FindPass(Uri server) => PlatformData.Load() is var data && data.cloudServer == $"{server}" ? ReadKept(data.cloudPass) : "";

    /// <summary>Returns the secret by which any server recognises this game. It is created at first use.</summary>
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

    /// <summary>Called whenever the game begins with the title. The routines belong to `owner`, and end with it.</summary>
    public void Initialize(Component owner)
    {
        _owner = owner;
        // Measure the connection by reading documents: a cloud that can do this can answer all other questions, too.
        MainThreadHelper.I?.Ping = stop => cloud.Read(CloudNames.LeagueCollectionID, [], stop);
        Time.Begin();
        if (IsAlone) return;
        SetPass(ReadKept(PlatformData.Load().accountPass));
        if (!IsSignedIn && Providers.SignedInWith.Count > 0) PlatformData.Change(static data => data.signedInWith = []);
        owner.StartRoutine(ProcessSignIn());
        owner.StartRoutine(ProcessMeetings());
        World.Current.App.Paused -= OnPaused;
        World.Current.App.Paused += OnPaused;
    }

    IEnumerator<Wait> ProcessSignIn()
    {
        var tries = 0;
        yield return Wait.For(CloudAnswers.AskUntilAnswered("SignIn", async stop =>
        {
            if (++tries == 2) Log.Warning("Cloud", $"There is no answer from {Servers.PresentAddress} yet. The game goes on, and keeps asking.");
            await cloud.SignIn(stop);
            return cloud.Address;
        }, NoteAddress));
        if (cloud is RemoteCloud server) yield return Wait.For(CloudAnswers.AskUntilAnswered("FindServer", server.FindServer, name =>
        {
            Servers.Note(name);
            HasNews |= Servers.FormerAddress != "";
        }));
        yield return Wait.For(Providers.Fetch());
    }

    /// <summary>Saves the computer's network address for the logs, unless an address is saved already.</summary>
    static void NoteAddress(string address)
    {
        if (address == "" || Global.Notes is not { userDeviceIP: "" }) return;
        Global.ChangeNotes(notes => notes.userDeviceIP = address);
        Log.Info("Cloud", $"your ip:{address}, countryCode:{Global.Notes.countryCode}");
    }
}

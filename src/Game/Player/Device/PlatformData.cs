namespace Fernwick;

/// Notes of this device that are needed before a player is chosen.
public sealed class PlatformData
{
    public bool isAcceptedPPAndTOS;

    /// True if the player was told that a server gets logs of how they play. Otherwise the logs stay on this computer.
    public bool isAcceptedSendingLogs;

    /// Name of the test group.
    public string dataset = "";
    public string firstDeviceUniqueIdentifier = "";

    /// `signedInWith`: providers that the player has signed in with. `accountPass`: the account's pass for its server, encrypted. `userBeforeSignIn`:
    /// ID of the player who played here before.
    public List<string> signedInWith = [];
    public string accountPass = "", userBeforeSignIn = "";

    /// True if an account is signed in on this computer, even if the game runs without its server.
    public bool HasAccount => accountPass != "";

    /// True once the player was told that the server refuses `accountPass`.
    public bool isRefusalTold;

    /// Deletions and sign-outs of accounts that the server has yet to hear of, the oldest first.
    public List<AccountDebt> debts = [];

    /// True while the game deletes everything at the player's wish. If the game is killed meanwhile, the fair asks again (`DeletionStep`).
    public bool isDeleting;

    /// `cloudServer`: address of the server. `cloudPass`: this computer's pass for it, encrypted.
    public string cloudServer = "", cloudPass = "";

    /// Secret by which all servers know this game, encrypted.
    public string cloudSecret = "";

    /// Servers with which this computer has played, with their addresses.
    public List<KnownServer> servers = [];

    public bool IsWelcomed => isAcceptedPPAndTOS && LocalSaveManager.I.GetAge() > 0;

    public static PlatformData Load() => LocalSaveManager.I.GetObject<PlatformData>(LocalSaveManager.Key.PlatformData) ?? new();

    /// Returns the ID of this device: a random one, created by the first call.
    public static string GetDeviceUniqueIdentifier()
    {
        var data = Load();
        if (data.firstDeviceUniqueIdentifier != "") return data.firstDeviceUniqueIdentifier;
        data.firstDeviceUniqueIdentifier = $"{Guid.NewGuid():N}";
        data.Save();
        return data.firstDeviceUniqueIdentifier;
    }

    public static void Change(Action<PlatformData> change)
    {
        var data = Load();
        change(data);
        data.Save();
    }

    public void Save() => LocalSaveManager.I.SetObject(LocalSaveManager.Key.PlatformData, this);
}

/// A deletion or sign-out of an account that the server has yet to hear of. `life`: how often the account had been deleted before.
public sealed class AccountDebt
{
    public bool isDeletion;
    public int life;
    public string pass = "";
}

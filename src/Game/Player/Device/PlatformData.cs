namespace Fernwick;

/// <summary>Notes of this device that are needed before a player is chosen.</summary>
public sealed class PlatformData
{
    public bool isAcceptedPPAndTOS;

    /// <summary>True if the player was told that a server gets logs of how they play. Otherwise the logs stay on this computer.</summary>
    public bool isAcceptedSendingLogs;

    /// <summary>Name of the test group.</summary>
    public string dataset = "";
    public string firstDeviceUniqueIdentifier = "";

    /// <summary>`signedInWith`: providers that the player has signed in with. `accountPass`: the account's pass for its server, encrypted.
    /// `userBeforeSignIn`: ID of the player who played here before.</summary>
    public List<string> signedInWith = [];
    public string accountPass = "", userBeforeSignIn = "";

    /// <summary>True if an account is signed in on this computer, even if the game runs without its server.</summary>
    public bool HasAccount => accountPass != "";

    /// <summary>True once the player was told that the server refuses `accountPass`.</summary>
    public bool isRefusalTold;

    /// <summary>Deletions and sign-outs of accounts that the server has yet to hear of, the oldest first.</summary>
    public List<AccountDebt> debts = [];

    /// <summary>True while the game deletes everything at the player's wish.
    /// If the game is killed meanwhile, the fair asks again (`DeletionStep`).</summary>
    public bool isDeleting;

    /// <summary>`cloudServer`: address of the server. `cloudPass`: this computer's pass for it, encrypted.</summary>
    public string cloudServer = "", cloudPass = "";

    /// <summary>Secret by which all servers know this game, encrypted.</summary>
    public string cloudSecret = "";

    /// <summary>Servers with which this computer has played, with their addresses.</summary>
    public List<KnownServer> servers = [];

    public bool IsWelcomed => isAcceptedPPAndTOS && LocalSaveManager.I.GetAge() > 0;

    public static PlatformData Load() => LocalSaveManager.I.GetObject<PlatformData>(LocalSaveManager.Key.PlatformData) ?? new();

    /// <summary>Returns the ID of this device: a random one, created by the first call.</summary>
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

/// <summary>A deletion or sign-out of an account that the server has yet to hear of. `life`: how often the account had been deleted before.</summary>
public sealed class AccountDebt
{
    public bool isDeletion;
    public int life;
    public string pass = "";
}

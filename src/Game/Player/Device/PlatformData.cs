namespace Fernwick;

/// What this device knows before any player is chosen.
public sealed class PlatformData
{
    public bool isAcceptedPPAndTOS;

    /// The player knows that a server is told how they play. Whoever does not keeps it all on this computer.
    public bool isAcceptedSendingLogs;

    /// The test group.
    public string dataset = "";
    public string firstDeviceUniqueIdentifier = "";

    /// With which providers the player has signed in, the account's pass with the server that gave it, enciphered, and who played here before.
    public List<string> signedInWith = [];
    public string accountPass = "", userBeforeSignIn = "";

    /// What the server has yet to be told, in this order.
    public List<AccountDebt> debts = [];

    /// The player wants everything deleted, and the game has not come to the end of it.
    public bool isDeleting;

    /// What this computer shows to the server at that address, enciphered.
    public string cloudServer = "", cloudPass = "";

    /// What servers know this game by, at whatever address they are, enciphered.
    public string cloudSecret = "";

    public bool IsWelcomed => isAcceptedPPAndTOS && LocalSaveManager.I.GetAge() > 0;

    public static PlatformData Load() => LocalSaveManager.I.GetObject<PlatformData>(LocalSaveManager.Key.PLATFORMDATA) ?? new();

    /// Made up at first use, and kept.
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

    public void Save() => LocalSaveManager.I.SetObject(LocalSaveManager.Key.PLATFORMDATA, this);
}

/// That an account was deleted, in one of its lives, or that a pass counts no longer.
public sealed class AccountDebt
{
    public bool isDeletion;
    public int life;
    public string pass = "";
}

namespace Fernwick;

/// What this device knows before any player is chosen.
public sealed class PlatformData
{
    public bool isAcceptedPPAndTOS;

    /// The test group.
    public string dataset = "";
    public string firstDeviceUniqueIdentifier = "";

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

    public void Save() => LocalSaveManager.I.SetObject(LocalSaveManager.Key.PLATFORMDATA, this);
}

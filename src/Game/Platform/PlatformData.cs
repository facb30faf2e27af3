namespace Fernwick;

/// What this device knows before any player is chosen.
public sealed class PlatformData
{
    const string KEY = "PLATFORMDATA";

    public bool isAcceptedPPAndTOS;

    /// In years, as told at the welcome.
    public int age;

    public bool IsWelcomed => isAcceptedPPAndTOS && age > 0;

    public static PlatformData Load() => LocalSaveManager.I.GetObject<PlatformData>(KEY) ?? new();
    public void Save() => LocalSaveManager.I.SetObject(KEY, this);
}

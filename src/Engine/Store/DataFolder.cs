namespace Engine;

/// Where a game keeps what belongs to the player.
public static class DataFolder
{
    /// The folder that was asked for, else the platform's own place for this game.
    public static string Find(string game, string? wanted)
    {
        if (!string.IsNullOrEmpty(wanted)) return Path.GetFullPath(wanted);
        const Environment.SpecialFolder Place = Environment.SpecialFolder.LocalApplicationData;
        return Path.Combine(Environment.GetFolderPath(Place, Environment.SpecialFolderOption.DoNotVerify), game);
    }
}

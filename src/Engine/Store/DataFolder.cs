namespace Engine;

/// Where a game keeps what belongs to the player.
public static class DataFolder
{
    /// The folder that was asked for, else the platform's own place for this game.
    public static string Find(string game, string? wanted) =>
        !string.IsNullOrEmpty(wanted)
            ? Path.GetFullPath(wanted)
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            game);
}

using System.Text.RegularExpressions;

namespace Engine;

/// Where a game keeps what belongs to the player. They may have chosen a folder that holds things of their own, too: only what the game
/// has written is ever deleted, and it is known by its name.
public static class DataFolder
{
    /// The folder that was asked for, else the platform's own place for this game.
    public static string Find(string game, string? wanted)
    {
        if (!string.IsNullOrEmpty(wanted)) return Path.GetFullPath(wanted);
        const Environment.SpecialFolder Place = Environment.SpecialFolder.LocalApplicationData;
        return Path.Combine(Environment.GetFolderPath(Place, Environment.SpecialFolderOption.DoNotVerify), game);
    }

    /// The files of these names that lie in the folder itself.
    public static void DeleteFiles(string folder, Regex names)
    {
        foreach (var file in Directory.GetFiles(folder)) if (names.IsMatch(Path.GetFileName(file))) File.Delete(file);
    }

    /// Those in the folders below, too. Each folder that is empty then goes with them.
    public static void DeleteTree(string folder, Regex names)
    {
        if (!Directory.Exists(folder)) return;
        DeleteFiles(folder, names);
        foreach (var inner in new DirectoryInfo(folder).GetDirectories())
            if (inner.LinkTarget is null) DeleteTree(inner.FullName, names);
        if (!Directory.EnumerateFileSystemEntries(folder).Any()) Directory.Delete(folder);
    }
}

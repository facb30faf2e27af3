using System.Text.RegularExpressions;

namespace Engine;

/// <summary>The folder with the player's data. The player may have chosen one that holds other files too,
/// so the game only deletes files with names of its own.</summary>
public static class DataFolder
{
    /// <summary>Returns the wanted folder, or the platform's default for this game. No other user of the computer can open that one, nor a new
    /// folder: whoever has the data can pass for the player.</summary>
    public static string Find(string game, string? wanted)
    {
        const Environment.SpecialFolder Place = Environment.SpecialFolder.LocalApplicationData;
        var isDefault = string.IsNullOrEmpty(wanted);
        var folder = isDefault ? Path.Combine(Environment.GetFolderPath(Place, Environment.SpecialFolderOption.DoNotVerify), game)
            : Path.GetFullPath(wanted!);
        if (OperatingSystem.IsWindows() || !isDefault && Directory.Exists(folder)) return folder;
        try
        {
            Directory.CreateDirectory(folder);
            File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The store tells the player that nothing can be saved there.
        }
        return folder;
    }

    /// <summary>Deletes the files with matching names, but none in subfolders.
    /// A file that can't be deleted stays, such as a picture that another program shows on Windows.</summary>
    public static void DeleteFiles(string folder, Regex names)
    {
        foreach (var file in Directory.GetFiles(folder)) if (names.IsMatch(Path.GetFileName(file))) TryDelete(file, File.Delete);
    }

    /// <summary>Deletes the files with matching names in subfolders too, and then each empty folder that no other program uses.
    /// Does nothing for a link to another folder.</summary>
    public static void DeleteTree(string folder, Regex names)
    {
        if (new DirectoryInfo(folder) is not { Exists: true, LinkTarget: null }) return;
        DeleteFiles(folder, names);
        foreach (var inner in Directory.GetDirectories(folder)) DeleteTree(inner, names);
        if (!Directory.EnumerateFileSystemEntries(folder).Any()) TryDelete(folder, Directory.Delete);
    }

    static void TryDelete(string path, Action<string> delete)
    {
        try
        {
            delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Store", $"{path} stays: {e.Message}");
        }
    }
}

using System.Text;

namespace Engine;

/// <summary>Writes files that hold either the old or the new content after a power cut, never a part.
/// The previous version stays beside each file.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var fresh = path + ".new";
        try
        {
            using var file = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None);
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        catch (IOException)
        {
            // Don't leave half a file on a full disk.
            File.Delete(fresh);
            throw;
        }
        if (File.Exists(path)) File.Move(path, PreviousOf(path), true);
        File.Move(fresh, path, true);
    }

    /// <summary>Returns the parsed file, or null if there is none. If the file is missing or can't be parsed,
    /// its previous version is used. Throws if no version can be parsed.</summary>
    public static T? Read<T>(string path, Func<string, T?> parse) where T : class
    {
        var previous = PreviousOf(path);
        if (!File.Exists(path)) return File.Exists(previous) ? parse(File.ReadAllText(previous)) : null;
        try
        {
            return parse(File.ReadAllText(path));
        }
        catch (Exception e) when (File.Exists(previous))
        {
            Log.Warning("Store", $"{path} can't be read: {e.Message} The version before is used.");
            return parse(File.ReadAllText(previous));
        }
    }

    static string PreviousOf(string path) => path + ".old";
}

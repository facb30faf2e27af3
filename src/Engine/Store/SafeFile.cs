using System.Text;

namespace Engine;

/// Files that hold either the old content or the new one, whenever the power goes. The version before stays beside each.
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
            // On a full disk others need the room.
            File.Delete(fresh);
            throw;
        }
        if (File.Exists(path)) File.Move(path, PreviousOf(path), true);
        File.Move(fresh, path, true);
    }

    /// What parse makes of the text: none without a file. When it can't read the file, or the file is missing, the version before is asked;
    /// the error is thrown if that is no better.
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

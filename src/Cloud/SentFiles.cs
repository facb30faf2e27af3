using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Stores the files that games send, in one folder for each sender. Only the newest ones are kept.</summary>
public static partial class SentFiles
{
    const long MostBytes = 20 << 20;
    const int MostFiles = 5000, LongestPath = 200;

    /// <summary>Takes the place of the slashes of a path: there are no folders inside that of a sender,
    /// so a file and a folder can't have the same name.</summary>
    const char Slash = '~';

    /// <summary>After a new file, old ones are deleted only now and then: on average once in this many files or bytes.
    /// So saving a file stays fast for senders with many files.</summary>
    const double FilesBetweenLooks = 50, BytesBetweenLooks = 1 << 20;

    /// <summary>Names of senders end in 32 hexadecimal digits. All other folders belong to somebody else,
    /// such as the operator of the server.</summary>
    [GeneratedRegex(@"[0-9a-f]{32}\z")]
    static partial Regex SenderNames { get; }

    /// <summary>Returns the bytes of the disk that a file with this content needs:
    /// many file systems have room for one file or folder in 16 KB.</summary>
    public static long Measure(long bytes) => bytes + (32 << 10);

    /// <summary>Saves a file. Throws an ArgumentException if the path is not allowed.</summary>
    public static async Task Keep(string folder, string path, Stream file, CancellationToken stop)
    {
        var place = Path.Combine(folder, NameOf(path));
        // Use a unique name, since the same file may come twice at the same time.
        var part = $"{place}.{Guid.NewGuid():N}.part";
        CreateFolder(folder);
        try
        {
            long bytes;
            await using (var copy = File.Create(part))
            {
                await file.CopyToAsync(copy, stop);
                bytes = copy.Length;
            }
            File.Move(part, place, overwrite: true);
            if (Random.Shared.NextDouble() < 1 / FilesBetweenLooks + bytes / BytesBetweenLooks) KeepNewest(folder);
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            // The sender has deleted everything meanwhile.
        }
        catch
        {
            if (Directory.Exists(folder)) File.Delete(part);
            throw;
        }
    }

    /// <summary>Creates a folder, and those around it, that other users of this machine can't open.</summary>
    public static void CreateFolder(string folder)
    {
        if (Directory.Exists(folder)) return;
        if (Path.GetDirectoryName(folder) is { } outer) CreateFolder(outer);
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    static void KeepNewest(string folder)
    {
        var (bytes, count) = (0L, 0);
        foreach (var (file, length, _) in Find(folder).OrderByDescending(static file => file.Time))
            if ((bytes += length) > MostBytes || ++count > MostFiles) File.Delete(file);
    }

    /// <summary>Deletes all files of a sender. The empty folder stays, since other requests may be using it.</summary>
    public static void Forget(string folder)
    {
        foreach (var (file, _, _) in Find(folder)) File.Delete(file);
    }

    /// <summary>Deletes files of all senders that are older than `time`, and the folders that are empty then.
    /// Returns what the others take on the disk.</summary>
    public static long ForgetBefore(string folder, DateTime time)
    {
        var taken = 0L;
        if (!Directory.Exists(folder)) return taken;
        foreach (var sender in Directory.EnumerateDirectories(folder))
        {
            if (!SenderNames.IsMatch(sender)) continue;
            var files = Find(sender).ToLookup(file => file.Time < time);
            taken += files[false].Sum(static file => Measure(file.Length));
            foreach (var (file, _, _) in files[true]) File.Delete(file);
            if (files[false].Any()) continue;
            try
            {
                Directory.Delete(sender, recursive: true);
            }
            catch (IOException)
            {
                // A file has just come.
            }
        }
        return taken;
    }

    /// <summary>Returns the files of a sender, also those that former versions have stored in inner folders.</summary>
    static List<(string File, long Length, DateTime Time)> Find(string folder)
    {
        try
        {
            return [.. new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Where(static file => file.Exists)
                .Select(static file => (file.FullName, file.Length, file.LastWriteTimeUtc))];
        }
        catch (DirectoryNotFoundException)
        {
            // The sender has sent no files.
            return [];
        }
    }

    /// <summary>Returns the name of the file with this path. Replaces all characters that could lead out of the sender's folder.</summary>
    static string NameOf(string path)
    {
        var name = string.Join(Slash, path.Split('/').Select(Tidy).Where(static part => part != ""));
        return name.Length is > 0 and <= LongestPath ? name : throw new ArgumentException($"A file has a path of at most {LongestPath} letters.");
    }

    static string Tidy(string part) =>
        string.Concat(part.Select(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '.' ? c : '_')).TrimStart('.');
}

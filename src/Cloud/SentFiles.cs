namespace Fernwick;

/// Files that games send, each sender's in a folder of their own: the newest only.
public static class SentFiles
{
    const long MostBytes = 20 << 20;
    const int MostFiles = 5000, LongestName = 100, MostParts = 10;

    /// A folder is looked through after some files, or many bytes: so a file costs no more for who has sent many.
    const double FilesBetweenLooks = 50, BytesBetweenLooks = 1 << 20;

    /// Throws an ArgumentException for a path that can't be.
    public static async Task Keep(string folder, string path, Stream file, CancellationToken stop)
    {
        string[] parts = [.. path.Split('/').Select(Tidy).Where(static part => part != "")];
        if (parts.Length is 0 or > MostParts || Array.Exists(parts, static part => part.Length > LongestName))
            throw new ArgumentException("A file has a name of at most a hundred letters, in few folders.");
        var place = Path.Combine([folder, .. parts]);
        for (var i = 1; i < parts.Length; i++)
            if (File.Exists(Path.Combine([folder, .. parts[..i]]))) throw new ArgumentException("A file lies where the folder should be.");
        if (Directory.Exists(place)) throw new ArgumentException("A folder lies where the file should be.");

        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        // The same file may come twice at once.
        var part = $"{place}.{Guid.NewGuid():N}.part";
        long bytes;
        try
        {
            await using (var copy = File.Create(part))
            {
                await file.CopyToAsync(copy, stop);
                bytes = copy.Length;
            }
            File.Move(part, place, overwrite: true);
        }
        catch
        {
            File.Delete(part);
            throw;
        }
        if (Random.Shared.NextDouble() < 1 / FilesBetweenLooks + bytes / BytesBetweenLooks) KeepNewest(folder);
    }

    static void KeepNewest(string folder)
    {
        var (bytes, count) = (0L, 0);
        foreach (var kept in new DirectoryInfo(folder).GetFiles("*", SearchOption.AllDirectories)
            .Select(static kept => (File: kept, Time: kept.LastWriteTimeUtc, Bytes: kept.Exists ? kept.Length : 0))
            .OrderByDescending(static kept => kept.Time))
            if ((bytes += kept.Bytes) > MostBytes || ++count > MostFiles) kept.File.Delete();
    }

    public static void Forget(string folder)
    {
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }

    /// Of all senders: files that are older, and folders that are empty then.
    public static void ForgetBefore(string folder, DateTime time)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var sender in Directory.EnumerateDirectories(folder))
        {
            foreach (var file in Directory.EnumerateFiles(sender, "*", SearchOption.AllDirectories))
                if (File.GetLastWriteTimeUtc(file) < time) File.Delete(file);
            if (Directory.GetLastWriteTimeUtc(sender) < time && !Directory.EnumerateFiles(sender, "*", SearchOption.AllDirectories).Any())
                Directory.Delete(sender, recursive: true);
        }
    }

    /// A sender names folders, but leads into no others.
    static string Tidy(string part) =>
        string.Concat(part.Select(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '.' ? c : '_')).TrimStart('.');
}

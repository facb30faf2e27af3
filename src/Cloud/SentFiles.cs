namespace Fernwick;

/// Stores the files that games send, in one folder for each sender. Only the newest ones are kept.
public static class SentFiles
{
    const long MostBytes = 20 << 20;
    const int MostFiles = 5000, LongestName = 100, MostParts = 10;

    /// Bytes on the disk of the smallest file, and of each folder.
    const long Block = 4096;

    /// After a new file, old ones are deleted only now and then: on average once in this many files or bytes. So saving a file stays fast for senders
    /// with many files.
    const double FilesBetweenLooks = 50, BytesBetweenLooks = 1 << 20;

    /// Returns the bytes that a file will take on the disk, with its new folders. Throws an ArgumentException if the path is not allowed.
    public static long Measure(string folder, string path, long bytes)
    {
        var parts = Read(path);
        var known = parts.Length - 1;
        while (known > 0 && !Directory.Exists(Path.Combine([folder, .. parts[..known]]))) known--;
        return SizeOf(bytes) + (parts.Length - 1 - known) * Block;
    }

    static long SizeOf(long bytes) => Math.Max(1, (bytes + Block - 1) / Block) * Block;

    /// Saves a file. Throws an ArgumentException if the path is not allowed.
    public static async Task Keep(string folder, string path, Stream file, CancellationToken stop)
    {
        var parts = Read(path);
        var place = Path.Combine([folder, .. parts]);

        // Use a unique name, since the same file may come twice at the same time.
        var part = $"{place}.{Guid.NewGuid():N}.part";
        long bytes;
        try
        {
            await using (var copy = Repeat(() => Create(part)))
            {
                await file.CopyToAsync(copy, stop);
                bytes = copy.Length;
            }
            Repeat(() =>
            {
                File.Move(part, place, overwrite: true);
                return true;
            });
        }
        catch (FileNotFoundException)
        {
            // The sender has deleted everything meanwhile.
            return;
        }
        catch
        {
            DeletePart();
            throw;
        }
        if (Random.Shared.NextDouble() >= 1 / FilesBetweenLooks + bytes / BytesBetweenLooks) return;
        try
        {
            KeepNewest(folder);
        }
        catch (IOException)
        {
            // Another request is changing the folders at this moment. The new file is saved, and a later one looks again.
        }

        void DeletePart()
        {
            try
            {
                File.Delete(part);
            }
            catch (DirectoryNotFoundException)
            {
                // The sender has deleted everything meanwhile.
            }
        }

        // Tries again if another request has changed the folders at this moment.
        T Repeat<T>(Func<T> deed)
        {
            for (var tries = 1; ; tries++)
            {
                CheckPlace(folder, parts);
                try
                {
                    return deed();
                }
                catch (Exception e) when (tries < 10 && e is IOException and not FileNotFoundException or UnauthorizedAccessException)
                {
                }
            }
        }
    }

    static void CheckPlace(string folder, string[] parts)
    {
        for (var i = 1; i < parts.Length; i++)
            if (File.Exists(Path.Combine([folder, .. parts[..i]]))) throw new ArgumentException("A file lies where the folder should be.");
        if (Directory.Exists(Path.Combine([folder, .. parts]))) throw new ArgumentException("A folder lies where the file should be.");
    }

    /// Creates a folder, and those around it, that other users of this machine can't open.
    static void CreateFolder(string folder)
    {
        if (Directory.Exists(folder)) return;
        if (Path.GetDirectoryName(folder) is { } outer) CreateFolder(outer);
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    static FileStream Create(string file)
    {
        CreateFolder(Path.GetDirectoryName(file)!);
        return File.Create(file);
    }

    static void KeepNewest(string folder)
    {
        var (bytes, count, folders) = (0L, 0, new HashSet<string> { folder });
        foreach (var kept in new DirectoryInfo(folder).GetFiles("*", SearchOption.AllDirectories)
            .Select(static kept => (File: kept, Time: kept.LastWriteTimeUtc, Bytes: kept.Exists ? kept.Length : 0))
            .OrderByDescending(static kept => kept.Time))
        {
            for (var place = kept.File.DirectoryName!; folders.Add(place); place = Path.GetDirectoryName(place)!) bytes += Block;
            if ((bytes += SizeOf(kept.Bytes)) > MostBytes || ++count > MostFiles) kept.File.Delete();
        }
        ForgetEmpty(folder);
    }

    /// Deletes all files of a sender. Renames the folder first, so that no new file can come into it meanwhile.
    public static void Forget(string folder)
    {
        if (!Directory.Exists(folder)) return;
        var gone = $"{folder}.{Guid.NewGuid():N}";
        try
        {
            Directory.Move(folder, gone);
        }
        catch (DirectoryNotFoundException)
        {
            // Another request is deleting the files already.
            return;
        }
        Directory.Delete(gone, recursive: true);
    }

    /// Deletes files of all senders that are older than `time`, and the folders that are empty then.
    public static void ForgetBefore(string folder, DateTime time)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var sender in Directory.EnumerateDirectories(folder))
        {
            foreach (var file in Directory.EnumerateFiles(sender, "*", SearchOption.AllDirectories))
                if (File.GetLastWriteTimeUtc(file) < time) File.Delete(file);
            ForgetEmpty(sender);
            ForgetIfEmpty(sender);
        }
    }

    /// Deletes inner folders first, so that the outer ones can become empty.
    static void ForgetEmpty(string folder)
    {
        foreach (var inner in Directory.GetDirectories(folder, "*", SearchOption.AllDirectories).OrderByDescending(static inner => inner.Length))
            ForgetIfEmpty(inner);
    }

    /// Deletes the folder if it is empty. The folder stays if another thread creates a file in it at this moment.
    static void ForgetIfEmpty(string folder)
    {
        try
        {
            if (!Directory.EnumerateFileSystemEntries(folder).Any()) Directory.Delete(folder);
        }
        catch (IOException)
        {
        }
    }

    /// Splits a path into folders and name. Replaces all characters that could lead out of the sender's folder.
    static string[] Read(string path)
    {
        string[] parts = [.. path.Split('/').Select(Tidy).Where(static part => part != "")];
        return parts.Length is > 0 and <= MostParts && !Array.Exists(parts, static part => part.Length > LongestName)
            ? parts : throw new ArgumentException("A file has a name of at most a hundred letters, in few folders.");
    }

    static string Tidy(string part) =>
        string.Concat(part.Select(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '.' ? c : '_')).TrimStart('.');
}

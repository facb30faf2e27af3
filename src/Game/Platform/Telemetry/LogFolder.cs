using System.IO.Compression;
using System.Text.Json;

namespace Fernwick;

/// Takes a file to its place, as ICloud.Send does.
public delegate Task LogSender(string path, Stream file, CancellationToken stop);

/// The logs of this computer until the cloud has them: packed files of JSON that say themselves where they go. Any thread may call.
public sealed class LogFolder(string folder)
{
    /// All logs go there.
    internal const string LOG_DIRECTORY_PREFIX = "Log/log_corvid001";

    const string VALID_COMPRESSED_LOG_FILE_EXTENSION = ".gz", TEMP_LOG_EXTENSION = ".tmp";

    public int Count() => Directory.Exists(folder) ? Directory.EnumerateFiles(folder).Count() : 0;

    /// A file is there with all it holds, or not at all.
    public void Write(string name, ReadOnlySpan<byte> json)
    {
        Directory.CreateDirectory(folder);
        var (fresh, file) = (Path.Combine(folder, $"{name}.new"), Path.Combine(folder, name + VALID_COMPRESSED_LOG_FILE_EXTENSION));
        using (var packed = new GZipStream(File.Create(fresh), CompressionLevel.Optimal)) packed.Write(json);
        File.Move(fresh, file, overwrite: true);
    }

    /// Those whose names begin so come first.
    public string? FindNext(string preferred) => Find(preferred).FirstOrDefault() ?? Find("").FirstOrDefault();

    IEnumerable<string> Find(string beginning) => Directory.Exists(folder) ? Directory.EnumerateFiles(folder, $"{beginning}*{VALID_COMPRESSED_LOG_FILE_EXTENSION}") : [];

    /// None for a file that is no log.
    public static string? ReadRemotePath(string file)
    {
        try
        {
            using var text = new StreamReader(new GZipStream(File.OpenRead(file), CompressionMode.Decompress));
            return Common.JsonToObject<ALog>(text.ReadToEnd()) is { } log && log.remotePath.StartsWith(LOG_DIRECTORY_PREFIX, StringComparison.Ordinal) ? log.remotePath : null;
        }
        catch (Exception e) when (e is InvalidDataException or JsonException)
        {
            return null;
        }
    }

    /// What was refused has to wait until all others are sent.
    public static void Park(string file) => File.Move(file, file + TEMP_LOG_EXTENSION, overwrite: true);

    public void RestoreTempFiles()
    {
        if (!Directory.Exists(folder)) return;
        foreach (var parked in Directory.GetFiles(folder, $"*{TEMP_LOG_EXTENSION}")) File.Move(parked, parked[..^TEMP_LOG_EXTENSION.Length], overwrite: true);
    }

    /// So many at once, and those that were refused when no others are left. What is no log stays.
    public async Task<int> SendAll(LogSender send, int most, CancellationToken stop)
    {
        if (!Find("").Any()) RestoreTempFiles();
        var logs = Find("").Select(static file => (File: file, RemotePath: ReadRemotePath(file))).Where(static log => log.RemotePath is not null).Take(most);
        return (await Task.WhenAll(logs.Select(log => Send(log.File, log.RemotePath!, send, stop)))).Count(static isSent => isSent);
    }

    /// Hands a log over, and forgets it. False when it is refused; an error when nobody can be reached.
    public static async Task<bool> Send(string file, string remotePath, LogSender send, CancellationToken stop)
    {
        try
        {
            await using var content = File.OpenRead(file);
            await send(remotePath, content, stop);
        }
        catch (HttpRequestException e) when (e.StatusCode is not null)
        {
            Park(file);
            return false;
        }
        File.Delete(file);
        return true;
    }
}

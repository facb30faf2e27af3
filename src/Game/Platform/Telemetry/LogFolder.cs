using System.IO.Compression;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Sends a file to this path, as `ICloud.Send` does.</summary>
public delegate Task LogSender(string path, Stream file, CancellationToken stop);

/// <summary>Keeps the logs of this computer until they are sent: packed JSON files that contain their own path in the cloud.
/// Can be used on any thread.</summary>
public sealed partial class LogFolder(string folder)
{
    /// <summary>Beginning of all logs' paths in the cloud.</summary>
    internal const string LogDirectoryPrefix = "Log/log";

    const string ValidCompressedLogFileExtension = ".gz", TempLogExtension = ".tmp", Unfinished = ".new";

    /// <summary>Matches the names of logs, also of unfinished and refused ones: they contain a time.
    /// Other files in the folder are not the game's.</summary>
    [GeneratedRegex(@"_\d{8}_?\d{6}(_\w+)*\.(gz|zip|new)(\.tmp|\.\w{32}\.part)?$")]
    internal static partial Regex Names { get; }

    /// <summary>Returns the number of logs that are ready to be sent.</summary>
    public int Count() => Find("*").Count();

    /// <summary>Writes a log. It gets its final name last, so that no unfinished one is ever sent.</summary>
    public void Write(string name, ReadOnlySpan<byte> json)
    {
        if (!Directory.Exists(folder)) Log.Info("LOG_SCHEDULER", $"[Log]CreateDir:{folder}");
        Directory.CreateDirectory(folder);
        var (fresh, file) = (Path.Combine(folder, name + Unfinished), Path.Combine(folder, name + ValidCompressedLogFileExtension));
        Log.Info("LOG_SCHEDULER", $"[Log]Write File:{file}");
        try
        {
            using (var packed = new GZipStream(File.Create(fresh), CompressionLevel.Optimal)) packed.Write(json);
            File.Move(fresh, file, overwrite: true);
        }
        catch
        {
            File.Delete(fresh);
            throw;
        }
    }

    // ---- reading

    /// <summary>Returns the next file to send, or null. Those whose names begin with `preferred` come first.</summary>
    public string? FindNext(string preferred) => Find($"{preferred}*").FirstOrDefault() ?? Find("*").FirstOrDefault();

    IEnumerable<string> Find(string name) =>
        Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder, name + ValidCompressedLogFileExtension).Where(static file => Names.IsMatch(file)) : [];

    /// <summary>Returns the log's path in the cloud, or null if the file is no log. Puts a file aside that can't be opened.</summary>
    public static string? ReadRemotePath(string file)
    {
        try
        {
            using var text = new StreamReader(new GZipStream(File.OpenRead(file), CompressionMode.Decompress));
            var path = Json.JsonToObject<ALog>(text.ReadToEnd())?.remotePath ?? "";
            if (path.StartsWith(LogDirectoryPrefix, StringComparison.Ordinal)) return path;
            Log.Info("LOG_SCHEDULER", "Invalid MetaFile");
        }
        catch (InvalidDataException e)
        {
            Log.Warning("LOG_SCHEDULER", $"SendLog.UnzipGzip:Fail. {e.Message}");
        }
        catch (JsonException)
        {
            Log.Warning("LOG_SCHEDULER", "SendLog.DeserializeJson:Fail");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("LOG_SCHEDULER", $"SendLog.UnzipGzip:Fail. {e.Message}");
            PutAside(file);
        }
        return null;
    }

    /// <summary>Lets a log wait until all others are sent.</summary>
    static void PutAside(string file) => File.Move(file, file + TempLogExtension, overwrite: true);

    // ---- sending

    /// <summary>Sends a log and deletes it. Returns false if the server refuses it: then it waits until all others are sent.
    /// Throws if the server can't be reached.</summary>
    public static async Task<bool> Send(string file, string remotePath, LogSender send, CancellationToken stop)
    {
        try
        {
            await using var content = File.OpenRead(file);
            await send(remotePath, content, stop);
        }
        catch (HttpRequestException e) when (e.StatusCode is not null)
        {
            PutAside(file);
            return false;
        }
        File.Delete(file);
        return true;
    }

    /// <summary>Sends up to `most` logs at once, and returns how many were accepted. Files that are no logs stay.</summary>
    public async Task<int> SendAll(LogSender send, int most, CancellationToken stop)
    {
        var logs = FindLogs();
        if (logs.Length == 0)
        {
            RestoreTempFiles();
            logs = FindLogs();
        }
        foreach (var (file, remotePath) in logs) Log.Info("SendLog", $"[{file}]->[{remotePath}]");
        return (await Task.WhenAll(logs.Select(log => Send(log.File, log.RemotePath, send, stop)))).Count(static isSent => isSent);

        (string File, string RemotePath)[] FindLogs() =>
            [.. Find("*").Select(static file => (file, ReadRemotePath(file)!)).Where(static log => log.Item2 is not null).Take(most)];
    }

    /// <summary>Makes refused logs ready to be sent again, and deletes those that a killed game has left unfinished.</summary>
    public void RestoreTempFiles()
    {
        if (!Directory.Exists(folder)) return;
        foreach (var parked in Directory.GetFiles(folder, $"*{TempLogExtension}"))
            File.Move(parked, parked[..^TempLogExtension.Length], overwrite: true);
        foreach (var half in Directory.GetFiles(folder, $"*{Unfinished}"))
            if (DateTime.UtcNow - File.GetLastWriteTimeUtc(half) > TimeSpan.FromHours(1)) File.Delete(half);
    }
}

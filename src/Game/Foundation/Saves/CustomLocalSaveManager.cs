using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernwick;

/// Keeps large records as files of the data folder, written beside the game. Of one file a
/// single write runs at a time, and only the newest record waits for its turn.
/// Without a folder nothing is kept.
public sealed partial class CustomLocalSaveManager(string folder) : SingletonComponent<CustomLocalSaveManager>
{
    /// Where in the data folder a record lies.
    public static class Path
    {
        public const string WORLDRANKINGDATA_PATH = "/WorldRankingData.txt";
        public const string COUNTRYRANKINGDATA_PATH = "/{0}_CountryRankingData.txt";
        public const string USERCOUNTRYCODELISTDATA_PATH = "/UserCountrycodeListData.txt";
        public const string COMPETITORMULTIPLAYCACHINGDATA_PATH = "/CompetitorMultiPlayCachingData.txt";

        /// Pictures that the player has taken of the screen.
        public const string SCREENSHOT_DIRECTORY = "/Screenshot";

        public static string GetString_CountryRankingData(string countryCode) => string.Format(COUNTRYRANKINGDATA_PATH, countryCode);
    }

    /// Milliseconds for files that are just being written.
    const int MostWait = 2000;

    readonly HashSet<string> _activePathHashSet = [];
    readonly Dictionary<string, object> _waiting = [];

    /// The player has deleted all, and the game ends: what still arrives leaves nothing behind.
    bool _isDeleted;

    int _running;
    public bool IsWriting => Volatile.Read(in _running) > 0;

    public void ThreadSetObject(string path, object record)
    {
        if (folder == "" || _isDeleted) return;
        if (_activePathHashSet.Contains(path)) _waiting[path] = record;
        else ExecuteSetJob(path, record);
    }

    /// The record becomes a text here, since it may change at once; packing and writing it happen beside the game.
    void ExecuteSetJob(string path, object record)
    {
        var json = Json.ObjectToJson(record);
        _activePathHashSet.Add(path);
        Interlocked.Increment(ref _running);
        World.RunJob(
            () =>
            {
                try
                {
                    SafeFile.Write(folder + path, Compression.CompressStringToString(json));
                    return path;
                }
                finally
                {
                    Interlocked.Decrement(ref _running);
                }
            },
            OnCompleteJob,
            e =>
            {
                Log.Error("Save", $"{path} was not saved.", e);
                OnCompleteJob(path);
            });
    }

    void OnCompleteJob(string path)
    {
        _activePathHashSet.Remove(path);
        if (_waiting.Remove(path, out var record)) ExecuteSetJob(path, record);
    }

    /// None when there is no such file, or when neither it nor the version before can be read.
    public T? GetObject<T>(string path) where T : class
    {
        if (folder == "") return null;
        try
        {
            return SafeFile.Read(folder + path, static text => LocalSaveManager.ReadObject<T>(text.Trim()));
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error("Save", $"Failed GetObject. Path : {path}", e);
            return null;
        }
    }

    /// Each may have a version before, or one that was not finished.
    [GeneratedRegex(@"^(WorldRankingData|\w*_CountryRankingData|UserCountrycodeListData|CompetitorMultiPlayCachingData)\.txt(\.old|\.new)?$")]
    static partial Regex RecordNames { get; }

    [GeneratedRegex(@"^(Island_\d+|temp)\.jpg(\.old|\.new)?$")]
    static partial Regex ScreenshotNames { get; }

    public void DeleteAll()
    {
        _isDeleted = true;
        _waiting.Clear();
        if (folder == "") return;
        SpinWait.SpinUntil(() => !IsWriting, MostWait);
        if (Directory.Exists(folder)) DataFolder.DeleteFiles(folder, RecordNames);
        DataFolder.DeleteTree(folder + Path.SCREENSHOT_DIRECTORY, ScreenshotNames);
    }
}

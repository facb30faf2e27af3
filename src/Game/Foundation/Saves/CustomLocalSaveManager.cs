using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Saves large records as files in the data folder, on another thread. Each file has one write at a time. If several records wait for the
/// same file, only the newest is written. Without a folder, nothing is saved.</summary>
public sealed partial class CustomLocalSaveManager(string folder) : SingletonComponent<CustomLocalSaveManager>
{
    /// <summary>Paths in the data folder. "Delete account" deletes all files that are named here.</summary>
    public static class Path
    {
        public const string WorldRankingDataPath = "/WorldRankingData.txt";
        public const string CountryRankingDataPath = "/{0}_CountryRankingData.txt";
        public const string UserCountryCodeListDataPath = "/UserCountrycodeListData.txt";
        public const string CompetitorMultiPlayCachingDataPath = "/CompetitorMultiPlayCachingData.txt";

        /// <summary>Pictures that the player has taken of the screen.</summary>
        public const string ScreenshotDirectory = "/Screenshot";

        public static string GetString_CountryRankingData(string countryCode) => string.Format(CountryRankingDataPath, countryCode);
    }

    const int DeletionTimeoutMilliseconds = 2000;

    /// <summary>Paths of the files that are being written.</summary>
    readonly HashSet<string> _activePathHashSet = [];

    /// <summary>Newest record for each file that is being written. It is written when the running write has ended.</summary>
    readonly Dictionary<string, object> _waiting = [];

    /// <summary>True once the player has deleted everything. Nothing is saved any more until the game ends.</summary>
    bool _isDeleted;

    /// <summary>Number of files that are being written.</summary>
    int _running;
    public bool IsWriting => Volatile.Read(in _running) > 0;

    /// <summary>Saves a record under one of the paths in `Path`, on another thread.</summary>
    public void ThreadSetObject(string path, object record)
    {
        if (folder == "" || _isDeleted) return;
        if (_activePathHashSet.Contains(path)) _waiting[path] = record;
        else ExecuteSetJob(path, record);
    }

    /// <summary>Converts the record to text at once, because it may change. Packing and writing happen on another thread.</summary>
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

    /// <summary>Returns null if there is no such file, or if neither it nor its former version can be read.</summary>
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

    /// <summary>Matches the names of all files in `Path`, such as "US_CountryRankingData.txt",
    /// with their former versions (.old) and unfinished ones (.new).</summary>
    static Regex RecordNames { get; } = new($@"^({string.Join('|', typeof(Path).GetFields()
        .Select(static field => (string)field.GetRawConstantValue()!).Where(static path => path.EndsWith(".txt", StringComparison.Ordinal))
        .Select(static path => Regex.Escape(path[1..]).Replace(@"\{0}", @"\w*")))})(\.old|\.new)?$");

    [GeneratedRegex(@"^(Island_\d+|temp)\.jpg(\.old|\.new)?$")]
    static partial Regex ScreenshotNames { get; }

    /// <summary>Deletes all records and screenshots, and saves nothing from then on.</summary>
    public void DeleteAll()
    {
        _isDeleted = true;
        _waiting.Clear();
        if (folder == "") return;
        SpinWait.SpinUntil(() => !IsWriting, DeletionTimeoutMilliseconds);
        if (Directory.Exists(folder)) DataFolder.DeleteFiles(folder, RecordNames);
        DataFolder.DeleteTree(folder + Path.ScreenshotDirectory, ScreenshotNames);
    }
}

using System.Diagnostics;
using System.Globalization;

namespace Fernwick;

/// <summary>Opens the bundle of all levels when the game starts, and returns its files. The loader is kept when scenes change.</summary>
public sealed class LevelLoader : Component, ILevelFiles
{
    public const string BundleDirName = "LevelBundle";
    public const string BundleFileName = "levelbundledata";
    public const string LevelDirRoot = "Levels";

    /// <summary>Shared by all worlds.</summary>
    static readonly Lazy<LevelBundle> _shipped =
        new(static () => Content.IsForDevelopers ? LevelBundle.FromTexts() : LevelBundle.FromArchive(BundlePath));

    LevelBundle? _bundle;
    bool _isLoaded;

    public static string BundleDir => Path.Combine(Content.Installation, BundleDirName);
    public static string BundlePath => Path.Combine(BundleDir, BundleFileName);

    public static LevelLoader Instance => World.Current.Find<LevelLoader>() ?? Create();

    static LevelLoader Create()
    {
        var loader = new Node(World.Current, nameof(LevelLoader)).Add<LevelLoader>();
        World.Current.Scenes.Keep(loader.Node);
        World.Current.Set(loader);
        World.Current.Set<ILevelFiles>(loader);
        return loader;
    }

    // ---- the bundle

    public static void Initialize() => Instance.StartRoutine(Instance.ProcessLoad());

    /// <summary>True once loading has ended, even if the bundle could not be opened: then there are no levels, and none can be started.</summary>
    public static bool IsLoaded => Instance._isLoaded;

    /// <summary>False until the levels are loaded, and if their file is missing or damaged.</summary>
    public static bool HasLevels => Instance._bundle is { Names.Count: > 0 };

    IEnumerator<Wait> ProcessLoad()
    {
        if (_bundle is not null) yield break;
        var start = Stopwatch.GetTimestamp();
        try
        {
            _bundle = _shipped.Value;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error("Level", $"The levels can't be opened: {e.Message}");
        }
        Log.Info("Level", $"Bundle Loading Time : {Stopwatch.GetElapsedTime(start).TotalSeconds}s");
        _isLoaded = true;
        yield return Wait.NextFrame;
    }

    /// <summary>Closes the bundle. Loaded levels stay valid, but no others can be loaded until `Initialize` is called again.</summary>
    public static void Unload() => Instance._bundle = null;

    // ---- levels

    public static string GetBriefPath(int fileLevelGroup, int fileLevelID) =>
        $"{LevelDirRoot}/{fileLevelGroup}/{nameof(InGameLevelData_Build_Brief)}/{fileLevelID}.level";
    public static string GetExceptBriefPath(int fileLevelGroup, int fileLevelID) =>
        $"{LevelDirRoot}/{fileLevelGroup}/{nameof(InGameLevelData_Build_ExceptBrief)}/{fileLevelID}.level";

    public static InGameLevelData_Build_Brief? LoadBuildBriefData(int fileLevelGroup, int fileLevelID) =>
        GetAsset<InGameLevelData_Build_Brief>(GetBriefPath(fileLevelGroup, fileLevelID));
    public static InGameLevelData_Build_ExceptBrief? LoadBuildExceptBriefData(int fileLevelGroup, int fileLevelID) =>
        GetAsset<InGameLevelData_Build_ExceptBrief>(GetExceptBriefPath(fileLevelGroup, fileLevelID));

    public static List<InGameLevelData_Build_Brief>? LoadAllBuildBriefData(int fileLevelGroup) =>
        GetAllAsset<InGameLevelData_Build_Brief>($"{LevelDirRoot}/{fileLevelGroup}/{nameof(InGameLevelData_Build_Brief)}/");
    public static List<InGameLevelData_Build_ExceptBrief>? LoadAllBuildExceptBriefData(int fileLevelGroup) =>
        GetAllAsset<InGameLevelData_Build_ExceptBrief>($"{LevelDirRoot}/{fileLevelGroup}/");
    public static List<InGameLevelSubData_Brief>? LoadAllBriefData(int fileLevelGroup) =>
        LoadAllBuildBriefData(fileLevelGroup)?.ConvertAll(static brief => brief.briefData);

    public List<int> GetFileLevelList(int fileGroup)
    {
        var levels = new List<int>();
        foreach (var file in LoadAllBuildBriefData(fileGroup) ?? [])
        {
            if (int.TryParse(file.name, CultureInfo.InvariantCulture, out var level)) levels.Add(level);
            else Log.Error("Level", $"Invalid name(non number) of LevelDataBuildBrief. name : {file.name}");
        }
        levels.Sort();
        return levels;
    }

    public bool HasPiece(int fileGroup, int fileLevel, int pieceID) =>
        LoadBuildExceptBriefData(fileGroup, fileLevel) is not { } level || level.propertyData.ContainsElement(pieceID)
        || level.boardData.ContainsElement(pieceID) || level.firstSpawnData.ContainsElement(pieceID);

    public bool HasGoal(int fileGroup, int fileLevel, int elementID) =>
        LoadBuildBriefData(fileGroup, fileLevel)?.briefData.ContainsElement(elementID) is true;

    static T? GetAsset<T>(string path) where T : AInGameLevelData_Build => Instance._bundle?.Load<T>(path);

    /// <summary>Returns all files of this type in a folder, or null without a bundle.</summary>
    static List<T>? GetAllAsset<T>(string dir) where T : AInGameLevelData_Build
    {
        if (Instance._bundle is not { } bundle) return null;
        var start = dir.ToLowerInvariant();
        var found = new List<T>();
        foreach (var name in bundle.Names)
            if (name.StartsWith(start, StringComparison.Ordinal) && bundle.Load<T>(name) is { } level) found.Add(level);
        return found;
    }
}

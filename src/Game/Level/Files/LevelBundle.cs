using System.IO.Compression;
using System.Text.Json;

namespace Fernwick;

/// <summary>Holds all levels by their paths. A release reads the levels from one packed archive. A development build reads their texts, and reads a
/// changed text again at the next start of its level.</summary>
public sealed class LevelBundle
{
    const string TextFolder = "Levels";
    const int LargestLevel = 10_000_000;

    readonly Dictionary<string, Func<AInGameLevelData_Build?>> _files = [];

    /// <summary>All paths, in lower case. The briefs of a group are sorted by level.</summary>
    public IReadOnlyCollection<string> Names => _files.Keys;

    public T? Load<T>(string path) where T : AInGameLevelData_Build => _files.GetValueOrDefault(path.ToLowerInvariant())?.Invoke() as T;

    void Add(string path, Func<AInGameLevelData_Build?> load) => _files[path.ToLowerInvariant()] = load;

    // ---- texts

    public static LevelBundle FromTexts()
    {
        var bundle = new LevelBundle();
        foreach (var (group, level) in ListTexts())
        {
            var text = new TextFile($"{TextFolder}/{group}/{level}.txt", $"{level}");
            bundle.Add(LevelLoader.GetBriefPath(group, level), () => text.Get().Brief);
            bundle.Add(LevelLoader.GetExceptBriefPath(group, level), () => text.Get().ExceptBrief);
        }
        return bundle;
    }

    static List<(int group, int level)> ListTexts()
    {
        var levels = new List<(int, int)>();
        foreach (var folder in Directory.EnumerateDirectories(Content.FileOf(TextFolder)))
            foreach (var file in Directory.EnumerateFiles(folder, "*.txt"))
                if (int.TryParse(Path.GetFileName(folder), out var group) && int.TryParse(Path.GetFileNameWithoutExtension(file), out var level))
                    levels.Add((group, level));
        levels.Sort();
        return levels;
    }

    /// <summary>Reads a level again if its text has changed.</summary>
    sealed class TextFile(string file, string name)
    {
        DateTime _time;
        (InGameLevelData_Build_Brief? Brief, InGameLevelData_Build_ExceptBrief? ExceptBrief) _level;

        internal (InGameLevelData_Build_Brief? Brief, InGameLevelData_Build_ExceptBrief? ExceptBrief) Get()
        {
            lock (this)
            {
                var changed = File.GetLastWriteTimeUtc(Content.FileOf(file));
                if (changed == _time) return _level;
                _time = changed;
                var faults = new List<Fault>();
                var text = LevelText.Read(file, File.ReadAllText(Content.FileOf(file)), faults);
                _level = faults.Count == 0 ? Build(text, name) : default;
                foreach (var fault in faults) Log.Error("Level", $"{fault}");
                return _level;
            }
        }
    }

    static (InGameLevelData_Build_Brief, InGameLevelData_Build_ExceptBrief) Build(InGameLevelData_Editor level, string name) =>
        (new() { name = name, briefData = level.briefData! }, level.MakeExceptBriefData(name));

    // ---- archive

    /// <summary>Packs all levels into an archive; the same texts give the same bytes. Returns the faults of all levels, and writes nothing if there
    /// are any. `leftOut`: levels that are marked as invalid, with the reason; their faults don't count.</summary>
    public static List<Fault> Pack(string archiveFile, List<Fault> leftOut)
    {
        var faults = new List<Fault>();
        using var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            foreach (var (group, level) in ListTexts())
                Pack(archive, group, level, File.ReadAllText(Content.FileOf($"{TextFolder}/{group}/{level}.txt")), faults, leftOut);
        }
        if (faults.Count > 0) return faults;
        Directory.CreateDirectory(Path.GetDirectoryName(archiveFile)!);
        File.WriteAllBytes(archiveFile, bytes.ToArray());
        return faults;
    }

    internal static void Pack(ZipArchive archive, int group, int level, string text, List<Fault> faults, List<Fault> leftOut)
    {
        var (file, found) = ($"{TextFolder}/{group}/{level}.txt", new List<Fault>());
        var data = LevelText.Read(file, text, found);
        if (data.editorData.status != InGameLevelDataStatus.None && data.IsInvalidLevel(out var reason))
        {
            leftOut.Add(new(new(file, 1), $"{reason}. {data.editorData.description}".TrimEnd()));
            return;
        }
        faults.AddRange(found);
        if (found.Count > 0) return;
        var (brief, exceptBrief) = Build(data, $"{level}");
        Write(archive, LevelLoader.GetBriefPath(group, level), brief);
        Write(archive, LevelLoader.GetExceptBriefPath(group, level), exceptBrief);
    }

    static void Write(ZipArchive archive, string path, AInGameLevelData_Build level)
    {
        var entry = archive.CreateEntry(path);
        entry.LastWriteTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);
        using var json = Json.WriteJson(level);
        using var stream = entry.Open();
        stream.Write(json.Written);
    }

    /// <summary>Opens the archive without unpacking any level. Each level is unpacked when it is first needed,
    /// and then shared by all worlds.</summary>
    public static LevelBundle FromArchive(string archiveFile)
    {
        var bundle = new LevelBundle();
        var archive = new ZipArchive(new MemoryStream(File.ReadAllBytes(archiveFile)));
        foreach (var entry in archive.Entries)
        {
            if (entry.FullName.Contains(nameof(InGameLevelData_Build_Brief)))
            {
                var brief = new Lazy<AInGameLevelData_Build?>(() => Unpack<InGameLevelData_Build_Brief>(entry));
                bundle.Add(entry.FullName, () => brief.Value);
            }
            else bundle.Add(entry.FullName, new PackedBoard(entry).Get);
        }
        return bundle;
    }

    /// <summary>Unpacks the part of a level that is only needed to play it. The unpacked part is freed when nobody uses it any more.</summary>
    sealed class PackedBoard(ZipArchiveEntry entry)
    {
        readonly WeakReference<AInGameLevelData_Build?> _unpacked = new(null);

        internal AInGameLevelData_Build? Get()
        {
            lock (_unpacked)
            {
                if (!_unpacked.TryGetTarget(out var level)) _unpacked.SetTarget(level = Unpack<InGameLevelData_Build_ExceptBrief>(entry));
                return level;
            }
        }
    }

    /// <summary>Returns null if the file is damaged: then the level can't be started.</summary>
    static T? Unpack<T>(ZipArchiveEntry entry) where T : AInGameLevelData_Build
    {
        try
        {
            if (entry.Length > LargestLevel) throw new InvalidDataException("It is too large.");
            var json = new byte[entry.Length];
            lock (entry.Archive)
            {
                using var stream = entry.Open();
                stream.ReadExactly(json);
            }
            return Json.JsonToObject<T>(json);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or JsonException)
        {
            Log.Error("Level", $"{entry.FullName} can't be read: {e.Message}");
            return null;
        }
    }
}

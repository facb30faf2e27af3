using SQLitePCL;
using static SQLitePCL.raw;

namespace Engine;

/// Opening the file, whatever has happened to it: a start ends, and takes along all that is left.
sealed partial class StoreFile
{
    /// Opens the file and reads all its values. A damaged one is put aside once, and another takes its place: with what the last good
    /// copy holds, or else with all that can still be read. A game that already plays knows better: then it is never an earlier state.
    internal static StoreFile Open(
        string folder, Dictionary<string, object> values, out StoreRepair? repair, Dictionary<string, object>? known = null)
    {
        Directory.CreateDirectory(folder);
        var (path, copy) = PathsIn(folder);
        var fresh = path + ".new";
        // The last repair broke off at its end.
        if (!HasContent(path) && !File.Exists(path + "-wal") && File.Exists(fresh)) File.Move(fresh, path, true);
        repair = null;
        try
        {
            if (HasContent(path) || !HasContent(copy) && !File.Exists(path + "-wal")) return Begin(path, values);
        }
        catch (StoreException e) when (e.IsDamage)
        {
            Log.Error("Store", $"{path} is damaged: {e.Message}");
        }
        repair = known is null ? Rescue(path, copy, values) : new(null, null, []);
        WriteWhole(fresh, known ?? values);
        var isCopyDamaged = known is null && repair.CopyTime is null && File.Exists(copy);
        repair = repair with { DamagedFile = PutAside(path) };
        if (isCopyDamaged) PutAside(copy);
        File.Move(fresh, path);
        values.Clear();
        KeepLastAside(folder);
        File.Delete(WitnessOf(path));
        return Begin(path, values);
    }

    static StoreFile Begin(string path, Dictionary<string, object> values)
    {
        var file = new StoreFile(path, values);
        // What begins anew lacks nothing.
        if (values.Count == 0) File.Delete(WitnessOf(path));
        file.CompareNumbers();
        return file;
    }

    /// What can be read where nothing can be written.
    internal static StoreRepair? Read(string folder, Dictionary<string, object> values)
    {
        var (path, copy) = PathsIn(folder);
        return TryRead(path, values, hasLog: true) || TryRead(path, values) || !HasContent(path) && !HasContent(copy)
            ? null : Rescue(path, copy, values);
    }

    static (string Path, string Copy) PathsIn(string folder) => (Path.Combine(folder, "store.db"), Path.Combine(folder, "store.copy.db"));
    static bool HasContent(string path) => new FileInfo(path) is { Exists: true, Length: > 0 };

    /// What the last good copy holds; nothing without one.
    internal static Dictionary<string, object> ReadCopy(string folder)
    {
        var values = new Dictionary<string, object>();
        TryRead(PathsIn(folder).Copy, values);
        return values;
    }

    /// A file by itself or with its log; all of it or nothing.
    static bool TryRead(string path, Dictionary<string, object> values, bool hasLog = false)
    {
        if (!HasContent(path)) return false;
        try
        {
            new StoreFile(path, values, isReadOnly: true, hasLog).Dispose();
            return true;
        }
        catch (StoreException e)
        {
            Log.Error("Store", $"{path} can't be read: {e.Message}");
            return false;
        }
    }

    // ---- the copy

    /// A file with these values: the last good copy is one. Whole before it takes the place of the one before.
    internal static void KeepCopy(string folder, Dictionary<string, object> values)
    {
        var (_, copy) = PathsIn(folder);
        var fresh = copy + ".new";
        WriteWhole(fresh, values);
        File.Move(fresh, copy, true);
    }

    static void WriteWhole(string path, Dictionary<string, object> values)
    {
        File.Delete(path);
        try
        {
            using (var file = new StoreFile(path, [], hasLog: false)) file.WriteToLog(values, [.. values.Keys]);
            using var written = File.OpenHandle(path, FileMode.Open, FileAccess.ReadWrite);
            RandomAccess.FlushToDisk(written);
        }
        catch
        {
            // On a full disk others need the room.
            File.Delete(path);
            throw;
        }
    }

    // ---- damage

    /// The last good copy is a whole: it goes before all that is left of the file itself. So does the file without its log, which may be
    /// one of another time. Else each value is taken from where it is sound, and a torn text where it is sound nowhere.
    static StoreRepair Rescue(string path, string copy, Dictionary<string, object> values)
    {
        var (left, torn) = (new Dictionary<string, object>(), new Dictionary<string, object>());
        Gather(path, left, torn);
        var isCopy = TryRead(copy, values);
        var isWhole = isCopy || TryRead(path, values);
        if (!isWhole) Gather(copy, left, torn);
        foreach (var (key, value) in torn) left.TryAdd(key, value);
        if (!isWhole) foreach (var (key, value) in left) values[key] = value;
        return new(null, isCopy ? File.GetLastWriteTimeUtc(copy) : null, left);
    }

    /// Adds what a damaged file still holds; texts that are not what was written come apart.
    static void Gather(string path, Dictionary<string, object> sound, Dictionary<string, object> torn)
    {
        if (!HasContent(path)) return;
        foreach (var hasLog in (ReadOnlySpan<bool>)[true, false])
        {
            var opened = hasLog
                ? sqlite3_open_v2(path, out var database, SQLITE_OPEN_READWRITE, null)
                : sqlite3_open_v2($"{new Uri(path).AbsoluteUri}?immutable=1", out database, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, null);
            using (database)
            {
                if (opened != SQLITE_OK) continue;
                // It stays as it is, and is read even where its end is missing.
                sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
                sqlite3_exec(database, "PRAGMA locking_mode = EXCLUSIVE; PRAGMA writable_schema = ON");
                GatherRows(database, sound, torn);
            }
        }
    }

    /// From both ends of the table: a torn page lies in the way. Then value by value.
    static void GatherRows(sqlite3 database, Dictionary<string, object> sound, Dictionary<string, object> torn)
    {
        var keys = new HashSet<string>();
        foreach (var order in (ReadOnlySpan<string>)["", " DESC"])
        {
            if (sqlite3_prepare_v2(database, $"SELECT key FROM entries ORDER BY key{order}", out var rows) != SQLITE_OK) return;
            using (rows) while (sqlite3_step(rows) == SQLITE_ROW) keys.Add(sqlite3_column_text(rows, 0).utf8_to_string());
        }
        keys.Remove(Reserved);
        if (sqlite3_prepare_v2(database, "SELECT key, value, sum FROM entries WHERE key = ?", out var row) != SQLITE_OK) return;
        using (row)
            foreach (var key in keys)
            {
                sqlite3_bind_text(row, 1, key);
                if (sqlite3_step(row) == SQLITE_ROW)
                {
                    if (TryReadValue(row, key, out var value)) sound.TryAdd(key, value);
                    else if (value is Utf8) torn.TryAdd(key, value);
                }
                sqlite3_reset(row);
            }
    }

    /// The log goes first: it must never meet a file that it doesn't belong to. Answers where the file lies now; none when there was none.
    static string? PutAside(string path)
    {
        var aside = Path.Combine(Path.GetDirectoryName(path)!, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fffffff}.db");
        // Looking at the file may have left an empty log.
        if (new FileInfo(path + "-wal") is { Exists: true, Length: 0 } empty) empty.Delete();
        foreach (var part in (ReadOnlySpan<string>)["-wal", ""]) if (File.Exists(path + part)) File.Move(path + part, aside + part);
        return File.Exists(aside) ? aside : null;
    }

    /// On a disk that fails again and again they would fill it.
    static void KeepLastAside(string folder)
    {
        var files = Directory.GetFiles(folder).Where(static file => AsideNames.IsMatch(Path.GetFileName(file)));
        foreach (var old in files.GroupBy(static file => file.Replace("-wal", "")).OrderByDescending(static file => file.Key).Skip(MostAside))
            foreach (var part in old)
                try
                {
                    File.Delete(part);
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    Log.Warning("Store", $"{part} stays: {e.Message}");
                }
    }
}

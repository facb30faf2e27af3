using Microsoft.Win32.SafeHandles;
using SQLitePCL;
using static SQLitePCL.raw;

namespace Engine;

/// <summary>Opens the file. A damaged one is repaired or replaced, so that the game always starts.</summary>
sealed partial class StoreFile
{
    /// <summary>Opens the file and reads all its values. A damaged file is renamed and replaced by a new one, with the values of the last good copy,
    /// or else with all that can still be read. A running game passes its own values as `known`: they are newer than any copy.</summary>
    internal static StoreFile Open(
        string folder, Dictionary<string, object> values, out StoreRepair? repair, Dictionary<string, object>? known = null)
    {
        Directory.CreateDirectory(folder);
        var (path, copy) = PathsIn(folder);
        var fresh = path + ".new";
        // The last repair was interrupted before its final step.
        if (!HasContent(path) && !File.Exists(path + "-wal") && File.Exists(fresh)) File.Move(fresh, path, true);
        repair = null;
        try
        {
            var hasLog = File.Exists(path + "-wal");
            if (HasContent(path) || !HasContent(copy) && !hasLog)
            {
                using var shared = known is null ? Share(path) : null;
                var file = Begin(path, values);
                // Use the file unless it is empty while the copy has values. After everything was deleted, both are empty.
                if (values.Count > 0 || hasLog || !HasContent(copy) || TryRead(copy, values) && values.Count == 0) return file;
                // The file is empty and its log is missing, which held all values of a new player. Use the copy.
                file.Dispose();
                shared?.Dispose();
                File.Delete(path);
            }
        }
        catch (StoreException e) when (e.IsDamage || e.IsOthers && HasContent(copy))
        {
            Log.Error("Store", $"{path} is damaged: {e.Message}");
        }
        repair = known is null ? Rescue(path, copy, values) : new(null, null, []);
        WriteNewFile(fresh, known ?? values);
        var isCopyDamaged = known is null && repair.CopyTime is null && File.Exists(copy);
        repair = repair with { DamagedFile = PutAside(path) };
        if (isCopyDamaged) PutAside(copy);
        File.Move(fresh, path);
        values.Clear();
        DeleteOldDamagedFiles(folder);
        File.Delete(SyncedNumberPath(path));
        return Begin(path, values);
    }

    /// <summary>Longest wait for a program that has the file to itself, in milliseconds.</summary>
    const int Patience = 5000;

    /// <summary>On Windows, keeps other programs from having the file to themselves, as some virus scanners do for a moment: SQLite would give up,
    /// and the game would take a file that can't be read for a damaged one. Waits for such a program, and throws if that takes too long. Does nothing
    /// on other systems, where each program can always read; closing this handle there would open SQLite's locks.</summary>
    static SafeFileHandle? Share(string path)
    {
        const int SharingViolation = unchecked((int)0x80070020);
        for (var began = Environment.TickCount64; OperatingSystem.IsWindows() && File.Exists(path); Thread.Sleep(5))
            try
            {
                return File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            }
            catch (IOException e) when (e.HResult == SharingViolation)
            {
                if (Environment.TickCount64 - began > Patience) throw new StoreException(e.Message, SQLITE_BUSY) { IsHeld = true };
            }
            catch (UnauthorizedAccessException)
            {
                break;
            }
        return null;
    }

    static StoreFile Begin(string path, Dictionary<string, object> values)
    {
        var file = new StoreFile(path, values);
        // Delete the number of the last synced write if it belongs to an older file: it would report missing writes in the new one.
        if (values.Count == 0) File.Delete(SyncedNumberPath(path));
        file.CompareNumbers();
        return file;
    }

    /// <summary>Reads the values from a folder that can't be written to. Returns null if the file could be read as a whole.</summary>
    internal static StoreRepair? Read(string folder, Dictionary<string, object> values)
    {
        var (path, copy) = PathsIn(folder);
        return TryRead(path, values, hasLog: true) || TryRead(path, values) || !HasContent(path) && !HasContent(copy)
            ? null : Rescue(path, copy, values);
    }

    static (string Path, string Copy) PathsIn(string folder) => (Path.Combine(folder, "store.db"), Path.Combine(folder, "store.copy.db"));
    static bool HasContent(string path) => new FileInfo(path) is { Exists: true, Length: > 0 };

    /// <summary>Returns the values of the last good copy; none if there is no copy.</summary>
    internal static Dictionary<string, object> ReadCopy(string folder)
    {
        var values = new Dictionary<string, object>();
        TryRead(PathsIn(folder).Copy, values);
        return values;
    }

    /// <summary>Reads all values of a file. Returns false, and no values, if any part is damaged.</summary>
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

    /// <summary>Replaces the last good copy, once the new one is complete.</summary>
    internal static void WriteCopy(string folder, Dictionary<string, object> values)
    {
        var (_, copy) = PathsIn(folder);
        var fresh = copy + ".new";
        WriteNewFile(fresh, values);
        File.Move(fresh, copy, true);
    }

    static void WriteNewFile(string path, Dictionary<string, object> values)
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
            // Don't leave half a file on a full disk.
            File.Delete(path);
            throw;
        }
    }

    // ---- damage

    /// <summary>Chooses the values for a damaged file: all those of the last good copy, or else all those of the file without its log. If neither can
    /// be read as a whole, takes every undamaged value from both. Damaged texts are used only if there is no undamaged one.</summary>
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

    /// <summary>Collects the values that can still be read in a damaged file. Texts with a wrong checksum go into `torn`.</summary>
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
                // Leaves the file unchanged on closing. With `writable_schema`, SQLite also reads a file whose end is missing.
                sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
                sqlite3_exec(database, "PRAGMA locking_mode = EXCLUSIVE; PRAGMA writable_schema = ON");
                GatherRows(database, sound, torn);
            }
        }
    }

    /// <summary>Reads the keys from both ends of the table, because reading stops at a damaged page, and then each value by its key.</summary>
    static void GatherRows(sqlite3 database, Dictionary<string, object> sound, Dictionary<string, object> torn)
    {
        var keys = new HashSet<string>();
        foreach (var order in (ReadOnlySpan<string>)["", " DESC"])
        {
            if (sqlite3_prepare_v2(database, $"SELECT key FROM entries ORDER BY key{order}", out var rows) != SQLITE_OK) return;
            using (rows) while (sqlite3_step(rows) == SQLITE_ROW) keys.Add(sqlite3_column_text(rows, 0).utf8_to_string());
        }
        keys.Remove(ReservingKey);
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

    /// <summary>Renames a damaged file and its log. Returns the new path, or null if there was no file.
    /// Moves the log first: SQLite would apply it to the new file.</summary>
    static string? PutAside(string path)
    {
        var aside = Path.Combine(Path.GetDirectoryName(path)!, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fffffff}.db");
        // Reading the file may have created an empty log.
        if (new FileInfo(path + "-wal") is { Exists: true, Length: 0 } empty) empty.Delete();
        foreach (var part in (ReadOnlySpan<string>)["-wal", ""]) if (File.Exists(path + part)) File.Move(path + part, aside + part);
        return File.Exists(aside) ? aside : null;
    }

    /// <summary>Keeps only the latest damaged files: otherwise a failing disk would fill up with them.</summary>
    static void DeleteOldDamagedFiles(string folder)
    {
        var files = Directory.GetFiles(folder).Where(static file => DamagedNames.IsMatch(Path.GetFileName(file)));
        foreach (var old in files.GroupBy(static file => file.Replace("-wal", "")).OrderByDescending(static file => file.Key).Skip(MaxDamagedFiles))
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

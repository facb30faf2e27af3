using System.Text.RegularExpressions;
using SQLitePCL;
using static SQLitePCL.raw;

namespace Engine;

/// <summary>The SQLite file of a store: one table of keys and values.
/// Writes go to a log beside it (`-wal`), so each is saved completely or not at all.</summary>
sealed partial class StoreFile : IDisposable
{
    const int SparePages = 64;

    const int MaxDamagedFiles = 4;

    /// <summary>Key of a row that only reserves space in the file. A killed game may leave it there.</summary>
    const string ReservingKey = "";

    /// <summary>Free disk space that the game leaves to other programs.</summary>
    const long MinFreeBytes = 50 * 1024 * 1024;

    /// <summary>File access without locks: SQLite can't read a log otherwise if the folder can't be written to.</summary>
    static readonly string _withoutLocks = OperatingSystem.IsWindows() ? "win32-none" : "unix-none";

    readonly string _path;
    readonly sqlite3 _database;
    readonly sqlite3_stmt _begin = null!, _commit = null!, _set = null!, _delete = null!;
    bool _isLogShort;

    static StoreFile() => Batteries_V2.Init();

    /// <summary>Reads all values; throws if the file is damaged. Without `hasLog`, it writes no log and ignores one beside the file.</summary>
    StoreFile(string path, Dictionary<string, object> values, bool isReadOnly = false, bool hasLog = true)
    {
        _path = path;
        var opened = isReadOnly
            ? sqlite3_open_v2($"{new Uri(path).AbsoluteUri}?{(hasLog ? $"vfs={_withoutLocks}" : "immutable=1")}", out _database,
                SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, null)
            : sqlite3_open_v2(path, out _database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, null);
        try
        {
            Check(opened);
            // Closing would move the log into the file. Not allowed until both are known to be sound.
            sqlite3_db_config(_database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
            // Exclusive: keeps out a second copy of the game, and the log needs no shared memory.
            Run("PRAGMA locking_mode = EXCLUSIVE");
            if (!isReadOnly)
            {
                sqlite3_busy_timeout(_database, 500);
                if (IsOthers()) throw new StoreException("store.db belongs to another program.", SQLITE_AUTH) { IsOthers = true };
                Run("PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000");
                ShortenLogOnFullDisk();
                Run($"PRAGMA journal_mode = {(hasLog ? "WAL" : "OFF")}");
                if (IsEmpty()) Run("CREATE TABLE entries (key TEXT PRIMARY KEY, value, sum INTEGER) WITHOUT ROWID");
                if (!HasSums()) Run("ALTER TABLE entries ADD COLUMN sum INTEGER");
            }
            Load(values);
            if (!isReadOnly) sqlite3_db_config(_database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, out _);
            _begin = Prepare("BEGIN IMMEDIATE");
            _commit = Prepare("COMMIT");
            _set = Prepare("INSERT INTO entries (key, value, sum) VALUES (?, ?, ?)"
                + " ON CONFLICT DO UPDATE SET value = excluded.value, sum = excluded.sum");
            _delete = Prepare("DELETE FROM entries WHERE key = ?");
        }
        catch
        {
            values.Clear();
            Dispose();
            throw;
        }
    }

    void Load(Dictionary<string, object> values)
    {
        using (var check = Prepare("PRAGMA quick_check(1)"))
        {
            Step(check);
            if (sqlite3_column_text(check, 0).utf8_to_string() is var answer and not "ok") throw new StoreException(answer, SQLITE_CORRUPT);
        }
        using var rows = Prepare("SELECT key, value, sum FROM entries");
        while (Step(rows))
        {
            var key = sqlite3_column_text(rows, 0).utf8_to_string();
            if (key == ReservingKey) continue;
            if (!TryReadValue(rows, key, out var value)) throw new StoreException($"'{key}' is not what was written.", SQLITE_CORRUPT);
            values[key] = value;
        }
    }

    /// <summary>Returns false if the value doesn't match its checksum.</summary>
    static bool TryReadValue(sqlite3_stmt row, string key, out object value)
    {
        value = sqlite3_column_type(row, 1) switch
        {
            SQLITE_INTEGER => sqlite3_column_int(row, 1),
            SQLITE_FLOAT => (float)sqlite3_column_double(row, 1),
            _ => new Utf8(sqlite3_column_blob(row, 1).ToArray()),
        };
        return sqlite3_column_type(row, 2) == SQLITE_NULL || sqlite3_column_int64(row, 2) == Checksum.Of(key, value);
    }

    /// <summary>Returns true if another program has made the database. The game's own table is recognised by at least two of three parts of its
    /// definition, because a damaged letter can spoil one of them.</summary>
    bool IsOthers()
    {
        using var tables = Prepare("SELECT count(*), max((sql LIKE '%entries (%') + (sql LIKE '%key TEXT PRIMARY KEY, value%')"
            + " + (sql LIKE '%WITHOUT ROWID%')) FROM sqlite_schema");
        return Step(tables) && sqlite3_column_int(tables, 0) > 0 && sqlite3_column_int(tables, 1) < 2;
    }

    bool IsEmpty()
    {
        using var tables = Prepare("SELECT 1 FROM sqlite_schema");
        return !Step(tables);
    }

    /// <summary>Returns true if the table has checksums. Files of the game's first versions have none.</summary>
    bool HasSums()
    {
        using var columns = Prepare("SELECT 1 FROM pragma_table_info('entries') WHERE name = 'sum'");
        return Step(columns);
    }

    /// <summary>Writes the values of these keys, and deletes the keys that have none: all of them or, after an exception, none.
    /// If the disk has no room for a longer log, the log is first moved into the file and then reused.</summary>
    internal void Write(Dictionary<string, object> values, HashSet<string> keys)
    {
        try
        {
            WriteToLog(values, keys);
        }
        catch (StoreException e) when (!e.IsDamage)
        {
            ShortenLog();
            Run("PRAGMA wal_checkpoint");
            WriteToLog(values, keys);
        }
    }

    void WriteToLog(Dictionary<string, object> values, HashSet<string> keys)
    {
        try
        {
            Execute(_begin);
            foreach (var key in keys)
            {
                var change = values.TryGetValue(key, out var value) ? _set : _delete;
                sqlite3_bind_text(change, 1, key);
                if (value is int whole) sqlite3_bind_int(change, 2, whole);
                else if (value is float real) sqlite3_bind_double(change, 2, real);
                else if (value is Utf8 text) sqlite3_bind_text(change, 2, text.Bytes);
                if (value is not null) sqlite3_bind_int64(change, 3, Checksum.Of(key, value));
                Execute(change);
            }
            Execute(_commit);
        }
        catch
        {
            sqlite3_exec(_database, "ROLLBACK");
            throw;
        }
    }

    void Execute(sqlite3_stmt statement)
    {
        try
        {
            Step(statement);
        }
        finally
        {
            sqlite3_reset(statement);
        }
    }

    // ---- the disk

    /// <summary>True once somebody has deleted or moved the file or its log: further writes would be lost.</summary>
    internal bool IsGone => !File.Exists(_path) || !File.Exists(_path + "-wal");

    /// <summary>Waits until the log is on the disk. Needs no lock: the game can write meanwhile.</summary>
    internal void Sync()
    {
        if (!File.Exists(_path + "-wal")) return;
        using var log = File.OpenHandle(_path + "-wal", FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
        RandomAccess.FlushToDisk(log);
    }

    /// <summary>Moves the log into the database file.</summary>
    internal void Checkpoint()
    {
        Run("PRAGMA wal_checkpoint");
        if (CountSparePages() < SparePages / 2 && HasRoom()) Reserve();
    }

    // ---- room for the log on a nearly full disk

    /// <summary>Keeps the log short on a nearly full disk: a long one would take the space that its content needs in the file.</summary>
    internal void ShortenLogOnFullDisk()
    {
        if (!_isLogShort && !HasRoom()) ShortenLog();
    }

    void ShortenLog()
    {
        Run("PRAGMA wal_autocheckpoint = 128; PRAGMA journal_size_limit = 524288");
        _isLogShort = true;
    }

    /// <summary>True if the disk has enough free space, or if that is unknown.</summary>
    bool HasRoom()
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(_path)!).AvailableFreeSpace > MinFreeBytes;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return true;
        }
    }

    int CountSparePages()
    {
        using var count = Prepare("PRAGMA freelist_count");
        Step(count);
        return sqlite3_column_int(count, 0);
    }

    /// <summary>Reserves space in the file by writing a large row and deleting it.
    /// On a full disk the log can only be moved into space that the file has already.</summary>
    void Reserve()
    {
        Run($"INSERT OR REPLACE INTO entries (key, value) VALUES ('{ReservingKey}', zeroblob({SparePages} * 4096)); PRAGMA wal_checkpoint");
        Run($"DELETE FROM entries WHERE key = '{ReservingKey}'");
    }

    // ---- deleting and closing

    /// <summary>Matches the names of the copy, of unfinished files and of the number beside the database.</summary>
    [GeneratedRegex(@"^store\.(db\.number|(copy\.db|db\.new|copy\.db\.new)(-journal|-wal)?)$")]
    static partial Regex CopyNames { get; }

    [GeneratedRegex(@"^damaged-\d{8}-\d{6}-\d{7}\.db(-wal)?$")]
    static partial Regex DamagedNames { get; }

    /// <summary>Deletes the copy and all damaged files, and erases deleted values from the file.</summary>
    internal void Wipe()
    {
        foreach (var names in (ReadOnlySpan<Regex>)[CopyNames, DamagedNames]) DataFolder.DeleteFiles(Path.GetDirectoryName(_path)!, names);
        Run("VACUUM; PRAGMA wal_checkpoint(TRUNCATE)");
    }

    public void Dispose()
    {
        foreach (var statement in (ReadOnlySpan<sqlite3_stmt?>)[_begin, _commit, _set, _delete]) statement?.Dispose();
        _database.Dispose();
    }

    // ---- statements

    internal void Run(string text) => Check(sqlite3_exec(_database, text));

    sqlite3_stmt Prepare(string text)
    {
        Check(sqlite3_prepare_v2(_database, text, out var statement));
        return statement;
    }

    /// <summary>Returns whether there is a row.</summary>
    bool Step(sqlite3_stmt statement)
    {
        var result = sqlite3_step(statement);
        if (result != SQLITE_DONE) Check(result);
        return result == SQLITE_ROW;
    }

    void Check(int result)
    {
        if (result is not (SQLITE_OK or SQLITE_ROW))
            throw new StoreException(sqlite3_errmsg(_database).utf8_to_string(), sqlite3_extended_errcode(_database));
    }
}

sealed class StoreException(string message, int code) : IOException(message)
{
    /// <summary>True if another program has made the file.</summary>
    internal bool IsOthers { get; init; }

    /// <summary>True if another program has the file to itself, not a second copy of the game.</summary>
    internal bool IsHeld { get; init; }

    /// <summary>True also if the disk can't be read, the end of the file is missing, or the table can't be found in it.</summary>
    internal bool IsDamage =>
        (code & 0xFF) is SQLITE_ERROR or SQLITE_CORRUPT or SQLITE_NOTADB || code is SQLITE_IOERR_READ or SQLITE_IOERR_SHORT_READ;
    internal bool IsInUse => (code & 0xFF) is SQLITE_BUSY;
}

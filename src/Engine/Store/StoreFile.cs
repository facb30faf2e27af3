using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using SQLitePCL;
using static SQLitePCL.raw;

namespace Engine;

/// The file behind a store: one table of keys and values. Writes go to a log beside it, so each is there whole or not at all.
sealed partial class StoreFile : IDisposable
{
    const int SparePages = 64;

    /// Of damaged files.
    const int MostAside = 4;

    /// The key of what only takes up room. A game that is killed may leave it.
    const string Reserved = "";

    /// Room that stays for others on the disk.
    const long SpareRoom = 50 * 1024 * 1024;

    /// Where nothing can be written, a log can be read only without them.
    static readonly string withoutLocks = OperatingSystem.IsWindows() ? "win32-none" : "unix-none";

    readonly string path;
    readonly sqlite3 database;
    readonly sqlite3_stmt begin = null!, commit = null!, set = null!, delete = null!;
    bool isLogShort;

    static StoreFile() => Batteries_V2.Init();

    /// Reads all values, or says what is damaged. Only the file that a game writes to has a log.
    StoreFile(string path, Dictionary<string, object> values, bool isReadOnly = false, bool hasLog = true)
    {
        this.path = path;
        var opened = isReadOnly
            ? sqlite3_open_v2($"{new Uri(path).AbsoluteUri}?{(hasLog ? $"vfs={withoutLocks}" : "immutable=1")}", out database,
                SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, null)
            : sqlite3_open_v2(path, out database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, null);
        try
        {
            Check(opened);
            // Closing brings the log's content home: not before both are known to be sound.
            sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
            // Exclusive: a second copy of the game is turned away, and the log needs no memory that processes share.
            Run("PRAGMA locking_mode = EXCLUSIVE");
            if (!isReadOnly)
            {
                sqlite3_busy_timeout(database, 500);
                Run("PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000");
                FitLog();
                Run($"PRAGMA journal_mode = {(hasLog ? "WAL" : "OFF")}");
                if (IsEmpty()) Run("CREATE TABLE entries (key TEXT PRIMARY KEY, value, sum INTEGER) WITHOUT ROWID");
                if (!HasSums()) Run("ALTER TABLE entries ADD COLUMN sum INTEGER");
            }
            Load(values);
            if (!isReadOnly) sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, out _);
            begin = Prepare("BEGIN IMMEDIATE");
            commit = Prepare("COMMIT");
            set = Prepare("INSERT INTO entries (key, value, sum) VALUES (?, ?, ?)"
                + " ON CONFLICT DO UPDATE SET value = excluded.value, sum = excluded.sum");
            delete = Prepare("DELETE FROM entries WHERE key = ?");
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
            if (key == Reserved) continue;
            if (!TryReadValue(rows, key, out var value)) throw new StoreException($"'{key}' is not what was written.", SQLITE_CORRUPT);
            values[key] = value;
        }
    }

    /// False when it is not what was written.
    static bool TryReadValue(sqlite3_stmt row, string key, out object value)
    {
        value = sqlite3_column_type(row, 1) switch
        {
            SQLITE_INTEGER => sqlite3_column_int(row, 1),
            SQLITE_FLOAT => (float)sqlite3_column_double(row, 1),
            _ => new Utf8(sqlite3_column_blob(row, 1).ToArray()),
        };
        return sqlite3_column_type(row, 2) == SQLITE_NULL || sqlite3_column_int64(row, 2) == SumOf(key, value);
    }

    /// One with other tables is not ours: it counts as damaged.
    bool IsEmpty()
    {
        using var tables = Prepare("SELECT 1 FROM sqlite_schema");
        return !Step(tables);
    }

    /// Files of the first versions have none.
    bool HasSums()
    {
        using var columns = Prepare("SELECT 1 FROM pragma_table_info('entries') WHERE name = 'sum'");
        return Step(columns);
    }

    /// The database notices damage to its own order, but not to what it holds.
    static uint SumOf(string key, object value)
    {
        var sum = Crc32C(uint.MaxValue, MemoryMarshal.AsBytes(key.AsSpan()));
        return value switch
        {
            int whole => BitOperations.Crc32C(sum, (uint)whole),
            float real => BitOperations.Crc32C(sum, BitConverter.SingleToUInt32Bits(real)),
            _ => Crc32C(sum, ((Utf8)value).Bytes),
        };
    }

    internal static uint SumOf(Dictionary<string, object> values)
    {
        var sum = 0u;
        foreach (var (key, value) in values) sum += SumOf(key, value);
        return sum;
    }

    static uint Crc32C(uint sum, ReadOnlySpan<byte> bytes)
    {
        for (; bytes.Length >= 8; bytes = bytes[8..]) sum = BitOperations.Crc32C(sum, BinaryPrimitives.ReadUInt64LittleEndian(bytes));
        foreach (var rest in bytes) sum = BitOperations.Crc32C(sum, rest);
        return sum;
    }

    /// Brings these keys to their values, or out of the file if they have none: all of them or, with an exception, none.
    /// Where the disk has no room for a longer log, its content goes home, and the log begins anew in its old place.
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
            Finish(begin);
            foreach (var key in keys)
            {
                var change = values.TryGetValue(key, out var value) ? set : delete;
                sqlite3_bind_text(change, 1, key);
                if (value is int whole) sqlite3_bind_int(change, 2, whole);
                else if (value is float real) sqlite3_bind_double(change, 2, real);
                else if (value is Utf8 text) sqlite3_bind_text(change, 2, text.Bytes);
                if (value is not null) sqlite3_bind_int64(change, 3, SumOf(key, value));
                Finish(change);
            }
            Finish(commit);
        }
        catch
        {
            sqlite3_exec(database, "ROLLBACK");
            throw;
        }
    }

    void Finish(sqlite3_stmt statement)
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

    /// Somebody has deleted or moved it, or its log: what is written now would go nowhere.
    internal bool IsGone => !File.Exists(path) || !File.Exists(path + "-wal");

    /// Waits until the log is on the disk. Needs no turn: writes may go on meanwhile.
    internal void Sync()
    {
        if (!File.Exists(path + "-wal")) return;
        using var log = File.OpenHandle(path + "-wal", FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
        RandomAccess.FlushToDisk(log);
    }

    // ---- whether the end is missing: a damaged log is read up to the damage, as if nothing had come after it

    /// Where the file's number stands once more, as soon as the disk has all up to it.
    static string WitnessOf(string path) => path + ".number";

    /// Goes up while the game is played.
    int number;

    /// The file has been further than it is now.
    internal bool LacksEnd { get; private set; }

    void CompareNumbers()
    {
        using (var version = Prepare("PRAGMA user_version"))
        {
            Step(version);
            number = sqlite3_column_int(version, 0);
        }
        if (ReadWitness() is var seen && seen <= number) return;
        (LacksEnd, number) = (true, seen);
    }

    int ReadWitness()
    {
        try
        {
            return int.TryParse(File.ReadAllText(WitnessOf(path)), out var seen) ? seen : 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }

    internal int CountUp()
    {
        Run($"PRAGMA user_version = {number + 1}");
        return ++number;
    }

    /// After Sync.
    internal void Witness(int synced) => File.WriteAllText(WitnessOf(path), $"{synced}");

    /// Where room is short, a long log would take what its own content needs at home: then it goes there sooner, and gives back the rest.
    internal void FitLog()
    {
        if (!isLogShort && !HasRoom()) ShortenLog();
    }

    void ShortenLog()
    {
        Run("PRAGMA wal_autocheckpoint = 128; PRAGMA journal_size_limit = 524288");
        isLogShort = true;
    }

    /// Brings the log's content home.
    internal void Tidy()
    {
        Run("PRAGMA wal_checkpoint");
        if (CountSparePages() < SparePages / 2 && HasRoom()) Reserve();
    }

    /// Where nobody can tell, there is.
    bool HasRoom()
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(path)!).AvailableFreeSpace > SpareRoom;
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

    /// On a full disk the log's content can go home only if the file has room for it already. A game that was killed here has left the row.
    void Reserve()
    {
        Run($"INSERT OR REPLACE INTO entries (key, value) VALUES ('{Reserved}', zeroblob({SparePages} * 4096)); PRAGMA wal_checkpoint");
        Run($"DELETE FROM entries WHERE key = '{Reserved}'");
    }

    [GeneratedRegex(@"^(store\.db\.number|store\.copy\.db(\.new)?(-journal|-wal)?)$")]
    static partial Regex CopyNames { get; }

    [GeneratedRegex(@"^damaged-\d{8}-\d{6}-\d{7}\.db(-wal)?$")]
    static partial Regex AsideNames { get; }

    /// Leaves no trace of what was deleted, nor of what was damaged.
    internal void Wipe()
    {
        foreach (var names in (ReadOnlySpan<Regex>)[CopyNames, AsideNames]) DataFolder.DeleteFiles(Path.GetDirectoryName(path)!, names);
        Run("VACUUM; PRAGMA wal_checkpoint(TRUNCATE)");
    }

    public void Dispose()
    {
        foreach (var statement in (ReadOnlySpan<sqlite3_stmt?>)[begin, commit, set, delete]) statement?.Dispose();
        database.Dispose();
    }

    // ---- statements

    internal void Run(string text) => Check(sqlite3_exec(database, text));

    sqlite3_stmt Prepare(string text)
    {
        Check(sqlite3_prepare_v2(database, text, out var statement));
        return statement;
    }

    /// Whether there is a row.
    bool Step(sqlite3_stmt statement)
    {
        var result = sqlite3_step(statement);
        if (result != SQLITE_DONE) Check(result);
        return result == SQLITE_ROW;
    }

    void Check(int result)
    {
        if (result is not (SQLITE_OK or SQLITE_ROW))
            throw new StoreException(sqlite3_errmsg(database).utf8_to_string(), sqlite3_extended_errcode(database));
    }
}

sealed class StoreException(string message, int code) : IOException(message)
{
    /// Also where the disk can't read any more, the file ends too early, or its table is none that this game makes.
    internal bool IsDamage =>
        (code & 0xFF) is SQLITE_ERROR or SQLITE_CORRUPT or SQLITE_NOTADB || code is SQLITE_IOERR_READ or SQLITE_IOERR_SHORT_READ;
    internal bool IsInUse => (code & 0xFF) is SQLITE_BUSY;
}

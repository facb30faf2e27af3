using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using SQLitePCL;
using static SQLitePCL.raw;

namespace Engine;

/// The file behind a store: one table of keys and values. Writes go to a log beside it, so each is there whole or not at all.
sealed class StoreFile : IDisposable
{
    const int SparePages = 64;

    /// The key of what only takes up room. A game that is killed may leave it.
    const string Reserved = "";

    static readonly TimeSpan copyPeriod = TimeSpan.FromMinutes(10);

    readonly string path, copy;
    readonly sqlite3 database;
    readonly sqlite3_stmt begin = null!, commit = null!, set = null!, delete = null!;

    static StoreFile() => Batteries_V2.Init();

    /// Opens the file and reads all its values. A damaged one is put aside, and the last good copy takes its place, or a new file.
    internal static StoreFile Open(string folder, Dictionary<string, object> values)
    {
        Directory.CreateDirectory(folder);
        var (path, copy) = PathsIn(folder);
        string? damaged = null;
        while (true)
        {
            if (File.Exists(copy) && new FileInfo(path) is not { Exists: true, Length: > 0 })
            {
                PutAside(path);
                File.Move(copy, path);
            }
            try
            {
                return new(path, copy, values, isReadOnly: false) { DamagedFile = damaged };
            }
            catch (StoreException e) when (e.IsDamage)
            {
                // Without a copy, the file may still be sound by itself: a log of another time does not belong to it.
                damaged = !File.Exists(copy) && File.Exists(path + "-wal") ? PutLogAside(path) : PutAside(path);
            }
        }
    }

    /// What can be read of a file that can't be opened for writing. Answers its sum; none when it can't be read either.
    internal static uint? TryRead(string folder, Dictionary<string, object> values)
    {
        var (path, copy) = PathsIn(folder);
        if (new FileInfo(path) is not { Exists: true, Length: > 0 }) return File.Exists(copy) ? null : 0;
        try
        {
            new StoreFile(path, copy, values, isReadOnly: true).Dispose();
            return SumOf(values);
        }
        catch (StoreException e)
        {
            Log.Error("Store", $"What was saved can't be read: {e.Message}");
            return null;
        }
    }

    static (string Path, string Copy) PathsIn(string folder) => (Path.Combine(folder, "store.db"), Path.Combine(folder, "store.copy.db"));

    /// What the last good copy holds; nothing without one.
    internal static Dictionary<string, object> ReadCopy(string folder)
    {
        var (_, copy) = PathsIn(folder);
        var values = new Dictionary<string, object>();
        if (!File.Exists(copy)) return values;
        try
        {
            new StoreFile(copy, copy, values, isReadOnly: true).Dispose();
        }
        catch (StoreException e)
        {
            Log.Error("Store", $"The last good copy can't be read: {e.Message}");
        }
        return values;
    }

    static string AsideOf(string path) => Path.Combine(Path.GetDirectoryName(path)!, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fffffff}.db");

    static string PutLogAside(string path)
    {
        var aside = AsideOf(path) + "-wal";
        File.Move(path + "-wal", aside);
        return aside;
    }

    /// The log goes first: it must never meet a file that it doesn't belong to.
    static string PutAside(string path)
    {
        var aside = AsideOf(path);
        foreach (var part in (ReadOnlySpan<string>)["-wal", ""]) if (File.Exists(path + part)) File.Move(path + part, aside + part);
        return aside;
    }

    StoreFile(string path, string copy, Dictionary<string, object> values, bool isReadOnly)
    {
        (this.path, this.copy) = (path, copy);
        var opened = isReadOnly
            ? sqlite3_open_v2($"{new Uri(path).AbsoluteUri}?immutable=1", out database, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, null)
            : sqlite3_open_v2(path, out database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, null);
        try
        {
            Check(opened);
            if (!isReadOnly)
            {
                sqlite3_busy_timeout(database, 500);
                // Closing brings the log's content home: not before both are known to be sound.
                sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
                // Exclusive: a second copy of the game is turned away, and the log needs no memory that processes share.
                Run("PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 4000");
                Run("CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value, sum INTEGER) WITHOUT ROWID");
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

    /// Where a damaged file was put before this one could be opened.
    internal string? DamagedFile { get; private init; }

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
            object value = sqlite3_column_type(rows, 1) switch
            {
                SQLITE_INTEGER => sqlite3_column_int(rows, 1),
                SQLITE_FLOAT => (float)sqlite3_column_double(rows, 1),
                _ => new Utf8(sqlite3_column_blob(rows, 1).ToArray()),
            };
            if (sqlite3_column_type(rows, 2) != SQLITE_NULL && sqlite3_column_int64(rows, 2) != SumOf(key, value))
                throw new StoreException($"'{key}' is not what was written.", SQLITE_CORRUPT);
            values[key] = value;
        }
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

    /// Waits until the log is on the disk. Needs no turn: writes may go on meanwhile.
    internal void Sync()
    {
        if (!File.Exists(path + "-wal")) return;
        using var log = File.OpenHandle(path + "-wal", FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
        RandomAccess.FlushToDisk(log);
    }

    /// Brings the log's content home, and now and then keeps a copy of the whole.
    internal void Tidy()
    {
        Run("PRAGMA wal_checkpoint");
        if (CountSparePages() < SparePages / 2) Reserve();
        if (DateTime.UtcNow - File.GetLastWriteTimeUtc(copy) > copyPeriod) KeepCopy();
    }

    int CountSparePages()
    {
        using var count = Prepare("PRAGMA freelist_count");
        Step(count);
        return sqlite3_column_int(count, 0);
    }

    /// On a full disk the log's content can go home only if the file has room for it already.
    void Reserve()
    {
        Run($"INSERT INTO entries (key, value) VALUES ('{Reserved}', zeroblob({SparePages} * 4096)); PRAGMA wal_checkpoint");
        Run($"DELETE FROM entries WHERE key = '{Reserved}'");
    }

    internal void KeepCopy()
    {
        var fresh = copy + ".new";
        File.Delete(fresh);
        using (var command = Prepare("VACUUM INTO ?"))
        {
            sqlite3_bind_text(command, 1, fresh);
            Step(command);
        }
        using (var file = File.OpenHandle(fresh, FileMode.Open, FileAccess.ReadWrite)) RandomAccess.FlushToDisk(file);
        File.Move(fresh, copy, true);
    }

    /// Leaves no trace of what was deleted, nor of what was damaged.
    internal void Wipe()
    {
        foreach (var file in (string[])[copy, copy + ".new", .. Directory.GetFiles(Path.GetDirectoryName(path)!, "damaged-*.db*")]) File.Delete(file);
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

using Microsoft.Data.Sqlite;

namespace Engine;

public enum StoreState
{
    /// What is written stays.
    Kept,

    /// The folder can't be written to: the game plays on, but nothing outlives it.
    OnlyInMemory,

    /// Another copy of the game uses this folder. This one must not write.
    InUse,
}

/// The small values that a player's computer keeps, in one file of the data folder. Each write is there whole or not at all.
/// A value that was set survives the end of the process; after a power cut the last second may be missing, never a part of a write.
public sealed class KeyValueStore : IDisposable
{
    const string FileName = "store.db", CopyName = "store.copy.db";

    /// How long a written value may wait for the disk.
    static readonly TimeSpan syncPeriod = TimeSpan.FromSeconds(1);

    readonly string folder;
    readonly FileStream? guard;
    readonly Timer? syncs;
    readonly Lock gate = new();
    SqliteConnection connection = null!;
    SqliteCommand get = null!, set = null!, delete = null!;
    SqliteTransaction? group;
    bool isDirty;

    /// Opens the store of a data folder; without a folder, one that lives in memory.
    public KeyValueStore(string folder = "")
    {
        this.folder = folder;
        if (folder == "") Connect("");
        else
        {
            (guard, State, Problem) = Guard(folder);
            if (State == StoreState.Kept) OpenFile();
            else Connect("");
            if (State == StoreState.Kept) syncs = new(_ => Sync(), null, syncPeriod, syncPeriod);
        }
        if (Problem != "") Log.Error("Store", Problem);
    }

    /// The game's other files of the player lie there too; empty for a store in memory.
    public string Folder => folder;

    public StoreState State { get; private set; }

    /// What is wrong, in words for the player's log; empty when all is well.
    public string Problem { get; private set; } = "";

    /// Where a damaged file was put that this start found.
    public string? DamagedFile { get; private set; }

    static (FileStream?, StoreState, string) Guard(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return (new(Path.Combine(folder, "store.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), StoreState.Kept, "");
        }
        catch (IOException e) when (File.Exists(Path.Combine(folder, "store.lock")) && e is not DirectoryNotFoundException)
        {
            return (null, StoreState.InUse, "Another copy of the game uses this data folder.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return (null, StoreState.OnlyInMemory, $"The data folder can't be written to: {e.Message}");
        }
    }

    // ---- opening

    void OpenFile()
    {
        var file = Path.Combine(folder, FileName);
        try
        {
            Connect(file);
            if (!IsSound()) throw new SqliteException("The file is damaged.", SqliteErrors.Corrupt);
            KeepCopy();
        }
        catch (SqliteException e) when (SqliteErrors.IsDamage(e))
        {
            SetAside(file, e);
        }
        catch (SqliteException e)
        {
            (State, Problem) = (StoreState.OnlyInMemory, $"The saved data can't be opened: {e.Message}");
            Connect("");
        }
    }

    /// The damaged file is kept for repair; the game goes on with the copy of the last good start, or afresh.
    void SetAside(string file, SqliteException e)
    {
        Disconnect();
        DamagedFile = Path.Combine(folder, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}.db");
        File.Move(file, DamagedFile);
        foreach (var rest in (ReadOnlySpan<string>)["-wal", "-shm"]) if (File.Exists(file + rest)) File.Move(file + rest, DamagedFile + rest);

        var copy = Path.Combine(folder, CopyName);
        var hasCopy = File.Exists(copy);
        if (hasCopy) File.Copy(copy, file);
        Problem = $"The saved data was damaged ({e.Message}) and is kept as {DamagedFile}. " + (hasCopy ? "The game goes on from the last good copy." : "There was no copy of it.");
        try
        {
            Connect(file);
            if (IsSound()) return;
        }
        catch (SqliteException) when (hasCopy)
        {
        }
        Disconnect();
        File.Delete(file);
        Connect(file);
    }

    void Connect(string file)
    {
        var text = new SqliteConnectionStringBuilder { DataSource = file == "" ? ":memory:" : file, Pooling = false };
        connection = new(text.ToString());
        connection.Open();
        Run("PRAGMA journal_mode=WAL");
        Run("PRAGMA synchronous=NORMAL");
        Run("CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
        get = Prepare("SELECT value FROM entries WHERE key = $key");
        set = Prepare("INSERT INTO entries VALUES ($key, $value) ON CONFLICT (key) DO UPDATE SET value = excluded.value");
        set.Parameters.Add("$value", SqliteType.Text);
        delete = Prepare("DELETE FROM entries WHERE key = $key");
    }

    SqliteCommand Prepare(string text)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        command.Parameters.Add("$key", SqliteType.Text);
        return command;
    }

    bool IsSound()
    {
        using var check = connection.CreateCommand();
        check.CommandText = "PRAGMA quick_check(1)";
        return check.ExecuteScalar() is "ok";
    }

    /// What a good start found is what a later one may fall back to.
    void KeepCopy()
    {
        var copy = Path.Combine(folder, CopyName);
        File.Delete(copy + ".new");
        using (var command = connection.CreateCommand())
        {
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", copy + ".new");
            command.ExecuteNonQuery();
        }
        File.Move(copy + ".new", copy, true);
    }

    void Run(string text)
    {
        using var command = connection.CreateCommand();
        command.CommandText = text;
        command.ExecuteNonQuery();
    }

    // ---- values

    public bool Has(string key) => Get(key) is not null;
    public string GetText(string key, string missing = "") => Get(key) as string ?? missing;
    public int GetInt(string key, int missing = 0) => Get(key) is long value ? (int)value : missing;
    public float GetFloat(string key, float missing = 0) => Get(key) is double value ? (float)value : missing;

    /// False when the value could not be written; the old one is still there then.
    public bool Set(string key, string value) => Put(key, value, SqliteType.Text);
    public bool Set(string key, int value) => Put(key, (long)value, SqliteType.Integer);
    public bool Set(string key, float value) => Put(key, (double)value, SqliteType.Real);

    object? Get(string key)
    {
        lock (gate)
        {
            get.Transaction = group;
            get.Parameters[0].Value = key;
            return get.ExecuteScalar();
        }
    }

    bool Put(string key, object value, SqliteType type) => Change(() =>
    {
        set.Transaction = group;
        (set.Parameters[0].Value, set.Parameters[1].SqliteType, set.Parameters[1].Value) = (key, type, value);
        set.ExecuteNonQuery();
    });

    public bool Delete(string key) => Change(() =>
    {
        delete.Transaction = group;
        delete.Parameters[0].Value = key;
        delete.ExecuteNonQuery();
    });

    public bool DeleteAll() => Change(() =>
    {
        Run("DELETE FROM entries");
        if (folder != "") File.Delete(Path.Combine(folder, CopyName));
    });

    /// All writes of the action are there together, or none of them. An error in it takes them all back.
    public bool Together(Action writes)
    {
        lock (gate)
        {
            if (group is not null) throw new InvalidOperationException("A group of writes can't hold another one.");
            try
            {
                group = connection.BeginTransaction();
                writes();
                group.Commit();
                return true;
            }
            catch (SqliteException e)
            {
                Refuse(e);
                return false;
            }
            finally
            {
                group?.Dispose();
                group = null;
            }
        }
    }

    bool Change(Action write)
    {
        lock (gate)
        {
            try
            {
                write();
                isDirty = true;
                return true;
            }
            catch (SqliteException e) when (group is null)
            {
                Refuse(e);
                return false;
            }
        }
    }

    void Refuse(SqliteException e)
    {
        Problem = $"A value could not be saved: {e.Message}";
        Log.Error("Store", Problem, e);
    }

    /// Returns when everything written so far is on the disk.
    public void Flush()
    {
        lock (gate)
        {
            if (!isDirty || State != StoreState.Kept || group is not null) return;
            isDirty = false;
            try
            {
                Run("PRAGMA wal_checkpoint(FULL)");
            }
            catch (SqliteException e)
            {
                isDirty = true;
                Refuse(e);
            }
        }
    }

    /// Beside the game: the disk may be slow, and the log is a file of its own.
    void Sync()
    {
        if (!isDirty) return;
        isDirty = false;
        try
        {
            using var log = new FileStream(Path.Combine(folder, FileName + "-wal"), FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
            log.Flush(true);
        }
        catch (IOException)
        {
            isDirty = true;
        }
    }

    void Disconnect()
    {
        get?.Dispose();
        set?.Dispose();
        delete?.Dispose();
        connection.Dispose();
    }

    public void Dispose()
    {
        syncs?.Dispose();
        Flush();
        lock (gate) Disconnect();
        guard?.Dispose();
    }
}

static class SqliteErrors
{
    internal const int Corrupt = 11, NotADatabase = 26;

    internal static bool IsDamage(SqliteException e) => e.SqliteErrorCode is Corrupt or NotADatabase;
}

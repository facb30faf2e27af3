using System.Text;

namespace Engine;

public enum StoreState
{
    /// What is written stays.
    Kept,

    /// The disk is full, or the folder can't be written to. The game plays on, and what was written is saved as soon as that is possible again.
    OnlyInMemory,

    /// Another copy of the game uses this folder. This one must not write.
    InUse,
}

/// The small values that a player's computer keeps, all held in memory, and in one file of the data folder.
/// What was set survives the end of the process. After a power cut the last second may be missing, never a part of a write.
public sealed class KeyValueStore : IDisposable
{
    static readonly TimeSpan pause = TimeSpan.FromSeconds(1);

    readonly Lock gate = new();
    readonly Timer? tending;

    /// Whole numbers, floats, and texts as Utf8.
    readonly Dictionary<string, object> values = [];

    /// Keys that the file doesn't have as they are now.
    readonly HashSet<string> unsaved = [];

    /// Memory of long texts that a group of writes has replaced, for the next ones under their keys.
    readonly Dictionary<string, Utf8> spare = [];

    /// While a group of writes runs: what it changed, as it was.
    Dictionary<string, object?>? before;
    bool isWritten, isTended, isDamaged, isClosed;

    /// Of the file that could not be written to when the game began. Once that is possible, it is: if the file is still the same.
    uint? sumOfFile;

    /// Opens the store of a data folder; without a folder, one that lives in memory.
    public KeyValueStore(string folder = "")
    {
        if (folder == "") return;
        Folder = Path.GetFullPath(folder);
        tending = new(_ => Tend());
        try
        {
            File = StoreFile.Open(Folder, values);
            if (File.DamagedFile is { } damaged) Problem = $"The saved data was damaged and is kept as {damaged}. The game goes on from {(values.Count > 0 ? "the last good copy" : "the beginning")}.";
        }
        catch (StoreException e) when (e.IsInUse)
        {
            (State, Problem) = (StoreState.InUse, "Another copy of the game uses this data folder.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            (State, Problem) = (StoreState.OnlyInMemory, $"Nothing can be saved in the data folder: {e.Message}");
            sumOfFile = StoreFile.TryRead(Folder, values);
        }
        if (Problem != "") Log.Error("Store", Problem);
    }

    /// Where the game may keep other files too. Empty for a store that lives in memory.
    public string Folder { get; } = "";
    internal StoreFile? File { get; private set; }
    public StoreState State { get; private set; }

    /// What is wrong, in words for the log; empty when all is well.
    public string Problem { get; private set; } = "";

    /// Where a damaged file was put that this start found.
    public string? DamagedFile => File?.DamagedFile;

    // ---- reading

    public bool Has(string key) => Get(key) is not null;

    /// In no order.
    public string[] FindKeys(string ending)
    {
        lock (gate) return [.. values.Keys.Where(key => key.EndsWith(ending, StringComparison.Ordinal))];
    }

    public int GetInt(string key, int missing = 0) => Get(key) is int value ? value : missing;
    public float GetFloat(string key, float missing = 0) => Get(key) is float value ? value : missing;

    public string GetText(string key, string missing = "")
    {
        lock (gate) return Get(key) is Utf8 text ? text.ToString() : missing;
    }

    object? Get(string key)
    {
        lock (gate) return values.GetValueOrDefault(key);
    }

    // ---- writing: false while the value is only in memory, although it should be on the disk

    public bool Set(string key, int value) => Put(key, value);
    public bool Set(string key, float value) => Put(key, value);
    public bool Set(string key, string value) => Put(key, new Utf8(Encoding.UTF8.GetBytes(value)));

    /// A text in UTF-8.
    public bool Set(string key, ReadOnlySpan<byte> value)
    {
        lock (gate)
        {
            if (before is null && values.GetValueOrDefault(key) is Utf8 own && own.TryReplace(value)) return Put(key, own);
            return Put(key, spare.Remove(key, out var text) && text.TryReplace(value) ? text : new Utf8(value.ToArray()));
        }
    }

    public bool Delete(string key) => Put(key, null);

    /// Afterwards the files hold no trace of what was deleted.
    public bool DeleteAll()
    {
        lock (gate)
        {
            if (!Together(() => { foreach (var key in values.Keys.ToArray()) Delete(key); })) return false;
            Guard(() => File?.Wipe());
            return true;
        }
    }

    /// All writes of the action are saved together, or none of them. An error in it takes them all back. A group within a group is part of it.
    public bool Together(Action writes)
    {
        lock (gate)
        {
            if (before is not null)
            {
                writes();
                return true;
            }
            before = [];
            try
            {
                writes();
                foreach (var (key, value) in before) if (value is Utf8 { IsLong: true } text && values.GetValueOrDefault(key) != value) spare[key] = text;
            }
            catch
            {
                foreach (var (key, value) in before) Keep(key, value);
                throw;
            }
            finally
            {
                before = null;
            }
            return Save();
        }
    }

    bool Put(string key, object? value)
    {
        lock (gate)
        {
            before?.TryAdd(key, values.GetValueOrDefault(key));
            Keep(key, value);
            unsaved.Add(key);
            return before is not null || Save();
        }
    }

    void Keep(string key, object? value)
    {
        if (value is null) values.Remove(key);
        else values[key] = value;
    }

    bool Save()
    {
        if (File is null && sumOfFile is null || unsaved.Count == 0) return State == StoreState.Kept;
        isWritten = true;
        if (!isTended) TendSoon();
        if (File is null) return false;
        try
        {
            File.Write(values, unsaved);
        }
        catch (StoreException e)
        {
            if (State == StoreState.Kept) Log.Error("Store", $"Nothing can be saved: {e.Message}");
            (State, Problem, isDamaged) = (StoreState.OnlyInMemory, e.Message, e.IsDamage);
            return false;
        }
        unsaved.Clear();
        if (State == StoreState.Kept) return true;
        (State, Problem) = (StoreState.Kept, "");
        Log.Info("Store", "Everything is saved again.");
        return true;
    }

    /// Damaged while the game plays: the file is put aside, and what takes its place gets all values.
    void Renew()
    {
        isDamaged = false;
        File?.Dispose();
        File = null;
        var found = new Dictionary<string, object>();
        File = StoreFile.Open(Folder, found);
        unsaved.UnionWith(values.Keys);
        unsaved.UnionWith(found.Keys);
    }

    void Reopen()
    {
        var found = new Dictionary<string, object>();
        try
        {
            File = StoreFile.Open(Folder, found);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return;
        }
        if (StoreFile.SumOf(found) == sumOfFile)
        {
            unsaved.UnionWith(values.Keys);
            unsaved.UnionWith(found.Keys);
        }
        else
        {
            Log.Error("Store", Problem = "Another copy of the game has saved meanwhile. This one must not write.");
            File.Dispose();
            File = null;
        }
        sumOfFile = null;
    }

    // ---- the disk

    /// Returns when everything written so far is on the disk, which may take some frames.
    public void Flush()
    {
        lock (gate) Save();
        Guard(() => File?.Sync());
    }

    void TendSoon() => isTended = tending!.Change(pause, Timeout.InfiniteTimeSpan);

    /// Beside the game, a second after a write: to the disk with it. In the first quiet second the file is tidied.
    internal void Tend()
    {
        bool wasWritten;
        lock (gate)
        {
            if (isClosed) return;
            (wasWritten, isWritten, isTended) = (isWritten, false, false);
            if (isDamaged) Guard(Renew);
            if (sumOfFile is not null) Reopen();
            Save();
            if (wasWritten) TendSoon();
            else Guard(() => File?.Tidy());
        }
        if (wasWritten) Guard(() => File?.Sync());
    }

    void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Store", e.Message);
            if (e is not StoreException { IsDamage: true }) return;
            isDamaged = true;
            TendSoon();
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            if (isClosed) return;
            isClosed = true;
            if (isDamaged) Guard(Renew);
            if (sumOfFile is not null && unsaved.Count > 0) Reopen();
            Save();
            tending?.Dispose();
            File?.Dispose();
        }
    }
}

/// A text as the file has it, in memory that a text of about the same length can use again.
sealed class Utf8(byte[] bytes)
{
    int length = bytes.Length;

    internal bool IsLong => bytes.Length > 10_000;
    internal ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, length);
    public override string ToString() => Encoding.UTF8.GetString(Bytes);

    internal bool TryReplace(ReadOnlySpan<byte> text)
    {
        if (text.Length > bytes.Length || text.Length < bytes.Length / 2) return false;
        text.CopyTo(bytes);
        length = text.Length;
        return true;
    }
}

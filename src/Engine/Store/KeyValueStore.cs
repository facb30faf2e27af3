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
public sealed partial class KeyValueStore : IDisposable
{
    readonly Lock gate = new();

    /// Whole numbers, floats, and texts as Utf8.
    readonly Dictionary<string, object> values = [];

    /// Memory of long texts that a group of writes has replaced, for the next ones under their keys.
    readonly Dictionary<string, Utf8> spare = [];

    /// While a group of writes runs: what it changed, as it was.
    Dictionary<string, object?>? before;

    /// Opens the store of a data folder; without a folder, one that lives in memory.
    public KeyValueStore(string folder = "")
    {
        if (folder == "") return;
        Folder = Path.GetFullPath(folder);
        tending = new(_ => Tend());
        try
        {
            File = StoreFile.Open(Folder, values, out var repair);
            Repair = repair ?? (File.LacksEnd ? new(null, null, []) { LacksEnd = true } : null);
        }
        catch (StoreException e) when (e.IsInUse)
        {
            (State, Problem) = (StoreState.InUse, "Another copy of the game uses this data folder.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            (State, Problem) = (StoreState.OnlyInMemory, $"Nothing can be saved in the data folder: {e.Message}");
            Repair = StoreFile.Read(Folder, values);
            sumOfFile = StoreFile.SumOf(values);
        }
        if (Repair is { LacksEnd: true })
            Problem = "The saved data has been further than it is now: its log was damaged, or an earlier file was put in its place.";
        else if (Repair is not null)
            Problem += $"The saved data was damaged{(Repair.DamagedFile is { } file ? $" and is kept as {file}" : "")}. The game goes on from "
                + (Repair.CopyTime is { } time ? $"the last good copy, of {time:u}." : values.Count > 0 ? "what could be read." : "the beginning.");
        // Whoever only leaves a message for the other copy wants nothing of it.
        if (Problem != "" && State != StoreState.InUse) Log.Error("Store", Problem);
    }

    /// Where the game may keep other files too. Empty for a store that lives in memory.
    public string Folder { get; } = "";
    internal StoreFile? File { get; private set; }
    public StoreState State { get; private set; }

    /// What is wrong, in words for the log; empty when all is well.
    public string Problem { get; private set; } = "";

    /// Whether this start found damage, and what became of it.
    public StoreRepair? Repair { get; private set; }

    /// For whoever tells the player, once.
    public StoreRepair? TakeRepair()
    {
        var repair = Repair;
        Repair = null;
        return repair;
    }

    /// The value as the last good copy of the file has it; empty when there is none.
    public string ReadCopy(string key) => Folder == "" ? "" : StoreFile.ReadCopy(Folder).GetValueOrDefault(key) is Utf8 text ? text.ToString() : "";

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
        // A copy that is being made would bring everything back.
        lock (copying)
        lock (gate)
        {
            nextCopy = null;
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
                foreach (var (key, value) in before)
                    if (value is Utf8 { IsLong: true } text && values.GetValueOrDefault(key) != value) spare[key] = text;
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
            isCopyOld = true;
            return before is not null || Save();
        }
    }

    void Keep(string key, object? value)
    {
        if (value is null) values.Remove(key);
        else values[key] = value;
    }
}

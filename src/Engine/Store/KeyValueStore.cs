using System.Text;

namespace Engine;

public enum StoreState
{
    /// <summary>All values are saved.</summary>
    Kept,

    /// <summary>The disk is full, or the folder can't be written to. New values stay in memory and are saved as soon as that is possible.</summary>
    OnlyInMemory,

    /// <summary>Another copy of the game uses this folder, or another program the file. So this copy must not write.</summary>
    InUse,
}

/// <summary>Keeps small values under keys: all in memory, and saved to one file in the data folder.
/// Once `Set` returns, a value survives a crash of the game. A power cut may cost the last second, but never leaves half a write.</summary>
public sealed partial class KeyValueStore : IDisposable
{
    readonly Lock _gate = new();

    /// <summary>Each value is an int, a float or a Utf8.</summary>
    readonly Dictionary<string, object> _values = [];

    /// <summary>Buffers of long texts that a group of writes has replaced, for the next text under the same key.</summary>
    readonly Dictionary<string, Utf8> _spareTexts = [];

    /// <summary>Old values of the keys that the running group of writes has changed; null outside a group.</summary>
    Dictionary<string, object?>? _undoValues;

    /// <summary>Opens the store in a data folder, or an empty one in memory if no folder is given.</summary>
    public KeyValueStore(string folder = "")
    {
        if (folder == "") return;
        Folder = Path.GetFullPath(folder);
        _maintenance = new(_ => Maintain());
        try
        {
            File = StoreFile.Open(Folder, _values, out var repair);
            _fileState = FileState.Open;
            Repair = repair ?? (File.LacksEnd ? new(null, null, []) { LacksEnd = true } : null);
        }
        catch (StoreException e) when (e.IsInUse)
        {
            (State, IsHeld) = (StoreState.InUse, e.IsHeld);
            Problem = IsHeld ? $"Another program uses the saved data: {e.Message}" : "Another copy of the game uses this data folder.";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            (State, Problem) = (StoreState.OnlyInMemory, $"Nothing can be saved in the data folder: {e.Message}");
            if (e is not StoreException { IsOthers: true }) Repair = StoreFile.Read(Folder, _values);
            (_fileState, _sumAtStart) = (FileState.ReadOnly, Checksum.Of(_values));
        }
        if (Repair is { LacksEnd: true })
            Problem = "The saved data has been further than it is now: its log was damaged, or an earlier file was put in its place.";
        else if (Repair is not null)
            Problem += $"The saved data was damaged{(Repair.DamagedFile is { } file ? $" and is kept as {file}" : "")}. The game goes on from "
                + (Repair.CopyTime is { } time ? $"the last good copy, of {time:u}." : _values.Count > 0 ? "what could be read." : "the beginning.");
        // A second copy of the game is no error: it may only have been started to pass a link to the first one.
        if (Problem != "" && State != StoreState.InUse) Log.Error("Store", Problem);
    }

    /// <summary>The data folder, which may hold other files of the game too. Empty for a store in memory.</summary>
    public string Folder { get; } = "";
    internal StoreFile? File { get; private set; }
    public StoreState State { get; private set; }

    /// <summary>True if the store is in use by another program, such as a virus scanner, and not by another copy of the game.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Text for the log that says what is wrong; empty if nothing is.</summary>
    public string Problem { get; private set; } = "";

    /// <summary>Tells what was damaged when the store was opened; null if nothing was.</summary>
    public StoreRepair? Repair { get; private set; }

    /// <summary>Returns `Repair` and clears it, so that the player is told only once.</summary>
    public StoreRepair? TakeRepair()
    {
        var repair = Repair;
        Repair = null;
        return repair;
    }

    /// <summary>Returns the text under this key in the last good copy, or an empty one.</summary>
    public string ReadCopy(string key) => Folder == "" ? "" : StoreFile.ReadCopy(Folder).GetValueOrDefault(key) is Utf8 text ? text.ToString() : "";

    // ---- reading

    public bool Has(string key) => Get(key) is not null;

    /// <summary>Returns all keys with this ending, in no order.</summary>
    public string[] FindKeys(string ending)
    {
        lock (_gate) return [.. _values.Keys.Where(key => key.EndsWith(ending, StringComparison.Ordinal))];
    }

    public int GetInt(string key, int missing = 0) => Get(key) is int value ? value : missing;
    public float GetFloat(string key, float missing = 0) => Get(key) is float value ? value : missing;

    public string GetText(string key, string missing = "")
    {
        lock (_gate) return Get(key) is Utf8 text ? text.ToString() : missing;
    }

    object? Get(string key)
    {
        lock (_gate) return _values.GetValueOrDefault(key);
    }

    // ---- writing: returns false if the value should be in the file but is only in memory

    public bool Set(string key, int value) => Put(key, value);
    public bool Set(string key, float value) => Put(key, value);
    public bool Set(string key, string value) => Put(key, new Utf8(Encoding.UTF8.GetBytes(value)));

    /// <summary>Sets a text that is UTF-8 already.</summary>
    public bool Set(string key, ReadOnlySpan<byte> value)
    {
        lock (_gate)
        {
            if (_undoValues is null && _values.GetValueOrDefault(key) is Utf8 own && own.TryReplace(value)) return Put(key, own);
            return Put(key, _spareTexts.Remove(key, out var text) && text.TryReplace(value) ? text : new Utf8(value.ToArray()));
        }
    }

    public bool Delete(string key) => Put(key, null);

    /// <summary>Deletes all values. The files keep no trace of them.</summary>
    public bool DeleteAll()
    {
        // Wait for a copy in progress: it would still hold the deleted values.
        lock (_copies.Writing)
        lock (_gate)
        {
            _copies.Cancel();
            if (!Together(() => { foreach (var key in _values.Keys.ToArray()) Delete(key); })) return false;
            Guard(() => File?.Wipe());
            return true;
        }
    }

    /// <summary>Saves all writes of the action together, or none. An exception in the action undoes them.
    /// A call inside another group joins that group.</summary>
    public bool Together(Action writes)
    {
        lock (_gate)
        {
            if (_undoValues is not null)
            {
                writes();
                return true;
            }
            _undoValues = [];
            try
            {
                writes();
                foreach (var (key, value) in _undoValues)
                    if (value is Utf8 { IsLong: true } text && _values.GetValueOrDefault(key) != value) _spareTexts[key] = text;
            }
            catch
            {
                foreach (var (key, value) in _undoValues) SetInMemory(key, value);
                throw;
            }
            finally
            {
                _undoValues = null;
            }
            return Save();
        }
    }

    bool Put(string key, object? value)
    {
        lock (_gate)
        {
            _undoValues?.TryAdd(key, _values.GetValueOrDefault(key));
            SetInMemory(key, value);
            _unsaved.Add(key);
            _copies.IsOutdated = true;
            return _undoValues is not null || Save();
        }
    }

    void SetInMemory(string key, object? value)
    {
        if (value is null) _values.Remove(key);
        else _values[key] = value;
    }
}

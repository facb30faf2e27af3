using System.Diagnostics;

namespace Engine;

/// <summary>Writes the values to the file, and syncs it to the disk.</summary>
public sealed partial class KeyValueStore
{
    /// <summary>States of the file. From `Damaged` and `ReadOnly`, the store tries to get back to `Open`.</summary>
    enum FileState
    {
        /// <summary>The store is only in memory, or another copy of the game uses the folder.</summary>
        None,

        Open,

        /// <summary>The file was damaged, deleted or moved during play. `ReplaceDamagedFile` tries to write a new one every second.</summary>
        Damaged,

        /// <summary>Nothing could be saved at the start, for example because the folder is read-only.
        /// `OpenForWriting` tries again every second once there is something to save.</summary>
        ReadOnly,
    }

    static readonly TimeSpan _syncDelay = TimeSpan.FromSeconds(1);

    FileState _fileState;

    /// <summary>Checksum of the values that a `ReadOnly` file had at the start.
    /// If it is the same later, no other copy of the game has saved meanwhile.</summary>
    uint _sumAtStart;

    /// <summary>Keys whose values still have to be written to the file.</summary>
    readonly HashSet<string> _unsaved = [];

    readonly StoreCopies _copies = new();

    /// <summary>False until the game has checked the loaded values: until then the last good copy is not replaced.</summary>
    public bool MakesCopies { get; set; } = true;

    bool Save()
    {
        if (_fileState == FileState.None || _unsaved.Count == 0) return State == StoreState.Kept;
        _hasUnsyncedWrites = true;
        if (!_isMaintenanceDue) MaintainSoon();
        if (File is null) return false;
        try
        {
            File.Write(_values, _unsaved);
        }
        catch (StoreException e)
        {
            if (State == StoreState.Kept) Log.Error("Store", $"Nothing can be saved: {e.Message}");
            (State, Problem) = (StoreState.OnlyInMemory, e.Message);
            if (e.IsDamage) _fileState = FileState.Damaged;
            return false;
        }
        _unsaved.Clear();
        if (State == StoreState.Kept) return true;
        (State, Problem) = (StoreState.Kept, "");
        Log.Info("Store", "Everything is saved again.");
        return true;
    }

    /// <summary>Called after the player has freed disk space or closed the other copy of the game.
    /// Values that the other copy has saved are loaded.</summary>
    public StoreState TryAgain()
    {
        lock (_gate)
        {
            MendFile();
            if (State != StoreState.InUse) Save();
            else if (TryOpen(out _) is { } found) ReplaceValues(found);
            return State;
        }
    }

    // ---- a file that can't be written to

    void MendFile()
    {
        if (File is { IsGone: true }) _fileState = FileState.Damaged;
        if (_fileState == FileState.Damaged) ReplaceDamagedFile();
        else if (_fileState == FileState.ReadOnly) OpenForWriting();
    }

    /// <summary>Replaces the file by a new one with all values in memory.</summary>
    void ReplaceDamagedFile()
    {
        File?.Dispose();
        File = null;
        _unsaved.UnionWith(_values.Keys);
        if (TryOpen(out _, _values) is { } found)
        {
            _unsaved.UnionWith(found.Keys);
            return;
        }
        if (State == StoreState.Kept) Log.Error("Store", "The saved data is damaged, and nothing can take its place yet.");
        (State, Problem) = (StoreState.OnlyInMemory, "The saved data is damaged.");
    }

    /// <summary>Opens a file that could only be read at the start. Usually the values in memory are newer and replace those in the file.</summary>
    void OpenForWriting()
    {
        if (TryOpen(out var repair, _values) is not { } found) return;
        // At the start nothing could be read, and no player has been loaded since: the file's values count.
        if (_sumAtStart == 0 && !MakesCopies && found.Count > 0) ReplaceValues(found);
        else if (repair is not null || Checksum.Of(found) == _sumAtStart)
        {
            _unsaved.UnionWith(_values.Keys);
            _unsaved.UnionWith(found.Keys);
        }
        else
        {
            Log.Error("Store", Problem = "Another copy of the game has saved meanwhile. This one must not write.");
            File!.Dispose();
            (File, _fileState) = (null, FileState.None);
        }
    }

    /// <summary>Opens the file and returns its values; null while that fails. A damaged file is replaced by one with the `known` values.</summary>
    Dictionary<string, object>? TryOpen(out StoreRepair? repair, Dictionary<string, object>? known = null)
    {
        repair = null;
        var found = new Dictionary<string, object>();
        try
        {
            File = StoreFile.Open(Folder, found, out repair, known);
            _fileState = FileState.Open;
            return found;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Replaces the values in memory by those of the file.</summary>
    void ReplaceValues(Dictionary<string, object> found)
    {
        _values.Clear();
        _unsaved.Clear();
        foreach (var (key, value) in found) _values[key] = value;
        (State, Problem) = (StoreState.Kept, "");
    }

    // ---- the disk

    /// <summary>Longest time until the log is moved into the file, even if writes never pause.
    /// So a damaged log loses no more of the game than a damaged file.</summary>
    internal TimeSpan CheckpointPeriod { get; set; } = StoreCopies.Period;
    long _checkpointedAt = Stopwatch.GetTimestamp();

    /// <summary>Calls `Maintain` on another thread.</summary>
    readonly Timer? _maintenance;
    bool _isMaintenanceDue, _hasUnsyncedWrites, _isClosed;

    void MaintainSoon() => _isMaintenanceDue = _maintenance!.Change(_syncDelay, Timeout.InfiniteTimeSpan);

    /// <summary>Called one second after a write: syncs the log to the disk. Moves the log into the file after a second without a write.</summary>
    internal void Maintain()
    {
        bool wasWritten;
        var saveNumber = 0;
        lock (_gate)
        {
            if (_isClosed) return;
            (wasWritten, _hasUnsyncedWrites, _isMaintenanceDue) = (_hasUnsyncedWrites, false, false);
            MendFile();
            Guard(() => File?.ShortenLogOnFullDisk());
            Save();
            if (File is not null && MakesCopies) _copies.Prepare(_values);
            if (wasWritten && State == StoreState.Kept) Guard(() => saveNumber = File?.RaiseSaveNumber() ?? 0);
            if (wasWritten) MaintainSoon();
            else
            {
                Checkpoint();
                // Runs again when the next copy is due, or one second after a write.
                if (_copies.IsOutdated) _maintenance!.Change(StoreCopies.Period, Timeout.InfiniteTimeSpan);
            }
        }
        if (wasWritten) Guard(() =>
        {
            File?.Sync();
            if (saveNumber > 0) File?.NoteSynced(saveNumber);
        });
        // The log is on the disk already, so the game waits only briefly for the lock.
        if (wasWritten && Stopwatch.GetElapsedTime(_checkpointedAt) >= CheckpointPeriod) lock (_gate) Checkpoint();
        _copies.Write(Folder);
    }

    void Checkpoint()
    {
        if (_isClosed) return;
        _checkpointedAt = Stopwatch.GetTimestamp();
        Guard(() => File?.Checkpoint());
    }

    /// <summary>Saves all values and waits until they are on the disk, which may take some frames.</summary>
    public void Flush()
    {
        lock (_gate) Save();
        Guard(() => File?.Sync());
    }

    /// <summary>Does something with the file. An error is logged, and damage leads to a new file.</summary>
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
            _fileState = FileState.Damaged;
            MaintainSoon();
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            if (_isClosed) return;
            _isClosed = true;
            if (_fileState != FileState.ReadOnly || _unsaved.Count > 0) MendFile();
            Save();
            _maintenance?.Dispose();
            File?.Dispose();
        }
        _copies.Close();
    }
}

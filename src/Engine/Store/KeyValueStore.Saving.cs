using System.Diagnostics;

namespace Engine;

/// Writes the values to the file, syncs it to the disk, and makes copies.
public sealed partial class KeyValueStore
{
    static readonly TimeSpan _syncDelay = TimeSpan.FromSeconds(1);

    /// Time between two copies. A damaged file costs at most this much play, and the time that writing the copy takes.
    static readonly TimeSpan _copyPeriod = TimeSpan.FromSeconds(45);

    /// Longest time between two checkpoints while writes never pause. So a damaged log costs no more play than a damaged file.
    internal TimeSpan CheckpointPeriod { get; set; } = _copyPeriod;
    long _checkpointedAt = Stopwatch.GetTimestamp();

    readonly Timer? _maintenance;

    /// Keys whose values still have to be written to the file.
    readonly HashSet<string> _unsaved = [];
    bool _hasNewWrites, _isMaintenanceDue, _isDamaged, _isClosed;

    bool _hasChangedSinceCopy;
    readonly Lock _copyLock = new();
    long? _copiedAt;

    /// Values of the next copy, until `WriteCopy` takes them.
    Dictionary<string, object>? _nextCopy;

    /// False until the game has checked the loaded values: until then the last good copy is not replaced.
    public bool MakesCopies { get; set; } = true;

    /// Set if the file could only be read at the start: the checksum of its values then. If it still has that checksum once it can be written to, no
    /// other copy of the game has saved meanwhile.
    uint? _sumWhenReadOnly;

    bool Save()
    {
        if (File is null && _sumWhenReadOnly is null && !_isDamaged || _unsaved.Count == 0) return State == StoreState.Kept;
        _hasNewWrites = true;
        if (!_isMaintenanceDue) MaintainSoon();
        if (File is null) return false;
        try
        {
            File.Write(_values, _unsaved);
        }
        catch (StoreException e)
        {
            if (State == StoreState.Kept) Log.Error("Store", $"Nothing can be saved: {e.Message}");
            (State, Problem, _isDamaged) = (StoreState.OnlyInMemory, e.Message, e.IsDamage);
            return false;
        }
        _unsaved.Clear();
        if (State == StoreState.Kept) return true;
        (State, Problem) = (StoreState.Kept, "");
        Log.Info("Store", "Everything is saved again.");
        return true;
    }

    /// Replaces a file that was damaged during play by a new one with all values in memory. Tried again every second until it succeeds.
    void ReplaceDamagedFile()
    {
        File?.Dispose();
        File = null;
        _unsaved.UnionWith(_values.Keys);
        if (TryOpen(out _, _values) is not { } found)
        {
            if (State == StoreState.Kept) Log.Error("Store", "The saved data is damaged, and nothing can take its place yet.");
            (State, Problem) = (StoreState.OnlyInMemory, "The saved data is damaged.");
            return;
        }
        _isDamaged = false;
        _unsaved.UnionWith(found.Keys);
    }

    /// Called after the player has freed disk space or closed the other copy of the game. Values that the other copy has saved are loaded.
    public StoreState TryAgain()
    {
        lock (_gate)
        {
            if (_isDamaged) ReplaceDamagedFile();
            if (_sumWhenReadOnly is not null) Reopen();
            if (State == StoreState.InUse) Reload();
            else Save();
            return State;
        }
    }

    /// Opens the file and returns its values; null while that fails. A damaged file is replaced by one with the `known` values.
    Dictionary<string, object>? TryOpen(out StoreRepair? repair, Dictionary<string, object>? known = null)
    {
        repair = null;
        var found = new Dictionary<string, object>();
        try
        {
            File = StoreFile.Open(Folder, found, out repair, known);
            return found;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    void Reload()
    {
        if (TryOpen(out _) is { } found) Reload(found);
    }

    void Reload(Dictionary<string, object> found)
    {
        _values.Clear();
        _unsaved.Clear();
        foreach (var (key, value) in found) _values[key] = value;
        (State, Problem) = (StoreState.Kept, "");
    }

    void Reopen()
    {
        if (TryOpen(out var repair, _values) is not { } found) return;
        // At the start nothing could be read, and no player has been loaded since: the file's values count.
        if (_sumWhenReadOnly == 0 && !MakesCopies && found.Count > 0) Reload(found);
        else if (repair is not null || StoreFile.SumOf(found) == _sumWhenReadOnly)
        {
            _unsaved.UnionWith(_values.Keys);
            _unsaved.UnionWith(found.Keys);
        }
        else
        {
            Log.Error("Store", Problem = "Another copy of the game has saved meanwhile. This one must not write.");
            File!.Dispose();
            File = null;
        }
        _sumWhenReadOnly = null;
    }

    // ---- the disk

    /// Saves all values and waits until they are on the disk, which may take some frames.
    public void Flush()
    {
        lock (_gate) Save();
        Guard(() => File?.Sync());
    }

    void MaintainSoon() => _isMaintenanceDue = _maintenance!.Change(_syncDelay, Timeout.InfiniteTimeSpan);

    /// Called by a timer one second after a write, on another thread: syncs the log to the disk. Moves it into the file after a second without a
    /// write.
    internal void Maintain()
    {
        bool wasWritten;
        var number = 0;
        lock (_gate)
        {
            if (_isClosed) return;
            (wasWritten, _hasNewWrites, _isMaintenanceDue) = (_hasNewWrites, false, false);
            _isDamaged |= File is { IsGone: true };
            if (_isDamaged) ReplaceDamagedFile();
            if (_sumWhenReadOnly is not null) Reopen();
            Guard(() => File?.ShortenLogOnFullDisk());
            Save();
            PrepareCopy();
            if (wasWritten && State == StoreState.Kept) Guard(() => number = File?.CountUp() ?? 0);
            if (wasWritten) MaintainSoon();
            else
            {
                Checkpoint();
                // Runs again when the next copy is due, or one second after a write.
                if (_hasChangedSinceCopy) _maintenance!.Change(_copyPeriod, Timeout.InfiniteTimeSpan);
            }
        }
        if (wasWritten) Guard(() =>
        {
            File?.Sync();
            if (number > 0) File?.NoteSynced(number);
        });
        // The log is on the disk already, so the game waits only briefly for the lock.
        if (wasWritten && Stopwatch.GetElapsedTime(_checkpointedAt) >= CheckpointPeriod) lock (_gate) Checkpoint();
        WriteCopy();
    }

    void Checkpoint()
    {
        if (_isClosed) return;
        _checkpointedAt = Stopwatch.GetTimestamp();
        Guard(() => File?.Checkpoint());
    }

    /// Takes the values for the next copy if one is due. They come from memory, so damage to the file can't get into the copy.
    void PrepareCopy()
    {
        if (File is null || !MakesCopies || !_hasChangedSinceCopy || _copiedAt is { } last && Stopwatch.GetElapsedTime(last) < _copyPeriod) return;
        (_hasChangedSinceCopy, _copiedAt) = (false, Stopwatch.GetTimestamp());
        _nextCopy = _values.ToDictionary(static entry => entry.Key,
            static entry => entry.Value is Utf8 text ? new Utf8(text.Bytes.ToArray()) : entry.Value);
    }

    void WriteCopy()
    {
        try
        {
            lock (_copyLock)
                if (!_isClosed && Interlocked.Exchange(ref _nextCopy, null) is { } copy) StoreFile.WriteCopy(Folder, copy);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Store", $"The last good copy stays as it was: {e.Message}");
            lock (_gate) _hasChangedSinceCopy = true;
        }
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
            _isDamaged = true;
            MaintainSoon();
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            if (_isClosed) return;
            _isClosed = true;
            _isDamaged |= File is { IsGone: true };
            if (_isDamaged) ReplaceDamagedFile();
            if (_sumWhenReadOnly is not null && _unsaved.Count > 0) Reopen();
            Save();
            _maintenance?.Dispose();
            File?.Dispose();
        }
        // Wait for a copy in progress: the next store in this folder writes to the same file.
        lock (_copyLock) { }
    }
}

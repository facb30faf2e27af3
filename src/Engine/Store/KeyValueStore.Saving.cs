using System.Diagnostics;

namespace Engine;

/// Brings the values to the file, and the file to the disk.
public sealed partial class KeyValueStore
{
    static readonly TimeSpan pause = TimeSpan.FromSeconds(1);

    /// A damaged file costs so much play at most, and the moment that writing the copy takes.
    static readonly TimeSpan copyPeriod = TimeSpan.FromSeconds(45);

    /// Without a quiet second, the log's content goes home so often: a damaged log costs no more play than a damaged file.
    internal TimeSpan LongestLog { get; set; } = copyPeriod;
    long tidiedAt = Stopwatch.GetTimestamp();

    readonly Timer? tending;

    /// Keys that the file doesn't have as they are now.
    readonly HashSet<string> unsaved = [];
    bool isWritten, isTended, isDamaged, isClosed;

    /// Whether something has changed since the last good copy was made, and when that was.
    bool isCopyOld;
    readonly Lock copying = new();
    long? copiedAt;

    /// What the next good copy will hold.
    Dictionary<string, object>? nextCopy;

    /// False until somebody has found the values sound: meanwhile the last good copy stays as it is.
    public bool MakesCopies { get; set; } = true;

    /// Of the file that could not be written to when the game began. Once that is possible, it is: if the file is still the same, or damaged.
    uint? sumOfFile;

    bool Save()
    {
        if (File is null && sumOfFile is null && !isDamaged || unsaved.Count == 0) return State == StoreState.Kept;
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

    /// Damaged while the game plays: the file is put aside, and what takes its place gets all values. Without room for that, it is tried again.
    void Renew()
    {
        File?.Dispose();
        File = null;
        unsaved.UnionWith(values.Keys);
        if (TryOpen(out _, values) is not { } found)
        {
            if (State == StoreState.Kept) Log.Error("Store", "The saved data is damaged, and nothing can take its place yet.");
            (State, Problem) = (StoreState.OnlyInMemory, "The saved data is damaged.");
            return;
        }
        isDamaged = false;
        unsaved.UnionWith(found.Keys);
    }

    /// After somebody has made room, or has closed the other copy of the game. What that one has saved is read then.
    public StoreState TryAgain()
    {
        lock (gate)
        {
            if (isDamaged) Renew();
            if (sumOfFile is not null) Reopen();
            if (State == StoreState.InUse) TakeOver();
            else Save();
            return State;
        }
    }

    /// What the file holds now; none while it still can't be opened. What the game knows takes the place of a damaged one.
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

    void TakeOver()
    {
        if (TryOpen(out _) is { } found) TakeOver(found);
    }

    void TakeOver(Dictionary<string, object> found)
    {
        values.Clear();
        unsaved.Clear();
        foreach (var (key, value) in found) values[key] = value;
        (State, Problem) = (StoreState.Kept, "");
    }

    void Reopen()
    {
        if (TryOpen(out var repair, values) is not { } found) return;
        // Nothing could be read, and nobody has begun to play yet.
        if (sumOfFile == 0 && !MakesCopies && found.Count > 0) TakeOver(found);
        else if (repair is not null || StoreFile.SumOf(found) == sumOfFile)
        {
            unsaved.UnionWith(values.Keys);
            unsaved.UnionWith(found.Keys);
        }
        else
        {
            Log.Error("Store", Problem = "Another copy of the game has saved meanwhile. This one must not write.");
            File!.Dispose();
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
        var number = 0;
        lock (gate)
        {
            if (isClosed) return;
            (wasWritten, isWritten, isTended) = (isWritten, false, false);
            isDamaged |= File is { IsGone: true };
            if (isDamaged) Renew();
            if (sumOfFile is not null) Reopen();
            Guard(() => File?.FitLog());
            Save();
            CopyValues();
            if (wasWritten && State == StoreState.Kept) Guard(() => number = File?.CountUp() ?? 0);
            if (wasWritten) TendSoon();
            else
            {
                Tidy();
                // Sooner, if something is written meanwhile.
                if (isCopyOld) tending!.Change(copyPeriod, Timeout.InfiniteTimeSpan);
            }
        }
        if (wasWritten) Guard(() =>
        {
            File?.Sync();
            if (number > 0) File?.Witness(number);
        });
        // The log is on the disk already, so the game hardly waits for this.
        if (wasWritten && Stopwatch.GetElapsedTime(tidiedAt) >= LongestLog) lock (gate) Tidy();
        KeepCopy();
    }

    void Tidy()
    {
        if (isClosed) return;
        tidiedAt = Stopwatch.GetTimestamp();
        Guard(() => File?.Tidy());
    }

    /// For the last good copy, when it is time for one. It is made from memory: nothing that ails the file gets into it or keeps it from being made.
    void CopyValues()
    {
        if (File is null || !MakesCopies || !isCopyOld || copiedAt is { } last && Stopwatch.GetElapsedTime(last) < copyPeriod) return;
        (isCopyOld, copiedAt) = (false, Stopwatch.GetTimestamp());
        nextCopy = values.ToDictionary(static entry => entry.Key,
            static entry => entry.Value is Utf8 text ? new Utf8(text.Bytes.ToArray()) : entry.Value);
    }

    void KeepCopy()
    {
        try
        {
            lock (copying)
                if (!isClosed && Interlocked.Exchange(ref nextCopy, null) is { } copy) StoreFile.KeepCopy(Folder, copy);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Store", $"The last good copy stays as it was: {e.Message}");
            lock (gate) isCopyOld = true;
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
            isDamaged |= File is { IsGone: true };
            if (isDamaged) Renew();
            if (sumOfFile is not null && unsaved.Count > 0) Reopen();
            Save();
            tending?.Dispose();
            File?.Dispose();
        }
        // Whoever opens the folder next makes copies of their own.
        lock (copying) { }
    }
}

namespace Engine;

/// <summary>Something that takes much memory and can be made again at any time, such as the pixels of a picture or the samples of a sound.</summary>
interface IRemakable
{
    long Bytes { get; }

    /// <summary>Time of the last use, in the unit that the owner of the budget counts in: frames or milliseconds.</summary>
    long LastUsed { get; }

    void Free();
}

/// <summary>Limits the memory of all `IRemakable` that were added: frees those first that were not used for the longest time, but none that was used
/// within the last `lately` frames or milliseconds. Safe from any thread.</summary>
sealed class MemoryBudget(long lately)
{
    readonly HashSet<IRemakable> _kept = [];
    long _bytes, _nextTidy;

    public void Add(IRemakable made)
    {
        lock (_kept) if (_kept.Add(made)) _bytes += made.Bytes;
    }

    public bool IsOver(long most, long now) => Volatile.Read(ref _bytes) > most && now >= Volatile.Read(ref _nextTidy);

    /// <summary>Frees memory until clearly less than `most` bytes are taken: the next new thing then causes no other cleanup.</summary>
    public void Tidy(long most, long now)
    {
        lock (_kept)
        {
            foreach (var (old, lastUsed) in _kept.Select(static item => (item, item.LastUsed)).OrderBy(static entry => entry.LastUsed).ToArray())
            {
                if (_bytes <= most * 9 / 10 || lastUsed > now - lately) break;
                _kept.Remove(old);
                _bytes -= old.Bytes;
                old.Free();
            }
        }
        Volatile.Write(ref _nextTidy, now + lately);
    }
}

namespace Engine;

/// What takes much memory, and can be made anew at any time.
interface IRemakable
{
    long Bytes { get; }

    /// By Environment.TickCount64.
    long LastUsed { get; }

    void GiveUp();
}

/// Of all that is kept, those go that nobody has used for the longest time. Safe from any thread.
sealed class MemoryBudget
{
    /// What was used so lately still is.
    const long InUseMilliseconds = 1000;

    readonly HashSet<IRemakable> kept = [];
    long bytes, nextTidy;

    public void Add(IRemakable made)
    {
        lock (kept) if (kept.Add(made)) bytes += made.Bytes;
    }

    public bool IsOver(long most) => Volatile.Read(ref bytes) > most && Environment.TickCount64 >= Volatile.Read(ref nextTidy);

    /// Makes more room than is missing, so that not each new thing has to push out another.
    public void Tidy(long most)
    {
        var now = Environment.TickCount64;
        lock (kept)
        {
            foreach (var (old, lastUsed) in kept.Select(static item => (item, item.LastUsed)).OrderBy(static entry => entry.LastUsed).ToArray())
            {
                if (bytes <= most * 9 / 10 || lastUsed > now - InUseMilliseconds) break;
                kept.Remove(old);
                bytes -= old.Bytes;
                old.GiveUp();
            }
        }
        Volatile.Write(ref nextTidy, now + InUseMilliseconds);
    }
}

namespace Engine;

/// What takes much memory, and can be made anew at any time.
interface IRemakable
{
    long Bytes { get; }

    /// As the owner of the budget counts time.
    long LastUsed { get; }

    void GiveUp();
}

/// Of all that is kept, those go that nobody has used for the longest time. What was used so lately still is. Safe from any thread.
sealed class MemoryBudget(long lately)
{
    readonly HashSet<IRemakable> kept = [];
    long bytes, nextTidy;

    public void Add(IRemakable made)
    {
        lock (kept) if (kept.Add(made)) bytes += made.Bytes;
    }

    public bool IsOver(long most, long now) => Volatile.Read(ref bytes) > most && now >= Volatile.Read(ref nextTidy);

    /// Makes more room than is missing, so that not each new thing has to push out another.
    public void Tidy(long most, long now)
    {
        lock (kept)
        {
            foreach (var (old, lastUsed) in kept.Select(static item => (item, item.LastUsed)).OrderBy(static entry => entry.LastUsed).ToArray())
            {
                if (bytes <= most * 9 / 10 || lastUsed > now - lately) break;
                kept.Remove(old);
                bytes -= old.Bytes;
                old.GiveUp();
            }
        }
        Volatile.Write(ref nextTidy, now + lately);
    }
}

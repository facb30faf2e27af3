namespace Fernwick;

/// Something that several may keep closed or waiting, each for a reason of its own. It is free when the last of them lets go.
public sealed class HeldBy<T>(Action? onFree = null) where T : struct, Enum
{
    readonly List<Hold> _holds = [];
    readonly Action? _onFree = onFree;

    public int Count => _holds.Count;
    public bool IsHeld => _holds.Count > 0;

    /// Whoever takes it owns it: routines do so in a using statement, so that it ends with them however they end.
    public IDisposable Take(T reason)
    {
        var hold = new Hold(this, reason);
        _holds.Add(hold);
        return hold;
    }

    public bool IsHeldFor(T reason)
    {
        foreach (var hold in _holds) if (EqualityComparer<T>.Default.Equals(hold.Reason, reason)) return true;
        return false;
    }

    public bool IsHeldExcept(T[]? reasons)
    {
        foreach (var hold in _holds) if (reasons is null || Array.IndexOf(reasons, hold.Reason) < 0) return true;
        return false;
    }

    public bool IsHeldFor(Func<T, bool> reasons)
    {
        foreach (var hold in _holds) if (reasons(hold.Reason)) return true;
        return false;
    }

    /// Those that are left hold nothing any more.
    public void Clear() => _holds.Clear();

    /// Letting go twice does no harm.
    sealed class Hold(HeldBy<T> held, T reason) : IDisposable
    {
        public readonly T Reason = reason;

        public void Dispose()
        {
            if (held._holds.Remove(this) && held._holds.Count == 0) held._onFree?.Invoke();
        }
    }
}

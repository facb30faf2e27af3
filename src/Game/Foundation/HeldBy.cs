namespace Fernwick;

/// <summary>Holds that several callers take on one thing, to keep it closed or waiting, each for its own reason.
/// The thing is free when the last hold has ended.</summary>
public sealed class HeldBy<T>(Action? onChange = null) where T : notnull
{
    readonly List<Hold> _holds = [];
    readonly Action? _onChange = onChange;

    public int Count => _holds.Count;
    public bool IsHeld => _holds.Count > 0;
    public IEnumerable<T> Reasons => _holds.Select(static hold => hold.Reason);

    /// <summary>Takes a hold that lasts until the result is disposed of.
    /// In a routine, put the result into a using statement: the hold then ends with the routine.</summary>
    public IDisposable Take(T reason)
    {
        var hold = new Hold(this, reason);
        Add(hold);
        return hold;
    }

    /// <summary>Interrupts the hold that was taken with this `reason`. It goes on when the result is disposed of. The owner of the hold is not told.
    /// Returns null if there is no such hold.</summary>
    public Interruption? Interrupt(T reason)
    {
        if (_holds.FindLast(hold => EqualityComparer<T>.Default.Equals(hold.Reason, reason)) is not { } hold) return null;
        Remove(hold);
        return new(this, hold);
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

    /// <summary>Ends all holds. Disposing of them later does nothing.</summary>
    public void Clear() => _holds.Clear();

    void Add(Hold hold)
    {
        _holds.Add(hold);
        _onChange?.Invoke();
    }

    void Remove(Hold hold)
    {
        if (_holds.Remove(hold)) _onChange?.Invoke();
    }

    /// <summary>A hold that ends when it is disposed of. A second call of `Dispose` does no harm.</summary>
    internal sealed class Hold(HeldBy<T> held, T reason) : IDisposable
    {
        public readonly T Reason = reason;
        public bool IsOver { get; private set; }

        public void Dispose()
        {
            IsOver = true;
            held.Remove(this);
        }
    }

    public sealed class Interruption : IDisposable
    {
        readonly HeldBy<T> _held;
        readonly Hold _hold;
        bool _isOver;

        internal Interruption(HeldBy<T> held, Hold hold) => (_held, _hold) = (held, hold);

        /// <summary>Reason of the interrupted hold; null (or the default value) if the hold has ended meanwhile.</summary>
        public T? Reason => _hold.IsOver ? default : _hold.Reason;

        public void Dispose()
        {
            if (!_isOver && !_hold.IsOver) _held.Add(_hold);
            _isOver = true;
        }
    }
}

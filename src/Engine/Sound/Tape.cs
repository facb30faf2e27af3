namespace Engine;

/// A length of samples outside the managed heap: sounds are large, and neither rendering nor keeping them should wake the collector.
/// They are there until everyone who holds them has disposed them: at first who made them, then also who plays them.
sealed unsafe class Tape<T>(int length) : IDisposable where T : unmanaged
{
    T* start = (T*)NativeHeap.Take(length * sizeof(T));

    int holders = 1;

    public Span<T> Samples => new(start, length);

    /// Whether others than its maker hold it.
    public bool IsShared => Volatile.Read(ref holders) > 1;

    /// False when it is gone.
    public bool TryHold()
    {
        for (int now; (now = Volatile.Read(ref holders)) > 0;)
            if (Interlocked.CompareExchange(ref holders, now + 1, now) == now) return true;
        return false;
    }

    public void Dispose()
    {
        if (Interlocked.Decrement(ref holders) > 0) return;
        NativeHeap.Return((nint)start, length * sizeof(T));
        start = null;
        length = 0;
    }
}

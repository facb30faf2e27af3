namespace Engine;

/// <summary>Samples outside the managed heap: they are large, and must not cause garbage collections. Freed when everybody who holds them has
/// disposed them: at first only the one who made them, then also those who play them.</summary>
sealed unsafe class Tape<T>(int length) : IDisposable where T : unmanaged
{
    T* _start = (T*)NativeHeap.Take(length * sizeof(T));

    int _holders = 1;

    public Span<T> Samples => new(_start, length);

    /// <summary>True while somebody else than the maker holds the samples.</summary>
    public bool IsShared => Volatile.Read(ref _holders) > 1;

    /// <summary>Adds a holder, who has to dispose the samples. Returns false if they are freed already.</summary>
    public bool TryHold()
    {
        for (int now; (now = Volatile.Read(ref _holders)) > 0;)
            if (Interlocked.CompareExchange(ref _holders, now + 1, now) == now) return true;
        return false;
    }

    public void Dispose()
    {
        if (Interlocked.Decrement(ref _holders) > 0) return;
        NativeHeap.Return((nint)_start, length * sizeof(T));
        _start = null;
        length = 0;
    }
}

using System.Runtime.InteropServices;

namespace Engine;

/// A length of samples outside the managed heap: sounds are large, and neither rendering nor keeping them should wake the collector.
sealed unsafe class Tape<T>(int length) : IDisposable where T : unmanaged
{
    T* start = (T*)NativeMemory.AllocZeroed((nuint)length, (nuint)sizeof(T));

    public Span<T> Samples => new(start, length);

    public void Dispose()
    {
        NativeMemory.Free(start);
        start = null;
        length = 0;
    }
}

/*
 * Collects output in an array rented from the shared pool: a writer asks for room with GetSpan or
 * GetMemory, fills it, then calls Advance, and Written shows what is there so far.
 */
using System.Buffers;

namespace Fernwick;

/// Bytes that grow while they are written, in borrowed memory.
public sealed class PooledBuffer : IBufferWriter<byte>, IDisposable
{
    byte[] bytes = ArrayPool<byte>.Shared.Rent(4096);
    int count;

    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, count);

    public void Advance(int written) => count += written;
    public Span<byte> GetSpan(int sizeHint = 0) => GetMemory(sizeHint).Span;

    public Memory<byte> GetMemory(int sizeHint = 0)
    {
        // A hint of 0 still gets at least one byte. With 4000 of 4096 used, a hint of 200 rents at
        // least 8192, and memory handed out earlier must no longer be used.
        if (bytes.Length - count < Math.Max(sizeHint, 1))
        {
            var larger = ArrayPool<byte>.Shared.Rent(Math.Max(bytes.Length * 2, count + sizeHint));
            Written.CopyTo(larger);
            ArrayPool<byte>.Shared.Return(bytes);
            bytes = larger;
        }
        return bytes.AsMemory(count);
    }

    public void Dispose()
    {
        ArrayPool<byte>.Shared.Return(bytes);
        bytes = [];
    }
}

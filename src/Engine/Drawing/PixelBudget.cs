using System.Numerics;

namespace Engine;

/// The pixels of all pictures share one budget.
static class PixelBudget
{
    /// So many surfaces full of pixels, and never fewer bytes than this.
    const long Surfaces = 6, Least = 40_000_000;

    static readonly MemoryBudget budget = new();

    /// Pixels go only while nobody looks at any: whoever draws or reads them holds this open.
    static readonly ReaderWriterLockSlim looking = new(LockRecursionPolicy.SupportsRecursion);

    internal readonly ref struct Look
    {
        public void Dispose() => looking.ExitReadLock();
    }

    /// Until its end, no pixels go.
    internal static Look Open()
    {
        looking.EnterReadLock();
        return default;
    }

    internal static void Add(Raster pixels) => budget.Add(pixels);

    /// Between two frames of such a surface.
    internal static void Tidy(Vector2 surface)
    {
        const int BytesOfPixel = 4;
        var most = Math.Max(Least, (long)(surface.X * surface.Y) * BytesOfPixel * Surfaces);
        if (!budget.IsOver(most) || !looking.TryEnterWriteLock(0)) return;
        try
        {
            budget.Tidy(most);
            NativeHeap.GiveBack();
        }
        finally
        {
            looking.ExitWriteLock();
        }
    }
}

using System.Numerics;

namespace Engine;

/// The pixels of all pictures share one budget. Its time is counted in frames: what is on the screen stays, however slowly they come.
static class PixelBudget
{
    /// So many surfaces full of pixels, and never fewer bytes than this.
    const long Surfaces = 6, Least = 24_000_000;

    /// So often the heap gives back what lies free between other things.
    const int FramesBetweenGiving = 350;

    static readonly MemoryBudget budget = new(lately: 30);
    static long frames;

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

    internal static long Now => Volatile.Read(ref frames);

    internal static void Add(Raster pixels) => budget.Add(pixels);

    internal static long MostFor(Vector2 surface)
    {
        const int BytesOfPixel = 4;
        return Math.Max(Least, (long)(surface.X * surface.Y) * BytesOfPixel * Surfaces);
    }

    /// Between two frames of such a surface.
    internal static void Tidy(Vector2 surface)
    {
        var (now, most) = (Interlocked.Increment(ref frames), MostFor(surface));
        if (now % FramesBetweenGiving == 0) NativeHeap.GiveBack();
        if (budget.IsOver(most, now)) Tidy(most, now);
    }

    /// Not while anybody looks.
    internal static void Tidy(long most, long now)
    {
        if (!looking.TryEnterWriteLock(0)) return;
        try
        {
            budget.Tidy(most, now);
        }
        finally
        {
            looking.ExitWriteLock();
        }
    }
}

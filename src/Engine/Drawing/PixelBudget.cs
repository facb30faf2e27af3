using System.Numerics;

namespace Engine;

/// <summary>Limits the memory for the pixels of all pictures. Time is counted in frames:
/// so what is on the screen stays, however slowly frames come.</summary>
static class PixelBudget
{
    /// <summary>Limit for the memory: `Surfaces` times the pixels of the surface, but at least `Least` bytes.</summary>
    const long Surfaces = 6, Least = 24_000_000;

    /// <summary>Frames between two calls of `NativeHeap.GiveBack`, which returns freed memory to the system.
    /// Not called if no pixels were made meanwhile.</summary>
    const int FramesBetweenTrims = 120;

    static readonly MemoryBudget _budget = new(lately: 30);
    static long _frames;

    /// <summary>True if pixels were made since the last trim. Reading the pictures for them leaves up to 40 megabytes
    /// of free memory inside the heap.</summary>
    static volatile bool _hasGarbage;

    /// <summary>Held for reading while a thread draws or reads pixels, and for writing while pixels are freed.</summary>
    static readonly ReaderWriterLockSlim _pixelLock = new(LockRecursionPolicy.SupportsRecursion);

    internal readonly ref struct Look
    {
        public void Dispose() => _pixelLock.ExitReadLock();
    }

    /// <summary>Keeps all pixels in memory until the result is disposed.</summary>
    internal static Look Open()
    {
        _pixelLock.EnterReadLock();
        return default;
    }

    internal static bool IsOpen => _pixelLock.IsReadLockHeld;

    internal static long Now => Volatile.Read(ref _frames);

    internal static void Add(Raster pixels)
    {
        _budget.Add(pixels);
        _hasGarbage = true;
    }

    internal static long MostFor(Vector2 surface)
    {
        const int BytesOfPixel = 4;
        return Math.Max(Least, (long)(surface.X * surface.Y) * BytesOfPixel * Surfaces);
    }

    /// <summary>Called between two frames of a surface. Frees pixels if they take too much memory.</summary>
    internal static void Tidy(Vector2 surface)
    {
        var (now, most) = (Interlocked.Increment(ref _frames), MostFor(surface));
        if (_hasGarbage && now % FramesBetweenTrims == 0)
        {
            _hasGarbage = false;
            NativeHeap.GiveBack();
        }
        if (_budget.IsOver(most, now)) Tidy(most, now);
    }

    /// <summary>Frees pixels, but does nothing while anybody draws or reads them.</summary>
    internal static void Tidy(long most, long now)
    {
        if (!_pixelLock.TryEnterWriteLock(0)) return;
        try
        {
            _budget.Tidy(most, now);
        }
        finally
        {
            _pixelLock.ExitWriteLock();
        }
    }
}

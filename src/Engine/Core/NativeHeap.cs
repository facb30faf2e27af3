using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Memory outside of .NET's own heap: pixels, samples and fonts.</summary>
public static partial class NativeHeap
{
    /// <summary>Blocks of at least this many bytes get memory pages of their own.</summary>
    const int MinMappedBytes = 32 * 1024;

    /// <summary>The work that `GiveBack` queues: one object for all calls, so that a frame in which nothing happens allocates no memory.</summary>
    static readonly Trimming _trimming = new();

    static bool _keepsSmall;

    /// <summary>Makes the C library return large freed blocks to the system at once. By default, the C library of Linux keeps most of them in a heap
    /// for each thread: hundreds of megabytes in an hour. Call this before there are other threads.</summary>
    public static void KeepSmall()
    {
        const int ArenaMax = -8, MmapThreshold = -3, TrimThreshold = -1;
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(ArenaMax, 2);
            // The limit is larger than the player's record, which each tap saves: memory pages for the record would take longer than writing it.
            SetOption(MmapThreshold, 256 * 1024);
            SetOption(TrimThreshold, 1024 * 1024);
            _keepsSmall = true;
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries lack these options, and keep little memory.
        }
    }

    /// <summary>Returns zeroed memory for pixels and samples. On Linux, large blocks get pages of their own:
    /// they come and go all the time, and would leave holes in the heap.</summary>
    internal static unsafe nint Take(int bytes)
    {
        const int ReadAndWrite = 3, PrivateAnonymous = 0x22;
        if (!HasOwnPages(bytes)) return (nint)NativeMemory.AllocZeroed((nuint)bytes);
        var memory = Map(0, bytes, ReadAndWrite, PrivateAnonymous, -1, 0);
        return memory != -1 ? memory : throw new OutOfMemoryException();
    }

    /// <summary>Frees memory of `Take`. `bytes` must be the number that was taken.</summary>
    internal static unsafe void Return(nint memory, int bytes)
    {
        if (HasOwnPages(bytes)) Unmap(memory, bytes);
        else NativeMemory.Free((void*)memory);
    }

    static bool HasOwnPages(int bytes) => bytes >= MinMappedBytes && OperatingSystem.IsLinux();

    /// <summary>Returns freed memory inside the heap to the system, on another thread.</summary>
    internal static void GiveBack()
    {
        if (_keepsSmall) ThreadPool.UnsafeQueueUserWorkItem(_trimming, false);
    }

    sealed class Trimming : IThreadPoolWorkItem
    {
        public void Execute() => Trim(0);
    }

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint Map(nint wanted, nint bytes, int protection, int flags, int file, nint offset);

    [LibraryImport("libc", EntryPoint = "munmap")]
    private static partial int Unmap(nint memory, nint bytes);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}

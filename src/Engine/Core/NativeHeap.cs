using System.Runtime.InteropServices;

namespace Engine;

/// The memory of what is not written in C#: pixels, samples, letters.
public static partial class NativeHeap
{
    /// Bytes of what gets pages of its own.
    const int Large = 32 * 1024;

    /// One for all times: a frame at rest takes no memory.
    static readonly Giver giver = new();

    static bool keepsSmall;

    /// On Linux, the C library keeps most of what was ever freed, in a heap for each thread: hundreds of megabytes in an hour.
    /// From now on, large pieces go back to the system at once. To be called before there are other threads.
    public static void KeepSmall()
    {
        const int ArenaMax = -8, MmapThreshold = -3, TrimThreshold = -1;
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(ArenaMax, 2);
            // Above what is stored with each tap: pages that come and go cost more than the writing.
            SetOption(MmapThreshold, 256 * 1024);
            SetOption(TrimThreshold, 1024 * 1024);
            keepsSmall = true;
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries keep little.
        }
    }

    /// Zeroed memory for pixels and samples. They come and go all the time: on Linux the large ones would leave holes between what stays.
    internal static unsafe nint Take(int bytes)
    {
        const int ReadAndWrite = 3, PrivateAnonymous = 0x22;
        if (!HasPages(bytes)) return (nint)NativeMemory.AllocZeroed((nuint)bytes);
        var memory = Map(0, bytes, ReadAndWrite, PrivateAnonymous, -1, 0);
        return memory != -1 ? memory : throw new OutOfMemoryException();
    }

    /// Gives back what was taken, with the same number of bytes.
    internal static unsafe void Return(nint memory, int bytes)
    {
        if (HasPages(bytes)) Unmap(memory, bytes);
        else NativeMemory.Free((void*)memory);
    }

    static bool HasPages(int bytes) => bytes >= Large && OperatingSystem.IsLinux();

    /// Beside the game: what was freed between other things goes back, too.
    internal static void GiveBack()
    {
        if (keepsSmall) ThreadPool.UnsafeQueueUserWorkItem(giver, false);
    }

    sealed class Giver : IThreadPoolWorkItem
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

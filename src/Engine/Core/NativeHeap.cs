using System.Runtime.InteropServices;

namespace Engine;

/// The memory of what is not written in C#: pixels, samples, letters.
public static partial class NativeHeap
{
    /// How often what lies free between other things is looked for.
    const long GivingMilliseconds = 5_000;

    /// One for all times: a frame at rest takes no memory.
    static readonly Giver giver = new();

    static bool keepsSmall;
    static long nextGiving;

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

    /// Now and then, beside the game: what was freed between other things goes back, too.
    internal static void GiveBack()
    {
        var (now, next) = (Environment.TickCount64, Volatile.Read(ref nextGiving));
        if (!keepsSmall || now < next || Interlocked.CompareExchange(ref nextGiving, now + GivingMilliseconds, next) != next) return;
        ThreadPool.UnsafeQueueUserWorkItem(giver, false);
    }

    sealed class Giver : IThreadPoolWorkItem
    {
        public void Execute() => Trim(0);
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}

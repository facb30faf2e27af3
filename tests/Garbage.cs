/// Measures what code allocates.
static class Garbage
{
    /// A collection that another thread causes may be charged to this one, too. The least of some rounds is the code's own.
    public static long Of(Action play, int rounds = 3)
    {
        var least = long.MaxValue;
        for (var round = 0; round < rounds && least > 0; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            play();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}

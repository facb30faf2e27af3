/// <summary>Measures what code allocates.</summary>
static class Garbage
{
    /// <summary>Returns the bytes that the code allocates: the least of some rounds,
    /// as a collection caused by another thread may add to a round.</summary>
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

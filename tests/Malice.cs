/// Some tests do harm at random until something gives way. FERNWICK_MALICE says how many times as much of it there is: 1000 takes a night.
static class Malice
{
    static readonly double _factor = double.TryParse(Environment.GetEnvironmentVariable("FERNWICK_MALICE"), out var wanted) ? wanted : 1;

    public static int Times(int usual) => (int)Math.Max(usual * _factor, 1);

    /// Side by side, but no more at a time than the machine has room for: some wait, and would make place for hundreds.
    public static void Many(int usual, Action<int> harm) =>
        Parallel.For(0, Times(usual), new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, harm);
}

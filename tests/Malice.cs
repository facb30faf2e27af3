/// <summary>Repeats tests that do harm at random until something breaks. FERNWICK_MALICE multiplies their rounds: 1000 takes a night.</summary>
static class Malice
{
    static readonly double _factor = double.TryParse(Environment.GetEnvironmentVariable("FERNWICK_MALICE"), out var wanted) ? wanted : 1;

    public static int Times(int usual) => (int)Math.Max(usual * _factor, 1);

    /// <summary>Runs in parallel, but no more at a time than there are processors:
    /// while some runs wait, .NET would start hundreds of others.</summary>
    public static void Many(int usual, Action<int> harm) =>
        Parallel.For(0, Times(usual), new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, harm);
}

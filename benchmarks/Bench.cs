using System.Diagnostics;

/// Prints rows of measurements. Words given to the program choose the rows whose names contain one of them.
sealed class Bench(string[] words)
{
    const int WarmUps = 20, Rounds = 21;
    static readonly TimeSpan round = TimeSpan.FromMilliseconds(20);

    /// The middle of many rounds, and beside it that of a bare baseline that does the same by hand, measured in turns.
    public void Row(string name, Action action, Action? bare = null)
    {
        if (words.Length > 0 && !Array.Exists(words, word => name.Contains(word, StringComparison.OrdinalIgnoreCase))) return;
        var (times, bareTimes) = (new double[Rounds], new double[Rounds]);
        for (var i = -WarmUps; i < Rounds; i++)
        {
            times[Math.Max(i, 0)] = Measure(action);
            if (bare is not null) bareTimes[Math.Max(i, 0)] = Measure(bare);
        }
        var time = MiddleOf(times);
        Console.WriteLine($"{name,-50} {(time < 1000 ? $"{time,8:0.00} µs" : $"{time / 1000,8:0.00} ms")}{(bare is null ? "" : $"   {time / MiddleOf(bareTimes):0.00} x bare")}");
    }

    /// Microseconds for one run.
    static double Measure(Action action)
    {
        var (start, runs) = (Stopwatch.GetTimestamp(), 0);
        do
        {
            action();
            runs++;
        }
        while (Stopwatch.GetElapsedTime(start) < round);
        return Stopwatch.GetElapsedTime(start).TotalMicroseconds / runs;
    }

    static double MiddleOf(double[] times)
    {
        Array.Sort(times);
        return times[times.Length / 2];
    }
}

using System.Diagnostics;
using System.Globalization;

/// Measures and prints rows, each beside its budget. Words choose the rows whose names contain one of them.
sealed class Bench
{
    const int WarmUps = 20, Rounds = 21;
    const string Row = "{0,-50} {1,12} {2,12} {3,12}  {4}";
    static readonly TimeSpan round = TimeSpan.FromMilliseconds(20);

    readonly string[] words;

    public Bench(string[] words)
    {
        this.words = words;
        Console.WriteLine(Row, "", "measured", "bare", "budget", "");
    }

    /// How many rows went over their budgets.
    public int Missed { get; private set; }

    public bool Wants(string name) => words.Length == 0 || Array.Exists(words, word => name.Contains(word, StringComparison.OrdinalIgnoreCase));

    /// The middle of many rounds, beside that of a bare baseline that does the same by hand, measured in turns:
    /// at most so many times as long.
    public void Beside(string name, double most, Action action, Action bare)
    {
        if (!Wants(name)) return;
        var (times, bareTimes) = (new double[Rounds], new double[Rounds]);
        for (var i = -WarmUps; i < Rounds; i++)
        {
            times[Math.Max(i, 0)] = Measure(action);
            bareTimes[Math.Max(i, 0)] = Measure(bare);
        }
        Beside(name, most, MiddleOf(times), MiddleOf(bareTimes), "µs");
    }

    public void Beside(string name, double most, double value, double bare, string unit) =>
        Print(name, Text(value, unit), Text(bare, unit), "<= " + Text(most, "x"), value <= most * bare);

    /// The middle of many rounds in milliseconds.
    public void AtMost(string name, double most, Action action)
    {
        if (!Wants(name)) return;
        var times = new double[Rounds];
        for (var i = -WarmUps; i < Rounds; i++) times[Math.Max(i, 0)] = Measure(action) / 1000;
        AtMost(name, most, MiddleOf(times), "ms");
    }

    /// The same for what happens now and then, and writes to the disk: the middle of single runs.
    public void AtMostOnce(string name, double most, Action action)
    {
        if (!Wants(name)) return;
        var times = new double[1000];
        for (var i = -WarmUps * 10; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[Math.Max(i, 0)] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        AtMost(name, most, MiddleOf(times), "ms");
    }

    public void AtMost(string name, double most, double value, string unit) =>
        Print(name, Text(value, unit), "", "<= " + Text(most, unit), value <= most);

    /// Beside what a bare baseline reaches.
    public void AtLeast(string name, double least, double value, string unit, double bare) =>
        Print(name, Text(value, unit), Text(bare, unit), ">= " + Text(least, unit), value >= least);

    public void AtLeast(string name, double least, double value, string unit) =>
        Print(name, Text(value, unit), "", ">= " + Text(least, unit), value >= least);

    void Print(string name, string value, string bare, string budget, bool met)
    {
        if (!met) Missed++;
        Console.WriteLine(Row, name, value, bare, budget, met ? "met" : "MISSED");
    }

    static string Text(double value, string unit) =>
        value.ToString(Math.Abs(value) >= 100 ? "0" : "0.###", CultureInfo.InvariantCulture) + " " + unit;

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

    public static double MiddleOf(double[] times)
    {
        Array.Sort(times);
        return times[times.Length / 2];
    }
}

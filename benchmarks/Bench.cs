using System.Diagnostics;
using System.Globalization;

/// <summary>Measures and prints rows, each beside its budget. `words`:
/// only rows whose names contain one of them are measured; all if there are none.</summary>
sealed class Bench
{
    const int WarmUps = 20, Rounds = 21;
    const string Row = "{0,-50} {1,12} {2,12} {3,12}  {4}";
    static readonly TimeSpan _round = TimeSpan.FromMilliseconds(20);

    readonly string[] _words;

    public Bench(string[] words)
    {
        _words = words;
        Console.WriteLine(Row, "", "measured", "bare", "budget", "");
    }

    /// <summary>Number of rows that were measured, and of those that went over their budgets.</summary>
    public int Measured { get; private set; }
    public int Missed { get; private set; }

    /// <summary>Names of all rows so far, measured or not.</summary>
    public List<string> Names { get; } = [];

    public bool Wants(string name)
    {
        Names.Add(name);
        return _words.Length == 0 || Array.Exists(_words, word => name.Contains(word, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Compares the action with a bare one that does the same by hand. The median of many rounds counts, in which both take turns. `most`:
    /// largest allowed time of the action, as a multiple of the bare one's time.</summary>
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

    /// <summary>Measures the median of many rounds. `most`: largest allowed time in milliseconds.</summary>
    public void AtMost(string name, double most, Action action)
    {
        if (!Wants(name)) return;
        var times = new double[Rounds];
        for (var i = -WarmUps; i < Rounds; i++) times[Math.Max(i, 0)] = Measure(action) / 1000;
        AtMost(name, most, MiddleOf(times), "ms");
    }

    /// <summary>Measures the median of single runs: for actions that are rare and write to the disk.</summary>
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

    /// <summary>`bare`: value of the simplest action of this kind, which is only printed for comparison.</summary>
    public void AtLeast(string name, double least, double value, string unit, double bare) =>
        Print(name, Text(value, unit), Text(bare, unit), ">= " + Text(least, unit), value >= least);

    public void AtLeast(string name, double least, double value, string unit) =>
        Print(name, Text(value, unit), "", ">= " + Text(least, unit), value >= least);

    void Print(string name, string value, string bare, string budget, bool met)
    {
        // Some rows are measured together with others.
        if (!Wants(name)) return;
        Measured++;
        if (!met) Missed++;
        Console.WriteLine(Row, name, value, bare, budget, met ? "met" : "MISSED");
    }

    static string Text(double value, string unit) =>
        value.ToString(Math.Abs(value) >= 100 ? "0" : "0.###", CultureInfo.InvariantCulture) + " " + unit;

    /// <summary>Returns the microseconds of one run.</summary>
    static double Measure(Action action)
    {
        var (start, runs) = (Stopwatch.GetTimestamp(), 0);
        do
        {
            action();
            runs++;
        }
        while (Stopwatch.GetElapsedTime(start) < _round);
        return Stopwatch.GetElapsedTime(start).TotalMicroseconds / runs;
    }

    public static double MiddleOf(double[] times)
    {
        Array.Sort(times);
        return times[times.Length / 2];
    }
}

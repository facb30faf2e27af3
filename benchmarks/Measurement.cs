using System.Globalization;

namespace Benchmarks;

/// What one benchmark found, and whether that is good enough.
public sealed record Measurement(string Value, string Baseline, string Ratio, string Budget, bool IsMet)
{
    /// Beside a bare baseline of the same run: at most so many times as much.
    public static Measurement AtMostTimes(double most, double value, double baseline, string unit) =>
        new(Text(value, unit), Text(baseline, unit), Text(value / baseline, "x"), "<= " + Text(most, "x"), value <= most * baseline);

    public static Measurement AtMost(double most, double value, string unit) =>
        new(Text(value, unit), "", "", "<= " + Text(most, unit), value <= most);

    public static Measurement AtLeast(double least, double value, string unit) =>
        new(Text(value, unit), "", "", ">= " + Text(least, unit), value >= least);

    static string Text(double value, string unit) =>
        value.ToString(Math.Abs(value) >= 100 ? "0" : "0.###", CultureInfo.InvariantCulture) + " " + unit;
}

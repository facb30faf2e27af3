using System.Globalization;
using Engine;

namespace Balance;

/// <summary>Measurements of a level: a row of docs/difficulty-measured.md. Chances are from 0 to 1.</summary>
sealed record LevelOdds(
    int Level, int Moves, double Won, double Wanted, double WonAhead, double WonByLargest, double WonByLuck, double Tries, double Stuck,
    double CarelessTries, double Near, double Idle, double LastFifth)
{
    public const string Page = "docs/difficulty-measured.md";
    const string Percent = " %";

    /// <summary>Measurements of all main levels.</summary>
    public static LevelOdds[] All { get; } = [.. File.ReadLines(Path.Combine(Path.GetDirectoryName(Content.Folder)!, Page))
        .Select(static line => line.Split('|', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        .Where(static cells => int.TryParse(cells.FirstOrDefault(), out _)).Select(Parse)];

    static LevelOdds Parse(string[] cells)
    {
        var row = cells.Select(static cell => cell.EndsWith(Percent, StringComparison.Ordinal) ? Number(cell[..^Percent.Length]) / 100 : Number(cell))
            .ToArray();
        return new((int)row[0], (int)row[1], row[2], row[3], row[4], row[5], row[6], row[7], row[8], row[9], row[10], row[11], row[12]);
    }

    static double Number(string cell) => double.Parse(cell, CultureInfo.InvariantCulture);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"| {Level} | {Moves} | {Part(Won)} | {Part(Wanted)} | {Part(WonAhead)} | {Part(WonByLargest)} | {Part(WonByLuck)} "
            + $"| {Tries:F1} | {Part(Stuck)} | {CarelessTries:F1} | {Part(Near)} | {Part(Idle)} | {Part(LastFifth)} |");

    static string Part(double part) => $"{Math.Round(part * 100)}{Percent}";

    /// <summary>Returns the chance to win after this number of losses. Each loss makes the next try a little easier.</summary>
    public double ChanceAfter(int losses, bool isCareless) => isCareless ? 1 / CarelessTries : Won + losses * 0.12 * (1 - Won);
}

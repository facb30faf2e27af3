using System.Globalization;
using System.Text.RegularExpressions;

namespace Balance;

/// How a level goes, as docs/difficulty.md has it: how often a careful player wins it, how many losses five more moves would have won, and how many
/// tries a careless one needs.
sealed partial record LevelOdds(int Moves, double Won, double Near, double CarelessTries)
{
    public static LevelOdds[] All { get; } = [.. File.ReadLines("docs/difficulty.md")
        .Select(static line => RowPattern().Match(line)).Where(static row => row.Success)
        .Select(static row => new LevelOdds((int)Number(row, 1), Number(row, 2) / 100, Number(row, 4) / 100, Number(row, 3)))];

    static double Number(Match row, int group) => double.Parse(row.Groups[group].Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^\| \d+ \| (\d+) \| (\d+) % \| \d+ % \| \d+ % \| ([\d.]+) \| \d+ % \| (\d+) %")]
    private static partial Regex RowPattern();

    /// Each loss makes the next try a little easier.
    public double ChanceAfter(int losses, bool isCareless) => isCareless ? 1 / CarelessTries : Won + losses * 0.12 * (1 - Won);
}

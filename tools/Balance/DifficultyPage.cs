using System.Globalization;
using System.Text;
using Engine;

namespace Balance;

/// The measured levels as a page: a picture of the curve, and the table behind it.
static class DifficultyPage
{
    const int Step = 9, Height = 300, Left = 44, Top = 16;

    public static void Write(List<LevelReport> reports, string person, string luck, int games)
    {
        var folder = Path.Combine(Path.GetDirectoryName(Content.Folder)!, "docs");
        File.WriteAllText(Path.Combine(folder, "difficulty.svg"), Draw(reports, person, luck));
        File.WriteAllText(Path.Combine(folder, "difficulty.md"), Describe(reports, person, luck, games));
    }

    static string Describe(List<LevelReport> reports, string person, string luck, int games)
    {
        var page = new StringBuilder($"""
            # How hard the levels are

            ![Won games of each level](difficulty.svg)

            Measured in {games} games of each level by a player who plans no further than the next move, and by one who taps anywhere. Nobody uses boosters. `tools/Balance --write` makes this page anew.

            | Level | Moves | Won | Wanted | By luck |
            |---:|---:|---:|---:|---:|

            """);
        foreach (var report in reports) page.Append(CultureInfo.InvariantCulture, $"| {report.Name} | {report.Moves} | {Percent(report.Won(person))} | {Percent(Band.Of(report.Number).Aim)} | {Percent(report.Won(luck))} |\n");
        return page.ToString();
    }

    static string Draw(List<LevelReport> reports, string person, string luck)
    {
        var (width, bottom) = (Left + reports.Count * Step + 10, Top + Height);
        var svg = new StringBuilder($"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{bottom + 30}" font-family="sans-serif" font-size="11">""");
        svg.Append($"""<rect width="{width}" height="{bottom + 30}" fill="#fffaf0"/>""");
        for (var part = 0; part <= 100; part += 25) svg.Append($"""<path d="M{Left} {Y(part / 100.0)}H{width - 10}" stroke="#e3d9c8"/><text x="{Left - 6}" y="{Y(part / 100.0) + 4}" text-anchor="end">{part} %</text>""");
        foreach (var (report, x) in reports.Select(static (report, i) => (report, Left + i * Step)))
        {
            var band = Band.Of(report.Number);
            svg.Append($"""<path d="M{x + 4} {Y(Math.Min(1, band.Most))}V{Y(band.Least)}" stroke="#cfe3c4" stroke-width="8"/>""");
            if (report.Number % 10 == 0) svg.Append($"""<text x="{x + 4}" y="{bottom + 18}" text-anchor="middle">{report.Number}</text>""");
        }
        svg.Append(Line(reports, report => report.Won(luck), "#c9a27a")).Append(Line(reports, report => report.Won(person), "#2f6b4f"));
        return svg.Append("</svg>\n").ToString();
    }

    static string Line(List<LevelReport> reports, Func<LevelReport, double> wonOf, string color) =>
        $"""<polyline fill="none" stroke="{color}" stroke-width="2" points="{string.Join(' ', reports.Select((report, i) => $"{Left + i * Step + 4},{Y(wonOf(report))}"))}"/>""";

    static int Y(double part) => Top + (int)Math.Round((1 - part) * Height);
    static string Percent(double part) => $"{Math.Round(part * 100)} %";
}

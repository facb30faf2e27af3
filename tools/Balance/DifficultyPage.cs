using System.Globalization;
using System.Text;
using Engine;

namespace Balance;

/// The measured levels as a page: a picture of the curve, and the table behind it.
static class DifficultyPage
{
    /// The road is drawn in rows of so many levels.
    const int RowLevels = 100;
    const int Step = 9, Height = 150, Gap = 44, Left = 44, Top = 16;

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

            Measured in {games} games of each level by a player who plans no further than the next move, and by one who taps anywhere. Nobody uses boosters.
            `tools/Balance --write` makes this page anew; what is wanted stands in `tools/Balance/curve.txt`.

            The other columns: how many tries players need who tap carelessly every third time, and who of them needs more than {Tries.Many}; how many losses
            five more moves would have won; how many moves brought nothing nearer; which part of a won game its last fifth of the goals takes.

            | Level | Moves | Won | Wanted | By luck | Tries | > {Tries.Many} | Near misses | Idle moves | Last fifth |
            |---:|---:|---:|---:|---:|---:|---:|---:|---:|---:|

            """);
        foreach (var report in reports) page.Append(Describe(report, person, luck)).Append('\n');
        return page.ToString();
    }

    static string Describe(LevelReport report, string person, string luck)
    {
        var (play, tries, moves) = (report.Plays[person], report.Tries!, report.Moves);
        string[] columns =
        [
            report.Name, $"{moves}", Percent(report.Won(person)), Percent(Band.Of(report.Number).Aim), Percent(report.Won(luck)),
            tries.Average.ToString("F1", CultureInfo.InvariantCulture), Percent(tries.Stuck),
            Percent(play.NearMisses(moves)), Percent(play.Wasted(moves)), Percent(play.LastFifth(moves)),
        ];
        return $"| {string.Join(" | ", columns)} |";
    }

    static string Draw(List<LevelReport> reports, string person, string luck)
    {
        var rows = reports.Chunk(RowLevels).ToList();
        var (width, height) = (Left + rows[0].Length * Step + 10, Top + rows.Count * (Height + Gap));
        var svg =
            new StringBuilder($"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" font-family="sans-serif" font-size="11">""");
        svg.Append($"""<rect width="{width}" height="{height}" fill="#fffaf0"/>""");
        for (var i = 0; i < rows.Count; i++)
            svg.Append($"""<g transform="translate(0 {i * (Height + Gap)})">{DrawRow(rows[i], width, person, luck)}</g>""");
        return svg.Append("</svg>\n").ToString();
    }

    static StringBuilder DrawRow(LevelReport[] reports, int width, string person, string luck)
    {
        var svg = new StringBuilder();
        for (var part = 0; part <= 100; part += 25)
            svg.Append($"""<path d="M{Left} {Y(part / 100.0)}H{width - 10}" stroke="#e3d9c8"/><text x="{Left - 6}" y="{Y(part / 100.0) + 4}" text-anchor="end">{part} %</text>""");
        foreach (var (report, x) in reports.Select(static (report, i) => (report, Left + i * Step)))
        {
            var band = Band.Of(report.Number);
            svg.Append($"""<path d="M{x + 4} {Y(Math.Min(1, band.Most))}V{Y(band.Least)}" stroke="#cfe3c4" stroke-width="8"/>""");
            if (report.Number % 10 == 0) svg.Append($"""<text x="{x + 4}" y="{Top + Height + 18}" text-anchor="middle">{report.Number}</text>""");
        }
        return svg.Append(Line(reports, report => report.Won(luck), "#c9a27a")).Append(Line(reports, report => report.Won(person), "#2f6b4f"));
    }

    static string Line(LevelReport[] reports, Func<LevelReport, double> wonOf, string color) =>
        $"""<polyline fill="none" stroke="{color}" stroke-width="2" points="{string.Join(' ', reports.Select((report, i) => $"{Left + i * Step + 4},{Y(wonOf(report))}"))}"/>""";

    static int Y(double part) => Top + (int)Math.Round((1 - part) * Height);
    static string Percent(double part) => $"{Math.Round(part * 100)} %";
}

using System.Globalization;
using System.Text;
using Engine;

namespace Balance;

/// <summary>Writes the tables of docs/difficulty-measured.md, and the picture of docs/difficulty.md.
/// Levels that were not measured keep their old numbers.</summary>
static class DifficultyPage
{
    const string Chapter = "## Measured\n";

    /// <summary>Number of levels in each part of the table and of the picture.</summary>
    const int PartLevels = 100;
    const int Step = 9, Height = 150, Gap = 44, Left = 44, Top = 16;

    static readonly (string Color, Func<LevelOdds, double> Won)[] _lines =
        [("#c9a27a", static odds => odds.WonByLargest), ("#8fb3d9", static odds => odds.WonAhead), ("#2f6b4f", static odds => odds.Won)];

    public static void Write(IEnumerable<LevelOdds> measured)
    {
        var levels = LevelOdds.All.ToDictionary(static odds => odds.Level);
        foreach (var odds in measured) levels[odds.Level] = odds;
        var road = levels.Values.OrderBy(static odds => odds.Level).ToArray();
        var page = Path.Combine(Path.GetDirectoryName(Content.Folder)!, LevelOdds.Page);
        File.WriteAllText(page, File.ReadAllText(page).Split(Chapter)[0] + Chapter + Describe(road));
        File.WriteAllText(Path.Combine(Path.GetDirectoryName(page)!, "difficulty.svg"), Draw(road));
    }

    static string Describe(LevelOdds[] road)
    {
        var text = new StringBuilder($"""

            | Levels | The next move | Two moves ahead | The largest group | Tries | > {Tries.Many} |
            |---|---:|---:|---:|---:|---:|

            """);
        foreach (var part in road.Chunk(PartLevels))
            text.Append(CultureInfo.InvariantCulture, $"| {part[0].Level}-{part[^1].Level} | {part.Average(static odds => odds.Won):P0} ")
                .Append(CultureInfo.InvariantCulture, $"| {part.Average(static odds => odds.WonAhead):P0} ")
                .Append(CultureInfo.InvariantCulture, $"| {part.Average(static odds => odds.WonByLargest):P0} ")
                .Append(CultureInfo.InvariantCulture, $"| {part.Average(static odds => odds.Tries):F1} ")
                .Append(CultureInfo.InvariantCulture, $"| {part.Average(static odds => odds.Stuck):P1} |\n");
        text.Append($"""

            | Level | Moves | Won | Wanted | Two ahead | Largest | Luck | Tries | > {Tries.Many} | Careless | Near misses | Idle moves | Last fifth |
            |---:|---:|---:|---:|---:|---:|---:|---:|---:|---:|---:|---:|---:|

            """);
        foreach (var odds in road) text.Append($"{odds}\n");
        return text.ToString();
    }

    static string Draw(LevelOdds[] road)
    {
        var rows = road.Chunk(PartLevels).ToList();
        var (width, height) = (Left + rows[0].Length * Step + 10, Top + rows.Count * (Height + Gap));
        var svg = new StringBuilder($"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" """)
            .Append("""font-family="sans-serif" font-size="11">""");
        svg.Append($"""<rect width="{width}" height="{height}" fill="#fffaf0"/>""");
        for (var i = 0; i < rows.Count; i++) svg.Append($"""<g transform="translate(0 {i * (Height + Gap)})">{DrawRow(rows[i], width)}</g>""");
        return svg.Append("</svg>\n").ToString();
    }

    static StringBuilder DrawRow(LevelOdds[] levels, int width)
    {
        var svg = new StringBuilder();
        for (var part = 0; part <= 100; part += 25)
            svg.Append($"""<path d="M{Left} {Y(part / 100.0)}H{width - 10}" stroke="#e3d9c8"/>""")
                .Append($"""<text x="{Left - 6}" y="{Y(part / 100.0) + 4}" text-anchor="end">{part} %</text>""");
        foreach (var (level, x) in levels.Select(static (odds, i) => (odds.Level, Left + i * Step)))
        {
            var band = Band.Of(level);
            svg.Append($"""<path d="M{x + 4} {Y(Math.Min(1, band.Most))}V{Y(band.Least)}" stroke="#cfe3c4" stroke-width="8"/>""");
            if (level % 10 == 0) svg.Append($"""<text x="{x + 4}" y="{Top + Height + 18}" text-anchor="middle">{level}</text>""");
        }
        foreach (var (color, won) in _lines)
        {
            var points = string.Join(' ', levels.Select((odds, i) => $"{Left + i * Step + 4},{Y(won(odds))}"));
            svg.Append($"""<polyline fill="none" stroke="{color}" stroke-width="2" points="{points}"/>""");
        }
        return svg;
    }

    static int Y(double part) => Top + (int)Math.Round((1 - part) * Height);
}

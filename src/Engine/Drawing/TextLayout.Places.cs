using System.Numerics;

namespace Engine;

/// Converts between characters of the text and points in the node's units.
sealed partial class TextLayout
{
    /// Returns the link at a point, or null.
    public TextLink? FindLink(Vector2 point)
    {
        foreach (var line in lines)
        {
            if (point.Y < BottomOf(line) || point.Y >= BottomOf(line) + HeightOf(line)) continue;
            var x = line.Origin.X;
            for (var i = line.Start; i < line.End; i++)
            {
                var next = x + glyphs[i].Advance * Size;
                if (point.X >= x && point.X < next) return runs[glyphs[i].Run].Look.Link is { Length: > 0 } link ? link : null;
                x = next;
            }
        }
        return null;
    }

    /// Returns the place of a caret before this character, as a box without width.
    public Box FindCaret(int source)
    {
        var (x, last) = (0f, lines[^1]);
        foreach (var line in lines)
        {
            x = line.Origin.X;
            for (var i = line.Start; i < line.Next; i++)
            {
                if (glyphs[i].Source >= source) return CaretAt(x, line);
                x += glyphs[i].Advance * Size;
            }
        }
        return CaretAt(x, last);
    }

    /// Returns the character before which a caret at this point stands.
    public int FindCharacter(Vector2 point)
    {
        var l = 0;
        while (l < lines.Count - 1 && point.Y < BottomOf(lines[l])) l++;
        var line = lines[l];
        var x = line.Origin.X;
        for (var i = line.Start; i < line.Next; i++)
        {
            var advance = glyphs[i].Advance * Size;
            // The character that ends a line belongs to it, and so does the caret before that character.
            var isLast = i == line.Next - 1 && l < lines.Count - 1;
            if (point.X < x + advance / 2 || isLast) return glyphs[i].Source;
            x += advance;
        }
        return sourceLength;
    }

    public int LineCount => lines.Count;

    /// Returns the area that the characters from `from` to before `to` cover in a line.
    public Box FindCovered(int line, int from, int to)
    {
        var within = lines[line];
        float x = within.Origin.X, left = x, right = x;
        for (var i = within.Start; i < within.Next; i++)
        {
            x += glyphs[i].Advance * Size;
            if (glyphs[i].Source < from) left = right = x;
            else if (glyphs[i].Source < to) right = x;
        }
        return new(left, BottomOf(within), right - left, HeightOf(within));
    }

    /// Returns the letters of each line.
    public override string ToString() =>
        string.Join('|', lines.Select(line => string.Concat(glyphs.Take(line.End).Skip(line.Start).Select(static g => g.Letter)))) + dots?.Letter;

    Box CaretAt(float x, in Line line) => new(x, BottomOf(line), 0, HeightOf(line));
    float BottomOf(in Line line) => line.Origin.Y - Font.Descent * line.Size * Size;
    float HeightOf(in Line line) => (Font.Ascent + Font.Descent) * line.Size * Size;
}

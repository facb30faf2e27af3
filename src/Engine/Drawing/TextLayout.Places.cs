using System.Numerics;

namespace Engine;

/// <summary>Converts between characters of the text and points in the node's units.</summary>
sealed partial class TextLayout
{
    /// <summary>Returns the link at a point, or null.</summary>
    public TextLink? FindLink(Vector2 point)
    {
        foreach (var line in _lines)
        {
            if (point.Y < BottomOf(line) || point.Y >= BottomOf(line) + HeightOf(line)) continue;
            var x = line.Origin.X;
            for (var i = line.Start; i < line.End; i++)
            {
                var next = x + _glyphs[i].Advance * Size;
                if (point.X >= x && point.X < next) return _runs[_glyphs[i].Run].Look.Link is { Length: > 0 } link ? link : null;
                x = next;
            }
        }
        return null;
    }

    /// <summary>Returns the place of a caret before this character, as a box without width.</summary>
    public Box FindCaret(int source)
    {
        var (x, last) = (0f, _lines[^1]);
        foreach (var line in _lines)
        {
            x = line.Origin.X;
            for (var i = line.Start; i < line.Next; i++)
            {
                if (_glyphs[i].Source >= source) return CaretAt(x, line);
                x += _glyphs[i].Advance * Size;
            }
        }
        return CaretAt(x, last);
    }

    /// <summary>Returns the character before which a caret at this point stands.</summary>
    public int FindCharacter(Vector2 point)
    {
        var l = 0;
        while (l < _lines.Count - 1 && point.Y < BottomOf(_lines[l])) l++;
        var line = _lines[l];
        var x = line.Origin.X;
        for (var i = line.Start; i < line.Next; i++)
        {
            var advance = _glyphs[i].Advance * Size;
            // The character that ends a line belongs to it, and so does the caret before that character.
            var isLast = i == line.Next - 1 && l < _lines.Count - 1;
            if (point.X < x + advance / 2 || isLast) return _glyphs[i].Source;
            x += advance;
        }
        return _sourceLength;
    }

    public int LineCount => _lines.Count;

    /// <summary>Returns the area that the characters from `from` to before `to` cover in a line.</summary>
    public Box FindCovered(int line, int from, int to)
    {
        var within = _lines[line];
        float x = within.Origin.X, left = x, right = x;
        for (var i = within.Start; i < within.Next; i++)
        {
            x += _glyphs[i].Advance * Size;
            if (_glyphs[i].Source < from) left = right = x;
            else if (_glyphs[i].Source < to) right = x;
        }
        return new(left, BottomOf(within), right - left, HeightOf(within));
    }

    /// <summary>Returns the letters of each line.</summary>
    public override string ToString() =>
        string.Join('|', _lines.Select(line => string.Concat(_glyphs.Take(line.End).Skip(line.Start).Select(static g => g.Letter)))) + _dots?.Letter;

    Box CaretAt(float x, in Line line) => new(x, BottomOf(line), 0, HeightOf(line));
    float BottomOf(in Line line) => line.Origin.Y - Font.Descent * line.Size * Size;
    float HeightOf(in Line line) => (Font.Ascent + Font.Descent) * line.Size * Size;
}

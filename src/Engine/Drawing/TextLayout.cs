using System.Globalization;
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A text as placed glyphs. It needs no window, and allocates no memory once its lists have grown. Glyphs and lines are measured in parts of
/// the text size: so another size only places them anew.</summary>
sealed partial class TextLayout
{
    /// <summary>Letters of one font and look that follow each other.</summary>
    readonly record struct Run(Font Font, TextLook Look);

    readonly record struct Glyph(ushort Id, int Run, char Letter, int Source, float Advance, Vector2 Offset);

    /// <summary>Glyphs from `Start` to before `End`, without the blanks before the next line, which begins at `Next`.
    /// `Origin`: where the baseline begins, in the node's units.</summary>
    readonly record struct Line(int Start, int End, int Next, float Width, float Size, Vector2 Origin);

    // Rounding must not push the last letter out of a room that was measured for it.
    const float Tolerance = 1e-3f;

    readonly TextTags _tags = new();
    readonly List<Run> _runs = [];
    readonly List<Glyph> _glyphs = [];
    readonly List<Line> _lines = [], _trial = [];
    int _sourceLength;
    TextFormat _format;
    Box _room;
    bool _isArranged;
    Glyph? _dots;

    /// <summary>Size of the letters, after shrinking.</summary>
    public float Size { get; private set; }

    /// <summary>The area that the lines cover, in the node's units.</summary>
    public Box Bounds { get; private set; }

    // ---- from text to glyphs

    /// <summary>Sets another text. Without `hasTags`, angle brackets are text, too.</summary>
    public void Read(ReadOnlySpan<char> text, bool isBold, float textSize, bool hasTags = true)
    {
        _runs.Clear();
        _glyphs.Clear();
        _tags.Start(isBold);
        _sourceLength = text.Length;
        _isArranged = false;

        var from = 0;
        for (var at = 0; at < text.Length; at++)
        {
            if (text[at] != '\n' && (text[at] != '<' || !hasTags)) continue;
            var look = _tags.Look;
            var isTag = text[at] == '<';
            var breaksLine = !isTag || text[at..].StartsWith("<br>");
            var length = isTag ? 4 : 1;
            if (!breaksLine && !_tags.TryRead(text, at, textSize, out length)) continue;

            Shape(text, from, at, look);
            if (breaksLine) _glyphs.Add(new(0, RunOf(Font.Of(look.IsBold), look), '\n', at, 0, default));
            from = at + length;
            at = from - 1;
        }
        Shape(text, from, text.Length, _tags.Look);
    }

    void Shape(ReadOnlySpan<char> text, int from, int to, in TextLook look)
    {
        var own = Font.Of(look.IsBold);
        while (from < to)
        {
            var font = FontOf(own, text[from..to], out var length);
            var run = RunOf(font, look);
            var shaped = font.Shape(text, from, from + length);
            for (var i = 0; i < shaped.Count; i++)
            {
                var letter = text[shaped.Source(i)];
                if (!char.IsControl(letter))
                    _glyphs.Add(new(shaped.Id(i), run, letter, shaped.Source(i), shaped.Advance(i) * look.Size, shaped.Offset(i) * look.Size));
            }
            from += length;
        }
    }

    /// <summary>Returns the font for the first letters of the text. `length`: the number of characters that it can show.</summary>
    static Font FontOf(Font own, ReadOnlySpan<char> text, out int length)
    {
        Rune.DecodeFromUtf16(text, out var letter, out length);
        var font = own.For(letter);
        while (length < text.Length)
        {
            Rune.DecodeFromUtf16(text[length..], out letter, out var more);
            if (!BelongsToLast(letter) && own.For(letter) != font) break;
            length += more;
        }
        return font;
    }

    static bool BelongsToLast(Rune letter) =>
        letter.Value > 0x2FF
            && Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format;

    int RunOf(Font font, in TextLook look)
    {
        var run = new Run(font, look);
        if (_runs.Count == 0 || _runs[^1] != run) _runs.Add(run);
        return _runs.Count - 1;
    }

    // ---- from glyphs to lines

    /// <summary>Returns the area that the text covers at its full size if its lines may be this wide; 0 sets no limit.</summary>
    public Vector2 Measure(in TextFormat format, float width)
    {
        BreakEvenly(_trial, format, format.Wraps && width > 0 ? width / format.Size : float.PositiveInfinity);
        return SizeOf(_trial, format) * format.Size;
    }

    /// <summary>Breaks the text into lines and places them in the room. A side of 0 sets no limit.</summary>
    public void Arrange(in TextFormat format, Box room)
    {
        if (_isArranged && format == _format && room == _room) return;
        (_format, _room, _isArranged) = (format, room, true);
        Size = FindSize();
        BreakEvenly(_lines, format, format.Wraps ? Limit(room.Width) : float.PositiveInfinity);
        Shorten();
        Place();
        DropParts();
    }

    /// <summary>Converts a side of the room to parts of the text size.</summary>
    float Limit(float side) => side > 0 ? side / Size + Tolerance : float.PositiveInfinity;

    /// <summary>Returns the largest allowed size at which the text fits without broken words.</summary>
    float FindSize()
    {
        if (_format.MinSize >= _format.Size || Fits(_format.Size)) return _format.Size;
        float small = _format.MinSize, large = _format.Size;
        for (var i = 0; i < 7; i++)
        {
            var middle = (small + large) / 2;
            if (Fits(middle)) small = middle;
            else large = middle;
        }
        return small;
    }

    bool Fits(float size)
    {
        Size = size;
        Break(_trial, _format.Wraps ? Limit(_room.Width) : float.PositiveInfinity, out var brokeWords);
        var covered = SizeOf(_trial, _format);
        // A single line may be higher than its room: its letters are lower than the line.
        return !brokeWords && covered.X <= Limit(_room.Width) && (_trial.Count == 1 || covered.Y <= Limit(_room.Height));
    }

    /// <summary>Breaks each paragraph into as few lines as possible, and makes these as short as possible:
    /// so no word is left alone on the last line.</summary>
    void BreakEvenly(List<Line> into, in TextFormat format, float width)
    {
        const int MostEven = 6;
        Break(into, width, out var brokeWords);
        if (!format.IsEven || brokeWords || format.Overflow != TextOverflow.Show || into.Count is 1 or > MostEven) return;

        into.Clear();
        for (int start = 0, end; start <= _glyphs.Count; start = end + 1)
        {
            end = EndOfParagraph(start);
            var first = into.Count;
            BreakParagraph(into, start, end, width);
            var count = into.Count - first;
            if (count == 1) continue;

            float narrow = 0, wide = 0;
            for (var i = first; i < into.Count; i++) wide = Math.Max(wide, into[i].Width);
            for (var i = 0; i < 7; i++)
            {
                var middle = (narrow + wide) / 2;
                into.RemoveRange(first, into.Count - first);
                if (BreakParagraph(into, start, end, middle) || into.Count - first > count) narrow = middle;
                else wide = middle;
            }
            into.RemoveRange(first, into.Count - first);
            BreakParagraph(into, start, end, wide + Tolerance);
        }
    }

    void Break(List<Line> into, float width, out bool brokeWords)
    {
        into.Clear();
        brokeWords = false;
        for (int start = 0, end; start <= _glyphs.Count; start = end + 1)
        {
            end = EndOfParagraph(start);
            brokeWords |= BreakParagraph(into, start, end, width);
        }
    }

    int EndOfParagraph(int start)
    {
        while (start < _glyphs.Count && _glyphs[start].Letter != '\n') start++;
        return start;
    }

    /// <summary>Adds the lines of the glyphs from `start` to before `end`. Returns true if a word had to be broken.</summary>
    bool BreakParagraph(List<Line> into, int start, int end, float width)
    {
        var (wordStart, x, brokeWords) = (start, 0f, false);
        for (var i = start; i < end; i++)
        {
            var letter = _glyphs[i].Letter;
            if (i > start && LineBreaks.IsAllowed(_glyphs[i - 1].Letter, letter) && !StaysWithLast(i)) wordStart = i;
            x += _glyphs[i].Advance;
            if (x <= width || i == start || LineBreaks.IsBlank(letter)) continue;

            if (wordStart == start) (wordStart, brokeWords) = (BreakInside(start, i), true);
            into.Add(LineOf(start, wordStart, wordStart));
            (start, i, x) = (wordStart, wordStart - 1, 0);
        }
        into.Add(LineOf(start, end, Math.Min(end + 1, _glyphs.Count)));
        return brokeWords;
    }

    Line LineOf(int start, int end, int next)
    {
        float width = 0, size = 0;
        while (end > start && LineBreaks.IsBlank(_glyphs[end - 1].Letter)) end--;
        for (var i = start; i < end; i++)
        {
            width += _glyphs[i].Advance;
            size = Math.Max(size, _runs[_glyphs[i].Run].Look.Size);
        }
        return new(start, end, next, width, size > 0 ? size : 1, default);
    }

    /// <summary>Returns true if this word must stay on the line of the word before it: after « and a blank, or if it is short and follows a number or
    /// a hyphen, as in "12 min" and "Power-ups".</summary>
    bool StaysWithLast(int start)
    {
        var before = _glyphs[start - 1].Letter;
        if (before == '-') return IsShortWord(start);
        if (start < 2 || !LineBreaks.IsBlank(before)) return false;
        before = _glyphs[start - 2].Letter;
        return before == '«' || (char.IsAsciiDigit(before) && IsShortWord(start));
    }

    /// <summary>Returns true for one to three Latin letters.</summary>
    bool IsShortWord(int start)
    {
        const int Longest = 3;
        const char LastLatin = '\u024F';
        var end = start;
        while (end < _glyphs.Count && _glyphs[end].Letter <= LastLatin && char.IsLetter(_glyphs[end].Letter)) end++;
        return end > start && end - start <= Longest;
    }

    /// <summary>Returns where to break a word that is longer than the line. No line begins with a comma.</summary>
    int BreakInside(int start, int end)
    {
        var at = end;
        while (at > start + 1 && (LineBreaks.CantBegin(_glyphs[at].Letter) || LineBreaks.CantEnd(_glyphs[at - 1].Letter))) at--;
        return at > start + 1 || !LineBreaks.CantBegin(_glyphs[at].Letter) ? at : end;
    }

    static Vector2 SizeOf(List<Line> lines, in TextFormat format)
    {
        var size = Vector2.Zero;
        foreach (var line in lines) size = new(Math.Max(size.X, line.Width), size.Y + line.Size * format.LineHeight);
        return size;
    }

    /// <summary>Removes lines and letters that have no room, except with `TextOverflow.Show`.</summary>
    void Shorten()
    {
        _dots = null;
        if (_format.Overflow == TextOverflow.Show) return;

        int kept = 0;
        for (var height = 0f; kept < _lines.Count; kept++)
        {
            height += _lines[kept].Size * _format.LineHeight;
            if (height > Limit(_room.Height) && kept > 0) break;
        }
        var width = Limit(_room.Width);
        if (kept == _lines.Count && _lines[^1].Width <= width) return;
        _lines.RemoveRange(kept, _lines.Count - kept);

        var last = _lines[^1];
        if (_format.Overflow == TextOverflow.Ellipsis) _dots = DotsAfter(last.End);
        var dotted = last.Width + (_dots?.Advance ?? 0);
        var end = last.End;
        while (end > last.Start && (dotted > width || LineBreaks.IsBlank(_glyphs[end - 1].Letter))) dotted -= _glyphs[--end].Advance;
        _lines[^1] = last with { End = end, Width = dotted };
    }

    Glyph DotsAfter(int end)
    {
        var run = end > 0 ? _glyphs[end - 1].Run : 0;
        var look = _runs[run].Look;
        var shaped = Font.Of(look.IsBold).Shape("…", 0, 1);
        return new(shaped.Id(0), RunOf(Font.Of(look.IsBold), look), '…', _sourceLength, shaped.Advance(0) * look.Size, default);
    }

    void Place()
    {
        var covered = SizeOf(_lines, _format) * Size;
        // Without a limit, the room is as large as the text, and has the same middle.
        var width = _room.Width > 0 ? _room.Width : covered.X;
        var height = _room.Height > 0 ? _room.Height : covered.Y;
        var top = _room.Center.Y + height / 2 - (height - covered.Y) * (int)_format.VerticalAlign / 2;
        Bounds = new(Left(covered.X), top - covered.Y, covered.X, covered.Y);
        for (var i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            var lineHeight = line.Size * _format.LineHeight * Size;
            // Leave the same space above and below the letters.
            var baseline = top - (lineHeight + (Font.Ascent - Font.Descent) * line.Size * Size) / 2;
            _lines[i] = line with { Origin = new(Left(line.Width * Size), baseline) };
            top -= lineHeight;
        }

        float Left(float length) => _room.Center.X - width / 2 + (width - length) * (int)_format.Align / 2;
    }
}

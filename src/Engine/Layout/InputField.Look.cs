using System.Numerics;

namespace Engine;

public sealed partial class InputField
{
    const float CaretWidth = 4, UnderlineHeight = 3, BlinkSeconds = 0.5f, PlaceholderAlpha = 0.5f;

    static readonly Color _selectionColor = Color.Parse("FFC93C80");

    readonly TextLayout _layout = new();
    string? _arranged;
    Vector2 _scroll;
    double _lastMove;

    public TextStyle Style
    {
        get => field ??= TextStyle.Get("body");
        set
        {
            field = value;
            _arranged = null;
        }
    }

    /// <summary>Text that is shown while the field is empty.</summary>
    public string Placeholder { get; set; } = "";

    public override Box Bounds => Node.Rect?.Box ?? default;

    TextFormat Format =>
        new(Style.Size, Style.Size, Style.LineHeight, HasLines, TextAlign.Left, HasLines ? VerticalAlign.Top : VerticalAlign.Middle,
            TextOverflow.Show);

    TextLayout Arrange(string text)
    {
        var shown = text == "" ? Placeholder : text;
        if (shown != _arranged) _layout.Read(shown, Style.IsBold, Style.Size, false);
        _arranged = shown;
        _layout.Arrange(Format, Bounds);
        return _layout;
    }

    /// <summary>Moves the text so that the caret is seen, and no room stays free behind the end of the text.</summary>
    void ScrollToCaret(int caret, int length)
    {
        Box room = Bounds, at = _layout.FindCaret(caret), end = _layout.FindCaret(length);
        var right = room.Right - CaretWidth;
        var x = Math.Max(Math.Min(_scroll.X, right - at.X), room.X - at.X);
        _scroll.X = Math.Max(x, Math.Min(0, right - end.X));
        if (!HasLines) return;
        var y = Math.Min(Math.Max(_scroll.Y, room.Y - at.Y), room.Top - at.Top);
        _scroll.Y = Math.Min(y, Math.Max(0, room.Y - end.Y));
    }

    protected internal override void Draw(Painter painter)
    {
        var (text, caret, (from, to)) = (_value, _caret, Selection);
        var unfinished = IsFocused ? World.Input.Unfinished : "";
        if (unfinished != "")
        {
            text = string.Concat(_value.AsSpan(0, from), unfinished, _value.AsSpan(to));
            caret = to = from + unfinished.Length;
        }
        Arrange(text);
        ScrollToCaret(caret, text.Length);
        painter.BeginWindow(Bounds, _scroll);
        if (IsFocused && unfinished == "") Mark(painter, from, to, _selectionColor);
        var color = text == "" ? Style.Color.WithAlpha(PlaceholderAlpha) : Style.Color;
        painter.Draw(_layout, new(color, Style.OutlineColor, Style.Outline), false);
        if (unfinished != "") Mark(painter, from, to, Style.Color, UnderlineHeight);
        if (IsFocused && (World.Clock.RealNow - _lastMove) % (2 * BlinkSeconds) < BlinkSeconds)
            painter.Fill(_layout.FindCaret(caret) with { Width = CaretWidth }, Style.Color);
        painter.EndWindow();
    }

    /// <summary>Fills the area of the characters from `from` to before `to`, from its lower edge up to this height.</summary>
    void Mark(Painter painter, int from, int to, Color color, float height = float.PositiveInfinity)
    {
        if (from == to) return;
        for (var line = 0; line < _layout.LineCount; line++)
            if (_layout.FindCovered(line, from, to) is { Width: > 0 } covered)
                painter.Fill(covered with { Height = Math.Min(covered.Height, height) }, color);
    }

    int CharacterAt(Vector2 point) => _value == "" ? 0 : Arrange(_value).FindCharacter(point - _scroll);

    /// <summary>Returns the character that lies this number of lines above the caret.</summary>
    int CharacterAbove(int lines) =>
        CharacterAt(Arrange(_value).FindCaret(_caret).Center + _scroll + new Vector2(0, lines * Style.Size * Style.LineHeight));

    protected override void OnDestroy() => _layout.DropParts();
}

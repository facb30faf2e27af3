using System.Numerics;

namespace Engine;

public sealed partial class InputField
{
    const float CaretWidth = 4, BlinkSeconds = 0.5f, PlaceholderAlpha = 0.5f;

    static readonly Color selectionColor = Color.Parse("FFC93C80");

    readonly TextLayout layout = new();
    string? arranged;
    Vector2 scroll;
    double lastMove;

    public TextStyle Style
    {
        get => field ??= TextStyle.Get("body");
        set
        {
            field = value;
            arranged = null;
        }
    }

    /// Shown as long as there is no text.
    public string Placeholder { get; set; } = "";

    public override Box Bounds => Node.Rect?.Box ?? default;

    TextFormat Format =>
        new(Style.Size, Style.Size, Style.LineHeight, HasLines, TextAlign.Left, HasLines ? VerticalAlign.Top : VerticalAlign.Middle,
            TextOverflow.Show);

    TextLayout Arrange()
    {
        var shown = value == "" ? Placeholder : value;
        if (shown != arranged) layout.Read(shown, Style.IsBold, Style.Size, false);
        arranged = shown;
        layout.Arrange(Format, Bounds);
        return layout;
    }

    /// Moves the text so that the caret is seen, and no room stays free behind the end of the text.
    void ScrollToCaret()
    {
        Box room = Bounds, at = layout.FindCaret(caret), end = layout.FindCaret(value.Length);
        var right = room.Right - CaretWidth;
        var x = Math.Max(Math.Min(scroll.X, right - at.X), room.X - at.X);
        scroll.X = Math.Max(x, Math.Min(0, right - end.X));
        if (!HasLines) return;
        var y = Math.Min(Math.Max(scroll.Y, room.Y - at.Y), room.Top - at.Top);
        scroll.Y = Math.Min(y, Math.Max(0, room.Y - end.Y));
    }

    protected internal override void Draw(Painter painter)
    {
        Arrange();
        ScrollToCaret();
        painter.BeginWindow(Bounds, scroll);
        if (IsFocused) DrawSelection(painter);
        var color = value == "" ? Style.Color.WithAlpha(PlaceholderAlpha) : Style.Color;
        painter.Draw(layout, new(color, Style.OutlineColor, Style.Outline), false);
        if (IsFocused && (World.Clock.RealNow - lastMove) % (2 * BlinkSeconds) < BlinkSeconds)
            painter.Fill(layout.FindCaret(caret) with { Width = CaretWidth }, Style.Color);
        painter.EndWindow();
    }

    void DrawSelection(Painter painter)
    {
        var (from, to) = Selection;
        if (from == to) return;
        for (var line = 0; line < layout.LineCount; line++)
            if (layout.FindCovered(line, from, to) is { Width: > 0 } covered) painter.Fill(covered, selectionColor);
    }

    int CharacterAt(Vector2 point) => value == "" ? 0 : Arrange().FindCharacter(point - scroll);

    /// Returns the character that lies this number of lines above the caret.
    int CharacterAbove(int lines) => CharacterAt(Arrange().FindCaret(caret).Center + scroll + new Vector2(0, lines * Style.Size * Style.LineHeight));

    protected override void OnDestroy() => layout.DropParts();
}

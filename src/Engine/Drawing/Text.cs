using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Returns the text of a key in the player's language. The game sets one in its world.</summary>
public delegate string TextSource(string key);

/// <summary>Shows a text in its node's rectangle, or centred at the node's position when there is none.
/// Tags in it: b, color, size, link, br.</summary>
public sealed class Text : Drawable, IPreferredSize
{
    /// <summary>Part of its size to which a text that is too long may shrink, unless `MinSize` is set.</summary>
    const float SmallestPart = 0.6f;

    readonly TextLayout _layout = new();
    string? _value = "";
    char[] _digits = [];
    int _digitCount;
    bool _isRead;
    float? _size, _minSize;
    Color? _letterColor, _outlineColor;
    bool? _wraps;

    // ---- content

    /// <summary>The text that is shown. Setting it clears `Key`.</summary>
    public string Value
    {
        get => _value ??= new(Characters);
        set
        {
            Key = "";
            Show(value);
        }
    }

    /// <summary>Key of the text for the world's `TextSource`, which is asked whenever this component is switched on.</summary>
    public string Key
    {
        get;
        set
        {
            field = value;
            if (IsCreated) Translate();
        }
    } = "";

    ReadOnlySpan<char> Characters => _value is null ? _digits.AsSpan(0, _digitCount) : _value;

    /// <summary>Shows a number without allocating memory, also if it changes in every frame. `format` is a number format of .NET; "#,0" makes groups
    /// of three digits, separated as the world's NumberFormatInfo says. Clears `Key`.</summary>
    public void SetNumber(long number, string format = "0")
    {
        Span<char> digits = stackalloc char[40];
        if (!number.TryFormat(digits, out var length, format, (IsCreated ? World.Find<NumberFormatInfo>() : null) ?? NumberFormatInfo.InvariantInfo))
            throw new FormatException($"'{format}' makes too long a number.");
        Key = "";
        if (Characters.SequenceEqual(digits[..length])) return;
        if (_digits.Length < length) _digits = new char[digits.Length];
        digits[..length].CopyTo(_digits);
        (_value, _digitCount, _isRead) = (null, length, false);
    }

    void Translate()
    {
        if (Key != "") Show(World.Find<TextSource>()?.Invoke(Key) ?? Key);
    }

    void Show(string text)
    {
        if (!Characters.SequenceEqual(text)) _isRead = false;
        _value = text;
    }

    /// <summary>Returns true if the game's own fonts have this letter, so that it looks the same on every machine.</summary>
    public static bool IsOwn(System.Text.Rune letter) => Font.IsOwn(letter);

    // ---- look

    public TextStyle Style
    {
        get => field ??= TextStyle.Get("body");
        set
        {
            field = value;
            _isRead = false;
        }
    }

    public float Size
    {
        get => _size ?? Style.Size;
        set
        {
            _size = value;
            _isRead = false;
        }
    }

    /// <summary>Smallest size to which the text shrinks if its room is too small. Set this to `Size` to forbid shrinking.</summary>
    public float MinSize { get => _minSize ?? Size * SmallestPart; set => _minSize = value; }
    public Color LetterColor { get => _letterColor ?? Style.Color; set => _letterColor = value; }
    public Color OutlineColor { get => _outlineColor ?? Style.OutlineColor; set => _outlineColor = value; }
    public bool Wraps { get => _wraps ?? Style.Wraps; set => _wraps = value; }
    public TextAlign Align { get; set; } = TextAlign.Center;
    public VerticalAlign VerticalAlign { get; set; } = VerticalAlign.Middle;
    public TextOverflow Overflow { get; set; }

    TextFormat Format => new(Size, MinSize, Style.LineHeight, Wraps, Align, VerticalAlign, Overflow, true);

    // ---- place

    /// <summary>Returns the size that the text needs without shrinking.
    /// Lines of a text that wraps are at most `width` wide; 0 sets no limit.</summary>
    public Vector2 Measure(float width = 0) => Read().Measure(Format, width);

    public override Box Bounds => Arrange().Bounds.Expand(_layout.Size * Style.Outline / 2);

    /// <summary>Size of the letters, after shrinking.</summary>
    public float ShownSize => Arrange().Size;

    /// <summary>Returns the name of the link at a point in the node's units, or null.</summary>
    public string? FindLink(Vector2 point) => Arrange().FindLink(point) is { } link ? new(Characters.Slice(link.From, link.Length)) : null;

    TextLayout Read()
    {
        if (!_isRead) _layout.Read(Characters, Style.IsBold, Size);
        _isRead = true;
        return _layout;
    }

    TextLayout Arrange()
    {
        Read().Arrange(Format, Node.Rect?.Box ?? default);
        return _layout;
    }

    protected internal override void Draw(Painter painter) =>
        painter.Draw(Arrange(), new(LetterColor, OutlineColor, Style.Outline), _value is null);

    protected override void OnCreate() => Translate();
    protected override void OnEnable() => Translate();
    protected override void OnDestroy() => _layout.DropParts();
}

using System.Globalization;

namespace Engine;

/// <summary>The look that the tags before some point of a text ask for.
/// A null `Color` is the text's own; `Size` is a part of the text's size.</summary>
readonly record struct TextLook(bool IsBold, float Size, Color? Color, TextLink Link);

/// <summary>Position and length of a link's name in the text: that of "terms" in the tag `link=terms`.</summary>
readonly record struct TextLink(int From, int Length);

/// <summary>The open tags at some point of a text: b, color, size and link. Anything else in angle brackets is plain text.</summary>
sealed class TextTags
{
    enum Kind { Bold, Color, Size, Link }

    readonly List<(Kind Kind, TextLook Look)> _open = [];
    TextLook _plain;

    public TextLook Look { get; private set; }

    public void Start(bool isBold)
    {
        _open.Clear();
        Look = _plain = new(isBold, 1, null, default);
    }

    /// <summary>Returns true if a valid tag begins at `at`, and applies it from there on.</summary>
    public bool TryRead(ReadOnlySpan<char> text, int at, float textSize, out int length)
    {
        length = text[at..].IndexOf('>') + 1;
        if (length == 0) return false;
        var tag = text.Slice(at + 1, length - 2);
        switch (tag)
        {
            case "b": return Open(Kind.Bold, Look with { IsBold = true });
            case "/b": return Close(Kind.Bold);
            case "/color": return Close(Kind.Color);
            case "/size": return Close(Kind.Size);
            case "/link": return Close(Kind.Link);
        }

        var equals = tag.IndexOf('=');
        if (equals < 0 || equals == tag.Length - 1) return false;
        var value = tag[(equals + 1)..];
        var isQuoted = value is ['"', _, .., '"'];
        if (isQuoted) value = value[1..^1];
        switch (tag[..equals])
        {
            case "color": return TryReadColor(value, out var color) && Open(Kind.Color, Look with { Color = color });
            case "size": return TryReadSize(value, textSize, out var size) && Open(Kind.Size, Look with { Size = size });
            case "link": return Open(Kind.Link, Look with { Link = new(at + equals + (isQuoted ? 3 : 2), value.Length) });
            default: return false;
        }
    }

    static bool TryReadColor(ReadOnlySpan<char> value, out Color color)
    {
        if (value[0] == '#') return Color.TryParse(value.ToString(), out color);
        color = value switch
        {
            "red" => new(0.86f, 0.13f, 0.25f),
            "green" => new(0.11f, 0.54f, 0.27f),
            "blue" => new(0.11f, 0.38f, 0.82f),
            "grey" => new(0.49f, 0.46f, 0.58f),
            "magenta" => new(1, 0, 1),
            _ => default,
        };
        return color != default;
    }

    /// <summary>Reads "50", or "120%" of the text's own size.</summary>
    static bool TryReadSize(ReadOnlySpan<char> value, float textSize, out float size)
    {
        var isPart = value[^1] == '%';
        if (!float.TryParse(isPart ? value[..^1] : value, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out size)) return false;
        size /= isPart ? 100 : textSize;
        return size > 0;
    }

    bool Open(Kind kind, TextLook look)
    {
        _open.Add((kind, look));
        Look = look;
        return true;
    }

    /// <summary>Ends the last open tag of this kind. Tags may overlap: the others stay open.</summary>
    bool Close(Kind kind)
    {
        var last = _open.Count - 1;
        while (last >= 0 && _open[last].Kind != kind) last--;
        if (last < 0) return false;
        _open.RemoveAt(last);
        var look = _plain;
        foreach (var tag in _open) look = Merge(look, tag.Kind, tag.Look);
        Look = look;
        return true;
    }

    static TextLook Merge(TextLook below, Kind kind, TextLook tag) => kind switch
    {
        Kind.Bold => below with { IsBold = true },
        Kind.Color => below with { Color = tag.Color },
        Kind.Size => below with { Size = tag.Size },
        _ => below with { Link = tag.Link },
    };
}

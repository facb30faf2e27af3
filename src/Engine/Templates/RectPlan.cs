using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>The rectangle of a UI node as a template writes it: "stretch 0 0 0 100", "center 880 620", "top 0 -70 100%-80 90".</summary>
sealed record RectPlan(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Offset, Vector2 Size, Vector2 Side)
{
    internal const string Rule = "write \"stretch [left top right bottom]\" or \"center|top|bottomleft|... [x y] width height\"";

    internal static RectPlan? Parse(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0) return null;
        if (words[0] == "stretch") return Stretch(words.AsSpan(1));
        if (SideOf(words[0]) is not { } side) return null;

        var (x, y) = (0f, 0f);
        if (words.Length == 5 && !(Number(words[1], out x) && Number(words[2], out y))) return null;
        if (words.Length is not (1 or 3 or 5)) return null;
        var (width, height, share) = (0f, 0f, Vector2.Zero);
        if (words.Length > 1 && !(Length(words[^2], out width, out share.X) && Length(words[^1], out height, out share.Y))) return null;
        return new(side - side * share, side + (Vector2.One - side) * share, new(x, y), new(width, height), side);
    }

    static RectPlan? Stretch(ReadOnlySpan<string> words)
    {
        Span<float> insets = stackalloc float[4];
        if (words.Length is not (0 or 1 or 4)) return null;
        for (var i = 0; i < words.Length; i++) if (!Number(words[i], out insets[i])) return null;
        if (words.Length == 1) insets.Fill(insets[0]);
        var (left, top, right, bottom) = (insets[0], insets[1], insets[2], insets[3]);
        return new(Vector2.Zero, Vector2.One, new(left, bottom), new(-left - right, -top - bottom), Vector2.Zero);
    }

    /// <summary>Returns the point that a word stands for, in parts of the width and height.
    /// Offsets lead from this point of the parent to the same point of the node.</summary>
    static Vector2? SideOf(string word) => word switch
    {
        "center" => new(0.5f, 0.5f),
        "top" => new(0.5f, 1),
        "bottom" => new(0.5f, 0),
        "left" => new(0, 0.5f),
        "right" => new(1, 0.5f),
        "topleft" => new(0, 1),
        "topright" => new(1, 1),
        "bottomleft" => new(0, 0),
        "bottomright" => new(1, 0),
        _ => null,
    };

    /// <summary>Reads "120", or "100%" and "100%-40" of the parent's length.</summary>
    static bool Length(string word, out float length, out float share)
    {
        (length, share) = (0, 0);
        var percent = word.IndexOf('%');
        if (percent < 0) return Number(word, out length);
        if (!Number(word[..percent], out share)) return false;
        share /= 100;
        return percent == word.Length - 1 || Number(word[(percent + 1)..], out length);
    }

    static bool Number(string word, out float number) => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    internal void Apply(UIRect rect, Vector2 pivot)
    {
        rect.AnchorMin = AnchorMin;
        rect.AnchorMax = AnchorMax;
        rect.Pivot = pivot;
        rect.SizeDelta = Size;
        rect.AnchoredPosition = Offset + Size * (pivot - Side);
    }
}

using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>The shape of a movement: a named ease or a curve of one's own.
/// As text "OutBack", "OutBack 2.5" with its overshoot, or the text of a curve.</summary>
public readonly record struct Easing(Ease Ease, float Overshoot = Easing.UsualOvershoot, Curve? Curve = null)
{
    /// <summary>The overshoot that an ease has if none is given: the movement goes a tenth of the way too far before it comes back.</summary>
    public const float UsualOvershoot = 1.70158f;

    public float At(float t) => Curve?.At(t) ?? Ease.At(t, Overshoot);

    public static implicit operator Easing(Ease ease) => new(ease);
    public static implicit operator Easing(Curve curve) => new(Ease.Linear, 0, curve);

    public static Easing Parse(string text) =>
        TryParse(text, out var easing) ? easing : throw new FormatException($"'{text}' is neither an ease nor a curve.");

    public static bool TryParse([NotNullWhen(true)] string? text, out Easing easing)
    {
        easing = default;
        if (text is null) return false;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (words.Length is 1 or 2 && Eases.TryParse(words[0], out var ease))
        {
            var overshoot = UsualOvershoot;
            if (words.Length == 2 && !float.TryParse(words[1], CultureInfo.InvariantCulture, out overshoot)) return false;
            easing = new(ease, overshoot);
            return true;
        }
        if (!Curve.TryParse(text, out var curve)) return false;
        easing = curve;
        return true;
    }
}

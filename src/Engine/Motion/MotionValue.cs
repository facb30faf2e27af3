using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A value that tweens and clips can change: a number, a point or size, or a colour. As text "1.2", "0 -40" or "FFD98A".</summary>
public readonly record struct MotionValue(Vector4 Parts)
{
    // A single number stands for all parts, so that "1.2" scales both ways.
    public static implicit operator MotionValue(float number) => new(new Vector4(number));
    public static implicit operator MotionValue(Vector2 vector) => new(new Vector4(vector, 0, 0));
    public static implicit operator MotionValue(Color color) => new(new Vector4(color.R, color.G, color.B, color.A));

    public static implicit operator float(MotionValue value) => value.Parts.X;
    public static implicit operator Vector2(MotionValue value) => new(value.Parts.X, value.Parts.Y);
    public static implicit operator Color(MotionValue value) => new(value.Parts.X, value.Parts.Y, value.Parts.Z, value.Parts.W);
    public static explicit operator int(MotionValue value) => (int)MathF.Round(value.Parts.X);
    public static explicit operator bool(MotionValue value) => value.Parts.X >= 0.5f;
    public static explicit operator MotionValue(int number) => (float)number;
    public static explicit operator MotionValue(bool flag) => flag ? 1 : 0;

    public static MotionValue Parse(string text) =>
        TryParse(text, out var value) ? value : throw new FormatException($"'{text}' is no number, point or colour.");

    public static bool TryParse([NotNullWhen(true)] string? text, out MotionValue value) =>
        TryParse((text ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries), out value);

    internal static bool TryParse(ReadOnlySpan<string> words, out MotionValue value)
    {
        value = default;
        if (words.Length is < 1 or > 4) return false;
        if (words.Length == 1 && Color.TryParse(words[0], out var color))
        {
            value = color;
            return true;
        }
        var parts = Vector4.Zero;
        for (var i = 0; i < words.Length; i++)
        {
            if (!float.TryParse(words[i], CultureInfo.InvariantCulture, out var number)) return false;
            parts[i] = number;
        }
        value = words.Length == 1 ? parts.X : new MotionValue(parts);
        return true;
    }
}

using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A value over time, given by keys. Before the first and after the last key it doesn't change. As text "0 0.7, 0.6 1.04, 1 1": the time of
/// each key, then its number, point or colour. Between keys the curve is smooth, and it is flat at the ends and at every highest and lowest key. A
/// word after the value changes that: the name of an ease shapes the curve from the previous key to this one, "~2" gives the curve a slope of 2 at
/// the key ("~2~0" before and after it).</summary>
public sealed class Curve
{
    struct Key
    {
        public float Time;
        public Vector4 Value, SlopeBefore, SlopeAfter;
        public bool HasOwnSlope;

        /// <summary>Shape of the curve from the previous key to this one; null if it is smooth.</summary>
        public Easing? Way;
    }

    readonly Key[] _keys;

    Curve(Key[] keys)
    {
        _keys = keys;
        for (var i = 0; i < keys.Length; i++)
            if (!keys[i].HasOwnSlope) keys[i].SlopeBefore = keys[i].SlopeAfter = SmoothSlope(i);
    }

    /// <summary>Makes a smooth curve of numbers. Each point is a time and its value.</summary>
    public Curve(params ReadOnlySpan<Vector2> points) : this(KeysOf(points)) { }

    static Key[] KeysOf(ReadOnlySpan<Vector2> points)
    {
        if (points.Length == 0) throw new ArgumentException("A curve needs a key.", nameof(points));
        var keys = new Key[points.Length];
        for (var i = 0; i < keys.Length; i++) keys[i] = new() { Time = points[i].X, Value = new(points[i].Y) };
        return keys;
    }

    /// <summary>Time of the last key.</summary>
    public float Length => _keys[^1].Time;

    public float At(float time) => ValueAt(time);

    public MotionValue ValueAt(float time)
    {
        var after = 0;
        while (after < _keys.Length && _keys[after].Time <= time) after++;
        if (after == 0) return new(_keys[0].Value);
        if (after == _keys.Length) return new(_keys[^1].Value);

        ref readonly Key a = ref _keys[after - 1], b = ref _keys[after];
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        if (b.Way is { } way) return new(Vector4.Lerp(a.Value, b.Value, way.At(t)));

        float t2 = t * t, t3 = t2 * t;
        return new((2 * t3 - 3 * t2 + 1) * a.Value + (3 * t2 - 2 * t3) * b.Value
            + (t3 - 2 * t2 + t) * span * a.SlopeAfter + (t3 - t2) * span * b.SlopeBefore);
    }

    /// <summary>Returns the value of the last key up to this time: for values that can't change gradually.</summary>
    internal MotionValue KeyAt(float time)
    {
        var last = 0;
        while (last < _keys.Length - 1 && _keys[last + 1].Time <= time) last++;
        return new(_keys[last].Value);
    }

    /// <summary>Returns a slope that keeps the curve between the values of the neighbouring keys:
    /// 0 at a highest or lowest key, small beside a nearly flat part.</summary>
    Vector4 SmoothSlope(int i)
    {
        if (i == 0 || i == _keys.Length - 1) return Vector4.Zero;
        var before = (_keys[i].Value - _keys[i - 1].Value) / (_keys[i].Time - _keys[i - 1].Time);
        var after = (_keys[i + 1].Value - _keys[i].Value) / (_keys[i + 1].Time - _keys[i].Time);
        var slope = Vector4.Zero;
        for (var part = 0; part < 4; part++)
            if (before[part] * after[part] > 0) slope[part] = 2 * before[part] * after[part] / (before[part] + after[part]);
        return slope;
    }

    public static Curve Parse(string text) => TryParse(text, out var curve) ? curve : throw new FormatException($"'{text}' is no curve.");

    public static bool TryParse([NotNullWhen(true)] string? text, [NotNullWhen(true)] out Curve? curve)
    {
        curve = null;
        var texts = (text ?? "").Split(',');
        var keys = new Key[texts.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            if (!TryParseKey(texts[i], out keys[i])) return false;
            if (i > 0 && keys[i].Time <= keys[i - 1].Time) return false;
        }
        curve = new(keys);
        return true;
    }

    static bool TryParseKey(string text, out Key key)
    {
        key = default;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (words.Length < 2 || !float.TryParse(words[0], CultureInfo.InvariantCulture, out key.Time)) return false;

        var end = 1;
        while (end < words.Length && words[end][0] != '~' && !Eases.TryParse(words[end], out _)) end++;
        if (!MotionValue.TryParse(words.AsSpan(1, end - 1), out var value)) return false;
        key.Value = value.Parts;
        if (end == words.Length) return true;
        if (words[end][0] == '~') return end == words.Length - 1 && TryParseSlopes(words[end].Split('~'), ref key);

        if (!Easing.TryParse(string.Join(' ', words[end..]), out var way)) return false;
        key.Way = way;
        return true;
    }

    static bool TryParseSlopes(string[] slopes, ref Key key)
    {
        if (slopes.Length is not (2 or 3)) return false;
        if (!float.TryParse(slopes[1], CultureInfo.InvariantCulture, out var before)) return false;
        if (!float.TryParse(slopes[^1], CultureInfo.InvariantCulture, out var after)) return false;
        (key.HasOwnSlope, key.SlopeBefore, key.SlopeAfter) = (true, new(before), new(after));
        return true;
    }
}

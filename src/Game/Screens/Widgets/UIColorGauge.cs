namespace Fernwick;

/// <summary>A gauge from 0 to 1 whose colour changes with the value.</summary>
public sealed class UIColorGauge : Component
{
    /// <summary>Colours at the lower and the upper end of a section. `Max` is its upper end.</summary>
    public sealed record ColorInfo
    {
        public float Max { get; init; }
        public Color FromColor { get; init; }
        public Color ToColor { get; init; }
    }

    Image _gauge = null!;

    /// <summary>Begins with the lowest section.</summary>
    readonly List<ColorInfo> _colorInfos = [];

    public void SetValue(float value)
    {
        _gauge.FillAmount = value;
        var index = _colorInfos.FindIndex(info => value <= info.Max);
        if (index < 0) return;
        var (info, from) = (_colorInfos[index], index > 0 ? _colorInfos[index - 1].Max : 0);
        _gauge.Color = Between(info.FromColor, info.ToColor, info.Max > from ? Math.Clamp((value - from) / (info.Max - from), 0, 1) : 1);
    }

    static Color Between(Color from, Color to, float part) =>
        new(float.Lerp(from.R, to.R, part), float.Lerp(from.G, to.G, part), float.Lerp(from.B, to.B, part), float.Lerp(from.A, to.A, part));
}

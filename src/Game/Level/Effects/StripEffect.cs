namespace Fernwick;

/// <summary>Tears a strip in two: its halves fly apart, with sparks in its colour.</summary>
public sealed class StripEffect : Component
{
    /// <summary>Colours of the strips by their index: red, yellow, green, sky, magenta, orange, blue.</summary>
    static readonly Color[] _colors =
        Array.ConvertAll(["FF3131", "FFD022", "47E305", "15E5FE", "F91BFF", "FF9410", "2584FF"], Color.Parse);

    readonly Sprite? _top = null, _bottom = null;
    readonly Emitter? _topSpark = null, _bottomSpark = null;

    /// <summary>Returns the colour with this index, or an empty colour for an unknown index.</summary>
    public static Color GetColor(int colorIndex) => (uint)colorIndex < (uint)_colors.Length ? _colors[colorIndex] : default;

    public void UpdateSprTexture(Picture top, Picture bottom, int colorIndex)
    {
        _top?.Picture = top;
        _bottom?.Picture = bottom;
        _topSpark?.Colors = [GetColor(colorIndex)];
        _bottomSpark?.Colors = [GetColor(colorIndex)];
    }
}

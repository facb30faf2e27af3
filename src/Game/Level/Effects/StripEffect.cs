namespace Fernwick;

/// A strip is torn in two: its halves fly apart, and sparks of its colour with them.
public sealed class StripEffect : Component
{
    /// Red, yellow, green, sky, magenta, orange, blue.
    static readonly Color[] colors =
        Array.ConvertAll(["FF3131", "FFD022", "47E305", "15E5FE", "F91BFF", "FF9410", "2584FF"], Color.Parse);

    readonly Sprite? _top = null, _bottom = null;
    readonly Emitter? _topSpark = null, _bottomSpark = null;

    /// Any other index is no colour at all.
    public static Color GetColor(int colorIndex) => (uint)colorIndex < (uint)colors.Length ? colors[colorIndex] : default;

    public void UpdateSprTexture(Picture top, Picture bottom, int colorIndex)
    {
        _top?.Picture = top;
        _bottom?.Picture = bottom;
        _topSpark?.Colors = [GetColor(colorIndex)];
        _bottomSpark?.Colors = [GetColor(colorIndex)];
    }
}

using System.Numerics;

namespace Engine;

/// <summary>A hole in the shape of a picture. Masked sprites are seen only through such holes. `Front...` and `Back...` limit the hole to sprites
/// that are drawn after the back, and not after the front.</summary>
public sealed class SpriteMask : Drawable
{
    public Picture? Picture { get; set; }
    public Vector2 Pivot { get; set; } = new(0.5f);
    public float PixelsPerUnit { get; set; } = 1;

    public int FrontSortingLayer { get; set; } = int.MaxValue;
    public int FrontOrder { get; set; } = int.MaxValue;
    public int BackSortingLayer { get; set; } = int.MinValue;
    public int BackOrder { get; set; } = int.MinValue;

    public override Box Bounds => Sprite.BoundsOf(Picture, Pivot, PixelsPerUnit);

    internal bool Covers(Drawable sprite) =>
        (sprite.SortingLayer, sprite.SortingOrder).CompareTo((FrontSortingLayer, FrontOrder)) <= 0
        && (sprite.SortingLayer, sprite.SortingOrder).CompareTo((BackSortingLayer, BackOrder)) > 0;

    /// <summary>The mask itself is not seen.</summary>
    protected internal override void Draw(Painter painter) { }
}

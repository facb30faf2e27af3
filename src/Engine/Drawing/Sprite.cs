using System.Numerics;

namespace Engine;

/// <summary>A picture at its node's place, for boards and scenes.</summary>
public sealed class Sprite : Drawable
{
    public Picture? Picture { get; set; }

    /// <summary>The point of the picture that lies on the node, from (0, 0) at its lower left to (1, 1).</summary>
    public Vector2 Pivot { get; set; } = new(0.5f);
    public float PixelsPerUnit { get; set; } = 1;
    public bool MirrorX { get; set; }
    public bool MirrorY { get; set; }

    /// <summary>True if the picture is shown only through sprite masks (see `SpriteMask`).</summary>
    public bool IsMasked { get; set; }

    public override Box Bounds => BoundsOf(Picture, Pivot, PixelsPerUnit);

    internal static Box BoundsOf(Picture? picture, Vector2 pivot, float pixelsPerUnit)
    {
        if (picture is null) return default;
        var size = picture.Size / pixelsPerUnit;
        return new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
    }

    protected internal override void Draw(Painter painter)
    {
        if (Picture is null) return;
        var box = Bounds;
        if (MirrorX) box = box with { X = box.Right, Width = -box.Width };
        if (MirrorY) box = box with { Y = box.Top, Height = -box.Height };
        if (IsMasked) painter.BeginLayer(Bounds);
        painter.Draw(Picture, box, Color.White);
        if (IsMasked) painter.EndLayer(this, World.DrawOrder.SpriteMasks);
    }

    /// <summary>Returns true if a pointer at this point touches an opaque part, not only the picture's box.</summary>
    public bool HitsPicture(Vector2 point)
    {
        if (Picture is null || !Bounds.Contains(point)) return false;
        var part = (point - Bounds.Min) / Bounds.Size;
        if (MirrorX) part.X = 1 - part.X;
        if (MirrorY) part.Y = 1 - part.Y;
        return Picture.AlphaAt(part * Picture.Size) > 0;
    }
}

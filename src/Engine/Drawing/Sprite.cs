using System.Numerics;

namespace Engine;

/// A picture at its node's place, for boards and scenes.
public sealed class Sprite : Drawable
{
    public Picture? Picture { get; set; }

    /// The point of the picture that lies on the node, from (0, 0) at its lower left to (1, 1).
    public Vector2 Pivot { get; set; } = new(0.5f);
    public float PixelsPerUnit { get; set; } = 1;
    public bool MirrorX { get; set; }
    public bool MirrorY { get; set; }

    public override Box Bounds
    {
        get
        {
            if (Picture is null) return default;
            var size = Picture.Size / PixelsPerUnit;
            return new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        }
    }

    protected internal override void Draw(Painter painter)
    {
        if (Picture is null) return;
        var box = Bounds;
        if (MirrorX) box = box with { X = box.Right, Width = -box.Width };
        if (MirrorY) box = box with { Y = box.Top, Height = -box.Height };
        painter.Draw(Picture, box, Color.White);
    }
}

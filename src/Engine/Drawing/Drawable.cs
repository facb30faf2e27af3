using System.Numerics;

namespace Engine;

/// Something that cameras draw: by sorting layer, then sorting order, then place in the tree.
public abstract class Drawable : Sorted
{
    Matrix3x2 _drawnAt;

    /// Tint of everything that it draws. The opacity of the groups above is applied, too.
    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// True if it adds its light to what lies behind it, instead of covering that.
    public bool Glows { get; set; }

    /// Shader for its pictures; null draws them as they are.
    public Material? Material { get; set; }

    /// True if the pointer can touch it; otherwise the pointer reaches what lies behind.
    public bool TakesPointer { get; set; }

    /// The area that it covers, in its node's units. Nothing is drawn while this box is off the screen.
    public abstract Box Bounds { get; }

    public Box WorldBounds => Bounds.Transform(Node.WorldMatrix);

    /// Draws in the node's units: the painter already has the node's place and the tint.
    protected internal abstract void Draw(Painter painter);

    /// Returns true if a pointer at this point, in the node's units, touches it.
    public virtual bool Hits(Vector2 point) => Bounds.Contains(point);

    /// Frames since it last moved, turned or changed its size.
    internal int RestingFrames { get; private set; }

    internal void NotePlace(in Matrix3x2 toPixels)
    {
        if (toPixels == _drawnAt) RestingFrames++;
        else RestingFrames = _drawnAt == default ? 1 : 0;
        _drawnAt = toPixels;
    }
}

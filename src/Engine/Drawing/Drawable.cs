using System.Numerics;

namespace Engine;

/// Something that cameras draw: by sorting layer, then sorting order, then place in the tree.
public abstract class Drawable : Sorted
{
    Matrix3x2 _drawnAt;

    /// Tint of everything that this component draws. The opacity of the groups above is applied, too.
    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// True if this drawable adds its light to the things behind, instead of covering them.
    public bool Glows { get; set; }

    /// Shader for the pictures of this drawable; null draws them as they are.
    public Material? Material { get; set; }

    /// True if the pointer can touch this drawable; otherwise the pointer reaches the things behind.
    public bool TakesPointer { get; set; }

    /// The area that this drawable covers, in its node's units. Nothing is drawn while this box is off the screen.
    public abstract Box Bounds { get; }

    public Box WorldBounds => Bounds.Transform(Node.WorldMatrix);

    /// Draws in the node's units: the painter already has the node's place and the tint.
    protected internal abstract void Draw(Painter painter);

    /// Returns true if a pointer at this point, in the node's units, touches it.
    public virtual bool Hits(Vector2 point) => Bounds.Contains(point);

    /// Frames since this drawable last moved, turned or changed its size.
    internal int RestingFrames { get; private set; }

    internal void NotePlace(in Matrix3x2 toPixels)
    {
        if (toPixels == _drawnAt) RestingFrames++;
        else RestingFrames = _drawnAt == default ? 1 : 0;
        _drawnAt = toPixels;
    }
}

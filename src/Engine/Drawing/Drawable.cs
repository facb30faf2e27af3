using System.Numerics;

namespace Engine;

/// Something that cameras draw: by sorting layer, then sorting order, then place in the tree.
public abstract class Drawable : Sorted
{
    Matrix3x2 drawnAt;

    /// Multiplied into everything that it draws, together with the opacity of the groups above it.
    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// Adds its light to what lies behind it instead of covering it.
    public bool Glows { get; set; }

    /// Colours its pictures in another way than as they are.
    public Material? Material { get; set; }

    /// Whether the pointer can touch it, or reaches through to what lies behind.
    public bool TakesPointer { get; set; }

    /// What it covers, in its node's units; nothing outside is drawn when the box is off the screen.
    public abstract Box Bounds { get; }

    public Box WorldBounds => Bounds.Transform(Node.WorldMatrix);

    /// Draws in its node's units. The painter has been placed there and carries the tint.
    protected internal abstract void Draw(Painter painter);

    /// Whether a pointer there, in its node's units, touches it.
    public virtual bool Hits(Vector2 point) => Bounds.Contains(point);

    /// For how many frames it has stood still, turned and grown no further.
    internal int RestingFrames { get; private set; }

    internal void NotePlace(in Matrix3x2 toPixels)
    {
        if (toPixels == drawnAt) RestingFrames++;
        else RestingFrames = drawnAt == default ? 1 : 0;
        drawnAt = toPixels;
    }
}

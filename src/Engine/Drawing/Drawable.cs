using System.Numerics;

namespace Engine;

/// Something that cameras draw: by sorting layer, then sorting order, then place in the tree.
/// Below a canvas, the nearest canvas sets layer and order for all its drawables.
public abstract class Drawable : Component
{
    /// Multiplied into everything that it draws, together with the opacity of the groups above it.
    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// Adds its light to what lies behind it instead of covering it.
    public bool Glows { get; set; }

    public int SortingLayer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!IsDestroyed) World.TreeChanged();
        }
    }

    public int SortingOrder
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!IsDestroyed) World.TreeChanged();
        }
    }

    /// Whether the pointer can touch it, or reaches through to what lies behind.
    public bool TakesPointer { get; set; }

    /// What it covers, in its node's units; nothing outside is drawn when the box is off the screen.
    public abstract Box Bounds { get; }

    public Box WorldBounds => Bounds.Transform(Node.WorldMatrix);

    /// Draws in its node's units. The painter has been placed there and carries the tint.
    protected internal abstract void Draw(Painter painter);

    /// Whether a pointer there, in its node's units, touches it.
    public virtual bool Hits(Vector2 point) => Bounds.Contains(point);
}

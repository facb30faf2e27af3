using System.Numerics;

namespace Engine;

/// <summary>Something that cameras draw: by sorting layer, then sorting order, then place in the tree.</summary>
public abstract class Drawable : Sorted
{
    Matrix3x2 _drawnAt;

    /// <summary>Tint of everything that this component draws. The opacity of the groups above is applied, too.</summary>
    public Color Color { get; set; } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// <summary>True if this drawable adds its light to the things behind, instead of covering them.</summary>
    public bool Glows { get; set; }

    /// <summary>Shader for the pictures of this drawable; null draws them as they are.</summary>
    public Material? Material { get; set; }

    /// <summary>True if the pointer can touch this drawable; otherwise the pointer reaches the things behind.</summary>
    public bool TakesPointer { get; set; }

    /// <summary>The area that this drawable covers, in its node's units. Nothing is drawn while this box is off the screen.</summary>
    public abstract Box Bounds { get; }

    public Box WorldBounds => Bounds.Transform(Node.WorldMatrix);

    /// <summary>Draws in the node's units: the painter already has the node's place and the tint.</summary>
    protected internal abstract void Draw(Painter painter);

    /// <summary>Returns true if a pointer at this point, in the node's units, touches it.</summary>
    public virtual bool Hits(Vector2 point) => Bounds.Contains(point);

    /// <summary>Frames since this drawable last moved, turned or changed its size.</summary>
    internal int RestingFrames { get; private set; }

    internal void NotePlace(in Matrix3x2 toPixels)
    {
        if (toPixels == _drawnAt) RestingFrames++;
        else RestingFrames = _drawnAt == default ? 1 : 0;
        _drawnAt = toPixels;
    }
}

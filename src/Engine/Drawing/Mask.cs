using System.Numerics;
using SkiaSharp;

namespace Engine;

/// Everything below it is seen only within its node's rectangle, or where a picture that fills the rectangle is opaque.
public sealed class Mask : Component
{
    public float CornerRadius { get; set; }
    public Picture? Picture { get; set; }

    /// Where there are any, only these parts of the rectangle are seen, in its node's units.
    public IReadOnlyList<Box> Parts
    {
        get;
        set
        {
            field = value;
            outline = null;
        }
    } = [];

    SKPath? outline;

    /// Of all parts together.
    internal SKPath Outline
    {
        get
        {
            if (outline is not null) return outline;
            using var builder = new SKPathBuilder();
            foreach (var part in Parts) builder.AddRect(new(part.X, part.Y, part.Right, part.Top));
            return outline = builder.Detach();
        }
    }

    /// The next one above in the tree, as of the last draw order.
    internal Mask? Above { get; set; }

    /// Whether a point in its node's units is seen.
    public bool Shows(Vector2 point)
    {
        if (!Enabled || Node.Rect is not { } rect) return true;
        var box = rect.Box;
        return box.Contains(point) && (Parts.Count == 0 || Parts.Any(part => part.Contains(point)))
            && (Picture is null || Picture.AlphaAt((point - box.Min) / box.Size * Picture.Size) > 0.5f);
    }
}

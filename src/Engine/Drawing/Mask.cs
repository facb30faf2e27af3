using System.Numerics;

namespace Engine;

/// Everything below it is seen only within its node's rectangle, or where a picture that fills the rectangle is opaque.
public sealed class Mask : Component
{
    public float CornerRadius { get; set; }
    public Picture? Picture { get; set; }

    /// The next one above in the tree, as of the last draw order.
    internal Mask? Above { get; set; }

    /// Whether a point in its node's units is seen.
    public bool Shows(Vector2 point)
    {
        if (!Enabled || Node.Rect is not { } rect) return true;
        var box = rect.Box;
        return box.Contains(point) && (Picture is null || Picture.AlphaAt((point - box.Min) / box.Size * Picture.Size) > 0.5f);
    }
}

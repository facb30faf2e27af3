using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Cuts everything below its node to the node's rectangle, or to the opaque parts of a picture that fills the rectangle.</summary>
public sealed class Mask : Component
{
    public float CornerRadius { get; set; }
    public Picture? Picture { get; set; }

    /// <summary>Parts of the rectangle that are shown, in the node's units. If the list is empty, the whole rectangle is shown.</summary>
    public IReadOnlyList<Box> Parts
    {
        get;
        set
        {
            field = value;
            _outline = null;
        }
    } = [];

    SKPath? _outline;

    /// <summary>The outline of all parts together.</summary>
    internal SKPath Outline
    {
        get
        {
            if (_outline is not null) return _outline;
            using var builder = new SKPathBuilder();
            foreach (var part in Parts) builder.AddRect(new(part.X, part.Y, part.Right, part.Top));
            return _outline = builder.Detach();
        }
    }

    /// <summary>The next mask above in the tree. Set when the draw order is refreshed.</summary>
    internal Mask? Above { get; set; }

    /// <summary>Returns true if this mask leaves a point visible, in the node's units.</summary>
    public bool Shows(Vector2 point)
    {
        if (!Enabled || Node.Rect is not { } rect) return true;
        var box = rect.Box;
        return box.Contains(point) && (Parts.Count == 0 || Parts.Any(part => part.Contains(point)))
            && (Picture is null || Picture.AlphaAt((point - box.Min) / box.Size * Picture.Size) > 0.5f);
    }
}

using System.Numerics;

namespace Engine;

/// Overrides what its node tells the group above it.
public sealed class LayoutElement : Component
{
    /// Stays where it is; the group leaves no room for it.
    public bool IsIgnored { get; set; }

    /// However small its content is.
    public Vector2 MinSize { get; set; }

    /// 0 leaves it to the node.
    public Vector2 PreferredSize { get; set; }

    /// A text wraps there, and takes no more than its longest line. 0 sets no limit.
    public float MaxWidth { get; set; }

    /// Its share of the room that is left over or missing.
    public Vector2 Flexible { get; set; }
}

/// A child of a layout group, and what it says about its size.
readonly record struct LayoutItem(UIRect Rect, LayoutElement? Element, IPreferredSize? Content)
{
    internal static LayoutItem Of(UIRect rect, ReadOnlySpan<Component> components)
    {
        LayoutElement? element = null;
        IPreferredSize? content = null;
        foreach (var component in components)
        {
            if (component is LayoutElement own) element = own;
            else if (component is IPreferredSize measured && component.Enabled) content ??= measured;
        }
        return new(rect, element, content);
    }

    internal Vector2 Flexible => Element?.Flexible ?? default;
    internal Vector2 MinSize => Element?.MinSize ?? default;

    /// What it wants, with the height that goes with the width if there is one. Only a size of its own may be too wide.
    internal Vector2 Measure(float width = 0)
    {
        var size = Element?.PreferredSize ?? default;
        if (size.X > 0) width = size.X;
        else if (Element is { MaxWidth: > 0 and var most }) width = width > 0 ? Math.Min(width, most) : most;
        if (size.X <= 0 || size.Y <= 0)
        {
            var own = Content?.Measure(width) ?? Rect.OwnSize;
            if (Content is not null && width > 0) own.X = Math.Min(own.X, width);
            size = new(size.X > 0 ? size.X : own.X, size.Y > 0 ? size.Y : own.Y);
        }
        return Vector2.Max(size, MinSize);
    }
}

using System.Numerics;

namespace Engine;

/// Changes the size that the layout group above gives this node, or excludes the node from the group.
public sealed class LayoutElement : Component
{
    /// True if the group neither moves this node nor leaves room for it.
    public bool IsIgnored { get; set; }

    /// Smallest size, however small the content is.
    public Vector2 MinSize { get; set; }

    /// Wanted width and height; 0 leaves them to the node's content.
    public Vector2 PreferredSize { get; set; }

    /// Width at which a text wraps. A shorter text takes only as much as its longest line. 0 sets no limit.
    public float MaxWidth { get; set; }

    /// Share of the free room that this node gets, or of the missing room that it gives up, for width and height.
    public Vector2 Flexible { get; set; }
}

/// A child of a layout group, with the components that decide about its size.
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

    /// Returns the wanted size. With a `width`, a text or group gets at most that width, and the height that it then needs; a fixed size stays.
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

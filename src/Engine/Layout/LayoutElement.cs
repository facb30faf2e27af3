using System.Numerics;

namespace Engine;

/// <summary>Changes the size that the layout group above gives this node, or excludes the node from the group.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>True if the group neither moves this node nor leaves room for it.</summary>
    public bool IsIgnored { get; set; }

    /// <summary>Smallest size, however small the content is.</summary>
    public Vector2 MinSize { get; set; }

    /// <summary>Wanted width and height; 0 leaves them to the node's content.</summary>
    public Vector2 PreferredSize { get; set; }

    /// <summary>Width at which a text wraps. A shorter text takes only as much as its longest line. 0 sets no limit.</summary>
    public float MaxWidth { get; set; }

    /// <summary>Share of the free room that this node gets, or of the missing room that it gives up, for width and height.</summary>
    public Vector2 Flexible { get; set; }
}

/// <summary>A child of a layout group, with the components that decide about its size.</summary>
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

    /// <summary>Returns the wanted size. With a `width`, a text or group gets at most that width, and the height that it then needs;
    /// a fixed size stays.</summary>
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

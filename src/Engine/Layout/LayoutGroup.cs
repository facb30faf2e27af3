using System.Numerics;

namespace Engine;

public enum Alignment { Start, Middle, End }

/// Knows how large it would like to be: a group its children, a text its letters.
public interface IPreferredSize
{
    /// With a width of 0 there is no limit; otherwise the height that goes with this width.
    Vector2 Measure(float width = 0);
}

/// Overrides what its node tells the group above it.
public sealed class LayoutElement : Component
{
    /// Stays where it is; the group leaves no room for it.
    public bool IsIgnored { get; set; }

    /// However small its content is.
    public Vector2 MinSize { get; set; }

    /// 0 leaves it to the node.
    public Vector2 PreferredSize { get; set; }

    /// Its share of the room that is left over or missing.
    public Vector2 Flexible { get; set; }
}

/// Places the children of its node. It leaves them alone until they belong elsewhere, so they may move meanwhile.
public abstract class LayoutGroup : Component, IPreferredSize
{
    /// Left, top, right, bottom.
    public Edges Padding { get; set; }
    public Vector2 Spacing { get; set; }
    public Alignment Horizontal { get; set; } = Alignment.Middle;
    public Alignment Vertical { get; set; } = Alignment.Middle;

    /// Gives its own rectangle the size that the children need, unless a group above decides that.
    public bool FitsWidth { get; set; }
    public bool FitsHeight { get; set; }

    protected List<Node> Items { get; } = [];

    Vector2 PaddingSize => new(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);

    public Vector2 Measure(float width = 0)
    {
        Collect();
        return MeasureItems(Math.Max(0, width - PaddingSize.X)) + PaddingSize;
    }

    /// What the items cover when they have so much width; 0 sets no limit.
    protected abstract Vector2 MeasureItems(float width);

    /// Puts the items into the room, which is measured from the lower left of the node's rectangle.
    protected abstract void PlaceItems(Box room);

    /// Everything is in its place when this returns, also in the groups below.
    public void Rebuild() => Rebuild(Node);

    static void Rebuild(Node node)
    {
        if (node.Get<LayoutGroup>() is { Enabled: true } group)
        {
            group.ForgetPlaces();
            group.Arrange();
        }
        foreach (var child in node.Children) if (child.Active) Rebuild(child);
    }

    internal void Arrange()
    {
        if (Node.Rect is not { } rect) return;
        if ((FitsWidth || FitsHeight) && !rect.IsPlaced)
        {
            var wanted = Measure(FitsWidth ? 0 : rect.Size.X);
            rect.Size = new(FitsWidth ? wanted.X : rect.Size.X, FitsHeight ? wanted.Y : rect.Size.Y);
        }
        Collect();
        PlaceItems(new(Padding.Left, Padding.Bottom, rect.Size.X - PaddingSize.X, rect.Size.Y - PaddingSize.Y));
    }

    void Collect()
    {
        Items.Clear();
        foreach (var child in Node.Children)
        {
            if (child.Rect is null) continue;
            if (child.Active && child.Get<LayoutElement>() is not { IsIgnored: true }) Items.Add(child);
            else child.Rect.ForgetPlace();
        }
    }

    protected void Place(Node item, Vector2 corner, Vector2 size) => item.Rect!.Place(this, corner, size);

    /// What the item wants, with the height that goes with the width if there is one. Only a size of its own may be too wide.
    protected static Vector2 SizeOf(Node item, float width = 0)
    {
        var element = item.Get<LayoutElement>();
        var size = element?.PreferredSize ?? default;
        if (size.X > 0) width = size.X;
        if (size.X <= 0 || size.Y <= 0)
        {
            var own = MeasureContent(item, width) ?? item.Rect!.OwnSize;
            size = new(size.X > 0 ? size.X : own.X, size.Y > 0 ? size.Y : own.Y);
        }
        return Vector2.Max(size, element?.MinSize ?? default);
    }

    static Vector2? MeasureContent(Node item, float width)
    {
        if (item.Get<IPreferredSize>() is not Component { Enabled: true } content) return null;
        var size = ((IPreferredSize)content).Measure(width);
        return width > 0 ? size with { X = Math.Min(size.X, width) } : size;
    }

    protected static float Offset(Alignment alignment, float free) => alignment switch { Alignment.Start => 0, Alignment.Middle => free / 2, _ => free };

    void ForgetPlaces()
    {
        foreach (var child in Node.Children) child.Rect?.ForgetPlace();
    }

    protected override void OnEnable() => World.Layouts.Add(this);

    protected override void OnDisable()
    {
        World.Layouts.Remove(this);
        ForgetPlaces();
    }
}

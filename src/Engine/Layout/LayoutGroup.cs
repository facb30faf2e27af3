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

    /// 0 leaves it to the node.
    public Vector2 PreferredSize { get; set; }

    /// Its share of the room that is left over.
    public Vector2 Flexible { get; set; }
}

/// Places the children of its node, whenever something about them has changed.
public abstract class LayoutGroup : Component, IPreferredSize
{
    int lastState;

    /// Left, top, right, bottom.
    public Edges Padding { get; set; }
    public Vector2 Spacing { get; set; }
    public Alignment Horizontal { get; set; } = Alignment.Middle;
    public Alignment Vertical { get; set; } = Alignment.Middle;

    /// Gives its own rectangle the size that the children need.
    public bool FitsWidth { get; set; }
    public bool FitsHeight { get; set; }

    protected List<Node> Items { get; } = [];

    protected Vector2 PaddingSize => new(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);

    public abstract Vector2 Measure(float width = 0);

    /// Sizes and places the items within the box, which has its origin at the lower left of the node's rectangle.
    protected abstract void Place(Box room);

    protected void Collect()
    {
        Items.Clear();
        foreach (var child in Node.Children)
            if (child.Active && child.Rect is not null && child.Get<LayoutElement>() is not { IsIgnored: true }) Items.Add(child);
    }

    /// Everything is in its place when this returns, also in the groups below.
    public void Rebuild()
    {
        Arrange();
        foreach (var child in Node.Children) foreach (var group in child.FindAll<LayoutGroup>(false)) group.Arrange();
    }

    internal void ArrangeIfChanged()
    {
        if (Node.Rect is null || StateOf() == lastState) return;
        Arrange();
    }

    void Arrange()
    {
        if (Node.Rect is not { } rect) return;
        if (FitsWidth || FitsHeight)
        {
            var wanted = Measure(FitsWidth ? 0 : rect.Size.X);
            rect.Size = new(FitsWidth ? wanted.X : rect.Size.X, FitsHeight ? wanted.Y : rect.Size.Y);
        }
        Collect();
        var size = rect.Size;
        Place(new(Padding.Left, Padding.Bottom, size.X - PaddingSize.X, size.Y - PaddingSize.Y));
        lastState = StateOf();
    }

    /// Changes with everything that the arrangement depends on.
    int StateOf()
    {
        var hash = new HashCode();
        hash.Add(Node.Rect!.Size);
        hash.Add(Padding);
        hash.Add(Spacing);
        foreach (var child in Node.Children)
        {
            if (!child.Active || child.Rect is not { } rect) continue;
            hash.Add(child.Id);
            hash.Add(rect.SizeDelta);
            hash.Add(PreferredSizeOf(child));
        }
        return hash.ToHashCode();
    }

    protected static Vector2 PreferredSizeOf(Node item, float width = 0)
    {
        var size = item.Get<LayoutElement>()?.PreferredSize ?? default;
        if (size.X > 0 && size.Y > 0) return size;
        var own = item.Get<IPreferredSize>()?.Measure(width) ?? item.Rect!.Size;
        return new(size.X > 0 ? size.X : own.X, size.Y > 0 ? size.Y : own.Y);
    }

    protected static Vector2 FlexibleOf(Node item) => item.Get<LayoutElement>()?.Flexible ?? default;

    /// By the lower left corner, measured from that of the group's rectangle.
    protected void Put(Node item, Vector2 corner, Vector2 size)
    {
        var rect = item.Rect!;
        rect.AnchorMin = rect.AnchorMax = default;
        rect.SizeDelta = size;
        rect.AnchoredPosition = corner + size * rect.Pivot;
    }

    protected static float Offset(Alignment alignment, float free) => alignment switch { Alignment.Start => 0, Alignment.Middle => free / 2, _ => free };

    protected override void OnEnable()
    {
        lastState = 0;
        World.Layouts.Add(this);
    }

    protected override void OnDisable() => World.Layouts.Remove(this);
}

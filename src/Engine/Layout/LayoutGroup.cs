using System.Numerics;

namespace Engine;

public enum Alignment { Start, Middle, End }

/// <summary>A component that knows which size it needs: a group for its children, a text for its letters.</summary>
public interface IPreferredSize
{
    /// <summary>Returns the wanted size. With a `width`, that is the size at this width; 0 sets no limit.</summary>
    Vector2 Measure(float width = 0);
}

/// <summary>Places the children of its node. Moves a child only when its place in the group has changed, so a tween may move it meanwhile.</summary>
public abstract class LayoutGroup : Component, IPreferredSize
{
    /// <summary>Left, top, right, bottom.</summary>
    public Edges Padding { get; set; }
    public Vector2 Spacing { get; set; }
    public Alignment Horizontal { get; set; } = Alignment.Middle;
    public Alignment Vertical { get; set; } = Alignment.Middle;

    /// <summary>Gives the node's own rectangle the size that the children need, unless a group above decides that.</summary>
    public bool FitsWidth { get; set; }
    public bool FitsHeight { get; set; }

    private protected List<LayoutItem> Items { get; } = [];

    Vector2 PaddingSize => new(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);

    public Vector2 Measure(float width = 0)
    {
        Collect();
        return MeasureItems(Math.Max(0, width - PaddingSize.X)) + PaddingSize;
    }

    /// <summary>Returns the size that the items need together at this width; 0 sets no limit.</summary>
    protected abstract Vector2 MeasureItems(float width);

    /// <summary>Places the items in the room, whose position is measured from the lower left corner of the node's rectangle.</summary>
    protected abstract void PlaceItems(Box room);

    /// <summary>Places all children now, also those of the groups below.</summary>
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
            if (child.Rect is not { } rect) continue;
            var item = LayoutItem.Of(rect, child.Components);
            if (child.Active && item.Element is not { IsIgnored: true }) Items.Add(item);
            else rect.ForgetPlace();
        }
    }

    protected static float Offset(Alignment alignment, float free) =>
        alignment switch { Alignment.Start => 0, Alignment.Middle => free / 2, _ => free };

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

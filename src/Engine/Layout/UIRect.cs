using System.Numerics;

namespace Engine;

/// The rectangle of a UI node. Its corners are tied to points of the parent's rectangle, its pivot is the node's position.
public sealed class UIRect
{
    readonly Node node;
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta;
    Vector2 size;
    bool isSized;

    internal UIRect(Node node) => this.node = node;

    /// The part of the parent's rectangle that this one is tied to, from (0, 0) at the lower left to (1, 1).
    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

    /// The point of this rectangle that position, rotation and scale go by.
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// The pivot's distance from its anchor.
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (anchoredPosition == value) return;
            anchoredPosition = value;
            node.Moved();
        }
    }

    /// How much larger than the anchors' span it is: the size itself when both anchors are the same point.
    public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

    /// Distances of the lower left and the upper right corner from their anchors.
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    public Vector2 Size
    {
        get
        {
            if (isSized) return size;
            size = ParentSize * (anchorMax - anchorMin) + sizeDelta;
            isSized = true;
            return size;
        }
        set => SizeDelta = value - ParentSize * (anchorMax - anchorMin);
    }

    /// In the node's own units, with the pivot at (0, 0).
    public Box Box
    {
        get
        {
            var (size, corner) = (Size, -Size * pivot);
            return new(corner.X, corner.Y, size.X, size.Y);
        }
    }

    public Box WorldBox => Box.Transform(node.WorldMatrix);

    /// Raised inside the call that made the size possibly different. Ask for Size when you need it, not here.
    public event Action? Resized;

    /// Raised when a child came, went or changed its place in the order.
    public event Action? ChildrenRearranged;

    /// The pivot from the parent's pivot.
    internal Vector2 Position
    {
        get => Anchor + anchoredPosition;
        set => AnchoredPosition = value - Anchor;
    }

    Vector2 ParentSize => node.Parent?.Rect?.Size ?? Vector2.Zero;

    Vector2 Anchor
    {
        get
        {
            if (node.Parent?.Rect is not { } parent) return Vector2.Zero;
            return parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot);
        }
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Changed();
    }

    internal void ParentChanged() => Changed();
    internal void ChildrenChanged() => ChildrenRearranged?.Invoke();

    void Changed()
    {
        node.Moved();
        if (!isSized) return;
        isSized = false;
        foreach (var child in node.Children) child.Rect?.Changed();
        Resized?.Invoke();
    }
}

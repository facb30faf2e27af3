using System.Numerics;

namespace Engine;

/// The rectangle of a UI node. Its corners are tied to points of the parent's rectangle, its pivot is the node's position.
public sealed class UIRect
{
    readonly Node node;
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta;
    Vector2 size;
    bool isSized;

    /// The place that the layout group above has set last, and the size before that.
    (LayoutGroup? Group, Vector2 Corner, Vector2 Size) place;
    Vector2? ownSize;

    internal UIRect(Node node) => this.node = node;

    /// The part of the parent's rectangle that this one is tied to, from (0, 0) at the lower left to (1, 1).
    public Vector2 AnchorMin { get => anchorMin; set => Resize(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Resize(ref anchorMax, value); }

    /// The point of this rectangle that is the node's position, and around which it turns and grows.
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value) return;
            pivot = value;
            Changed();
        }
    }

    /// Distance of the pivot from its anchor.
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

    /// Size beyond the span of the anchors: the whole size if both anchors are the same point.
    public Vector2 SizeDelta { get => sizeDelta; set => Resize(ref sizeDelta, value); }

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

    /// The rectangle in the node's own units, with the pivot at (0, 0).
    public Box Box
    {
        get
        {
            var (size, corner) = (Size, -Size * pivot);
            return new(corner.X, corner.Y, size.X, size.Y);
        }
    }

    public Box WorldBox => Box.Transform(node.WorldMatrix);

    /// Returns a point of the rectangle in the world. `part`: from (0, 0) at the lower left corner to (1, 1).
    public Vector2 WorldPoint(Vector2 part) => node.ToWorld((part - pivot) * Size);

    /// Returns this rectangle in another node's units.
    public Box BoxIn(Node space) => Matrix3x2.Invert(space.WorldMatrix, out var inverse) ? Box.Transform(node.WorldMatrix * inverse) : default;

    /// Returns the rectangle around this one and all below that are not switched off, in another node's units.
    public Box BoundsIn(Node space)
    {
        var bounds = BoxIn(space);
        foreach (var child in node.Children) if (child is { Active: true, Rect: { } rect }) bounds = bounds.Union(rect.BoundsIn(space));
        return bounds;
    }

    /// Position of the pivot, measured from the parent's pivot.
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

    void Resize(ref Vector2 field, Vector2 value)
    {
        (place, ownSize) = (default, null);
        if (field == value) return;
        field = value;
        Changed();
    }

    internal void ParentChanged()
    {
        place = default;
        Changed();
    }

    void Changed()
    {
        node.Moved();
        if (!isSized) return;
        isSized = false;
        foreach (var child in node.Children) child.Rect?.Changed();
    }

    // ---- in a layout group

    /// The size that the node has without a layout group.
    internal Vector2 OwnSize => ownSize ?? Size;

    internal bool IsPlaced => place.Group is not null;

    /// Called by a layout group. `corner`: the lower left corner, measured from that of the parent. Does nothing if the group wants the same as last
    /// time, so others may move the node meanwhile.
    internal void Place(LayoutGroup group, Vector2 corner, Vector2 size)
    {
        if (place == (group, corner, size)) return;
        var own = OwnSize;
        AnchorMin = AnchorMax = default;
        SizeDelta = size;
        AnchoredPosition = corner + size * pivot;
        (place, ownSize) = ((group, corner, size), own);
    }

    /// Makes the next `Place` move the node in any case.
    internal void ForgetPlace() => place = default;
}

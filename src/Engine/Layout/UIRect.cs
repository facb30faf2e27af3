using System.Numerics;

namespace Engine;

/// <summary>The rectangle of a UI node. Its corners are tied to points of the parent's rectangle, its pivot is the node's position.</summary>
public sealed class UIRect
{
    readonly Node _node;
    Vector2 _anchorMin = new(0.5f), _anchorMax = new(0.5f), _pivot = new(0.5f), _anchoredPosition, _sizeDelta;
    Vector2 _size;
    bool _isSized;

    /// <summary>The layout group that places this node, and the place that it has set last; empty if there is none.</summary>
    (LayoutGroup? Group, Vector2 Corner, Vector2 Size) _place;

    /// <summary>Size that the node had before a layout group changed it; null if none has.</summary>
    Vector2? _ownSize;

    internal UIRect(Node node) => _node = node;

    /// <summary>The part of the parent's rectangle that this one is tied to, from (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 AnchorMin { get => _anchorMin; set => Resize(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Resize(ref _anchorMax, value); }

    /// <summary>The point of this rectangle that is the node's position, and around which it turns and grows.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value) return;
            _pivot = value;
            Changed();
        }
    }

    /// <summary>Distance of the pivot from its anchor.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set
        {
            if (_anchoredPosition == value) return;
            _anchoredPosition = value;
            _node.Moved();
        }
    }

    /// <summary>Size beyond the span of the anchors: the whole size if both anchors are the same point.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Resize(ref _sizeDelta, value); }

    /// <summary>Distances of the lower left and the upper right corner from their anchors.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - _pivot);
        }
    }

    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * _pivot;
        }
    }

    public Vector2 Size
    {
        get
        {
            if (_isSized) return _size;
            _size = ParentSize * (_anchorMax - _anchorMin) + _sizeDelta;
            _isSized = true;
            return _size;
        }
        set => SizeDelta = value - ParentSize * (_anchorMax - _anchorMin);
    }

    /// <summary>The rectangle in the node's own units, with the pivot at (0, 0).</summary>
    public Box Box
    {
        get
        {
            var (size, corner) = (Size, -Size * _pivot);
            return new(corner.X, corner.Y, size.X, size.Y);
        }
    }

    public Box WorldBox => Box.Transform(_node.WorldMatrix);

    /// <summary>Returns a point of the rectangle in the world. `part`: from (0, 0) at the lower left corner to (1, 1).</summary>
    public Vector2 WorldPoint(Vector2 part) => _node.ToWorld((part - _pivot) * Size);

    /// <summary>Position of the pivot, measured from the parent's pivot.</summary>
    internal Vector2 Position
    {
        get => Anchor + _anchoredPosition;
        set => AnchoredPosition = value - Anchor;
    }

    Vector2 ParentSize => _node.Parent?.Rect?.Size ?? Vector2.Zero;

    Vector2 Anchor
    {
        get
        {
            if (_node.Parent?.Rect is not { } parent) return Vector2.Zero;
            return parent.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot - parent._pivot);
        }
    }

    void Resize(ref Vector2 field, Vector2 value)
    {
        (_place, _ownSize) = (default, null);
        if (field == value) return;
        field = value;
        Changed();
    }

    internal void ParentChanged()
    {
        _place = default;
        Changed();
    }

    void Changed()
    {
        _node.Moved();
        if (!_isSized) return;
        _isSized = false;
        foreach (var child in _node.Children) child.Rect?.Changed();
    }

    // ---- in a layout group

    /// <summary>The size that the node has without a layout group.</summary>
    internal Vector2 OwnSize => _ownSize ?? Size;

    internal bool IsPlaced => _place.Group is not null;

    /// <summary>Called by a layout group. `corner`: the lower left corner, measured from that of the parent. Does nothing if the group wants the same
    /// as last time, so others may move the node meanwhile.</summary>
    internal void Place(LayoutGroup group, Vector2 corner, Vector2 size)
    {
        if (_place == (group, corner, size)) return;
        var own = OwnSize;
        AnchorMin = AnchorMax = default;
        SizeDelta = size;
        AnchoredPosition = corner + size * _pivot;
        (_place, _ownSize) = ((group, corner, size), own);
    }

    /// <summary>Makes the next `Place` move the node even if the group wants the same place as before.</summary>
    internal void ForgetPlace() => _place = default;
}

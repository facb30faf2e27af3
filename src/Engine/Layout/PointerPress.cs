using System.Numerics;

namespace Engine;

/// One touch, from down to up. A world uses the same object for all its touches: don't keep it.
public sealed class PointerPress
{
    /// Position of the pointer now, and at the start of the touch: in screen pixels, from the lower left.
    public Vector2 Position { get; internal set; }
    public Vector2 Start { get; internal set; }

    /// Distance that the pointer moved in this frame.
    public Vector2 Delta { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// Real time at which the touch began, and the seconds between the beginnings of the last touch and this one.
    public double Began { get; internal set; } = double.NegativeInfinity;
    public double Pause { get; internal set; } = double.PositiveInfinity;

    /// True for the second tap of a double tap: right after the first one, and in the same place. A third tap counts as a new first one.
    public bool IsSecondTap { get; internal set; }

    /// Real time at which a further tap no longer counts as the second one of a double tap.
    public double EndOfDoubleTap { get; set; }

    /// The foremost drawable that is now under the pointer and takes it.
    public Drawable? Over { get; internal set; }

    /// The node that the pointer drags, or would drag if it moved on. Set this to let the pointer drag another node instead, or the nearest one above
    /// that can be dragged. The old node gets `OnEndDrag`, the new one `OnBeginDrag`.
    public Node? Dragged { get; set; }
}

/// A pointer event goes to the touched node, or else to the nearest node above it that has an active component for this event. All such components of
/// that node get the event.
public interface IPointerDown
{
    void OnPointerDown(PointerPress press);

    /// Called after each `OnPointerDown`: also when a drag took the touch, the window lost the pointer, or this component was switched off or
    /// destroyed.
    void OnPointerUp(PointerPress press);
}

/// Gets a click: down and up on the same node, without a drag.
public interface IPointerClick { void OnPointerClick(PointerPress press); }

public interface IPointerHover
{
    void OnPointerEnter();
    void OnPointerExit();
}

public interface IDrag
{
    void OnBeginDrag(PointerPress press);
    void OnDrag(PointerPress press);

    /// Called after each `OnBeginDrag`, however the drag ends.
    void OnEndDrag(PointerPress press);
}

/// Called when something that was dragged is let go over this node.
public interface IDrop { void OnDrop(PointerPress press); }

public interface IWheel { void OnWheel(float notches); }

using System.Numerics;

namespace Engine;

/// <summary>One touch, from down to up. A world uses the same object for all its touches: don't keep it.</summary>
public sealed class PointerPress
{
    /// <summary>Position of the pointer now, and at the start of the touch: in screen pixels, from the lower left.</summary>
    public Vector2 Position { get; internal set; }
    public Vector2 Start { get; internal set; }

    /// <summary>Distance that the pointer moved in this frame.</summary>
    public Vector2 Delta { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>Real time at which the touch began, and the seconds between the beginnings of the last touch and this one.</summary>
    public double Began { get; internal set; } = double.NegativeInfinity;
    public double Pause { get; internal set; } = double.PositiveInfinity;

    /// <summary>True for the second tap of a double tap: right after the first one, and in the same place.
    /// A third tap counts as a new first one.</summary>
    public bool IsSecondTap { get; internal set; }

    /// <summary>Real time at which a further tap no longer counts as the second one of a double tap.</summary>
    public double EndOfDoubleTap { get; set; }

    /// <summary>The foremost drawable that is now under the pointer and takes it.</summary>
    public Drawable? Over { get; internal set; }

    /// <summary>The node that the pointer drags, or would drag if it moved on. Set this to let the pointer drag another node instead, or the nearest
    /// one above that can be dragged. The old node gets `OnEndDrag`, the new one `OnBeginDrag`.</summary>
    public Node? Dragged { get; set; }
}

/// <summary>A pointer event goes to the touched node, or else to the nearest node above it that has an active component for this event. All such
/// components of that node get the event.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerPress press);

    /// <summary>Called after each `OnPointerDown`: also when a drag took the touch, the window lost the pointer,
    /// or this component was switched off or destroyed.</summary>
    void OnPointerUp(PointerPress press);
}

/// <summary>Gets a click: down and up on the same node, without a drag.</summary>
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

    /// <summary>Called after each `OnBeginDrag`, however the drag ends.</summary>
    void OnEndDrag(PointerPress press);
}

/// <summary>Called when something that was dragged is let go over this node.</summary>
public interface IDrop { void OnDrop(PointerPress press); }

public interface IWheel { void OnWheel(float notches); }

using System.Numerics;

namespace Engine;

/// One touch from down to up. The same object serves all touches of a world: don't keep it.
public sealed class PointerPress
{
    /// Screen pixels, from the lower left.
    public Vector2 Position { get; internal set; }
    public Vector2 Start { get; internal set; }

    /// What it moved in this frame.
    public Vector2 Delta { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// When it went down, in real seconds, and how long after the touch before it.
    public double Began { get; internal set; } = double.NegativeInfinity;
    public double Pause { get; internal set; } = double.PositiveInfinity;

    /// What lies foremost under the pointer now.
    public Drawable? Over { get; internal set; }

    /// The node that the pointer drags, or would if it moved on. Setting it hands the drag over to that node or the nearest
    /// above that can be dragged: the old one is told that it ended, the new one that it began.
    public Node? Dragged { get; set; }
}

/// The nearest node, from the touched one upward, with active components of such a kind hears of the touch, and all of these components do.
public interface IPointerDown
{
    void OnPointerDown(PointerPress press);

    /// Always comes after a down: also when a drag took the touch, the window lost the pointer, or this was switched off or destroyed.
    void OnPointerUp(PointerPress press);
}

/// Down and up on the same node, without a drag.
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

    /// Always comes after a begin.
    void OnEndDrag(PointerPress press);
}

/// Hears of what was dragged here and let go.
public interface IDrop { void OnDrop(PointerPress press); }

public interface IWheel { void OnWheel(float notches); }

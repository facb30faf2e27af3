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

    /// What lies foremost under the pointer now.
    public Drawable? Over { get; internal set; }

    /// Who hears of the drag. Setting it hands the drag over: the old one is told that it ended, the new one that it began.
    public IDrag? Dragged { get; set; }

    /// Whether letting go will be a click.
    public bool IsClick { get; set; }
}

/// The nearest of these on the touched node and above hears of the touch.
public interface IPointerDown
{
    void OnPointerDown(PointerPress press);

    /// Always comes after a down: also when the pointer left, the window lost the focus or the node was switched off.
    void OnPointerUp(PointerPress press);
}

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
    void OnEndDrag(PointerPress press);
}

/// Hears of what was dragged here and let go.
public interface IDrop { void OnDrop(PointerPress press); }

public interface IWheel { void OnWheel(float notches); }

using System.Numerics;

namespace Engine;

/// <summary>Finds the nodes that the pointer touches, and calls their components.</summary>
public sealed class PointerEvents(World world)
{
    /// <summary>Part of the screen's height that a touch must move to become a drag.
    /// Over nodes that can't be dragged, it always stays a click.</summary>
    const float DragThreshold = 0.008f;

    /// <summary>Longest time between the two taps of a double tap, and how far they may lie apart, as a part of the screen's height.</summary>
    const float SecondsOfDoubleTap = 0.3f, FingerBreadth = 0.03f;

    readonly Listeners<IPointerHover> _hovered = new();
    readonly Listeners<IPointerDown> _pressed = new();
    readonly Listeners<IPointerClick> _clicked = new();
    readonly Listeners<IDrag> _dragged = new();
    readonly Listeners<IDrop> _dropped = new();
    readonly Listeners<IWheel> _turned = new();

    /// <summary>The touch in progress, or the last one.</summary>
    public PointerPress Press { get; } = new();

    /// <summary>The foremost drawable under the pointer that has `TakesPointer` set; null over an empty place.</summary>
    public Drawable? Over => Press.Over.Exists() ? Press.Over : null;

    public bool IsOverUI => Over is not null;

    /// <summary>Returns the foremost drawable at this point of the screen that takes the pointer, or null. `canvas`: looks only there and on the
    /// canvases below it. `except`: passes over everything below this node.</summary>
    public Drawable? Find(Vector2 screen, Canvas? canvas = null, Node? except = null)
    {
        var cameras = world.DrawOrder.CamerasInOrder;
        var entries = world.DrawOrder.Entries;
        for (var i = cameras.Length - 1; i >= 0; i--)
        {
            var camera = cameras[i];
            var point = camera.ToWorld(screen);
            for (var j = entries.Length - 1; j >= 0; j--)
            {
                ref readonly var entry = ref entries[j];
                if (!entry.Drawable.TakesPointer || !entry.Drawable.Enabled || !entry.IsSeenBy(camera)) continue;
                if (canvas is not null && entry.Canvas != canvas && entry.Canvas?.Node.IsBelow(canvas.Node) is not true) continue;
                if (except is not null && entry.Drawable.Node.IsBelow(except)) continue;
                if (!entry.Drawable.Node.TryToLocal(point, out var local) || !entry.Drawable.Hits(local)) continue;
                if (BlocksPointer(entry.Group) && IsInside(entry.Mask, point)) return entry.Drawable;
            }
        }
        return null;
    }

    static bool BlocksPointer(Group? group)
    {
        for (; group is not null; group = group.Above) if (group is { Enabled: true, BlocksPointer: false }) return false;
        return true;
    }

    static bool IsInside(Mask? mask, Vector2 point)
    {
        for (; mask is not null; mask = mask.Above) if (!mask.Shows(mask.Node.ToLocal(point))) return false;
        return true;
    }

    internal void Update()
    {
        var input = world.Input;
        if (!input.HasPointer && !input.HadPointer) return;
        Press.Delta = input.PointerPosition - Press.Position;
        Press.Position = input.PointerPosition;
        Press.Over = input.HasPointer ? Find(Press.Position) : null;

        ReleaseInactive();
        Hover(Press.Over?.Node);
        if (input.WentDown) Down();
        if (input.HasPointer) Drag();
        if (input.WentUp) Up();
        if (input.Wheel == 0) return;
        _turned.Choose(Press.Over?.Node);
        _turned.Tell(input.Wheel, static (w, notches) => w.OnWheel(notches));
    }

    /// <summary>Tells components that were switched off or destroyed under the pointer that the touch has ended, while they still exist.</summary>
    internal void ReleaseInactive()
    {
        _hovered.DismissInactive(Press, static (h, _) => h.OnPointerExit());
        _pressed.DismissInactive(Press, static (p, press) => p.OnPointerUp(press));
        if (!Press.IsDragging) return;
        _dragged.DismissInactive(Press, static (d, press) => d.OnEndDrag(press));
        if (_dragged.Node is null) EndDrag();
    }

    void Hover(Node? over)
    {
        if (Listeners<IPointerHover>.Find(over) == _hovered.Node) return;
        _hovered.Dismiss(Press, static (h, _) => h.OnPointerExit());
        _hovered.Choose(over);
        _hovered.Tell(Press, static (h, _) => h.OnPointerEnter());
    }

    void Down()
    {
        Release();
        EndDrag();
        (Press.Pause, Press.Began) = (world.Clock.RealNow - Press.Began, world.Clock.RealNow);
        Press.IsSecondTap = !Press.IsSecondTap && Press.Began < Press.EndOfDoubleTap
            && Vector2.Distance(Press.Position, Press.Start) < FingerBreadth * world.Screen.Size.Y;
        Press.EndOfDoubleTap = Press.Began + SecondsOfDoubleTap;
        Press.Start = Press.Position;
        Press.Delta = default;
        Press.Dragged = Listeners<IDrag>.Find(Press.Over?.Node);
        _clicked.Choose(Press.Over?.Node);
        _pressed.Choose(Press.Over?.Node);
        _pressed.Tell(Press, static (p, press) => p.OnPointerDown(press));
    }

    void Drag()
    {
        if (Press.Dragged is null) return;
        if (!Press.IsDragging)
        {
            if (Vector2.Distance(Press.Position, Press.Start) < DragThreshold * world.Screen.Size.Y) return;
            BeginDrag();
        }
        if (Press.Dragged != _dragged.Node)
        {
            _dragged.Dismiss(Press, static (d, press) => d.OnEndDrag(press));
            BeginDrag();
        }
        if (Press.Delta != default) _dragged.Tell(Press, static (d, press) => d.OnDrag(press));
    }

    void BeginDrag()
    {
        _dragged.Choose(Press.Dragged);
        Press.Dragged = _dragged.Node;
        Press.IsDragging = _dragged.Node is not null;
        _clicked.Choose(null);

        // Release what was pressed but is not dragged, such as a button in a list.
        if (_pressed.Node != _dragged.Node) Release();
        _dragged.Tell(Press, static (d, press) => d.OnBeginDrag(press));
    }

    void EndDrag()
    {
        _dragged.Dismiss(Press, static (d, press) => d.OnEndDrag(press));
        Press.IsDragging = false;
        Press.Dragged = null;
    }

    void Up()
    {
        Release();
        if (Press.IsDragging)
        {
            _dropped.Choose(Press.Over?.Node);
            _dropped.Tell(Press, static (d, press) => d.OnDrop(press));
        }
        else if (_clicked.Node is not null && Listeners<IPointerClick>.Find(Press.Over?.Node) == _clicked.Node)
        {
            _clicked.Tell(Press, static (c, press) => c.OnPointerClick(press));
        }
        EndDrag();
    }

    void Release() => _pressed.Dismiss(Press, static (p, press) => p.OnPointerUp(press));
}

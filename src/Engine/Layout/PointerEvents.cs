using System.Numerics;

namespace Engine;

/// Finds out what the pointer touches and tells it so.
public sealed class PointerEvents(World world)
{
    /// A touch that moves further than this part of the screen's height is a drag, not a click.
    const float DragThreshold = 0.008f;

    readonly PointerPress press = new();
    IPointerDown? pressed;
    IPointerClick? clicked;
    IPointerHover? hovered;

    /// What lies foremost under the pointer. None over the board or an empty place.
    public Drawable? Over => press.Over.Exists() ? press.Over : null;

    public bool IsOverUI => Over is not null;
    public bool IsDragging => press.IsDragging;

    /// The foremost drawable of the UI there that takes the pointer; of one canvas alone, if one is given.
    public Drawable? Find(Vector2 screen, Canvas? canvas = null)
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
                if (entry.Canvas is null || !entry.Drawable.TakesPointer || !entry.Drawable.Enabled) continue;
                if (!entry.IsSeenBy(camera)) continue;
                if (canvas is not null && entry.Canvas != canvas && !entry.Canvas.Node.IsBelow(canvas.Node)) continue;
                if (!entry.Drawable.Hits(entry.Drawable.Node.ToLocal(point))) continue;
                if (BlocksPointer(entry.Group) && IsInside(entry.Mask, point)) return entry.Drawable;
            }
        }
        return null;
    }

    static bool BlocksPointer(Group? group)
    {
        for (; group is not null; group = group.Node.Parent?.FindUp<Group>()) if (group is { Enabled: true, BlocksPointer: false }) return false;
        return true;
    }

    static bool IsInside(Mask? mask, Vector2 point)
    {
        for (; mask is not null; mask = mask.Above) if (!mask.Shows(mask.Node.ToLocal(point))) return false;
        return true;
    }

    /// The nearest that handles this, from a node upward. None when a group on the way is not interactable.
    static T? HandlerOf<T>(Drawable? touched) where T : class
    {
        if (touched?.Node.FindUp<T>() is not { } handler) return null;
        for (var group = touched.Node.FindUp<Group>(); group is not null; group = group.Node.Parent?.FindUp<Group>())
            if (group is { Enabled: true, Interactable: false }) return null;
        return handler;
    }

    internal void Update()
    {
        var input = world.Input;
        if (!input.HasPointer) return;
        press.Delta = input.PointerPosition - press.Position;
        press.Position = input.PointerPosition;
        press.Over = Find(press.Position);

        Hover(HandlerOf<IPointerHover>(press.Over));
        if (input.WentDown) Down();
        if (pressed is Component { IsActive: false }) Release();
        if (press.IsDragging || input.IsPointerDown) Drag();
        if (input.WentUp) Up();
        if (input.Wheel != 0 && HandlerOf<IWheel>(press.Over) is { } wheel) Tell(wheel, input.Wheel, static (w, notches) => w.OnWheel(notches));
    }

    void Hover(IPointerHover? next)
    {
        if (next == hovered) return;
        var last = hovered;
        hovered = next;
        if (last is not null) Tell(last, press, static (h, _) => h.OnPointerExit());
        if (next is not null) Tell(next, press, static (h, _) => h.OnPointerEnter());
    }

    void Down()
    {
        Release();
        press.Start = press.Position;
        press.Delta = default;
        pressed = HandlerOf<IPointerDown>(press.Over);
        clicked = HandlerOf<IPointerClick>(press.Over);
        press.Dragged = HandlerOf<IDrag>(press.Over);
        press.IsClick = true;
        if (pressed is not null) Tell(pressed, press, static (p, press) => p.OnPointerDown(press));
    }

    void Drag()
    {
        if (!press.IsDragging)
        {
            if (press.Dragged is null || Vector2.Distance(press.Position, press.Start) < DragThreshold * world.Screen.Size.Y) return;
            BeginDrag();
        }
        var dragged = press.Dragged;
        if (dragged is null or Component { IsActive: false })
        {
            EndDrag(dragged);
            return;
        }
        if (press.Delta != default) Tell(dragged, press, static (d, press) => d.OnDrag(press));
        if (press.Dragged == dragged) return;
        EndDrag(dragged);
        BeginDrag();
    }

    void BeginDrag()
    {
        if (press.Dragged is not { } dragged) return;
        press.IsDragging = true;

        // Who was pressed but is not dragged, such as a button in a list, is let go.
        if (!ReferenceEquals(pressed, dragged)) Release();
        if (!ReferenceEquals(clicked, dragged)) press.IsClick = false;
        Tell(dragged, press, static (d, press) => d.OnBeginDrag(press));
        if (press.Dragged == dragged) return;
        EndDrag(dragged);
        BeginDrag();
    }

    void EndDrag(IDrag? dragged)
    {
        press.IsDragging = false;
        if (dragged is not null) Tell(dragged, press, static (d, press) => d.OnEndDrag(press));
    }

    void Up()
    {
        Release();
        if (press.IsClick && clicked is Component { IsActive: true } && HandlerOf<IPointerClick>(press.Over) == clicked)
            Tell(clicked, press, static (c, press) => c.OnPointerClick(press));
        if (press.IsDragging)
        {
            if (HandlerOf<IDrop>(press.Over) is { } drop) Tell(drop, press, static (d, press) => d.OnDrop(press));
            EndDrag(press.Dragged);
        }
        (clicked, press.Dragged, press.IsClick) = (null, null, false);
    }

    void Release()
    {
        if (pressed is not { } last) return;
        pressed = null;
        Tell(last, press, static (p, press) => p.OnPointerUp(press));
    }

    /// An error in one handler never keeps the pointer from the others.
    static void Tell<T, TArgument>(T handler, TArgument argument, Action<T, TArgument> call)
    {
        try
        {
            call(handler, argument);
        }
        catch (Exception e)
        {
            Log.Error("Pointer", $"{handler}: an answer to the pointer ended with an error.", e);
        }
    }
}

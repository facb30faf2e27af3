using System.Numerics;

namespace Engine;

/// <summary>Scrolls a content that is larger than the node's rectangle: by dragging, by the wheel, or from code.
/// A `Mask` on the same node hides what lies outside.</summary>
public sealed class ScrollView : Component, IDrag, IWheel
{
    /// <summary>Rates at which the speed fades after a drag, and after a turn of the wheel.</summary>
    const float Friction = 2, WheelFriction = 14;

    /// <summary>Strength with which the content is drawn back from beyond an end.</summary>
    const float Pull = 14;

    /// <summary>Part of a drag by which the content moves when it has just passed its end. The further out it is, the less it moves.</summary>
    const float Slack = 0.55f;

    /// <summary>No content is drawn further beyond its end, however large the view is: the pictures behind it end somewhere.</summary>
    const float MostReach = 2300;

    /// <summary>Units per second below which the content stops.</summary>
    const float RestingSpeed = 5;

    /// <summary>Units by which a notch of the wheel moves the content.</summary>
    const float WheelStep = 160;

    public required Node Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Raised when the content has moved, or the content or the view has another size.</summary>
    public event Action<ScrollView>? Moved;

    /// <summary>Units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Distance that the content will still run by itself.</summary>
    public Vector2 WayLeft => Velocity / _friction;

    /// <summary>True while the pointer is down on this view, or on something in it.</summary>
    public bool IsHeld => World.Pointer.Press.Dragged == Node;
    public bool IsDragging { get; private set; }

    (Vector2 Offset, Vector2 View, Vector2 Content) _told;

    /// <summary>Distance that the content was dragged in this frame.</summary>
    Vector2 _dragged;
    float _friction = Friction;

    // True from a drag until the content rests: only then does it swing back from beyond an end. A list that opens or is resized is in its place at
    // once.
    bool _swings;
    Routine? _run;

    Box View => Node.Rect!.Box;
    Vector2 Reach => Vector2.Min(View.Size, new(MostReach));
    Vector2 ContentSize => Content.Rect!.Size * Content.Scale;

    /// <summary>Position of the content's lower left corner, measured from that of the view.</summary>
    Vector2 Offset
    {
        get => Content.Position + Content.Rect!.Box.Min * Content.Scale - View.Min;
        set
        {
            var change = value - Offset;
            if (change.LengthSquared() < 1e-6f) return;
            Content.Position += change;
            Tell();
        }
    }

    void Tell()
    {
        var now = (Offset, View.Size, ContentSize);
        if (now == _told) return;
        _told = now;
        Moved?.Invoke(this);
    }

    // ---- position

    /// <summary>Length by which the content is larger than the view; 0 if it fits.</summary>
    Vector2 Surplus => Vector2.Max(Vector2.Zero, ContentSize - View.Size);

    /// <summary>The part of the content that is seen, from 0 to 1 in both directions.</summary>
    public Vector2 SeenPart => Vector2.Min(Vector2.One, View.Size / Vector2.Max(Vector2.One, ContentSize));

    /// <summary>Horizontal 0 is the left end, vertical 1 the top. A content that fits is at its start: left and top.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (surplus, offset) = (Surplus, Offset);
            return new(surplus.X > 0 ? -offset.X / surplus.X : 0, surplus.Y > 0 ? -offset.Y / surplus.Y : 1);
        }
        set
        {
            Stop();
            Offset = OffsetAt(value);
        }
    }

    Vector2 OffsetAt(Vector2 normalized)
    {
        var wanted = -normalized * Surplus;
        var offset = Offset;
        return Clamp(new(Horizontal ? wanted.X : offset.X, Vertical ? wanted.Y : offset.Y));
    }

    /// <summary>Returns the nearest offset at which nothing lies beyond an end.</summary>
    Vector2 Clamp(Vector2 offset)
    {
        var lowest = View.Size - ContentSize;
        return new(Horizontal ? Math.Clamp(offset.X, Math.Min(lowest.X, 0), 0) : offset.X,
            Vertical ? Math.Clamp(offset.Y, lowest.Y, Math.Max(lowest.Y, 0)) : offset.Y);
    }

    // ---- scrolling from code

    /// <summary>Scrolls to a position, given like `NormalizedPosition`, within these seconds of real time. A touch ends the movement.</summary>
    public Routine ScrollTo(Vector2 normalized, float seconds, Func<float, float>? ease = null)
    {
        Stop();
        return _run = StartRoutine(Run());

        IEnumerator<Wait> Run()
        {
            var start = Offset;
            for (var time = 0f; time < seconds; time += World.Clock.RealDelta)
            {
                var part = time / seconds;
                Offset = Vector2.Lerp(start, OffsetAt(normalized), ease?.Invoke(part) ?? 1 - (1 - part) * (1 - part));
                yield return Wait.NextFrame;
            }
            Offset = OffsetAt(normalized);
        }
    }

    public void Stop()
    {
        Velocity = default;
        _friction = Friction;
        _run?.Stop();
    }

    // ---- dragging

    public void OnBeginDrag(PointerPress press)
    {
        if (IsAcross(press.Position - press.Start) && Node.Parent?.FindUp<IDrag>() is not null)
        {
            press.Dragged = Node.Parent;
            return;
        }
        Stop();
        _dragged = default;
        IsDragging = _swings = true;
    }

    /// <summary>Returns true for a drag in a direction in which this view doesn't scroll: a view around this one may use that drag.</summary>
    bool IsAcross(Vector2 way) => Vertical ? !Horizontal && Math.Abs(way.X) >= Math.Abs(way.Y) : !Horizontal || Math.Abs(way.Y) > Math.Abs(way.X);

    public void OnDrag(PointerPress press)
    {
        if (!IsDragging) return;
        var scale = new Vector2(Node.WorldMatrix.M11, Node.WorldMatrix.M22);
        var start = Offset;
        Offset = Resist(UndoResist(start) + Allowed(press.Delta / scale));
        _dragged += Offset - start;
    }

    /// <summary>Returns the offset that the content takes when the pointer has dragged it to `dragged`. Beyond an end it follows less and
    /// less, and never further than `Reach`.</summary>
    Vector2 Resist(Vector2 dragged)
    {
        var inside = Clamp(dragged);
        var beyond = (dragged - inside) * Slack;
        return inside + beyond / (Vector2.One + Vector2.Abs(beyond) / Reach);
    }

    /// <summary>Returns the `dragged` for which `Resist` returns this offset.</summary>
    Vector2 UndoResist(Vector2 offset)
    {
        var inside = Clamp(offset);
        var beyond = offset - inside;
        return inside + beyond / (Slack * (Vector2.One - Vector2.Abs(beyond) / Reach));
    }

    public void OnEndDrag(PointerPress press) => IsDragging = false;

    public void OnWheel(float notches)
    {
        var goal = Clamp(Offset + Velocity / _friction + Allowed(Vertical ? new(0, -notches * WheelStep) : new(notches * WheelStep, 0)));
        Stop();
        _friction = WheelFriction;
        Velocity = (goal - Offset) * WheelFriction;
    }

    Vector2 Allowed(Vector2 change) => new(Horizontal ? change.X : 0, Vertical ? change.Y : 0);

    // ---- movement after a touch

    /// <summary>Sets the pivot so that the start of the content stays where it is when the content grows.</summary>
    protected override void OnCreate()
    {
        var (rect, offset) = (Content.AddRect(), Offset);
        rect.Pivot = new(Horizontal ? 0 : rect.Pivot.X, Vertical ? 1 : rect.Pivot.Y);
        Offset = offset;
    }

    protected override void OnLateUpdate()
    {
        var seconds = World.Clock.RealDelta;
        if (seconds <= 0) return;
        if (IsDragging) Velocity = Vector2.Lerp(Velocity, _dragged / seconds, 1 - MathF.Exp(-30 * seconds));
        else if (IsHeld) Stop();
        else Glide(seconds);
        _dragged = default;
        Tell();
    }

    void Glide(float seconds)
    {
        var offset = Offset;
        var beyond = _swings ? offset - Clamp(offset) : default;
        var (x, speedX) = Glide(beyond.X, Velocity.X, seconds);
        var (y, speedY) = Glide(beyond.Y, Velocity.Y, seconds);
        (offset, Velocity) = (offset + new Vector2(x, y), new(speedX, speedY));
        if (Velocity.Length() < RestingSpeed && Vector2.Distance(offset, Clamp(offset)) < 1) (Velocity, _swings) = (default, false);
        Offset = _swings ? offset : Clamp(offset);
    }

    /// <summary>Returns how far the content moves along one axis, and its speed after that.</summary>
    (float Way, float Speed) Glide(float beyond, float speed, float seconds)
    {
        if (Math.Abs(beyond) < 0.01f)
        {
            var left = MathF.Exp(-_friction * seconds);
            return (speed * (1 - left) / _friction, speed * left);
        }
        // A spring draws the content back from beyond its end, so strongly damped that the content doesn't swing to the other side.
        var drift = speed + Pull * beyond;
        var rest = MathF.Exp(-Pull * seconds);
        return ((beyond + drift * seconds) * rest - beyond, (speed - Pull * drift * seconds) * rest);
    }

    protected override void OnDisable()
    {
        Velocity = default;
        IsDragging = _swings = false;
    }
}

using System.Numerics;

namespace Engine;

/// Moves a content that is larger than its own rectangle: by drag with a swing, by wheel, or from code.
public sealed class ScrollView : Component, IDrag, IWheel, IPointerDown
{
    /// Part of the speed that is left after a second of free run.
    const float SpeedLeft = 0.135f;

    /// Seconds that the way back from beyond an end takes, about.
    const float ReturnTime = 0.1f;

    /// Slower than this, in units a second, it rests.
    const float RestingSpeed = 5;

    const float WheelStep = 120;

    public required Node Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// Told whenever the content has moved.
    public event Action<ScrollView>? Moved;

    /// Begin, end and letting go of a drag.
    public event Action<ScrollView, bool>? Dragging;

    public bool IsDragging { get; private set; }

    /// Units a second.
    public Vector2 Velocity { get; set; }

    Vector2 lastOffset;
    Routine? run;

    Box View => Node.Rect!.Box;

    /// How far the content's lower left corner lies from that of the view.
    Vector2 Offset
    {
        get
        {
            var box = Content.Rect!.Box;
            return Content.Position + box.Min * Content.Scale - View.Min;
        }
        set
        {
            var change = value - Offset;
            if (change == default) return;
            Content.Position += change;
            Moved?.Invoke(this);
        }
    }

    /// What the content is longer than the view; 0 when it fits.
    Vector2 Surplus => Vector2.Max(Vector2.Zero, Content.Rect!.Size * Content.Scale - View.Size);

    /// Horizontal 0 is the left end, vertical 1 the top. A content that fits is at its start: left and top.
    public Vector2 NormalizedPosition
    {
        get
        {
            var (surplus, offset) = (Surplus, Offset);
            return new(surplus.X > 0 ? -offset.X / surplus.X : 0, surplus.Y > 0 ? -offset.Y / surplus.Y : 1);
        }
        set
        {
            Velocity = default;
            Offset = OffsetAt(value);
        }
    }

    Vector2 OffsetAt(Vector2 normalized)
    {
        var (surplus, offset) = (Surplus, Offset);
        var top = View.Height - Content.Rect!.Size.Y * Content.Scale.Y;
        return new(Horizontal ? -normalized.X * surplus.X : offset.X, !Vertical ? offset.Y : surplus.Y > 0 ? -normalized.Y * surplus.Y : top);
    }

    /// Runs there in so many seconds of real time.
    public Routine ScrollTo(Vector2 normalized, float seconds, Func<float, float>? ease = null)
    {
        Stop();
        return run = StartRoutine(Run());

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
        run?.Stop();
    }

    public void OnPointerDown(PointerPress press) => Stop();
    public void OnPointerUp(PointerPress press) { }

    public void OnBeginDrag(PointerPress press)
    {
        Stop();
        if (FindOther(press) is { } other)
        {
            press.Dragged = other;
            return;
        }
        IsDragging = true;
        Dragging?.Invoke(this, true);
    }

    /// A drag across its own direction is meant for the next one above that moves this way.
    ScrollView? FindOther(PointerPress press)
    {
        var way = Vector2.Abs(press.Position - press.Start);
        var isHorizontal = way.X > way.Y;
        if (isHorizontal ? Horizontal : Vertical) return null;
        var other = Node.Parent?.FindUp<ScrollView>();
        while (other is not null && !(isHorizontal ? other.Horizontal : other.Vertical)) other = other.Node.Parent?.FindUp<ScrollView>();
        return other;
    }

    public void OnDrag(PointerPress press)
    {
        var scale = new Vector2(Node.WorldMatrix.M11, Node.WorldMatrix.M22);
        var change = Allowed(press.Delta / scale);
        var beyond = Beyond(Offset + change);
        // Beyond an end it follows less and less.
        if (beyond.X != 0) change.X *= Math.Max(0, 1 - Math.Abs(beyond.X) / View.Width) * 0.55f;
        if (beyond.Y != 0) change.Y *= Math.Max(0, 1 - Math.Abs(beyond.Y) / View.Height) * 0.55f;
        Offset += change;
    }

    public void OnEndDrag(PointerPress press)
    {
        if (!IsDragging) return;
        IsDragging = false;
        Dragging?.Invoke(this, false);
    }

    public void OnWheel(float notches)
    {
        Stop();
        var target = Offset + Allowed(Vertical ? new(0, -notches * WheelStep) : new(notches * WheelStep, 0));
        Offset = target - Beyond(target);
    }

    Vector2 Allowed(Vector2 change) => new(Horizontal ? change.X : 0, Vertical ? change.Y : 0);

    /// How far an offset lies beyond the nearer end.
    Vector2 Beyond(Vector2 offset)
    {
        var surplus = Surplus;
        var top = View.Height - Content.Rect!.Size.Y * Content.Scale.Y;
        var (lowest, highest) = surplus.Y > 0 ? (-surplus.Y, 0) : (top, top);
        return new(Horizontal ? offset.X - Math.Clamp(offset.X, -surplus.X, 0) : 0, Vertical ? offset.Y - Math.Clamp(offset.Y, lowest, highest) : 0);
    }

    protected override void OnLateUpdate()
    {
        var seconds = World.Clock.RealDelta;
        if (seconds <= 0 || Content.Rect is null) return;
        if (IsDragging)
        {
            Velocity = Vector2.Lerp(Velocity, (Offset - lastOffset) / seconds, Math.Min(1, seconds * 10));
            lastOffset = Offset;
            return;
        }
        var beyond = Beyond(Offset);
        if (Velocity != default || beyond != default) Offset = new(Glide(Offset.X, beyond.X, Velocity.X, seconds), Glide(Offset.Y, beyond.Y, Velocity.Y, seconds));
        Velocity *= MathF.Pow(SpeedLeft, seconds);
        if (beyond.X != 0) Velocity = Velocity with { X = 0 };
        if (beyond.Y != 0) Velocity = Velocity with { Y = 0 };
        if (Velocity.Length() < RestingSpeed) Velocity = default;
        lastOffset = Offset;
    }

    static float Glide(float offset, float beyond, float velocity, float seconds)
    {
        if (beyond == 0) return offset + velocity * seconds;
        var left = beyond * MathF.Exp(-seconds / ReturnTime);
        return Math.Abs(left) < 0.5f ? offset - beyond : offset - beyond + left;
    }

    protected override void OnDisable()
    {
        IsDragging = false;
        Velocity = default;
    }
}

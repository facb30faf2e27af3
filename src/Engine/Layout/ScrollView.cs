using System.Numerics;

namespace Engine;

/// Moves a content that is larger than its own rectangle: by drag with a swing, by wheel, or from code. A Mask beside it hides what lies outside.
public sealed class ScrollView : Component, IDrag, IWheel
{
    /// How fast a free run fades, and one by the wheel.
    const float Friction = 2, WheelFriction = 14;

    /// How strongly it is drawn back from beyond an end.
    const float Pull = 14;

    /// The part of a drag beyond an end that it follows at first; further out it is less and less.
    const float Slack = 0.55f;

    /// Slower than this, in units a second, it rests.
    const float RestingSpeed = 5;

    /// Units for a notch of the wheel.
    const float WheelStep = 160;

    public required Node Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// Told whenever the content has moved, or it or the view has another size.
    public event Action<ScrollView>? Moved;

    /// Units a second.
    public Vector2 Velocity { get; set; }

    /// How far it will still run by itself.
    public Vector2 WayLeft => Velocity / friction;

    /// Whether the pointer is down on it, or on something in it.
    public bool IsHeld => World.Pointer.Press.Dragged == Node;
    public bool IsDragging { get; private set; }

    (Vector2 Offset, Vector2 View, Vector2 Content) told;
    Vector2 dragged;
    float friction = Friction;

    // Only what was touched swings back: a list that opens or is resized is in its place at once.
    bool swings;
    Routine? run;

    Box View => Node.Rect!.Box;
    Vector2 ContentSize => Content.Rect!.Size * Content.Scale;

    /// How far the content's lower left corner lies from that of the view.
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
        if (now == told) return;
        told = now;
        Moved?.Invoke(this);
    }

    // ---- where it stands

    /// What the content is longer than the view; 0 when it fits.
    Vector2 Surplus => Vector2.Max(Vector2.Zero, ContentSize - View.Size);

    /// The part of the content that is seen, from 0 to 1 in both directions.
    public Vector2 SeenPart => Vector2.Min(Vector2.One, View.Size / Vector2.Max(Vector2.One, ContentSize));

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

    /// The nearest place with nothing beyond an end.
    Vector2 Clamp(Vector2 offset)
    {
        var lowest = View.Size - ContentSize;
        return new(Horizontal ? Math.Clamp(offset.X, Math.Min(lowest.X, 0), 0) : offset.X,
            Vertical ? Math.Clamp(offset.Y, lowest.Y, Math.Max(lowest.Y, 0)) : offset.Y);
    }

    // ---- from code

    /// Runs there in so many seconds of real time. A touch ends it.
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
        friction = Friction;
        run?.Stop();
    }

    // ---- by hand

    public void OnBeginDrag(PointerPress press)
    {
        if (IsAcross(press.Position - press.Start) && Node.Parent?.FindUp<IDrag>() is not null)
        {
            press.Dragged = Node.Parent;
            return;
        }
        Stop();
        dragged = default;
        IsDragging = swings = true;
    }

    /// Not in a direction in which it scrolls: whatever it lies in may have a use for that.
    bool IsAcross(Vector2 way) => Vertical ? !Horizontal && Math.Abs(way.X) >= Math.Abs(way.Y) : !Horizontal || Math.Abs(way.Y) > Math.Abs(way.X);

    public void OnDrag(PointerPress press)
    {
        if (!IsDragging) return;
        var scale = new Vector2(Node.WorldMatrix.M11, Node.WorldMatrix.M22);
        var (start, view) = (Offset, View.Size);
        var inside = Clamp(start);
        // As if it had followed all the way, and then less of what is beyond an end.
        var beyond = start - inside;
        var followed = inside + beyond / (Slack * (Vector2.One - Vector2.Abs(beyond) / view)) + Allowed(press.Delta / scale);
        inside = Clamp(followed);
        beyond = (followed - inside) * Slack;
        Offset = inside + beyond / (Vector2.One + Vector2.Abs(beyond) / view);
        dragged += Offset - start;
    }

    public void OnEndDrag(PointerPress press) => IsDragging = false;

    public void OnWheel(float notches)
    {
        var goal = Clamp(Offset + Velocity / friction + Allowed(Vertical ? new(0, -notches * WheelStep) : new(notches * WheelStep, 0)));
        Stop();
        friction = WheelFriction;
        Velocity = (goal - Offset) * WheelFriction;
    }

    Vector2 Allowed(Vector2 change) => new(Horizontal ? change.X : 0, Vertical ? change.Y : 0);

    // ---- by itself

    /// When the content grows, its start stays where it is.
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
        if (IsDragging) Velocity = Vector2.Lerp(Velocity, dragged / seconds, 1 - MathF.Exp(-30 * seconds));
        else if (IsHeld) Stop();
        else Glide(seconds);
        dragged = default;
        Tell();
    }

    void Glide(float seconds)
    {
        var offset = Offset;
        var beyond = swings ? offset - Clamp(offset) : default;
        var (x, speedX) = Glide(beyond.X, Velocity.X, seconds);
        var (y, speedY) = Glide(beyond.Y, Velocity.Y, seconds);
        (offset, Velocity) = (offset + new Vector2(x, y), new(speedX, speedY));
        if (Velocity.Length() < RestingSpeed && Vector2.Distance(offset, Clamp(offset)) < 1) (Velocity, swings) = (default, false);
        Offset = swings ? offset : Clamp(offset);
    }

    /// How far it moves along one axis, and how fast it is then.
    (float Way, float Speed) Glide(float beyond, float speed, float seconds)
    {
        if (Math.Abs(beyond) < 0.01f)
        {
            var left = MathF.Exp(-friction * seconds);
            return (speed * (1 - left) / friction, speed * left);
        }
        // Drawn back by a spring that does not swing to the other side.
        var drift = speed + Pull * beyond;
        var rest = MathF.Exp(-Pull * seconds);
        return ((beyond + drift * seconds) * rest - beyond, (speed - Pull * drift * seconds) * rest);
    }

    protected override void OnDisable()
    {
        Velocity = default;
        IsDragging = swings = false;
    }
}

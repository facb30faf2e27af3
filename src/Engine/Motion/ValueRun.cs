using System.Numerics;

namespace Engine;

/// A tween that moves one value.
sealed class ValueRun(Tweens tweens) : TweenRun(tweens)
{
    object? target;
    MotionProperty? property;
    Action<float>? apply;
    bool isBound;

    internal MotionValue? Start;
    internal MotionValue? End;

    /// Number of swings around the start, each weaker than the last. `End` is then their width. With 0 the value moves to `End`.
    internal int Swings;
    internal CurvedPath? Path;

    Vector4 from, to, found;

    internal void Reset(Node node, object? target, MotionProperty? property, Action<float>? apply)
    {
        Reset(node);
        (this.target, this.property, this.apply) = (target, property, apply);
        (Start, End, Swings, Path, isBound) = (null, null, 0, null, false);
    }

    internal override bool Moves(object thing) => ReferenceEquals(thing, target) || base.Moves(thing);

    /// Takes the present value for a start or end that was left out.
    void Bind()
    {
        isBound = true;
        found = target is null ? Vector4.Zero : property!.Read(target).Parts;
        from = Start?.Parts ?? found;
        to = End?.Parts ?? found;
    }

    internal void SetStart(MotionValue value)
    {
        Start = value;
        from = value.Parts;
    }

    internal void SetEnd(MotionValue value)
    {
        End = value;
        to = value.Parts;
    }

    /// Sets the value that was there before the tween.
    internal void Restore()
    {
        if (isBound && target is not null) property!.Write(target, new(found));
    }

    protected override void Show(float progress, bool events)
    {
        if (Node.IsDestroyed) return;
        if (!isBound) Bind();
        var value = Path is not null
            ? (MotionValue)Path.At(progress) : new(Swings > 0 ? from + to * Swing(progress) : Vector4.Lerp(from, to, progress));
        if (apply is not null) apply(value);
        else if (target is not null) property!.Write(target, value);
    }

    internal override void ShowStart() => Show(Easing.At(0), false);

    internal override void Free()
    {
        base.Free();
        (target, apply, Path) = (null, null, null);
        Tweens.Free(this);
    }

    Vector4 Swing(float progress)
    {
        var angle = progress * Swings * 2 * MathF.PI;
        var (side, up) = (MathF.Sin(angle), MathF.Sin(1.5f * angle));
        return new Vector4(side, up, side, side) * (1 - progress);
    }
}

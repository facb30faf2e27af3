using System.Numerics;

namespace Engine;

/// <summary>A tween that moves one value.</summary>
sealed class ValueRun(Tweens tweens) : TweenRun(tweens)
{
    object? _target;
    MotionProperty? _property;
    Action<float>? _apply;
    bool _isBound;

    internal MotionValue? Start;
    internal MotionValue? End;

    /// <summary>Number of swings around the start, each weaker than the last. `End` is then their width. With 0 the value moves to `End`.</summary>
    internal int Swings;
    internal CurvedPath? Path;

    Vector4 _from, _to, _original;

    internal void Reset(Node node, object? target, MotionProperty? property, Action<float>? apply)
    {
        Reset(node);
        (_target, _property, _apply) = (target, property, apply);
        (Start, End, Swings, Path, _isBound) = (null, null, 0, null, false);
    }

    internal override bool Moves(object thing) => ReferenceEquals(thing, _target) || base.Moves(thing);

    /// <summary>Takes the present value for a start or end that was left out.</summary>
    void Bind()
    {
        _isBound = true;
        _original = _target is null ? Vector4.Zero : _property!.Read(_target).Parts;
        _from = Start?.Parts ?? _original;
        _to = End?.Parts ?? _original;
    }

    internal void SetStart(MotionValue value)
    {
        Start = value;
        _from = value.Parts;
    }

    internal void SetEnd(MotionValue value)
    {
        End = value;
        _to = value.Parts;
    }

    /// <summary>Sets the value that was there before the tween.</summary>
    internal void Restore()
    {
        if (_isBound && _target is not null) _property!.Write(_target, new(_original));
    }

    protected override void Show(float progress, bool events)
    {
        if (Node.IsDestroyed) return;
        if (!_isBound) Bind();
        var value = Path is not null
            ? (MotionValue)Path.At(progress) : new(Swings > 0 ? _from + _to * Swing(progress) : Vector4.Lerp(_from, _to, progress));
        if (_apply is not null) _apply(value);
        else if (_target is not null) _property!.Write(_target, value);
    }

    internal override void ShowStart() => Show(Easing.At(0), false);

    internal override void Free()
    {
        base.Free();
        (_target, _apply, Path) = (null, null, null);
        Tweens.Free(this);
    }

    Vector4 Swing(float progress)
    {
        var angle = progress * Swings * 2 * MathF.PI;
        var (side, up) = (MathF.Sin(angle), MathF.Sin(1.5f * angle));
        return new Vector4(side, up, side, side) * (1 - progress);
    }
}

using System.Numerics;

namespace Engine;

public sealed partial class Emitter
{
    struct Particle
    {
        public Vector2 Position, Velocity;
        public float Age, Lifetime, Size, Rotation, Spin;
        public Color Color;
        public int Picture;
    }

    Particle[] _particles = [];
    int _count, _made;
    float _time, _due;
    bool _isEmitting, _isFresh, _hasBurst;
    long _firstFrame;
    Rng _random = new(0);

    /// <summary>True from the start until the last particle is gone.</summary>
    public bool IsPlaying => _isEmitting || _count > 0;

    protected override void OnCreate() => _random = new((ulong)Node.Id);

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        if (AutoPlay) Play();
    }

    protected override void OnDisable()
    {
        World.Tweens.Remove(this);
        Stop();
        _count = 0;
    }

    /// <summary>Starts the emitter anew. Particles that exist already fly on.</summary>
    public void Play()
    {
        (_isEmitting, _isFresh, _hasBurst, _time, _due) = (true, true, false, -Delay, 0);
        _firstFrame = World.Clock.Frame;
    }

    /// <summary>Stops making particles. Those that exist fly on.</summary>
    public void Stop() => _isEmitting = false;

    void IMoving.Move(Clock clock)
    {
        if (!IsPlaying) return;
        if (_isFresh && IsPreWarmed) WarmUp();
        _isFresh = false;
        Advance(_firstFrame == clock.Frame ? 0 : clock.Delta);
        Measure();
    }

    void WarmUp()
    {
        const float Step = 1 / 30f;
        for (var left = Math.Max(Lifetime.X, Lifetime.Y); left > 0; left -= Step) Advance(Step);
    }

    void Advance(float seconds)
    {
        var gravity = Gravity * (seconds * Zoom);
        var brake = MathF.Exp(-Drag * seconds);
        var alive = 0;
        for (var i = 0; i < _count; i++)
        {
            ref var particle = ref _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime) continue;
            particle.Velocity = (particle.Velocity + gravity) * brake;
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.Spin * seconds;
            _particles[alive++] = particle;
        }
        _count = alive;
        if (_isEmitting) Emit(seconds);
    }

    void Emit(float seconds)
    {
        _time += seconds;
        if (_time < 0) return;
        if (!_hasBurst) Emit(Burst);
        _hasBurst = true;

        _due += Rate * Math.Min(seconds, _time);
        Emit((int)_due);
        _due -= (int)_due;

        if (IsLoop && _time >= Duration) (_time, _hasBurst) = (0, false);
        else if (!IsLoop && (_time >= Duration || Rate <= 0)) Stop();
    }

    void Emit(int number)
    {
        if (_particles.Length != Math.Min(Limit, Quads.Most))
        {
            Array.Resize(ref _particles, Math.Min(Limit, Quads.Most));
            _count = Math.Min(_count, _particles.Length);
        }
        for (var i = 0; i < number && _count < _particles.Length; i++) _particles[_count++] = Make((i + _random.Value) / number);
    }

    /// <summary>Makes one of several particles that start together. `share`: its place in the angle of `Spread`, from 0 to 1.</summary>
    Particle Make(float share)
    {
        var angle = (Direction + (share - 0.5f) * Spread) * (MathF.PI / 180);
        var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        var particle = new Particle
        {
            Position = Shape switch
            {
                EmitterShape.Circle => way * MathF.Sqrt(Pick(ShapeSize * ShapeSize)),
                EmitterShape.Box => ShapeSize * new Vector2(_random.Range(-0.5f, 0.5f), _random.Range(-0.5f, 0.5f)),
                EmitterShape.Line => new(ShapeSize.X * _random.Range(-0.5f, 0.5f), 0),
                _ => default,
            },
            Velocity = way * Pick(Speed),
            Lifetime = Pick(Lifetime),
            Size = Pick(Size),
            Rotation = Pick(Rotation),
            Spin = Pick(Spin),
            Color = Colors.Count > 0 ? Colors[_made++ % Colors.Count] : Engine.Color.White,
            Picture = _random.Range(0, Pictures.Count),
        };
        if (!IsWorld) return particle;

        var place = Node.WorldMatrix;
        particle.Position = Vector2.Transform(particle.Position, place);
        particle.Velocity = Vector2.TransformNormal(particle.Velocity, place);
        particle.Size *= Zoom;
        particle.Rotation += MathF.Atan2(place.M12, place.M11) * (180 / MathF.PI);
        return particle;
    }

    /// <summary>Factor from the node's units to those of the particles, which may be the world's.</summary>
    float Zoom => IsWorld ? MathF.Sqrt(MathF.Abs(Node.WorldMatrix.GetDeterminant())) : 1;

    float Pick(Vector2 range) => range.X == range.Y ? range.X : _random.Range(range.X, range.Y);
}

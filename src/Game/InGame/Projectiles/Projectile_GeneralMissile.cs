namespace Fernwick;

/// What skills send off. It strikes, and then its trail fades, which nobody waits for.
public abstract class AGeneralMissile : AProjectile
{
    readonly float _scaleMin = 1, _scaleMax = 1.5f;
    readonly Curve _scaleCurve = Curve.Parse("0 0, 0.5 1, 1 0");

    readonly Template? _arriveEffect = null;
    readonly string _arriveAudioName = "sfx_skill_firecracker_hit";

    /// Seen in flight only.
    readonly List<Node> _disableObjectsAfterArrive = [];
    readonly List<Emitter> _particleSystems = [];
    readonly float _delayBeforeStopParticle = 0.5f;
    readonly Node? _viewObject = null;

    Vector2 _originViewScale = Vector2.One;
    bool _arrived;

    public override ProjectileType ProjectileType => ProjectileType.Missile;
    protected bool IsFast => Manager.Logic.IsFastMode();

    protected override void OnCreate() => _originViewScale = _viewObject?.Scale ?? Vector2.One;

    protected void Launch()
    {
        _arrived = false;
        foreach (var shown in _disableObjectsAfterArrive) shown.Active = true;
        foreach (var particles in _particleSystems) particles.Play();
        if (_viewObject is not null) _viewObject.Active = !IsFast;
    }

    /// It swells on its way; the part of its time goes from 0 to 1.
    protected void ShowPart(float part)
    {
        if (_viewObject is not null && !IsFast) _viewObject.Scale = _originViewScale * float.Lerp(_scaleMin, _scaleMax, _scaleCurve.At(part));
    }

    protected IEnumerator<Wait> Arrive(Coord targetCoord, Vector2 target)
    {
        var isFast = IsFast;
        if (!isFast)
        {
            if (_arriveAudioName != "") World.Sounds.Play(_arriveAudioName);
            if (_arriveEffect?.Instantiate(World, Node.Parent) is { } effect) effect.WorldPosition = target;
        }
        var cell = Manager.Board.GetCell(targetCoord);
        if (cell?.BaseElement?.LockedForPowerUp != true && cell?.CoverElement?.LockedForPowerUp != true) Manager.Logic.BoosterHit(targetCoord, Common.BOOSTER_ID_HAMMER);
        if (_viewObject is not null) _viewObject.Active = false;
        Manager.ProjectileManager.RemoveProjectile(UID);
        _arrived = true;

        if (!isFast)
        {
            foreach (var hidden in _disableObjectsAfterArrive) hidden.Active = false;
            yield return Wait.Seconds(_delayBeforeStopParticle);
            foreach (var particles in _particleSystems) particles.Stop();
            while (_particleSystems.Exists(static particles => particles.IsPlaying)) yield return Wait.NextFrame;
        }
        Destroy();
    }

    public override void Destroy()
    {
        if (_arrived) HandBack();
        else base.Destroy();
    }
}

/// Homes in on its target, faster and faster.
public sealed class Projectile_GeneralMissile : AGeneralMissile
{
    public sealed record Param(Coord targetCoord, float startAngle, int priority);

    readonly float _scaleTime = 3;

    // Cells a second, along the curve.
    readonly float _speedMin = 10, _speedMax = 15;
    readonly Curve _speedCurve = Curve.Parse("0 0, 1 1 Linear");
    readonly float _speedAccelTime = 2;

    // Degrees a second that it turns, along the curve; after its end, more and more.
    readonly float _angularSpeedMin = 45, _angularSpeedMax = 720;
    readonly Curve _angularSpeedCurve = Curve.Parse("0 0, 1 1 Linear");
    readonly float _angularSpeedAccelTime = 2, _angularAccelAfterTime = 1440;

    public override void Run(object? param)
    {
        if (param is Param { targetCoord: var target, startAngle: var angle }) StartRoutine(Fly(target, angle));
        else Destroy();
    }

    IEnumerator<Wait> Fly(Coord targetCoord, float startAngle)
    {
        Launch();
        var target = Manager.Board.GetWorldPos(targetCoord);
        Node.Rotation = startAngle;
        yield return Wait.NextFrame;

        if (IsFast) Node.WorldPosition = target;
        float elapsed = 0, addSpeed = 0;
        for (var hasArrived = HasArrived(target); !hasArrived;)
        {
            yield return Wait.NextFrame;
            elapsed += World.Clock.Delta;
            ShowPart(elapsed / _scaleTime);
            if (elapsed > _angularSpeedAccelTime) addSpeed += _angularAccelAfterTime * World.Clock.Delta;
            var turn = float.Lerp(_angularSpeedMin, _angularSpeedMax, _angularSpeedCurve.At(elapsed / _angularSpeedAccelTime));
            var speed = float.Lerp(_speedMin, _speedMax, _speedCurve.At(elapsed / _speedAccelTime));
            hasArrived = FlyTo(target, turn * World.Clock.Delta + addSpeed, speed);
        }
        yield return Wait.For(Arrive(targetCoord, target));
    }
}

/// Follows a curve that whoever sends it off has drawn.
public sealed class Projectile_GeneralMissile2 : AGeneralMissile
{
    /// The path's control points, from the start to the target.
    public sealed record Param(Coord targetCoord, Vector3[] path);

    /// Cells a second.
    readonly float _speed = 5;
    readonly Ease _moveCurve = Ease.Linear;
    readonly int _segmentCount = 100;

    public override void Run(object? param)
    {
        if (param is Param { path.Length: > 0 } flight) StartRoutine(Fly(flight.targetCoord, flight.path));
        else Destroy();
    }

    IEnumerator<Wait> Fly(Coord targetCoord, Vector3[] path)
    {
        Launch();
        var target = new Vector2(path[^1].X, path[^1].Y);
        yield return Wait.NextFrame;

        if (IsFast) Node.WorldPosition = target;
        else
        {
            var points = Common.GetBezierCurvePath(path, _segmentCount).ToArray();
            var duration = points.GetDistance() / _speed;
            var move = Node.MoveAlong(Array.ConvertAll(points, static point => new Vector2(point.X, point.Y)), duration, isWorld: true).Ease(_moveCurve);
            var elapsed = 0f;
            for (var last = Node.WorldPosition; move.IsPlaying; last = Node.WorldPosition)
            {
                var way = Node.WorldPosition - last;
                Node.Rotation = way == Vector2.Zero ? 0 : float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y));
                ShowPart(elapsed / duration);
                yield return Wait.NextFrame;
                elapsed += World.Clock.Delta;
            }
        }
        yield return Wait.For(Arrive(targetCoord, target));
    }
}

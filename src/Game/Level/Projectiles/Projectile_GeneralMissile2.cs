namespace Fernwick;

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
            var points = Numbers.GetBezierCurvePath(path, _segmentCount).ToArray();
            var duration = points.GetDistance() / _speed;
            var move = Node.MoveAlong(Array.ConvertAll(points, static point => new Vector2(point.X, point.Y)), duration, isWorld: true)
                .Ease(_moveCurve);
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

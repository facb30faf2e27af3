namespace Fernwick;

/// <summary>Follows a curve that its sender has chosen.</summary>
public sealed class Projectile_GeneralMissile2 : AGeneralMissile
{
    /// <summary>`path`: the control points of the curve, from the start to the target.</summary>
    public sealed record Param(Coord targetCoord, Vector3[] path);

    /// <summary>Cells a second.</summary>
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
            var points = Numbers.GetBezierCurvePath(path, _segmentCount).ConvertAll(static point => new Vector2(point.X, point.Y)).ToArray();
            var duration = 0f;
            for (var i = 1; i < points.Length; i++) duration += Vector2.Distance(points[i - 1], points[i]) / _speed;
            var move = Node.MoveAlong(points, duration, isWorld: true).Ease(_moveCurve);
            var (last, elapsed) = (Node.WorldPosition, 0f);
            while (move.IsPlaying)
            {
                if (Node.WorldPosition - last is var way && way != Vector2.Zero) Node.Rotation = float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y));
                last = Node.WorldPosition;
                ShowPart(elapsed / duration);
                yield return Wait.NextFrame;
                elapsed += World.Clock.Delta;
            }
        }
        yield return Wait.For(Arrive(targetCoord, target));
    }
}

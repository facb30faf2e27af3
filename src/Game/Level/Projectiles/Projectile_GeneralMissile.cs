namespace Fernwick;

/// <summary>Flies to its target faster and faster, and turns towards it.</summary>
public sealed class Projectile_GeneralMissile : AGeneralMissile
{
    public sealed record Param(Coord targetCoord, float startAngle, int priority = 0);

    /// <summary>For developers: shows the priority of the target.</summary>
    readonly Text? _devInfoText = null;

    readonly float _scaleTime = 3;

    // Speed in cells per second: grows from `_speedMin` to `_speedMax` within `_speedAccelTime` seconds.
    readonly float _speedMin = 10, _speedMax = 15;
    readonly Curve _speedCurve = Curve.Parse("0 0, 1 1 Linear");
    readonly float _speedAccelTime = 2;

    // Turning speed in degrees per second: grows in the same way. Afterwards, each second adds `_angularAccelAfterTime` degrees to the turn in each
    // frame, so that the missile can't circle round its target.
    readonly float _angularSpeedMin = 45, _angularSpeedMax = 720;
    readonly Curve _angularSpeedCurve = Curve.Parse("0 0, 1 1 Linear");
    readonly float _angularSpeedAccelTime = 2, _angularAccelAfterTime = 1440;

    public override void Run(object? param)
    {
        if (param is not Param own)
        {
            Destroy();
            return;
        }
        _devInfoText?.SetNumber(own.priority);
        StartRoutine(Fly(own.targetCoord, own.startAngle));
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

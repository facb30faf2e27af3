namespace Fernwick;

/// <summary>A missile of a dying element. Starts in a direction away from its target,
/// and turns back towards the target more and more sharply.</summary>
public sealed class Projectile_Missile : AProjectile
{
    public sealed record Param(Coord targetCoord);

    /// <summary>Cells a second.</summary>
    readonly float _speed = 10;

    // Turning speed in degrees per second: grows from `_angularSpeedMin` to `_angularSpeedMax` within `_angularSpeedAccelTime` seconds.
    readonly float _angularSpeedMin = 45, _angularSpeedMax = 720;
    readonly Curve _angularSpeedCurve = Curve.Parse("0 0, 1 1 Linear");
    readonly float _angularSpeedAccelTime = 2;

    readonly float _startAngle = 90, _startAngleAdd = 20;

    public override void Run(object? param)
    {
        if (param is Param { targetCoord: var target }) StartRoutine(Fly(target));
        else Destroy();
    }

    IEnumerator<Wait> Fly(Coord targetCoord)
    {
        _view?.ChangeSortingLayer(SortingLayers.BE, SortingLayers.BEAction);
        _view?.ChangeSortingLayer(SortingLayers.CEArray, SortingLayers.CEActionArray);
        _view?.SetLayer(RenderLayers.OverUI);

        var target = Manager.Board.GetWorldPos(targetCoord);
        var nose = Vector2.UnitX.RotateByAngle(_startAngle + 90);
        var isLeft = (target - Node.WorldPosition).GetVectorDirType(nose) is VectorDirType.LeftFar or VectorDirType.Left or VectorDirType.LeftNear;
        Node.Rotation = isLeft ? _startAngle - _startAngleAdd : _startAngle + _startAngleAdd;

        float elapsed = 0, addSpeed = 0;
        for (var hasArrived = HasArrived(target); !hasArrived;)
        {
            yield return Wait.NextFrame;
            elapsed += World.Clock.Delta;
            if (elapsed > _angularSpeedAccelTime) addSpeed += World.Clock.Delta;
            var turn = float.Lerp(_angularSpeedMin, _angularSpeedMax, _angularSpeedCurve.At(elapsed / _angularSpeedAccelTime));
            hasArrived = FlyTo(target, turn * World.Clock.Delta + addSpeed, _speed);
        }

        Manager.Board.BoosterHit(targetCoord);
        _view?.Init();
        Destroy();
    }
}

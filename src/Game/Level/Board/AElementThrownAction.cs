namespace Fernwick;

/// The flight of an element that was thrown onto the board. It is registered on its target already: only its picture travels.
public abstract class AElementThrownAction : Component
{
    protected float _startAngle;
    protected Vector2 _startScale = new(1.5f);

    // Over the time of the flight, from 0 to 1: how far it is, how much of its plain size it has, how much of its turn.
    protected Curve _moveCurve = Curve.Parse("0 0, 1 1 Linear"), _scaleCurve = Curve.Parse("0 0, 1 1"), _rotationCurve = Curve.Parse("0 0, 1 1");

    public bool IsPlaying { get; private set; }
    public AElement? ThrownElement { get; private set; }

    public void Throw(InGameManager manager, AElement thrownElement, Vector2 fromPos, Coord fromCoord, Coord toCoord)
    {
        ThrownElement = thrownElement;
        StartRoutine(Fly(manager, thrownElement, fromPos, fromCoord, toCoord));
    }

    IEnumerator<Wait> Fly(InGameManager manager, AElement element, Vector2 fromPos, Coord fromCoord, Coord toCoord)
    {
        IsPlaying = true;
        element.SetLockedForPowerUp(true);
        manager.ThrownActionManager.Add(this);
        element.View?.RaiseAboveOthers();
        yield return Wait.For(OnProcessRun(element, fromPos, manager.Board.GetWorldPos(toCoord), Math.Abs(toCoord.x - fromCoord.x)));
        element.View?.ResetSortingLayer();
        manager.ThrownActionManager.Remove(this);
        element.SetLockedForPowerUp(false);
        IsPlaying = false;
    }

    protected abstract IEnumerator<Wait> OnProcessRun(AElement element, Vector2 from, Vector2 to, int columns);

    /// Moves the element along a way that is given for each part of the time.
    protected IEnumerator<Wait> Follow(AElement element, float duration, float timeWeight, float rotationAngle, Func<float, Vector2> way, Vector2 to)
    {
        var node = element.Node;
        (node.WorldPosition, node.Scale, node.Rotation) = (way(0), _startScale, _startAngle);
        for (var elapsed = 0f; ;)
        {
            yield return Wait.NextFrame;
            elapsed += World.Clock.Delta * timeWeight;
            if (!(elapsed < duration)) break;
            var t = elapsed / duration;
            node.WorldPosition = way(_moveCurve.At(t));
            node.Scale = _startScale + (Vector2.One - _startScale) * _scaleCurve.At(t);
            node.Rotation = _rotationCurve.At(t) * rotationAngle;
        }
        node.Place(node.Position);
        node.WorldPosition = to;
    }
}

public sealed class ParabolaThrownAction : AElementThrownAction
{
    float _gravity = -10, _speedWeight = 3;

    /// How far it rises above the higher end; less when it goes far.
    float _baseHeight = 3, _addHeightPerX = -0.25f;
    float _rotationAngle = 360;

    protected override IEnumerator<Wait> OnProcessRun(AElement element, Vector2 from, Vector2 to, int columns)
    {
        var start = new Vector3(from, 0);
        Util.CalculateParabolaLaunchVelocity(start, new(to, 0), _baseHeight + _addHeightPerX * columns, _gravity, out var velocity, out var duration);
        return Follow(element, duration, _speedWeight, _rotationAngle,
            part => Util.CalculateParabolaPos(start, velocity, _gravity, part * duration).AsVector2(), to);
    }
}

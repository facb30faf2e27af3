namespace Fernwick;

/// The flight of an element that was thrown onto the board, in a bow. It is registered on its target already: only its picture travels.
public sealed class ThrownAction : Component
{
    float _gravity = -10, _speedWeight = 3;

    /// How far it rises above the higher end; less when it goes far.
    float _baseHeight = 3, _addHeightPerX = -0.25f;
    float _rotationAngle = 360;
    Vector2 _startScale = new(1.5f);

    // Over the time of the flight, from 0 to 1: how far it is, how much of its plain size it has, how much of its turn.
    Curve _moveCurve = Curve.Parse("0 0, 1 1 Linear"), _scaleCurve = Curve.Parse("0 0, 1 1"), _rotationCurve = Curve.Parse("0 0, 1 1");

    public bool IsPlaying { get; private set; }

    public void Throw(InGameManager manager, AElement element, Vector2 fromPos, Coord fromCoord, Coord toCoord) =>
        StartRoutine(Process(manager, element, fromPos, fromCoord, toCoord));

    IEnumerator<Wait> Process(InGameManager manager, AElement element, Vector2 fromPos, Coord fromCoord, Coord toCoord)
    {
        IsPlaying = true;
        element.SetLockedForPowerUp(true);
        manager.ThrownActionManager.Add(this);
        element.View?.RaiseAboveOthers();
        yield return Wait.For(Fly(element.Node, fromPos, manager.Board.GetWorldPos(toCoord), Math.Abs(toCoord.x - fromCoord.x)));
        element.View?.ResetSortingLayer();
        manager.ThrownActionManager.Remove(this);
        element.SetLockedForPowerUp(false);
        IsPlaying = false;
    }

    IEnumerator<Wait> Fly(Node node, Vector2 from, Vector2 to, int columns)
    {
        var start = new Vector3(from, 0);
        var height = _baseHeight + _addHeightPerX * columns;
        Parabola.CalculateParabolaLaunchVelocity(start, new(to, 0), height, _gravity, out var velocity, out var duration);
        (node.WorldPosition, node.Scale, node.Rotation) = (from, _startScale, 0);
        for (var elapsed = 0f; ;)
        {
            yield return Wait.NextFrame;
            elapsed += World.Clock.Delta * _speedWeight;
            if (!(elapsed < duration)) break;
            var t = elapsed / duration;
            node.WorldPosition = Parabola.CalculateParabolaPos(start, velocity, _gravity, _moveCurve.At(t) * duration).AsVector2();
            node.Scale = _startScale + (Vector2.One - _startScale) * _scaleCurve.At(t);
            node.Rotation = _rotationCurve.At(t) * _rotationAngle;
        }
        node.Place(node.Position);
        node.WorldPosition = to;
    }
}

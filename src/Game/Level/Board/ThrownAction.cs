namespace Fernwick;

/// <summary>The flight of an element that is thrown onto the board. The element already belongs to its target cell: only its picture flies.</summary>
public abstract class ThrownAction : Component
{
    protected float _rotationAngle;
    Vector2 _startScale = new(1.5f);

    // Curves over the time of the flight. `_moveCurve`: progress on the way. `_scaleCurve`: progress from the start scale to the normal scale.
    // `_rotationCurve`: rotation.
    Curve _moveCurve = Curve.Parse("0 0, 1 1 Linear"), _scaleCurve = Curve.Parse("0 0, 1 1"), _rotationCurve = Curve.Parse("0 0, 1 1");
    string _landingAudioName = "";

    public bool IsPlaying { get; private set; }
    public AElement? ThrownElement { get; private set; }

    public void Throw(InGameManager manager, AElement element, Vector2 fromPos, Coord fromCoord, Coord toCoord)
    {
        ThrownElement = element;
        StartRoutine(Process(manager, element, fromPos, fromCoord, toCoord));
    }

    IEnumerator<Wait> Process(InGameManager manager, AElement element, Vector2 fromPos, Coord fromCoord, Coord toCoord)
    {
        IsPlaying = true;
        element.SetLockedForPowerUp(true);
        manager.ThrownActionManager.Add(this);
        element.View?.RaiseAboveOthers();
        yield return Wait.For(Fly(element.Node, fromPos, manager.Board.GetWorldPos(toCoord), Math.Abs(toCoord.x - fromCoord.x)));
        if (_landingAudioName != "") World.Sounds.Play(_landingAudioName);
        element.View?.ResetSortingLayer();
        manager.ThrownActionManager.Remove(this);
        element.SetLockedForPowerUp(false);
        IsPlaying = false;
    }

    IEnumerator<Wait> Fly(Node node, Vector2 from, Vector2 to, int columns)
    {
        var seconds = Aim(from, to, columns);
        (node.WorldPosition, node.Scale, node.Rotation) = (from, _startScale, 0);
        for (var elapsed = 0f; ;)
        {
            yield return Wait.NextFrame;
            elapsed += World.Clock.Delta;
            if (!(elapsed < seconds)) break;
            var t = elapsed / seconds;
            node.WorldPosition = PlaceAt(_moveCurve.At(t));
            node.Scale = _startScale + (Vector2.One - _startScale) * _scaleCurve.At(t);
            node.Rotation = _rotationCurve.At(t) * _rotationAngle;
        }
        node.Place(node.Position);
        node.WorldPosition = to;
    }

    /// <summary>Prepares the flight. Returns its duration in seconds.</summary>
    protected abstract float Aim(Vector2 from, Vector2 to, int columns);

    /// <summary>Returns the position at this part of the way, from 0 to 1.</summary>
    protected abstract Vector2 PlaceAt(float part);
}

public sealed class ParabolaThrownAction : ThrownAction
{
    float _gravity = -10, _speedWeight = 3;

    /// <summary>`_baseHeight`: height of the arc above its higher end. `_addHeightPerX`: change of this height for each column of distance.</summary>
    float _baseHeight = 3, _addHeightPerX = -0.25f;

    Vector3 _from, _velocity;
    float _duration;

    public ParabolaThrownAction() => _rotationAngle = 360;

    protected override float Aim(Vector2 from, Vector2 to, int columns)
    {
        _from = new(from, 0);
        Parabola.CalculateParabolaLaunchVelocity(_from, new(to, 0), _baseHeight + _addHeightPerX * columns, _gravity, out _velocity, out _duration);
        return _duration / _speedWeight;
    }

    protected override Vector2 PlaceAt(float part) => Parabola.CalculateParabolaPos(_from, _velocity, _gravity, part * _duration).ToXY();
}

public sealed class LinearThrownAction : ThrownAction
{
    /// <summary>Speed in cells per second.</summary>
    float _speed = 20;

    Vector2 _from, _to;

    protected override float Aim(Vector2 from, Vector2 to, int columns)
    {
        (_from, _to) = (from, to);
        return Vector2.Distance(from, to) / _speed;
    }

    protected override Vector2 PlaceAt(float part) => Vector2.Lerp(_from, _to, part);
}

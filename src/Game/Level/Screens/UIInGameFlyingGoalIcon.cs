namespace Fernwick;

/// <summary>Carries a goal from the board to its counter, as an icon or as the view of the element itself.</summary>
public sealed class UIInGameFlyingGoalIcon : AFlyingIcon
{
    /// <summary>Points on the way of an icon that is thrown: x as a part of the distance, y in units above the start.
    /// Without any, the icon flies in the usual way.</summary>
    readonly List<Vector2> _wayPoint = [];
    Easing _movingEaseCurve = Ease.InOutQuad;
    float _movingDuration = 0.6f;

    /// <summary>`_middleScale`: scale in the middle of the throw. `_scaleUpDuration` and `_scaleDownDuration`:
    /// seconds to grow to that scale, and to shrink again.</summary>
    float _middleScale = 1.4f, _scaleUpDuration = 0.25f, _scaleDownDuration = 0.35f;

    Image _icon = null!;
    ElementView? _elementView;
    InGameFlyingGoalManager _manager = null!;
    IDisposable? _move;
    float _delay;
    Action _arrived = static () => { };

    /// <summary>Prepares the flight. The level waits for its end.</summary>
    public void Init(InGameManager level, Action arrived)
    {
        (_manager, _arrived, _move) = (level.FlyingGoalManager, arrived, level.Board.Lock(InGameLogicLockType.FlyingGoal));
        _manager.AddFlyingGoalIcon(Node);
    }

    /// <summary>Delays the icon, so that icons of the same frame arrive one after another.</summary>
    public void Queue(int goalID) => _manager.MarkAsWillArrived(goalID, _delay = _manager.GetDelay());

    protected override void OnDestroy() => _move?.Dispose();

    public void SetIcon(Picture? icon)
    {
        _icon.Picture = icon;
        _icon.Node.Active = icon is not null;
    }

    public void SetElementView(ElementView elementView)
    {
        SetIcon(null);
        _elementView = elementView;
        elementView.Show();
        elementView.Node.SetParent(Node, true);
    }

    public void MoveTo(Vector2 from, Vector2 to, Flight flight) => StartRoutine(Process(from, to, flight));

    IEnumerator<Wait> Process(Vector2 from, Vector2 to, Flight flight)
    {
        // On the board, a unit is a cell, and not a pixel.
        var unit = _elementView is null ? 1 : 1 / 120f;
        if (_elementView is not null)
        {
            yield return Wait.For(_elementView.PlayDieAnimation());
            _elementView.PlayFlyingGoalAnim();
        }
        if (_delay > 0) yield return Wait.Seconds(_delay);
        yield return Wait.For(_wayPoint.Count > 0 ? Throw(from, to, flight.StartScale, unit) : Fly(from, to, flight, unit));
        _manager.RemoveFlyingGoalIcon(Node);
        _elementView?.Destroy();
        Node.Destroy();
        // Call `_arrived` while `_move` still keeps the board busy: the callback may set the board in motion again.
        _arrived();
        _move?.Dispose();
    }

    IEnumerator<Wait> Throw(Vector2 worldFrom, Vector2 worldTo, float startScale, float unit)
    {
        var (from, to) = (Node.Parent!.ToLocal(worldFrom), Node.Parent.ToLocal(worldTo));
        Node.Place(from);
        if (startScale != 0) Node.Scale = new(startScale);
        Node.Sequence().Append(Node.ScaleTo(_middleScale, _scaleUpDuration).Ease(Ease.OutQuad))
            .Append(Node.ScaleTo(1, _scaleDownDuration).Ease(Ease.InQuad));
        var places = _wayPoint.ConvertAll(place => new Vector2(float.Lerp(from.X, to.X, place.X), from.Y + place.Y * unit));
        yield return Node.MoveAlong([.. places, to], _movingDuration).Ease(_movingEaseCurve);
    }
}

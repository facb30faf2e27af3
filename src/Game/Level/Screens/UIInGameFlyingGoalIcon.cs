namespace Fernwick;

/// Carries a goal from the board to its counter, as a picture or as the very thing that was on the board.
public sealed class UIInGameFlyingGoalIcon : AFlyingIcon
{
    Image _icon = null!;
    ElementView? _elementView;
    InGameFlyingGoalManager _manager = null!;
    IDisposable? _move;
    float _delay;
    Action _arrived = static () => { };

    /// The level waits for all that fly.
    public void Init(InGameManager level, Action arrived)
    {
        (_manager, _arrived, _move) = (level.FlyingGoalManager, arrived, level.Board.Lock(InGameLogicLockType.FlyingGoal));
        _manager.AddFlyingGoalIcon(Node);
    }

    /// One of those that set off in this frame.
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
        // On the board a unit is a cell.
        var unit = _elementView is null ? 1 : 1 / 120f;
        if (_elementView is not null)
        {
            yield return Wait.For(_elementView.SayGoodbye());
            _elementView.PlayFlyingGoalAnim();
        }
        if (_delay > 0) yield return Wait.Seconds(_delay);
        yield return Wait.For(Fly(from, to, flight, unit));
        _manager.RemoveFlyingGoalIcon(Node);
        _elementView?.Destroy();
        Node.Destroy();
        // What it brings may set the board in motion again.
        _arrived();
        _move?.Dispose();
    }
}

namespace Fernwick;

/// A tap that comes while the board is busy, or kept from the player for a moment, waits for it, and is made if all that was meant still lies there.
public sealed partial class InputController
{
    /// Whoever has seen nothing happen for so long means something else by then.
    const float SecondsToWait = 1;

    /// The tapped cell first.
    readonly List<(Coord Coord, uint UID)> _earlyGroup = [];
    double _earlyEnd;

    /// A second tap there was meant for the group that is gone, not for the power-up it has become; nor does it follow a booster's strike.
    Coord _lastMove = Coord.none;

    bool Tap(Coord coord)
    {
        if (!TouchWorld(_manager.Board.GetWorldPos(coord))) return false;
        _lastMove = coord;
        return true;
    }

    /// Whoever knows the board at first sight taps while the level still begins.
    public void WatchStart()
    {
        StopRoutines();
        StartRoutine(ProcessStart());
    }

    IEnumerator<Wait> ProcessStart()
    {
        while (_manager.State == InGameState.Ready)
        {
            if (World.Input.WentDown)
            {
                _earlyGroup.Clear();
                var coord = _manager.Board.GetCoord(PointerPos);
                if (HasArrived(coord)) NoteEarlyTap(coord);
            }
            yield return Wait.NextFrame;
        }
    }

    /// What is seen elsewhere, on its way into the cell, can't be meant.
    bool HasArrived(Coord coord) => _manager.Board.GetBaseElementInView(coord)?.View is not { } view || view.Node.Position.Length() < 1;

    void NoteEarlyTap(Coord coord)
    {
        var (logic, board) = (_manager.Logic, _manager.Board);
        if (!HasMoveAndGoal || !IsAllowed(coord) || board.GetCellInView(coord) is not { BaseElement: { } element } cell || logic.IsBusyForTouch(element)
            || cell.CoverElement?.IsValidBETouch() is false || element.IsPowerUp() && IsSecondTap(coord)) return;
        var coords = new List<Coord>();
        if (element is BE_Piece piece) logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, coord, coords);
        else if (element.IsPowerUp()) coords.Add(coord);
        if (element.IsPiece() && coords.Count < 2) return;
        foreach (var each in coords) _earlyGroup.Add((each, board.GetBaseElement(each)!.UID));
        _earlyEnd = World.Clock.Now + SecondsToWait;
    }

    void NoteHeldUpTap(Coord coord)
    {
        _earlyGroup.Clear();
        if (InputMode == InGameInputMode.Normal && IsOnlyHeldUp(World.Input.PointerPosition) && !IsSecondTap(coord)) NoteEarlyTap(coord);
    }

    bool IsSecondTap(Coord coord) => coord == _lastMove && _manager.Logic.IsPlayingOrWaiting();

    bool IsOnlyHeldUp(Vector2 place) => _manager.State == InGameState.Play && IsHeldUp?.Invoke(place) is true;

    /// As soon as the board is at rest, and the finger lifted.
    void MakeEarlyTap()
    {
        if (_earlyGroup is not [var (coord, _), ..]) return;
        if (!IsStillMeant(coord)) _earlyGroup.Clear();
        else if (!IsBlocked && !World.Input.IsPointerDown && !_manager.Logic.IsPlayingOrWaiting() && Tap(coord)) _earlyGroup.Clear();
    }

    /// In time, with all of it in its place, nothing opened over it, and no finger elsewhere.
    bool IsStillMeant(Coord coord) => World.Clock.Now < _earlyEnd && InputMode == InGameInputMode.Normal
        && (!IsBlocked || IsOnlyHeldUp(_manager.CameraManager.Camera_Board.ToScreen(_manager.Board.GetWorldPos(coord))))
        && (!World.Input.IsPointerDown || _manager.Board.GetCoord(PointerPos) == coord)
        && _earlyGroup.TrueForAll(each => _manager.Board.GetBaseElement(each.Coord)?.UID == each.UID);
}

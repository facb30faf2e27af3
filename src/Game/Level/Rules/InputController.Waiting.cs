namespace Fernwick;

/// Taps that can't be made at once wait in their order: while the board is busy, or kept from the player for a moment.
/// Each means the thing that was touched, wherever that has fallen since.
public sealed partial class InputController
{
    /// Whoever has seen nothing happen for so long means something else by then.
    const float SecondsToWait = 1;

    const int MostWaitingTaps = 3;

    /// Between the middles of two pieces that fall together, in cells.
    const float BesideInFall = 1.25f;

    /// What was seen under the finger, all that was to go with it (nothing if that is no move), and the youngest thing on the board then.
    sealed record SeenThing(uint UID, Coord Finger, List<uint> Group, uint LastUID);

    readonly List<SeenThing> _waitingTaps = [];
    double _endOfWaiting;

    /// A second tap there was meant for the group that is gone, not for the power-up it has become; nor does it follow a booster's strike.
    Coord _lastMove = Coord.none;

    bool Tap(Coord coord)
    {
        if (!TouchWorld(_manager.Board.GetWorldPos(coord))) return false;
        _lastMove = coord;
        return true;
    }

    /// A lesson begins, and points at this place of the screen. Of what was touched just before, one thing still counts: what is shown, else the
    /// first.
    public void KeepOneTap(Vector2 place)
    {
        var shown = FindSeen(_manager.Board.GetCoord(_manager.CameraManager.Camera_Board.ToWorld(place)));
        var taps = _waitingTaps.Append(_pressed).Where(tap => tap is { Group.Count: > 0 } && IsAllowed(tap.Finger)).ToList();
        var kept = taps.Find(tap => shown is not null && tap!.Group.Contains(shown.UID)) ?? taps.FirstOrDefault();
        IgnoreTouch();
        if (kept is not null) LetWait(kept);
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
            if (World.Input.WentDown && _manager.Board.GetCoord(PointerPos) is var coord) LetWait(HasArrived(coord) ? Look(coord) : null);
            yield return Wait.NextFrame;
        }
    }

    /// What is seen elsewhere, on its way into the cell, can't be meant.
    bool HasArrived(Coord coord) => _manager.Board.GetBaseElementInView(coord)?.View is not { } view || view.Node.Position.Length() < 1;

    // ---- what is meant

    SeenThing? Look(Coord coord) => FindSeen(coord) is { } touched
        ? new(touched.UID, coord, HasMoveAndGoal && IsAllowed(coord) ? FindGroup(touched) : [], _manager.Board.Elements.Max(static each => each.UID))
        : null;

    /// What falls is seen elsewhere than in its cell.
    ABaseElement? FindSeen(Coord coord)
    {
        var board = _manager.Board;
        if (board.GetBaseElementInView(coord) is { IsFalling: false } lying) return lying;
        return board.CellsInView.Find(cell => cell.BaseElement is { IsFalling: true } falling && board.GetCoord(falling.Node.WorldPosition) == coord)
            ?.BaseElement;
    }

    /// All that a tap on it takes along. Nothing if that would be no move.
    List<uint> FindGroup(ABaseElement touched)
    {
        var (logic, board, group) = (_manager.Logic, _manager.Board, new List<ABaseElement>());
        if (touched.IsPlayingOrLockedExceptFalling() || board.GetCoverElement(touched.Coord)?.IsValidBETouch() is false) return [];
        if (touched is ABE_PowerUp powerUp) group.AddRange(logic.PowerUps.FindJoined(powerUp));
        else if (touched is BE_Piece { IsFalling: true } falling) CollectInFall(falling, group);
        else if (touched is BE_Piece piece)
        {
            var coords = new List<Coord>();
            logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, piece.Coord, coords);
            group.AddRange(coords.Select(coord => board.GetBaseElement(coord)!));
        }
        return touched.IsPiece() && group.Count < 2 ? [] : group.ConvertAll(static each => each.UID);
    }

    void CollectInFall(BE_Piece piece, List<ABaseElement> group)
    {
        group.Add(piece);
        foreach (var cell in _manager.Board.CellsInView)
            if (cell.BaseElement is BE_Piece other && other.PieceColorType == piece.PieceColorType && !group.Contains(other)
                && !other.IsPlayingOrLockedExceptFalling()
                && Vector2.Distance(other.Node.WorldPosition, piece.Node.WorldPosition) < BesideInFall) CollectInFall(other, group);
    }

    /// While the first one is at work.
    bool IsSecondTap(Coord coord) => coord == _lastMove && FindSeen(coord) is var seen
        && (_manager.Logic.IsPlayingOrWaiting() || seen is { IsFalling: true }) && (IsBlocked || seen?.IsPowerUp() is true);

    bool IsOnlyHeldUp(Vector2 place) => _manager.State == InGameState.Play && IsHeldUp?.Invoke(place) is true;

    // ---- as soon as the board is at rest

    /// Who touches anything else than a group or a power-up has changed their mind about all that waits.
    void LetWait(SeenThing? tap)
    {
        if (tap is not { Group.Count: > 0 }) _waitingTaps.Clear();
        else if (_waitingTaps.Count < MostWaitingTaps && !_waitingTaps.Exists(waiting => waiting.Group.Contains(tap.UID))) _waitingTaps.Add(tap);
        _endOfWaiting = World.Clock.Now + SecondsToWait;
    }

    void MakeWaitingTap()
    {
        if (_waitingTaps.Count == 0) return;
        var (logic, now) = (_manager.Logic, World.Clock.Now);
        _waitingTaps.RemoveAll(tap => FindInSight(tap) is null);
        if (_waitingTaps is not [var next, ..]) return;
        var touched = FindInSight(next)!;
        // Who sees what the last tap has set off waits longer.
        if (logic.IsInMove) _endOfWaiting = now + SecondsToWait;
        if (now >= _endOfWaiting || !CanStillWait(touched.Coord)) _waitingTaps.Clear();
        else if (!IsBlocked && !logic.IsPlayingOrWaiting() && !logic.IsBusyForTouch(touched) && !HasFalling(next)
            && (!IsStillMeant(next, touched) || Tap(touched.Coord)))
        {
            _waitingTaps.RemoveAt(0);
            _endOfWaiting = now + SecondsToWait;
        }
    }

    /// No booster is in the hand, nothing has opened over the board, and no shuffle has carried all elsewhere.
    bool CanStillWait(Coord coord) => InputMode == InGameInputMode.Normal && !_manager.Logic.IsShuffling
        && (!IsBlocked || IsOnlyHeldUp(_manager.CameraManager.Camera_Board.ToScreen(_manager.Board.GetWorldPos(coord))));

    /// What was touched together may come together again.
    bool HasFalling(SeenThing tap) => tap.Group.Exists(uid => _manager.Board.GetElement(uid) is { IsFalling: true });

    ABaseElement? FindInSight(SeenThing tap) =>
        _manager.Board.GetElement(tap.UID) is ABaseElement touched && _manager.Board.GetBaseElementInView(touched.Coord) == touched ? touched : null;

    /// A group may have lost or gained some. A power-up takes along what it would have, and what was made since.
    /// The last move is only made in the same place, with all that was to go.
    bool IsStillMeant(SeenThing tap, ABaseElement touched)
    {
        var group = FindGroup(touched);
        var isWhole = tap.Group.TrueForAll(group.Contains);
        if (_manager.GoalManager.MoveCount == 1 && !(isWhole && touched.Coord == tap.Finger)) return false;
        return touched.IsPowerUp() ? isWhole && group.TrueForAll(uid => uid > tap.LastUID || tap.Group.Contains(uid)) : group.Count > 0;
    }
}

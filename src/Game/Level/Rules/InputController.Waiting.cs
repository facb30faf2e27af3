namespace Fernwick;

/// <summary>Keeps taps that come while the board is busy or touches are blocked for a moment, and makes them later in the same order. Each tap is
/// made on the element that was touched, even if that element has fallen to another cell.</summary>
public sealed partial class InputController
{
    /// <summary>Seconds after which waiting taps are dropped: by then the player wants something else.</summary>
    const float SecondsToWait = 1;

    const int MostWaitingTaps = 3;

    /// <summary>Largest distance between two falling pieces of one group, in cells.</summary>
    const float BesideInFall = 1.25f;

    /// <summary>A touched element, and its cell at that time. `Group`: all elements that the tap should take along, or none if it is no move;
    /// `LastUID`: the newest element on the board at that time.</summary>
    sealed record SeenThing(uint UID, Coord Finger, List<uint> Group, uint LastUID);

    readonly List<SeenThing> _waitingTaps = [];
    double _endOfWaiting;

    /// <summary>Cell of the last move or booster. A second tap there right afterwards is ignored:
    /// it was meant for the group that is gone, not for the power-up in its place.</summary>
    Coord _lastMove = Coord.none;

    bool Tap(Coord coord)
    {
        if (!TouchWorld(_manager.Board.GetWorldPos(coord))) return false;
        _lastMove = coord;
        return true;
    }

    /// <summary>Called when a lesson begins and points at this place of the screen. Only one of the taps before it still counts: the one on the
    /// element that the lesson shows, or else the first.</summary>
    public void KeepOneTap(Vector2 place)
    {
        var shown = FindSeen(_manager.Board.GetCoord(_manager.CameraManager.Camera_Board.ToWorld(place)));
        var taps = _waitingTaps.Append(_pressed).Where(tap => tap is { Group.Count: > 0 } && IsAllowed(tap.Finger)).ToList();
        var kept = taps.Find(tap => shown is not null && tap!.Group.Contains(shown.UID)) ?? taps.FirstOrDefault();
        IgnoreTouch();
        if (kept is not null) LetWait(kept);
    }

    // ---- touched elements

    SeenThing? Look(Coord coord) => FindSeen(coord) is { } touched
        ? new(touched.UID, coord, HasMoveAndGoal && IsAllowed(coord) ? FindGroup(touched) : [], _manager.Board.Elements.Max(static each => each.UID))
        : null;

    /// <summary>Returns the element that is visible in this cell. A falling one already belongs to a cell further down.</summary>
    ABaseElement? FindSeen(Coord coord)
    {
        var board = _manager.Board;
        if (board.GetBaseElementInView(coord) is { IsFalling: false } lying) return lying;
        return board.CellsInView.Find(cell => cell.BaseElement is { IsFalling: true } falling && board.GetCoord(falling.Node.WorldPosition) == coord)
            ?.BaseElement;
    }

    /// <summary>Returns all elements that a tap on this one takes along; none if that would be no move.</summary>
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

    /// <summary>Returns true for a second tap in the cell of the last move, while that move is still at work.</summary>
    bool IsSecondTap(Coord coord) => coord == _lastMove && FindSeen(coord) is var seen
        && (_manager.Logic.IsPlayingOrWaiting() || seen is { IsFalling: true }) && (IsBlocked || seen?.IsPowerUp() is true);

    bool IsOnlyBlockedForMoment(Vector2 place) => _manager.State == InGameState.Play && IsBlockedForMoment?.Invoke(place) is true;

    // ---- waiting taps

    /// <summary>Adds a waiting tap. A tap that can't be a move clears the list: the player has changed their mind.</summary>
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
        // While the last move is still at work, taps may wait longer.
        if (logic.IsInMove) _endOfWaiting = now + SecondsToWait;
        if (now >= _endOfWaiting || !CanStillWait(touched.Coord)) _waitingTaps.Clear();
        else if (!IsBlocked && !logic.IsPlayingOrWaiting() && !logic.IsBusyForTouch(touched) && !HasFalling(next)
            && (!IsStillMeant(next, touched) || Tap(touched.Coord)))
        {
            _waitingTaps.RemoveAt(0);
            _endOfWaiting = now + SecondsToWait;
        }
    }

    /// <summary>Returns false if a booster is being aimed, if something has opened over the board, or if the board is being shuffled.</summary>
    bool CanStillWait(Coord coord) => InputMode == InGameInputMode.Normal && !_manager.Logic.IsShuffling
        && (!IsBlocked || IsOnlyBlockedForMoment(_manager.CameraManager.Camera_Board.ToScreen(_manager.Board.GetWorldPos(coord))));

    /// <summary>Returns true while a part of the touched group is still falling: it may join the others again.</summary>
    bool HasFalling(SeenThing tap) => tap.Group.Exists(uid => _manager.Board.GetElement(uid) is { IsFalling: true });

    ABaseElement? FindInSight(SeenThing tap) =>
        _manager.Board.GetElement(tap.UID) is ABaseElement touched && _manager.Board.GetBaseElementInView(touched.Coord) == touched ? touched : null;

    /// <summary>Returns true if the tap would still do what the player expected. A group of pieces may have changed. A power-up must still take the
    /// same power-ups along, and may take new ones. With one move left, the element must be in the same cell,
    /// and the whole group must still be there.</summary>
    bool IsStillMeant(SeenThing tap, ABaseElement touched)
    {
        var group = FindGroup(touched);
        var isWhole = tap.Group.TrueForAll(group.Contains);
        if (_manager.GoalManager.MoveCount == 1 && !(isWhole && touched.Coord == tap.Finger)) return false;
        return touched.IsPowerUp() ? isWhole && group.TrueForAll(uid => uid > tap.LastUID || tap.Group.Contains(uid)) : group.Count > 0;
    }
}

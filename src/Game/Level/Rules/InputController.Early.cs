namespace Fernwick;

/// Taps that come while the board is busy, or kept from the player for a moment, wait for it in their order. Each means the thing that was touched,
/// wherever that has fallen since.
public sealed partial class InputController
{
    /// Whoever has seen nothing happen for so long means something else by then.
    const float SecondsToWait = 1;

    /// Who sees what the last tap has set off waits longer, but not for ever.
    const float MostSecondsToWait = 4;

    const int MostEarlyTaps = 3;

    /// Between the middles of two pieces that fall together, in cells.
    const float BesideInFall = 1.25f;

    sealed class EarlyTap
    {
        public required ABaseElement Touched { get; init; }
        public required uint UID { get; init; }

        public required Coord Finger { get; init; }

        /// What was to go with it, and where each lay.
        public required List<(Coord Coord, uint UID)> Group { get; init; }

        /// The youngest thing that lay on the board then.
        public required uint LastUID { get; init; }
        /// When it was touched, or its turn came nearer.
        public double Start { get; set; }
        public double End { get; set; }
    }

    readonly List<EarlyTap> _earlyTaps = [];

    /// What the finger has gone down on, on a board at rest.
    EarlyTap? _pressedTap;

    /// The one whose finger is still down. It may slide away yet.
    EarlyTap? _heldTap;

    /// A second tap there was meant for the group that is gone, not for the power-up it has become; nor does it follow a booster's strike.
    Coord _lastMove = Coord.none;

    /// What that has set off goes on.
    bool _isMoveAtWork;

    bool Tap(Coord coord)
    {
        if (!TouchWorld(_manager.Board.GetWorldPos(coord))) return false;
        (_lastMove, _isMoveAtWork) = (coord, true);
        return true;
    }

    void ForgetEarlyTaps() => _earlyTaps.Clear();

    /// A lesson begins, and points at this place of the screen. Whoever has touched the same thing just before still means it, and nothing else.
    public void KeepOnlyTapAt(Vector2 place)
    {
        var shown = FindSeen(_manager.Board.GetCoord(_manager.CameraManager.Camera_Board.ToWorld(place)));
        var kept = _earlyTaps.Find(tap => tap.Group.Exists(each => each.UID == shown?.UID));
        IgnoreTouch();
        if (kept is null) return;
        kept.End = World.Clock.Now + SecondsToWait;
        _earlyTaps.Add(kept);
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
                var coord = _manager.Board.GetCoord(PointerPos);
                if (HasArrived(coord)) NoteEarlyTap(coord);
                else ForgetEarlyTaps();
            }
            yield return Wait.NextFrame;
        }
    }

    /// What is seen elsewhere, on its way into the cell, can't be meant.
    bool HasArrived(Coord coord) => _manager.Board.GetBaseElementInView(coord)?.View is not { } view || view.Node.Position.Length() < 1;

    // ---- what is meant

    /// Whether a tap here can't be made at once.
    bool MustWait(Coord coord) => _earlyTaps.Count > 0 || _manager.Logic.IsPlayingOrWaiting() || FindSeen(coord) is { IsFalling: true };

    /// What falls is seen elsewhere than in its cell.
    ABaseElement? FindSeen(Coord coord)
    {
        var board = _manager.Board;
        if (board.GetBaseElementInView(coord) is { IsFalling: false } lying) return lying;
        return board.CellsInView.Find(cell => cell.BaseElement is { IsFalling: true } falling && board.GetCoord(falling.Node.WorldPosition) == coord)
            ?.BaseElement;
    }

    /// Who touches anything else than a group or a power-up has changed their mind about all that waits.
    void NoteEarlyTap(Coord coord) => LetWait(coord, FindEarlyTap(coord));

    void LetWait(Coord coord, EarlyTap? tap)
    {
        _heldTap = null;
        if (FindSeen(coord) is { } seen && IsSecondTap(coord, seen)) return;
        if (tap is null)
        {
            ForgetEarlyTaps();
            return;
        }
        var same = _earlyTaps.FindIndex(waiting => waiting.Group.Exists(each => each.UID == tap.UID));
        if (same >= 0) _earlyTaps[same] = tap;
        else if (_earlyTaps.Count == MostEarlyTaps) return;
        else _earlyTaps.Add(tap);
        if (World.Input.IsPointerDown) _heldTap = tap;
    }

    EarlyTap? FindEarlyTap(Coord coord)
    {
        var board = _manager.Board;
        if (!HasMoveAndGoal || !IsAllowed(coord) || FindSeen(coord) is not { } touched || touched.IsPlayingOrLockedExceptFalling()
            || board.GetCoverElement(touched.Coord)?.IsValidBETouch() is false) return null;
        var group = FindGroup(touched);
        if (group.Count < (touched.IsPowerUp() ? 1 : 2)) return null;
        return new()
        {
            Touched = touched, UID = touched.UID, Finger = coord, Group = group.ConvertAll(static each => (each.Coord, each.UID)),
            LastUID = board.Elements.Max(static each => each.UID), Start = World.Clock.Now, End = World.Clock.Now + SecondsToWait,
        };
    }

    /// All that goes with it.
    List<ABaseElement> FindGroup(ABaseElement touched)
    {
        var (logic, group) = (_manager.Logic, new List<ABaseElement>());
        if (touched is ABE_PowerUp powerUp) group.AddRange(logic.PowerUps.FindJoined(powerUp));
        else if (touched is BE_Piece { IsFalling: true } falling) CollectInFall(falling, group);
        else if (touched is BE_Piece piece)
        {
            var coords = new List<Coord>();
            logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, piece.Coord, coords);
            group.AddRange(coords.Select(coord => _manager.Board.GetBaseElement(coord)!));
        }
        return group;
    }

    void CollectInFall(BE_Piece piece, List<ABaseElement> group)
    {
        group.Add(piece);
        foreach (var cell in _manager.Board.CellsInView)
            if (cell.BaseElement is BE_Piece other && other.PieceColorType == piece.PieceColorType && !group.Contains(other)
                && !other.IsPlayingOrLockedExceptFalling()
                && Vector2.Distance(other.Node.WorldPosition, piece.Node.WorldPosition) < BesideInFall) CollectInFall(other, group);
    }

    void NoteHeldUpTap(Coord coord)
    {
        if (InputMode != InGameInputMode.Normal || !IsOnlyHeldUp(World.Input.PointerPosition)) ForgetEarlyTaps();
        else if (coord != _lastMove || !_manager.Logic.IsPlayingOrWaiting()) NoteEarlyTap(coord);
    }

    /// The group is on its way together, or the power-up that it has become lies there or begins to fall.
    bool IsSecondTap(Coord coord, ABaseElement seen) => coord == _lastMove && (_manager.Logic.IsPlayingOrWaiting() || seen.IsFalling)
        && (seen.IsPowerUp() || seen.IsPlayingOrLockedExceptFalling());

    bool IsOnlyHeldUp(Vector2 place) => _manager.State == InGameState.Play && IsHeldUp?.Invoke(place) is true;

    // ---- as soon as the board is at rest

    void MakeEarlyTap()
    {
        if (_earlyTaps.Count == 0) return;
        if (!CanStillWait())
        {
            ForgetEarlyTaps();
            return;
        }
        if (!World.Input.IsPointerDown) _heldTap = null;
        var now = World.Clock.Now;
        if (_isMoveAtWork) LetWaitAnew();
        _earlyTaps.RemoveAll(tap => now >= tap.End || !IsInSight(tap) || tap == _heldTap && _manager.Board.GetCoord(PointerPos) != tap.Finger);
        if (IsBlocked || _manager.Logic.IsPlayingOrWaiting() || _earlyTaps is not [var next, ..] || next == _heldTap) return;
        if (IsStillMeant(next))
        {
            if (!Tap(next.Touched.Coord)) return;
        }
        else if (_manager.Logic.IsBusyForTouch(next.Touched) || HasFalling(next)) return;
        _earlyTaps.RemoveAt(0);
        foreach (var tap in _earlyTaps) tap.Start = now;
        LetWaitAnew();
    }

    void LetWaitAnew()
    {
        foreach (var tap in _earlyTaps) tap.End = Math.Min(World.Clock.Now + SecondsToWait, tap.Start + MostSecondsToWait);
    }

    /// No booster is in the hand, nothing has opened over the board, and no shuffle has carried all elsewhere.
    bool CanStillWait() => InputMode == InGameInputMode.Normal && !_manager.Logic.IsShuffling && (!IsBlocked
        || IsOnlyHeldUp(_manager.CameraManager.Camera_Board.ToScreen(_manager.Board.GetWorldPos(_earlyTaps[0].Touched.Coord))));

    /// What was touched may come together again.
    bool HasFalling(EarlyTap tap) => tap.Group.Exists(each => _manager.Board.GetElement(each.UID) is { IsFalling: true });

    bool IsInItsPlace(EarlyTap tap) => IsInSight(tap) && tap.Touched.Coord == tap.Finger;

    bool IsInSight(EarlyTap tap) => tap.Touched.UID == tap.UID && _manager.Board.GetBaseElementInView(tap.Touched.Coord) == tap.Touched;

    /// A group may have lost or gained some, but waits for those that fall if it is to make a power-up. A power-up takes along what
    /// it would have, and what was made since. The last move is only made if all lies as it was touched.
    bool IsStillMeant(EarlyTap tap)
    {
        var (board, logic, coord) = (_manager.Board, _manager.Logic, tap.Touched.Coord);
        if (logic.IsBusyForTouch(tap.Touched) || board.GetCoverElement(coord)?.IsValidBETouch() is false) return false;
        if (_manager.GoalManager.MoveCount == 1 && !tap.Group.TrueForAll(each => board.GetBaseElement(each.Coord)?.UID == each.UID)) return false;
        if (tap.Touched is not ABE_PowerUp powerUp)
            return logic.Matches.IsValidMatch(coord) && (!HasFalling(tap)
                || logic.PowerUps.GetFormOf(FindGroup(tap.Touched).Count) >= logic.PowerUps.GetFormOf(tap.Group.Count));
        var joined = logic.PowerUps.FindJoined(powerUp);
        return tap.Group.TrueForAll(each => joined.Exists(other => other.UID == each.UID))
            && joined.TrueForAll(other => other.UID > tap.LastUID || tap.Group.Exists(each => each.UID == other.UID));
    }
}

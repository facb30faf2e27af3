namespace Fernwick;

/// Elements fall along the chain of cells, and some leave the board at its end.
public sealed partial class InGameLogic
{
    /// These don't slow down what falls elsewhere.
    static readonly BoardCellLockID[] locksBesideFalls = [BoardCellLockID.Spread, BoardCellLockID.ThrowBE, BoardCellLockID.ThrowCE];

    /// From the first tap on.
    public bool EnabledFall { get; set; }

    public void CheckFall()
    {
        if (!EnabledFall) return;
        var isLocked = IsLockedOrLockedForSpawnExcept(locksBesideFalls);
        var isFast = IsFastMode();
        _sank = false;
        foreach (var cell in _board.Cells)
        {
            if (cell.BaseElement is not { } element) continue;
            // While the board is locked, nothing new comes in from above.
            if (isLocked && cell.Spawn && _board.GetCoord(element.Node.WorldPosition).y >= Board.SPAWN_START_Y) continue;
            if (element.IsPlayingOrLocked())
            {
                if (!element.IsFalling || element.LastUpdateFallFrameUID == _currFrameUID) continue;
                if (element.UpdateFall(!isLocked && !IsBlockedFastFall, !isLocked && isFast, _currFrameUID)) continue;
                if (Sink(element)) continue;
            }
            // Most lie on another one.
            if (cell.Receiver?.BaseElement is { } below && below != element) continue;
            if (cell.Locked || cell.Coord != element.Coord || !element.IsValidFalling()) continue;
            if (cell.CoverElement is { } cover && (cover.IsValidHold() || cover.IsPlayingOrLocked())) continue;
            if (Sink(element)) continue;
            var isNear = isLocked || IsBlockedFastFall;
            StartFall(element, isNear ? GetFallingTargetCoord_Near(element, cell.Coord) : GetFallingTargetCoord_Far(element, cell.Coord));
        }
    }

    bool Sink(ABaseElement element)
    {
        if (!IsValidSink(element)) return false;
        _sank = true;
        DieBaseElement(element);
        return true;
    }

    void StartFall(ABaseElement element, Coord target)
    {
        if (target == Coord.none || target == element.Coord || _board.GetCell(target) is not { BaseElement: null } cell) return;
        while (cell is { Spawn: true, Receiver: { } below }) cell = below;
        element.Fall(target, cell.Pos);
    }

    public bool IsLockedOrLockedForSpawnExcept(BoardCellLockID[] ids)
    {
        foreach (var cell in _board.LockedCells) if (!cell.Spawn && (cell.IsLockedExcept(ids) || cell.IsLockedForSpawnExcept(ids))) return true;
        return false;
    }

    // ---- targets

    /// One step down.
    public Coord GetFallingTargetCoord_Near(ABaseElement element, Coord coord)
    {
        if (_board.GetCell(coord)?.Receiver is not { Locked: false } next) return Coord.none;
        if (element.GetCoordOffsetList().Count < 2) return _board.IsValidMoveBaseElement(element, next.Coord) ? next.Coord : Coord.none;
        return FindRoom(element, next);
    }

    /// Large elements don't stop where they would hang over the edge.
    Coord FindRoom(ABaseElement element, BoardCell? cell)
    {
        for (; cell is not null; cell = cell.Receiver)
        {
            if (_board.IsValidMoveBaseElement(element, cell.Coord, out _, out var hasLocked, out var hasElement)) return cell.Coord;
            if (hasLocked || hasElement) break;
        }
        return Coord.none;
    }

    /// As far down as the way is free.
    public Coord GetFallingTargetCoord_Far(ABaseElement element, Coord coord)
    {
        var result = Coord.none;
        var isSingle = element.GetCoordOffsetList().Count < 2;
        for (var cell = _board.GetCell(coord); cell?.Receiver is { } next; cell = next)
        {
            if (isSingle)
            {
                if (!_board.IsValidMoveBaseElement(element, next.Coord)) break;
                result = next.Coord;
            }
            else if (_board.IsValidMoveBaseElement(element, next.Coord, out _, out var hasLocked, out var hasElement)) result = next.Coord;
            else if (hasLocked || hasElement) break;
        }
        return result;
    }

    /// At the lower end of its column, with nothing in the way.
    public bool IsValidSink(ABaseElement element)
    {
        if (!element.IsValidSink()) return false;
        var isAtEnd = false;
        foreach (var offset in element.GetCoordOffsetList())
        {
            if (_board.GetCell(element.Coord + offset) is not { } cell) continue;
            if (cell.Receiver is null) isAtEnd = true;
            else if (cell.Receiver.BaseElement is { } other && other != element) return false;
        }
        return isAtEnd;
    }

    /// The next one that falls above this cell.
    public ABaseElement? GetUpperFallingBaseElement(Coord coord)
    {
        for (var cell = _board.GetCell(coord); cell?.Sender is { } above; cell = above)
            if (above.BaseElement is { IsFalling: true } element) return element;
        return null;
    }

    /// After something new stands in a column: what no longer has room above it goes back to where it waited.
    public bool ValidateFalling(int x)
    {
        var (free, first) = (0, _board.MaxCoordInView.y + 1);
        for (var y = _board.MaxCoordInView.y; y >= _board.MinCoordInView.y; y--)
        {
            if (_board.GetCellInView(new(x, y)) is not { } cell) continue;
            if (cell.CoverElement?.IsValidHold() is true || cell.BaseElement?.IsValidFalling() is false) break;
            free++;
            first = y;
        }
        var hasRemoved = false;
        for (var y = first; y <= _board.MaxCoord.y; y++)
        {
            if (_board.GetBaseElement(new(x, y)) is not { } element || --free >= 0) continue;
            var reserved = element.ReservedSpawnData;
            _board.DestroyBaseElement(element.Coord);
            if (reserved is not null) _board.ReAddReservedSpawnInfo(reserved);
            hasRemoved = true;
        }
        return hasRemoved;
    }
}

namespace Fernwick;

/// Where elements can fall to, and how far it is.
public sealed partial class Board
{
    /// One step down.
    public Coord GetFallingTargetCoord_Near(ABaseElement element, Coord coord)
    {
        if (GetCell(coord)?.Receiver is not { Locked: false } next) return Coord.none;
        if (element.GetCoordOffsetList().Count < 2) return IsValidMoveBaseElement(element, next.Coord) ? next.Coord : Coord.none;
        return FindRoom(element, next);
    }

    /// Large elements don't stop where they would hang over the edge.
    Coord FindRoom(ABaseElement element, BoardCell? cell)
    {
        for (; cell is not null; cell = cell.Receiver)
        {
            if (IsValidMoveBaseElement(element, cell.Coord, out _, out var hasLocked, out var hasElement)) return cell.Coord;
            if (hasLocked || hasElement) break;
        }
        return Coord.none;
    }

    /// As far down as the way is free.
    public Coord GetFallingTargetCoord_Far(ABaseElement element, Coord coord)
    {
        var result = Coord.none;
        var isSingle = element.GetCoordOffsetList().Count < 2;
        for (var cell = GetCell(coord); cell?.Receiver is { } next; cell = next)
        {
            if (isSingle)
            {
                if (!IsValidMoveBaseElement(element, next.Coord)) break;
                result = next.Coord;
            }
            else if (IsValidMoveBaseElement(element, next.Coord, out _, out var hasLocked, out var hasElement)) result = next.Coord;
            else if (hasLocked || hasElement) break;
        }
        return result;
    }

    /// Now, or once whatever moves has made room. A large one may hang on what stands or lies beside the way.
    public bool CanStillFall(ABaseElement element)
    {
        if (GetCoverElement(element.Coord)?.IsValidHold() is true) return false;
        if (element.GetCoordOffsetList().Count < 2 || HasLockedCell() || GetFallingTargetCoord_Far(element, element.Coord) != Coord.none) return true;
        foreach (var other in Elements) if (other.IsFallingOrLanding()) return true;
        return false;
    }

    /// At the lower end of its column, with nothing in the way.
    public bool IsValidSink(ABaseElement element)
    {
        if (!element.IsValidSink()) return false;
        var isAtEnd = false;
        foreach (var offset in element.GetCoordOffsetList())
        {
            if (GetCell(element.Coord + offset) is not { } cell) continue;
            if (cell.Receiver is null) isAtEnd = true;
            else if (cell.Receiver.BaseElement is { } other && other != element) return false;
        }
        return isAtEnd;
    }

    /// The next one that falls above this cell.
    public ABaseElement? GetUpperFallingBaseElement(Coord coord)
    {
        for (var cell = GetCell(coord); cell?.Sender is { } above; cell = above)
            if (above.BaseElement is { IsFalling: true } element) return element;
        return null;
    }

    /// After something new stands in a column: what no longer has room above it goes back to where it waited.
    public bool ValidateFalling(int x)
    {
        var (free, first) = (0, MaxCoordInView.y + 1);
        for (var y = MaxCoordInView.y; y >= MinCoordInView.y; y--)
        {
            if (GetCellInView(new(x, y)) is not { } cell) continue;
            if (cell.CoverElement?.IsValidHold() is true || cell.BaseElement?.IsValidFalling() is false) break;
            free++;
            first = y;
        }
        var surplus = new List<ABaseElement>();
        for (var y = first; y <= MaxCoord.y; y++) if (GetBaseElement(new(x, y)) is { } element && --free < 0) surplus.AddUnique(element);
        // The lowest of them is the next one again.
        foreach (var element in Enumerable.Reverse(surplus))
        {
            var reserved = element.ReservedSpawnData;
            DestroyBaseElement(element.Coord);
            if (reserved is not null) ReAddReservedSpawnInfo(reserved);
        }
        return surplus.Count > 0;
    }

    // ---- the ways down

    /// The cells below it.
    public int GetNonFallingHeight(Coord coord)
    {
        var height = 0;
        for (var y = 0; y < coord.y; y++) if (GetCell(new(coord.x, y)) is not null) height++;
        return height;
    }

    /// What lies below it and can be cleared away.
    public int GetSinkerHeight(Coord coord)
    {
        var height = 0;
        for (var y = 0; y < coord.y; y++)
            if (GetBaseElement(new(coord.x, y)) is { ID: var id } && (ElementIDs.IsPieceID(id) || ElementIDs.IsPowerUpID(id))) height++;
        return height;
    }

    public int GetSinkerHeight(Coord coord, List<Coord> offsets)
    {
        if (offsets.Count < 2) return GetSinkerHeight(coord);
        var height = int.MaxValue;
        foreach (var offset in offsets) height = Math.Min(height, GetSinkerHeight(coord + offset));
        return height;
    }
}

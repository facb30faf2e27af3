namespace Fernwick;

/// <summary>Finds the cells that elements can fall to.</summary>
public sealed partial class Board
{
    /// <summary>Returns the next cell on the way down, or `Coord.none` if the element can't fall there.</summary>
    public Coord GetFallingTargetCoord_Near(ABaseElement element, Coord coord)
    {
        if (GetCell(coord)?.Receiver is not { Locked: false } next) return Coord.none;
        if (element.GetCoordOffsetList().Count < 2) return IsValidMoveBaseElement(element, next.Coord) ? next.Coord : Coord.none;
        return FindRoom(element, next);
    }

    /// <summary>Returns the next cell with room for the element. Skips cells where a part of a large element would lie outside the board.</summary>
    Coord FindRoom(ABaseElement element, BoardCell? cell)
    {
        for (; cell is not null; cell = cell.Receiver)
        {
            if (IsValidMoveBaseElement(element, cell.Coord, out _, out var hasLocked, out var hasElement)) return cell.Coord;
            if (hasLocked || hasElement) break;
        }
        return Coord.none;
    }

    /// <summary>Returns the lowest cell that the element can reach without an obstacle, or `Coord.none`.</summary>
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

    /// <summary>Returns false if the cover holds the element, or if the element is large and stuck while nothing else moves.</summary>
    public bool CanStillFall(ABaseElement element)
    {
        if (GetCoverElement(element.Coord)?.IsValidHold() is true) return false;
        if (element.GetCoordOffsetList().Count < 2 || HasLockedCell() || GetFallingTargetCoord_Far(element, element.Coord) != Coord.none) return true;
        foreach (var other in Elements) if (other.IsFallingOrLanding()) return true;
        return false;
    }

    /// <summary>Returns true if the element can leave the board now: it lies at the lower end of its column, and nothing lies below it.</summary>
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

    /// <summary>Returns the nearest falling element above this cell, or null.</summary>
    public ABaseElement? GetUpperFallingBaseElement(Coord coord)
    {
        for (var cell = GetCell(coord); cell?.Sender is { } above; cell = above)
            if (above.BaseElement is { IsFalling: true } element) return element;
        return null;
    }

    /// <summary>Called after a new element was put into a column. Destroys the elements above that have no room any more, and puts reserved ones back
    /// into their queue. Returns true if any element was destroyed.</summary>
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
        // Begin with the highest element, so that the lowest one is first in the queue again.
        foreach (var element in Enumerable.Reverse(surplus))
        {
            var reserved = element.ReservedSpawnData;
            DestroyBaseElement(element.Coord);
            if (reserved is not null) ReAddReservedSpawnInfo(reserved);
        }
        return surplus.Count > 0;
    }

    // ---- heights

    /// <summary>Returns the number of cells below this one.</summary>
    public int GetNonFallingHeight(Coord coord)
    {
        var height = 0;
        for (var y = 0; y < coord.y; y++) if (GetCell(new(coord.x, y)) is not null) height++;
        return height;
    }

    /// <summary>Returns the number of pieces and power-ups below this cell.</summary>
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

namespace Fernwick;

/// <summary>Finds out why the board is not at rest. Hidden rows count, too.</summary>
public sealed partial class Board
{
    /// <summary>Reasons why the board is busy, other than moving elements.</summary>
    readonly HeldBy<InGameLogicLockType> _moving = new();
    readonly HeldBy<SpawnLockID> _spawnLocks = new();

    // ---- locks of the whole board

    /// <summary>Keeps the board busy until the returned object is disposed.</summary>
    public IDisposable Lock(InGameLogicLockType lockType) => _moving.Take(lockType);
    public bool HasLock => _moving.IsHeld;
    public bool ContainsLock(InGameLogicLockType lockType) => _moving.IsHeldFor(lockType);
    public bool ContainsLock(Func<InGameLogicLockType, bool> isMeant) => _moving.IsHeldFor(isMeant);
    public void ClearLocks() => _moving.Clear();

    public IDisposable LockSpawn(SpawnLockID spawnLockID) => _spawnLocks.Take(spawnLockID);
    public bool IsEnabledSpawn() => !_spawnLocks.IsHeld;
    public bool IsSpawnLockedBy(SpawnLockID spawnLockID) => _spawnLocks.IsHeldFor(spawnLockID);
    public void ClearSpawnLocks() => _spawnLocks.Clear();

    // ---- cells and elements

    public bool IsLockedOrLockedForSpawnExcept(BoardCellLockID[] ids)
    {
        foreach (var cell in LockedCells) if (!cell.Spawn && (cell.IsLockedExcept(ids) || cell.IsLockedForSpawnExcept(ids))) return true;
        return false;
    }

    public bool HasLockedCell()
    {
        foreach (var cell in LockedCells) if (cell.Locked) return true;
        return false;
    }

    public bool HasPlayingElement()
    {
        foreach (var element in Elements) if (element.IsPlayingOrLocked()) return true;
        return false;
    }

    public bool HasPlayingElementExceptFalling()
    {
        foreach (var element in Elements) if (element.IsPlayingOrLockedExceptFalling()) return true;
        return false;
    }

    public bool HasPlayingElementAffectingFalling()
    {
        foreach (var element in Elements)
            if (element.IsPlayingOrLockedExceptFalling() && (element as ACoverElement)?.IsValidHold() is not false) return true;
        return false;
    }

    /// <summary>`maxLockCount`: number of locks that the caller itself has on this cell, which don't count.</summary>
    public bool IsLockedOrPlaying(Coord coord, int maxLockCount = 0) =>
        GetCell(coord) is { } cell
            && (cell.LockedCount > maxLockCount || cell.BaseElement?.IsPlayingOrLocked() is true || cell.CoverElement?.IsPlayingOrLocked() is true);

    /// <summary>Returns true if an element still sinks off the board, and nothing is in its way.</summary>
    public bool HasSinkFall()
    {
        foreach (var element in Sinkers)
            if (element.IsValidSink() && element.IsValidFalling() && GetCell(element.Coord) is { } cell && cell.BaseElement == element
                && cell.CoverElement?.IsValidHold() is not true && CanSinkOut(element, cell)
                && (IsValidSink(element) || CanStillFall(element))) return true;
        return false;
    }

    bool CanSinkOut(ABaseElement element, BoardCell cell)
    {
        var offsets = element.GetCoordOffsetList();
        for (var next = cell.Receiver; next is not null; next = next.Receiver)
        {
            if (offsets.Count < 2)
            {
                if (next.BaseElement is not null || next.CoverElement?.IsValidHold() is true) return false;
                continue;
            }
            foreach (var offset in offsets)
                if (GetCell(next.Coord + offset) is { } below
                    && (below.BaseElement is { } other && other.ID != element.ID || below.CoverElement?.IsValidHold() is true)) return false;
        }
        return true;
    }
}

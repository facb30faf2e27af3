namespace Fernwick;

/// <summary>Cells that one owner has locked. Each cell is locked only once.</summary>
public sealed class CellLocks : IDisposable
{
    readonly Dictionary<Coord, IDisposable> _locks = [];

    public int Count => _locks.Count;
    public bool Contains(Coord coord) => _locks.ContainsKey(coord);

    public void Add(BoardCell? cell, BoardCellLockID id)
    {
        if (cell is not null && !Contains(cell.Coord)) _locks[cell.Coord] = cell.Lock(id);
    }

    public void Open(Coord coord)
    {
        if (_locks.Remove(coord, out var held)) held.Dispose();
    }

    /// <summary>Unlocks all cells. The object can be used again.</summary>
    public void Dispose()
    {
        foreach (var held in _locks.Values) held.Dispose();
        _locks.Clear();
    }
}

namespace Fernwick;

/// One place of the board: the elements on it, where elements come from and fall to, and who has locked it.
public sealed class BoardCell(Board board, BoardCellType type, Coord coord, Vector2 pos, Coord senderCoord, Coord receiverCoord, bool spawn)
{
    // Several may hold the same lock at once, so an ID can stand in these more than once.
    readonly List<BoardCellLockID> _lockedIDList = [], _lockedIDListForSpawn = [];

    /// Hidden above the board: elements appear here and fall into view.
    public bool Spawn { get; } = spawn;
    public Coord Coord { get; } = coord;

    /// World position of its centre.
    public Vector2 Pos { get; } = pos;
    public BoardCellType Type { get; } = type;
    public Coord SenderCoord { get; } = senderCoord;
    public Coord ReceiverCoord { get; } = receiverCoord;

    public ABaseElement? BaseElement { get; private set; }
    public ACoverElement? CoverElement { get; private set; }
    public bool UpdatePieceFormFinished { get; private set; }
    public bool CheckShuffleForImpossibleFinished { get; private set; }

    public bool CanFall => ReceiverCoord != Coord;

    /// Where elements come from.
    public BoardCell? Sender { get; private set; }

    /// Where they fall to; none at the end of the way.
    public BoardCell? Receiver { get; private set; }

    public void Link() => (Sender, Receiver) = (board.GetCell(SenderCoord), CanFall ? board.GetCell(ReceiverCoord) : null);

    public void SetBaseElement(ABaseElement? element)
    {
        BaseElement = element;
        Changed();
    }

    public void SetCoverElement(ACoverElement? element)
    {
        CoverElement = element;
        Changed();
    }

    public void ResetBaseElement() => SetBaseElement(null);
    public void ResetCoverElement() => SetCoverElement(null);

    public void SetUpdatePieceFormFinished(bool finished) => UpdatePieceFormFinished = finished;
    public void SetCheckShuffleForImpossibleFinished(bool finished) => CheckShuffleForImpossibleFinished = finished;

    /// What follows from the elements here, and the shapes of the pieces beside it, must be worked out anew.
    void Changed()
    {
        ClearFinished();
        board.Logic.InvalidateUpdatePieceFormSide(Coord);
    }

    void ClearFinished() => UpdatePieceFormFinished = CheckShuffleForImpossibleFinished = false;

    // ---- locks

    public bool Locked => _lockedIDList.Count > 0;
    public int LockedCount => _lockedIDList.Count;
    public bool LockedForSpawn => _lockedIDListForSpawn.Count > 0;
    public int LockedCountForSpawn => _lockedIDListForSpawn.Count;

    public void SetLocked(BoardCellLockID id, bool locked)
    {
        if (locked) ClearFinished();
        if (!SetLocked(_lockedIDList, id, locked)) Log.Error("Board", $"Not found BoardCell LockID : {id}");
    }

    public void SetLockedForSpawn(BoardCellLockID id, bool locked)
    {
        if (!SetLocked(_lockedIDListForSpawn, id, locked)) Log.Error("Board", $"Not found BoardCell LockID for spawn : {id}");
    }

    /// False when there is no such lock to take off.
    bool SetLocked(List<BoardCellLockID> held, BoardCellLockID id, bool locked)
    {
        if (locked)
        {
            held.Add(id);
            board.LockedCells.AddUnique(this);
            return true;
        }
        if (!held.Remove(id)) return false;
        if (!Locked && !LockedForSpawn) board.LockedCells.Remove(this);
        return true;
    }

    public bool IsLocked(BoardCellLockID id) => _lockedIDList.Contains(id);

    /// Whether anyone but these holds a lock.
    public bool IsLockedExcept(BoardCellLockID[]? ids) => IsLockedExcept(_lockedIDList, ids);
    public bool IsLockedForSpawnExcept(BoardCellLockID[]? ids) => IsLockedExcept(_lockedIDListForSpawn, ids);

    static bool IsLockedExcept(List<BoardCellLockID> held, BoardCellLockID[]? ids)
    {
        foreach (var id in held) if (ids is null || Array.IndexOf(ids, id) < 0) return true;
        return false;
    }
}

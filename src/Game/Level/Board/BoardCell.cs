namespace Fernwick;

/// <summary>A cell of the board: the elements in it, the cells from which and to which elements fall, and its locks.</summary>
public sealed class BoardCell(Board board, Coord coord, Vector2 pos, Coord senderCoord, Coord receiverCoord, bool spawn)
{
    HeldBy<BoardCellLockID>? _locks, _locksForSpawn;

    /// <summary>True for the hidden cells above the board, in which new elements appear.</summary>
    public bool Spawn { get; } = spawn;
    public Coord Coord { get; } = coord;

    /// <summary>World position of the cell's centre.</summary>
    public Vector2 Pos { get; } = pos;
    public Coord SenderCoord { get; } = senderCoord;
    public Coord ReceiverCoord { get; } = receiverCoord;

    public ABaseElement? BaseElement { get; private set; }
    public ACoverElement? CoverElement { get; private set; }

    public bool CanFall => ReceiverCoord != Coord;

    /// <summary>The cell from which elements fall into this one.</summary>
    public BoardCell? Sender { get; private set; }

    /// <summary>The cell into which elements fall from here; null at the end of the way.</summary>
    public BoardCell? Receiver { get; private set; }

    /// <summary>The cell at the other end of the portal below this one; null without a portal.</summary>
    public BoardCell? PortalExit => Receiver is { } next && (next.Coord.x != Coord.x || next.Coord.y > Coord.y) ? next : null;

    public void Link() => (Sender, Receiver) = (board.GetCell(SenderCoord), CanFall ? board.GetCell(ReceiverCoord) : null);

    public void SetBaseElement(ABaseElement? element)
    {
        BaseElement = element;
        Changed();
    }

    public void SetCoverElement(ACoverElement? element)
    {
        if ((element ?? CoverElement)?.View is { JoinsNeighbours: true }) board.InvalidateShapes();
        CoverElement = element;
        Changed();
    }

    public void ResetBaseElement() => SetBaseElement(null);
    public void ResetCoverElement() => SetCoverElement(null);

    /// <summary>Lets the pieces beside this cell update their power-up signs.</summary>
    void Changed() => board.InvalidateUpdatePieceFormSide(Coord);

    // ---- locks

    public bool Locked => _locks is { IsHeld: true };
    public int LockedCount => _locks?.Count ?? 0;
    public bool LockedForSpawn => _locksForSpawn is { IsHeld: true };

    public IDisposable Lock(BoardCellLockID id) => (_locks ??= new(OnLocksChange)).Take(id);

    /// <summary>Keeps new elements from appearing above this cell. Everything else in the cell goes on.</summary>
    public IDisposable LockForSpawn(BoardCellLockID id) => (_locksForSpawn ??= new(OnLocksChange)).Take(id);

    void OnLocksChange()
    {
        if (Locked || LockedForSpawn) board.LockedCells.AddUnique(this);
        else board.LockedCells.Remove(this);
    }

    public bool IsLocked(BoardCellLockID id) => _locks?.IsHeldFor(id) is true;

    /// <summary>Returns true if the cell is locked for any other reason than these.</summary>
    public bool IsLockedExcept(BoardCellLockID[]? ids) => _locks?.IsHeldExcept(ids) is true;
    public bool IsLockedForSpawnExcept(BoardCellLockID[]? ids) => _locksForSpawn?.IsHeldExcept(ids) is true;
}

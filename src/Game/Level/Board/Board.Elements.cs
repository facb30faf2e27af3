namespace Fernwick;

public sealed partial class Board
{
    readonly Dictionary<uint, AElement> _elementsByUID = [];
    uint _nextElementUID = 1;

    public uint GetNextElementUID() => _nextElementUID++;
    public AElement? GetElement(uint uid) => _elementsByUID.GetValueOrDefault(uid);

    /// <summary>All elements on the board. A loop that adds or removes elements must use `MakeElementList`.</summary>
    public Dictionary<uint, AElement>.ValueCollection Elements => _elementsByUID.Values;
    public List<AElement> MakeElementList() => [.. _elementsByUID.Values];

    /// <summary>Elements that collect pieces. Cached, so that a collected piece doesn't search the board.</summary>
    public List<AElement> RemoteMatchHitElements { get; } = [];

    /// <summary>Elements that leave the board at the lower end of their column, at least in one of their stages.</summary>
    public List<ABaseElement> Sinkers { get; } = [];

    // ---- elements of the level data

    public void InitBaseElement(InGameLevelSubData_Board.CellData cellData)
    {
        var id = cellData.baseElementID;
        if (id == ElementIDs.NoElement) return;
        if (id == ElementIDs.PieceRandom) id = Rules.GetRandomInitPieceID();
        if (SetBaseElement(id, cellData.coord, cellData.baseElementStage) is not { } element) return;
        element.SetParamList(cellData.baseElementParamList);
        element.UpdateView();
    }

    public void InitCoverElement(InGameLevelSubData_Board.CellData cellData, Dictionary<Coord, InGameLevelSubData_Board.CellData> cover2Dict)
    {
        if (cellData.coverElementID is 0 or ElementIDs.NoCover) return;
        if (SetCoverElement(cellData.coverElementID, cellData.coord, cellData.coverElementStage) is not { } element) return;
        element.SetParamList(cellData.coverElementParamList);
        element.UpdateView();
        element.SetGenerateCover2Element(cover2Dict);
    }

    // ---- creating

    /// <summary>Creates a base element in a cell. Returns null if there is no cell.</summary>
    public ABaseElement? SetBaseElement(int beID, Coord coord, int stage = 1, bool effect = false, Origin origin = default) =>
        GetCell(coord) is null ? null
            : SetNew(Manager.ElementFactory.CreateBaseElement(GetNextElementUID(), beID, origin), _beParent, coord, stage, effect);

    public ACoverElement? SetCoverElement(int ceID, Coord coord, int stage = 1, bool effect = false, Origin origin = default) =>
        GetCell(coord) is null ? null
            : SetNew(Manager.ElementFactory.CreateCoverElement(GetNextElementUID(), ceID, origin), _ceParent, coord, stage, effect);

    T SetNew<T>(T element, Node parent, Coord coord, int stage, bool effect) where T : AElement
    {
        element.InitStage(stage);
        element.Node.SetParent(parent);
        SetElement(element, coord, effect);
        UpdateElementTransform(element);
        Rules.CheckAfterCompleteGenerate(element.ID, element.GroupGoalID);
        return element;
    }

    /// <summary>Returns the cells that a new element of this kind covers, as offsets from its own cell.</summary>
    public static List<Coord> FootprintOf(int id, int stage) => ElementResManager.GetElementResource(id)?.MakeCoordOffsetList(stage) ?? [Coord.zero];

    /// <summary>Returns true if all cells that a new element of this kind would cover exist, and `isFree` accepts them.</summary>
    public bool HasRoom(int id, int stage, Coord coord, Predicate<BoardCell> isFree) =>
        FootprintOf(id, stage).TrueForAll(offset => GetCellInView(coord + offset) is { } cell && isFree(cell));

    /// <summary>Destroys the elements in all cells that the new element will cover, and creates the new element there.</summary>
    public ABaseElement? ChangeBaseElement(int id, Coord coord, int stage = 1, Origin origin = default)
    {
        foreach (var offset in FootprintOf(id, stage)) if (GetBaseElement(coord + offset) is not null) DestroyBaseElement(coord + offset);
        return SetBaseElement(id, coord, stage, true, origin);
    }

    public ACoverElement? ChangeCoverElement(int id, Coord coord, int stage = 1, Origin origin = default)
    {
        if (GetCoverElement(coord) is not null) DestroyCoverElement(coord);
        return SetCoverElement(id, coord, stage, true, origin);
    }

    // ---- placing and moving

    public void SetBaseElement(ABaseElement element, Coord coord, bool effect) => SetElement(element, coord, effect);
    public void SetCoverElement(ACoverElement element, Coord coord, bool effect) => SetElement(element, coord, effect);

    void SetElement(AElement element, Coord coord, bool effect)
    {
        foreach (var offset in element.GetCoordOffsetList())
            if (element is ACoverElement cover) GetCell(coord + offset)?.SetCoverElement(cover);
            else GetCell(coord + offset)?.SetBaseElement((ABaseElement)element);
        element.InitCoord(coord, effect);
        Register(element);
    }

    /// <summary>Registers a moving element in its new cells, without effects and sounds.</summary>
    public void SetBaseElementForMove(ABaseElement element, Coord coord)
    {
        foreach (var offset in element.GetCoordOffsetList()) GetCell(coord + offset)?.SetBaseElement(element);
        element.SetCoord(coord);
        Register(element);
    }

    void Register(AElement element)
    {
        if (!_elementsByUID.TryAdd(element.UID, element)) return;
        if (element.GetMatchHitType() == MatchHitType.Remote) RemoteMatchHitElements.Add(element);
        if (element is ABaseElement sinker && sinker.ContainsSink()) Sinkers.Add(sinker);
    }

    void Unregister(AElement element)
    {
        if (!_elementsByUID.Remove(element.UID)) return;
        RemoteMatchHitElements.Remove(element);
        if (element is ABaseElement sinker) Sinkers.Remove(sinker);
    }

    void ForgetElements()
    {
        _elementsByUID.Clear();
        RemoteMatchHitElements.Clear();
        Sinkers.Clear();
    }

    /// <summary>Returns true if all cells that the element would cover at its new place are free.</summary>
    public bool IsValidMoveBaseElement(AElement element, Coord to)
    {
        foreach (var offset in element.GetCoordOffsetList())
            if (GetCell(to + offset) is not { Locked: false } cell || IsOccupied(cell, element)) return false;
        return true;
    }

    public bool IsValidMoveBaseElement(AElement element, Coord to, out bool hasNonCell, out bool hasLocked, out bool hasElement)
    {
        hasNonCell = hasLocked = hasElement = false;
        foreach (var offset in element.GetCoordOffsetList())
        {
            if (GetCell(to + offset) is not { } cell)
            {
                hasNonCell = true;
                continue;
            }
            hasLocked |= cell.Locked;
            hasElement |= IsOccupied(cell, element);
        }
        return !hasNonCell && !hasLocked && !hasElement;
    }

    static bool IsOccupied(BoardCell cell, AElement element) =>
        cell.BaseElement is { } other && other.UID != element.UID || cell.CoverElement is { } cover && cover.IsValidHold();

    /// <summary>Moves the element to other cells, but not its node: the caller does that. Returns false if there is no room.</summary>
    public bool MoveBaseElement(ABaseElement element, Coord to)
    {
        if (!IsValidMoveBaseElement(element, to)) return false;
        LeaveCells(element);
        SetBaseElementForMove(element, to);
        return true;
    }

    /// <summary>Returns the drawing order of a cell: higher rows are drawn over lower ones, and right cells over left ones.</summary>
    public static int GetBoardCellSortingOrder(Coord coord) =>
        coord.x * CellSortingOrderWidthUnit + coord.y * CellSortingOrderHeightUnit;

    public void UpdateElementTransform(AElement element)
    {
        element.Node.Scale = Vector2.One;
        element.Node.Rotation = 0;
        element.Node.WorldPosition = GetCell(element.Coord)!.Pos;
    }

    // ---- removing

    /// <summary>Removes the element from the board without killing it.</summary>
    public ABaseElement? RemoveBaseElement(Coord coord)
    {
        if (GetCell(coord, true)?.BaseElement is not { } element) return null;
        Unregister(element);
        LeaveCells(element);
        return element;
    }

    void LeaveCells(ABaseElement element)
    {
        foreach (var offset in element.GetCoordOffsetList())
            if (GetCell(element.Coord + offset, true) is { } cell && cell.BaseElement == element) cell.ResetBaseElement();
    }

    public ACoverElement? RemoveCoverElement(Coord coord)
    {
        if (GetCell(coord, true) is not { } here) return null;
        var element = here.CoverElement;
        if (element is not null)
        {
            Unregister(element);
            foreach (var offset in element.GetCoordOffsetList())
                if (GetCell(element.Coord + offset, true) is { } cell && cell.CoverElement?.UID == element.UID) cell.ResetCoverElement();
        }
        here.ResetCoverElement();
        return element;
    }

    /// <summary>Frees a single cell of an element, which stays on its other cells.</summary>
    public void RemoveBaseElementOnlyOnCoord(Coord coord) => GetCell(coord, true)?.ResetBaseElement();

    // Remove elements at once, without a death, a goal or a hit.

    public void DestroyBaseElement(Coord coord) => RemoveBaseElement(coord)?.Destroy();
    public void DestroyCoverElement(Coord coord) => RemoveCoverElement(coord)?.Destroy();

    public void ClearElements()
    {
        foreach (var cell in Cells)
        {
            if (cell.BaseElement is not null) DestroyBaseElement(cell.Coord);
            if (cell.CoverElement is not null) DestroyCoverElement(cell.Coord);
        }
        ForgetElements();
    }

    // ---- swapping the elements of two cells

    public static bool IsValidJumpTarget(BoardCell targetCell) =>
        targetCell.BaseElement is { } element && element.IsValidFalling() && element.GetJumpTypeForNonFalling() == JumpType.None
            && element.GetCoordOffsetList().Count < 2 && targetCell.CoverElement?.IsValidHold() is not true;

    public IEnumerator<Wait> ProcessSwapBE(Coord coord1, Coord coord2)
    {
        var (cell1, cell2) = (GetCell(coord1)!, GetCell(coord2)!);
        var (lock1, lock2) = (cell1.Lock(BoardCellLockID.SwapBE), cell2.Lock(BoardCellLockID.SwapBE));
        try
        {
            yield return Wait.NextFrame;
            var (element1, element2) = (RemoveBaseElement(coord1), RemoveBaseElement(coord2));
            Move(element1, coord2);
            Move(element2, coord1);
            while (element1?.IsPlayingOrLocked() is true || element2?.IsPlayingOrLocked() is true) yield return Wait.NextFrame;
        }
        finally
        {
            // Unlock the cells here, because this routine ends early if the jumping element dies on its way.
            lock1.Dispose();
            lock2.Dispose();
            InvalidatePieceFormNear(coord1);
            InvalidatePieceFormNear(coord2);
        }
    }

    void Move(ABaseElement? element, Coord coord)
    {
        if (element is null) return;
        SetBaseElementForMove(element, coord);
        element.Move(GetWorldPos(coord), false);
    }
}

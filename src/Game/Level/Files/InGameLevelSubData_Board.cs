namespace Fernwick;

/// <summary>Cells and the elements on them: the board of a level, its second layer of covers, or the elements that fall first. All worlds share the
/// data of a level: never change them in play.</summary>
public sealed partial class InGameLevelSubData_Board
{
    public const int PriorityDefault = 0;
    const int Width = Board.WidthMax, Height = Board.HeightMax;

    /// <summary>At most one cell for each place, sorted by y, then x: falls, spreads and deaths go through them in this order.</summary>
    public List<CellData> cellDataList = [];
    public List<PrePlayBoosterPriorityData>? prePlayBoosterPriorityDataList;

    public sealed partial class CellData
    {
        public Coord coord = Coord.none;

        public int baseElementID;
        public int baseElementStage;
        public List<string>? baseElementParamList;
        public int coverElementID;
        public int coverElementStage;
        public List<string>? coverElementParamList;

        // `senderCoord`: the cell from which elements fall into this one. `receiverCoord`: the cell into which they fall from here.
        public Coord senderCoord = Coord.none;
        public Coord receiverCoord = Coord.none;
    }

    /// <summary>Priority of a cell for power-ups that the player takes along: they start in the cells with the lowest numbers.
    /// Cells without an entry have 0.</summary>
    public sealed partial class PrePlayBoosterPriorityData
    {
        public Coord coord;
        public int priority;
    }

    // ---- cells

    public CellData? GetCellData(Coord coord) => cellDataList.Find(cell => cell.coord == coord);
    public bool ContainsCellData(Coord coord) => GetCellData(coord) is not null;

    /// <summary>Returns the cell at this place. Adds a new cell if there is none.</summary>
    public CellData AddCellData(Coord coord, bool setRandomPiece)
    {
        if (GetCellData(coord) is { } present) return present;
        var cell = new CellData { coord = coord, baseElementID = setRandomPiece ? ElementIDs.PieceRandom : ElementIDs.NoElement };
        cellDataList.Add(cell);
        return cell;
    }

    public int GetBaseElementCount(int baseElementID) => cellDataList.Count(cell => cell.baseElementID == baseElementID);
    public int GetCoverElementCount(int coverElementID) => cellDataList.Count(cell => cell.coverElementID == coverElementID);
    public int GetElementCount(int elementID) => GetBaseElementCount(elementID) + GetCoverElementCount(elementID);
    public bool ContainsElement(int elementID) => GetElementCount(elementID) > 0;

    // ---- the shape of the board

    /// <summary>Links every cell to the nearest ones above and below it, even over holes, and removes hidden rows.</summary>
    public void RefreshSpawnCells()
    {
        cellDataList.RemoveAll(cell => cell.coord.x is >= 0 and < Width && cell.coord.y is >= Height and < Height * 2);
        cellDataList.Sort((a, b) => a.coord.y != b.coord.y ? a.coord.y.CompareTo(b.coord.y) : a.coord.x.CompareTo(b.coord.x));
        var below = new Dictionary<int, CellData>();
        foreach (var cell in cellDataList)
        {
            cell.senderCoord = cell.receiverCoord = Coord.none;
            if (below.TryGetValue(cell.coord.x, out var receiver)) (cell.receiverCoord, receiver.senderCoord) = (receiver.coord, cell.coord);
            below[cell.coord.x] = cell;
        }
    }

    /// <summary>Returns the columns without any cell.</summary>
    public List<int> MakeInvalidX() => [.. Enumerable.Range(0, Width).Except(MakeValidX())];

    /// <summary>Returns the columns with a cell.</summary>
    public List<int> MakeValidX() =>
        [.. Enumerable.Range(0, Width).Where(x => cellDataList.Exists(cell => cell.coord.x == x && IsVisible(cell)))];

    public bool HasElementInInvalidX(List<int> invalidXList) =>
        cellDataList.Exists(cell => cell.baseElementID != ElementIDs.NoElement && IsVisible(cell) && invalidXList.Contains(cell.coord.x));

    static bool IsVisible(CellData cell) => cell.coord.y is >= 0 and < Height;

    /// <summary>Returns one number for each row from the bottom up, with one bit for each cell.</summary>
    public int[] CellsToIntArray()
    {
        var rows = new int[Height];
        foreach (var cell in cellDataList)
            if (IsVisible(cell) && cell.coord.x is >= 0 and < Width) rows[cell.coord.y] |= 1 << cell.coord.x;
        return rows[..(Array.FindLastIndex(rows, row => row != 0) + 1)];
    }

    /// <summary>Reads what `CellsToIntArray` returns. Call `RefreshSpawnCells` afterwards to link the cells.</summary>
    public void IntArrayToCells(int[] rows)
    {
        cellDataList.Clear();
        for (var y = 0; y < rows.Length; y++)
            for (var x = 0; x < Width; x++)
                if ((rows[y] & 1 << x) != 0) cellDataList.Add(new() { coord = new(x, y) });
    }

    // ---- starting cells of power-ups to take along

    public PrePlayBoosterPriorityData? GetPrePlayBoosterPriorityData(Coord coord) => prePlayBoosterPriorityDataList?.Find(row => row.coord == coord);
    public int GetPrePlayBoosterPriority(Coord coord) => GetPrePlayBoosterPriorityData(coord)?.priority ?? PriorityDefault;

    /// <summary>Returns true if the priority has changed.</summary>
    public bool SetPrePlayBoosterPriority(Coord coord, int priority)
    {
        if (priority == PriorityDefault) return RemovePrePlayBoosterPriority(coord);
        var row = GetPrePlayBoosterPriorityData(coord);
        if (row is null) (prePlayBoosterPriorityDataList ??= []).Add(row = new() { coord = coord });
        var changed = row.priority != priority;
        row.priority = priority;
        return changed;
    }

    public bool RemovePrePlayBoosterPriority(Coord coord)
    {
        var index = prePlayBoosterPriorityDataList?.FindLastIndex(row => row.coord == coord) ?? Numbers.InvalidIndex;
        if (index < 0) return false;
        prePlayBoosterPriorityDataList!.RemoveAt(index);
        return true;
    }
}

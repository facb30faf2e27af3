namespace Fernwick;

/// <summary>The playing field of a level: its cells, the hidden rows above them, and all elements. The rules are in `InGameLogic`.</summary>
public sealed partial class Board : Component
{
    public const int WidthMax = 9;
    public const int HeightMax = 11;
    public const int SpawnStartY = 11;
    public const int CellSortingOrderWidthUnit = 40;
    public const int CellSortingOrderHeightUnit = 400;

    /// <summary>Sizes of the cell arrays, with rows far above the spawn rows, because a falling element may ask for these.</summary>
    const int CellSlots = 19_800, CellSlotsInView = 9_900;

    /// <summary>Distance above the highest row, in cells, in which elements are still visible.</summary>
    const float ElementAreaMargin = 0.08f;

    readonly BoardCell?[] _cellAt = new BoardCell?[CellSlots], _visibleCellAt = new BoardCell?[CellSlotsInView];
    Node _posPivot = null!, _spawnPos = null!, _elementArea = null!, _beParent = null!, _ceParent = null!, _cellBgParent = null!,
        _sinkholeParent = null!;
    float _spawnPosAddY, _spawnPosStartY;

    // Corners of the rectangles around all cells, and around the visible ones.
    public Coord MinCoord { get; private set; } = Coord.none;
    public Coord MaxCoord { get; private set; } = Coord.none;
    public Coord MinCoordInView { get; private set; } = Coord.none;
    public Coord MaxCoordInView { get; private set; } = Coord.none;
    public List<Coord> CoordListInViewSortFree { get; } = [];

    /// <summary>Returns true if the place lies within the rectangle around the visible cells, even in a gap.</summary>
    public bool IsInView(Coord coord) =>
        coord.x >= MinCoordInView.x && coord.x <= MaxCoordInView.x && coord.y >= MinCoordInView.y && coord.y <= MaxCoordInView.y;

    /// <summary>Length of the longest way down, in cells.</summary>
    public int MaxHeight { get; private set; } = -1;
    public Node SpawnPos => _spawnPos;

    public InGameManager Manager { get; private set; } = null!;
    public IBoardRules Rules { get; private set; } = null!;

    /// <summary>Creates the products of elements.</summary>
    public Products Products { get; }

    public Board() => Products = new(this);

    public void Init(InGameManager manager, IBoardRules rules) => (Manager, Rules) = (manager, rules);

    // ---- set-up of a level

    /// <summary>Removes everything from the board. UIDs are not reset, so that each is unique for the life of the board.</summary>
    public void Reset()
    {
        ForgetElements();
        ReservedSpawns.Clear();
        _reservedElementIDs.Clear();
        CoordListInViewSortFree.Clear();
        SetCellList([]);
        SetCellListInView([]);
        LockedCells.Clear();
        SpawnStartCells.Clear();
    }

    public void SetSpawnStartCellList(List<BoardCell> cells) => SpawnStartCells = cells;
    public void SetSpawnPosStartY(float height) => _spawnPosStartY = height;
    public void SetSpawnPosAddY(float height) => _spawnPosAddY = height;
    public void SetMinCoord(Coord coord) => MinCoord = coord;
    public void SetMaxCoord(Coord coord) => MaxCoord = coord;
    public void SetMinCoordInView(Coord coord) => MinCoordInView = coord;
    public void SetMaxCoordInView(Coord coord) => MaxCoordInView = coord;
    public void SetMaxHeight(int height) => MaxHeight = height;

    /// <summary>Places a smaller board in the middle of the area of a full one.</summary>
    public void SetBoardCenter(Coord min, Coord max)
    {
        Node.Position = new((8 - min.x - max.x) * 0.5f, (10 - max.y - min.y) * 0.5f);
        _elementArea.Position = _posPivot.Position + new Vector2(0, max.y + 1 + ElementAreaMargin);
    }

    public void SetCellList(List<BoardCell> cells)
    {
        Fill(_cellAt, Cells, cells);
        Cells = cells;
        foreach (var cell in cells) cell.Link();
    }

    public void SetCellListInView(List<BoardCell> cells)
    {
        Fill(_visibleCellAt, CellsInView, cells);
        CellsInView = cells;
    }

    static void Fill(BoardCell?[] slots, List<BoardCell> old, List<BoardCell> cells)
    {
        foreach (var cell in old) slots[cell.Coord.MakeIntKey()] = null;
        foreach (var cell in cells) slots[cell.Coord.MakeIntKey()] = cell;
    }

    // ---- cells

    public BoardCell? GetCell(Coord coord, bool printError = false)
    {
        if (coord.x < 0 || coord.y < 0) return null;
        var key = coord.x + coord.y * Coord.KeyUnit;
        var isInside = (uint)key < CellSlots;
        var cell = isInside ? _cellAt[key] : null;
        if (cell is null && printError)
            Log.Error("Board",
                $"{(isInside ? "BoardCell is null. Coord" : "Invalid coord")} : {coord}, FileGroup : {Manager.StartInfo.fileLevelGroupID}, "
                    + $"FileLevel : {Manager.StartInfo.fileLevelID}");
        return cell;
    }

    public BoardCell? GetCellInView(Coord coord)
    {
        if (coord.x < 0 || coord.y < 0) return null;
        var key = coord.x + coord.y * Coord.KeyUnit;
        return (uint)key < CellSlotsInView ? _visibleCellAt[key] : null;
    }

    /// <summary>All cells, the lowest row first and each row from left to right. Many rules depend on this order.</summary>
    public List<BoardCell> Cells { get; private set; } = [];
    public List<BoardCell> CellsInView { get; private set; } = [];

    /// <summary>Cells that are locked, or locked for spawning only.</summary>
    public List<BoardCell> LockedCells { get; } = [];

    /// <summary>The lowest hidden cell of each column in which elements appear.</summary>
    public List<BoardCell> SpawnStartCells { get; private set; } = [];

    public ABaseElement? GetBaseElement(Coord coord) => GetCell(coord)?.BaseElement;
    public ACoverElement? GetCoverElement(Coord coord) => GetCell(coord)?.CoverElement;
    public ABaseElement? GetBaseElementInView(Coord coord) => GetCell(coord) is { Spawn: false } cell ? cell.BaseElement : null;

    /// <summary>Returns the lowest visible cell on the way down from this one, even if the way is blocked.</summary>
    public Coord GetBottomCoordInView(Coord coord)
    {
        var cell = GetCellInView(coord);
        while (cell is { CanFall: true } && GetCellInView(cell.ReceiverCoord) is { } below) cell = below;
        return cell?.Coord ?? coord;
    }

    /// <summary>Returns the number of cells on the way down from this one; -1 if there is no cell here.</summary>
    public int GetHeight(Coord coord)
    {
        var height = -1;
        // Broken level data may contain a circle of cells: stop after as many steps as there are cells.
        for (var cell = GetCell(coord); cell is not null && height <= Cells.Count; cell = cell.Receiver) height++;
        return height;
    }

    // ---- world positions: a cell is one unit wide

    public Vector2 GetRawWorldPos(int x, int y) => _posPivot.WorldPosition + new Vector2(x + 0.5f, y + 0.5f);

    /// <summary>Returns the centre of a cell. The hidden rows above the board begin at `_spawnPosStartY`, with gaps between them.</summary>
    public Vector2 GetWorldPos(Coord coord)
    {
        var pos = GetRawWorldPos(coord.x, coord.y);
        return coord.y < SpawnStartY
            ? pos : pos with { Y = _spawnPosStartY + (SpawnCellGap + 1) * (coord.y - SpawnStartY) };
    }

    /// <summary>Returns the cell at this position. The row is exact for visible cells only.</summary>
    public Coord GetCoord(Vector2 worldPos)
    {
        var pos = worldPos - _posPivot.WorldPosition;
        int x = (int)MathF.Floor(pos.X), y = (int)MathF.Floor(pos.Y);
        if (y <= MaxCoordInView.y) return new(x, y);
        var row = (int)MathF.Floor((worldPos.Y - _spawnPosStartY - _spawnPosAddY) / (SpawnCellGap + 1)) + SpawnStartY;
        return new(x, Math.Max(SpawnStartY, row));
    }

    float SpawnCellGap => Manager.ConstData.spawnCellGap;
}

namespace Fernwick;

/// <summary>Makes the board of the current episode from the player's record.</summary>
public sealed partial class MergePlay
{
    const int Episode1 = 1;

    /// <summary>Number of sorting orders that each cell has for its pictures.</summary>
    const int CellSortingOrders = 40;

    public void StartMergeSystem(bool resetCamera)
    {
        Log.Info("Merge", "start merge system.");
        if (resetCamera) Manager.CameraManager.ResetPos();
        var (mergeInfo, board) = (MergeInfo, Board);
        _shownElementIDs.Clear();
        _shownElementIDs.UnionWith(mergeInfo.mergeCollectionData.unlockedElementIDList);
        Manager.IsEpisodeClear = Episodes.CheckComplete(mergeInfo);
        ShowNewEpisodeButton?.Invoke();
        ShowInventoryCount?.Invoke();
        ShowAlbumCount?.Invoke();
        Manager.SetBackgroundView(mergeInfo.currentEpisodeID);
        var hasShip = mergeInfo.currentEpisodeID != Episode1 || IsShipBuilt(mergeInfo);
        board.ActiveShipObject(hasShip);
        if (hasShip) board.PlayShipAnim_Idle();
        board.SetIslandView(mergeInfo.currentEpisodeID);
        CreateMergeBoardCells(board);

        ResetLastRecommendElement();
        ResetLastRecommendSpawner();
        ResetInventoryIconRecommend();
        RecommendConsume(true);
    }

    public void RestartMergeSystem()
    {
        DestroyAll();
        StartMergeSystem(false);
    }

    public void DestroyAll()
    {
        (Manager.IsEpisodeClear, _hasPieceWithReward) = (false, false);
        Board.DestroyAllCell();
    }

    void CreateMergeBoardCells(MergeBoard board)
    {
        var mergeInfo = MergeInfo;
        foreach (var cellInfo in mergeInfo.mergeBoardData.mergeBoardCellDataList) CreateCell(board, mergeInfo, cellInfo.coord);
        foreach (var cellInfo in mergeInfo.mergeBoardData.mergeBoardCellDataList)
        {
            if (cellInfo.elementUID != 0) UpdateBaseElement(mergeInfo, cellInfo.coord);
            if (cellInfo.coverElementUID != 0) UpdateCoverElement(mergeInfo, cellInfo.coord);
        }
        SortCells(board);
    }

    void CreateCell(MergeBoard board, MergeData mergeInfo, Coord coord)
    {
        var isOnShip = mergeInfo.currentEpisodeID == Episode1 && IsShipCellCoord(coord);
        if (isOnShip && IsShipBuilt(mergeInfo)) return;
        var cell = Template.Get("Merge/Misc/mergeBoardCell").Instantiate(World.Current, board.CellParent).Require<MergeBoardCell>();
        cell.Init(coord);
        cell.Node.Position = isOnShip
            ? board.ShipCellZero.Position + GetCellPosition(coord - new Coord(MergeBoard.ShipCoordX, MergeBoard.ShipCoordY))
            : board.ZeroCoord.Position + GetCellPosition(coord);
        board.AddCell(cell);
    }

    // ---- sorting order

    /// <summary>Sorts cells from back to front. All cells of a large element follow each other,
    /// so that no other picture gets between its parts.</summary>
    static void SortCells(MergeBoard board)
    {
        var order = 0;
        foreach (var cell in board.Cells.OrderByDescending(static cell => DepthOf(cell.MergeBaseElement, cell.Coord))
            .ThenBy(static cell => (cell.MergeBaseElement?.Coord ?? cell.Coord).x)
            .ThenByDescending(static cell => cell.Coord.x + cell.Coord.y).ThenBy(static cell => cell.Coord.x))
        {
            cell.SortingOrder = order;
            order += CellSortingOrders;
        }
    }

    /// <summary>Returns how far back a cell lies. For a cell of a large element, returns the value of the element's middle.</summary>
    static float DepthOf(MergeBaseElement? element, Coord coord) =>
        element?.TableData is { } row
            ? element.Coord.x + element.Coord.y + (Math.Max(row.size_X, 1) + Math.Max(row.size_Y, 1)) / 2f - 1 : coord.x + coord.y;

    // ---- cells and positions

    /// <summary>Offset of the next cell along x: half a cell to the right and upward. Along y it is half a cell to the left and upward.</summary>
    Vector2 HalfCell => new Vector2((float)Constants.mergeBoardCellSize.x / Constants.mergeBoardCellSize.y, 1) * (Constants.mergeBoardCellHeight / 2);

    /// <summary>Returns the middle of a cell, relative to the middle of cell (0, 0).</summary>
    public Vector2 GetCellPosition(Coord coord) => HalfCell * new Vector2(coord.x - coord.y, coord.x + coord.y);

    /// <summary>Converts a point to coordinates with fractions. `position` is relative to the front corner of cell (0, 0).</summary>
    public Vector2 WorldToIsometric(Vector2 position)
    {
        var steps = position / HalfCell;
        return new Vector2(steps.Y + steps.X, steps.Y - steps.X) / 2;
    }

    /// <summary>Returns the coordinates at this point, even if no cell lies there. Returns `Coord.none` if x or y is below 0.</summary>
    public Coord GetCoord(Vector2 worldPosition)
    {
        var corner = Board.ZeroCoord.Position - HalfCell with { X = 0 };
        var place = WorldToIsometric(Board.CellParent.ToLocal(worldPosition) - corner);
        return place is { X: >= 0, Y: >= 0 } ? new((int)place.X, (int)place.Y) : Coord.none;
    }

    // ---- the ship of the first episode

    bool IsShipBuilt(MergeData mergeData) => mergeData.GetMergeBaseElementData(Constants.mergeShipElementID) is not null;
    public static bool IsShipCellCoord(Coord coord) => coord is { x: MergeBoard.ShipCoordX, y: >= MergeBoard.ShipCoordY };

    /// <summary>Returns the cell of the unfinished ship at this point, or `Coord.none`.
    /// Cells of the ship aren't drawn where their coordinates would put them.</summary>
    public Coord CheckShipCellCoordPos(Vector2 mouseWorldPos)
    {
        if (MergeInfo.currentEpisodeID != Episode1
            || Board.GetCell(new(MergeBoard.ShipCoordX, MergeBoard.ShipCoordY)) is not { MergeBaseElement: { } ship } first)
            return Coord.none;
        foreach (var offset in ship.GetCoordOffsetList())
        {
            if (Board.GetCell(first.Coord + offset) is not { } cell) continue;
            var distance = Vector2.Abs(cell.Node.ToLocal(mouseWorldPos));
            if (distance.X <= HalfCell.X && distance.Y <= HalfCell.Y) return cell.Coord;
        }
        return Coord.none;
    }
}

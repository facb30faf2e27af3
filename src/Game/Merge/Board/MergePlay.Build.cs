namespace Fernwick;

/// The board of the running episode is made from the player's record.
public sealed partial class MergePlay
{
    const int EPISODE_1 = 1;

    /// Between two cells there is room for the pictures of an element, one in front of the other.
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
        var hasShip = mergeInfo.currentEpisodeID != EPISODE_1 || IsShipBuilt(mergeInfo);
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
        (Manager.IsEpisodeClear, _hasPieceThatPays) = (false, false);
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
        var isOnShip = mergeInfo.currentEpisodeID == EPISODE_1 && IsShipCellCoord(coord);
        if (isOnShip && IsShipBuilt(mergeInfo)) return;
        var cell = Template.Get("Merge/Misc/mergeBoardCell").Instantiate(World.Current, board.CellParent).Require<MergeBoardCell>();
        cell.Init(coord);
        cell.Node.Position = isOnShip
            ? board.ShipCellZero.Position + GetCellPosition(coord - new Coord(MergeBoard.SHIP_COORD_X, MergeBoard.SHIP_COORD_Y))
            : board.ZeroCoord.Position + GetCellPosition(coord);
        board.AddCell(cell);
    }

    // ---- what stands in front of what

    /// From the back to the front. All cells of a large element follow each other, so nothing gets between its pictures.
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

    /// A large element stands on the middle of its rectangle; cells beside that lie behind it.
    static float DepthOf(MergeBaseElement? element, Coord coord) =>
        element?.TableData is { } row
            ? element.Coord.x + element.Coord.y + (Math.Max(row.size_X, 1) + Math.Max(row.size_Y, 1)) / 2f - 1 : coord.x + coord.y;

    // ---- cells and places

    /// Half a cell to the right and upward for a step along x, half a cell to the left and upward for one along y.
    Vector2 HalfCell => new Vector2((float)Constants.mergeBoardCellSize.x / Constants.mergeBoardCellSize.y, 1) * (Constants.mergeBoardCellHeight / 2);

    /// The middle of a cell, from the cell (0, 0) on.
    public Vector2 GetCellPosition(Coord coord) => HalfCell * new Vector2(coord.x - coord.y, coord.x + coord.y);

    /// The place on the board, in parts of cells, of a point seen from the front corner of the cell (0, 0).
    public Vector2 WorldToIsometric(Vector2 position)
    {
        var steps = position / HalfCell;
        return new Vector2(steps.Y + steps.X, steps.Y - steps.X) / 2;
    }

    /// Below 0 lies no cell.
    public Coord GetCoord(Vector2 worldPosition)
    {
        var corner = Board.ZeroCoord.Position - HalfCell with { X = 0 };
        var place = WorldToIsometric(Board.CellParent.ToLocal(worldPosition) - corner);
        return place is { X: >= 0, Y: >= 0 } ? new((int)place.X, (int)place.Y) : Coord.none;
    }

    // ---- the ship of the first episode

    bool IsShipBuilt(MergeData mergeData) => mergeData.GetMergeBaseElementData(Constants.mergeShipElementID) is not null;
    public static bool IsShipCellCoord(Coord coord) => coord is { x: MergeBoard.SHIP_COORD_X, y: >= MergeBoard.SHIP_COORD_Y };

    /// Its cells lie elsewhere than their coordinates say.
    public Coord CheckShipCellCoordPos(Vector2 mouseWorldPos)
    {
        if (MergeInfo.currentEpisodeID != EPISODE_1
            || Board.GetCell(new(MergeBoard.SHIP_COORD_X, MergeBoard.SHIP_COORD_Y)) is not { MergeBaseElement: { } ship } first)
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

namespace Fernwick;

/// <summary>Builds the board of a level: its cells with the hidden ones above them, and everything that lies on it.</summary>
public sealed partial class BoardMaker(InGameLogic logic) : ALevelRules(logic)
{
    /// <summary>Hidden cells above each column.</summary>
    const int SpawnRows = 11;

    /// <summary>True if an element of the level can jump up, which automatic players must take into account.</summary>
    public bool LevelHasJumpUpForAuto { get; private set; }

    /// <summary>Builds the board. `Spawner.InitSpawnInfo` must be called first: it chooses the colours.</summary>
    public void InitBoard()
    {
        Board.Reset();
        InitCells(Manager.LevelData_Board.cellDataList);

        var cover2Dict = new Dictionary<Coord, InGameLevelSubData_Board.CellData>();
        foreach (var cell in Manager.LevelData_BoardCover2.cellDataList)
        {
            if (cover2Dict.ContainsKey(cell.coord)) Log.Error("Level", $"Invalid Cover2 Coord. ID:{cell.coverElementID}, {cell.coord}");
            cover2Dict[cell.coord] = cell;
        }
        List<Coord> fixedPieces = [], randomPieces = [];
        foreach (var cell in Manager.LevelData_Board.cellDataList)
        {
            if (cell.baseElementID == ElementIDs.PieceRandom) randomPieces.Add(cell.coord);
            else Board.InitBaseElement(cell);
            if (ElementIDs.IsPieceID(cell.baseElementID)) fixedPieces.Add(cell.coord);
        }
        foreach (var cell in Manager.LevelData_Board.cellDataList) Board.InitCoverElement(cell, cover2Dict);
        Logic.Spawner.InitBoard_RandomPiece([.. randomPieces]);
        ShuffleForInitConnection(fixedPieces, randomPieces);

        InitReservedSpawns();
        var maxHeight = int.MinValue;
        foreach (var start in Board.SpawnStartCells) maxHeight = Math.Max(maxHeight, Board.GetHeight(start.ReceiverCoord));
        Board.SetMaxHeight(maxHeight);

        if (HasSinker()) Board.InitSinkhole();
        else Board.ResetSinkhole();
        if (Manager.EnabledView) Board.SetCellBGs();
        foreach (var element in Board.MakeElementList()) element.UpdateAfterInitBoard();
    }

    // ---- cells

    void InitCells(List<InGameLevelSubData_Board.CellData> cellDatas)
    {
        Coord min = Coord.max, max = Coord.min;
        var coords = new HashSet<Coord>(cellDatas.Count);
        foreach (var data in cellDatas)
        {
            min = new(Math.Min(min.x, data.coord.x), Math.Min(min.y, data.coord.y));
            max = new(Math.Max(max.x, data.coord.x), Math.Max(max.y, data.coord.y));
            coords.Add(data.coord);
        }
        Board.SetMinCoord(min);
        Board.SetMaxCoord(new(max.x, Board.SpawnStartY + SpawnRows - 1));
        Board.SetMinCoordInView(min);
        Board.SetMaxCoordInView(max);

        // `SpawnPos` is the place of the hidden cells above a full board. If the board has fewer rows, the hidden cells begin lower.
        Board.SetBoardCenter(min, max);
        var spawnY = Board.SpawnPos.WorldPosition.Y - (Board.HeightMax - 1 - max.y);
        Board.SetSpawnPosStartY(spawnY);
        Board.SetSpawnPosAddY(spawnY - Board.GetRawWorldPos(0, max.y + 1).Y);

        List<BoardCell> cells = new(cellDatas.Count * 2), visible = new(cellDatas.Count), starts = [];
        foreach (var data in cellDatas)
        {
            // A cell without a sender is the top of its column, and gets hidden cells above it.
            var isTop = !coords.Contains(data.senderCoord);
            var cell = new BoardCell(Board, data.coord, Board.GetWorldPos(data.coord),
                isTop ? data.coord.Up() : data.senderCoord, data.receiverCoord, false);
            visible.Add(cell);
            cells.Add(cell);
            Board.CoordListInViewSortFree.Add(data.coord);
            if (isTop) starts.Add(AddSpawnCells(cells, data.coord));
        }
        cells.Sort(static (a, b) => a.Coord.y != b.Coord.y ? a.Coord.y.CompareTo(b.Coord.y) : a.Coord.x.CompareTo(b.Coord.x));
        Board.SetCellList(cells);
        Board.SetCellListInView(visible);
        Board.SetSpawnStartCellList(starts);
    }

    /// <summary>Adds the hidden cells above a column. Returns the lowest of them.</summary>
    BoardCell AddSpawnCells(List<BoardCell> cells, Coord top)
    {
        var receiver = top;
        var first = cells.Count;
        for (var y = Board.SpawnStartY; y < Board.SpawnStartY + SpawnRows; y++)
        {
            var coord = new Coord(top.x, y);
            cells.Add(new(Board, coord, Board.GetWorldPos(coord), coord.Up(), receiver, true));
            receiver = coord;
        }
        return cells[first];
    }

    /// <summary>Returns true if any element of the level can leave the board at the lower end of its column.</summary>
    bool HasSinker()
    {
        foreach (var row in Manager.LevelData_Property.baseElementSpawnDataList ?? []) if (IsSinker(row.ID)) return true;
        return HasSinker(Manager.LevelData_Board) || HasSinker(Manager.LevelData_Board_Spawn);

        static bool HasSinker(InGameLevelSubData_Board board) =>
            board.cellDataList.Exists(static cell => IsSinker(cell.baseElementID) || IsSinker(cell.coverElementID));
        static bool IsSinker(int id) => id != 0 && ElementResManager.GetElementResource(id)?.offspringData.hasSinker is true;
    }

    // ---- elements that fall first

    void InitReservedSpawns()
    {
        var spawns = Manager.LevelData_Board_Spawn.cellDataList.ToDictionary(static cell => cell.coord);
        var queues = new Dictionary<Coord, List<ReservedSpawnData>>();
        foreach (var start in Board.SpawnStartCells)
        {
            var count = 0;
            var coord = new Coord(start.Coord.x, 0);
            // Links in broken level data may form a circle.
            for (; count < 500 && spawns.TryGetValue(coord, out var cell); coord = cell.senderCoord, count++)
            {
                if (!queues.TryGetValue(start.Coord, out var queue)) queues[start.Coord] = queue = [];
                if (cell.baseElementID == 0) continue;
                queue.Add(new() { beID = cell.baseElementID, beStage = cell.baseElementStage, beParamList = cell.baseElementParamList,
                    spawnStartCoord = start.Coord });
            }
            if (count > 100) Log.Error("Level", $"Too many iterate count : {count}");
        }
        Board.SetReservedSpawnInfoListDic(queues);
    }

    public void InitLevelHasJumpUpForAuto()
    {
        LevelHasJumpUpForAuto = Goals.GoalInfos.Exists(static goal => JumpsUp(goal.ID))
            || Logic.Spawner.SpawnInfos.Exists(static info => JumpsUp(info.ID)) || JumpsUpIn(Manager.LevelData_Board)
            || JumpsUpIn(Manager.LevelData_Board_Spawn) || JumpsUpIn(Manager.LevelData_BoardCover2);

        static bool JumpsUpIn(InGameLevelSubData_Board board) =>
            board.cellDataList.Exists(static cell => JumpsUp(cell.baseElementID) || JumpsUp(cell.coverElementID));
        static bool JumpsUp(int id) => id is not (0 or ElementIDs.NoCover) && ElementResManager.GetElementResource(id)?.HasJumpUpStage() is true;
    }
}

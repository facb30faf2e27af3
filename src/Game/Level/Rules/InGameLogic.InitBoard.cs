namespace Fernwick;

/// Builds the board of a level: its cells with the hidden ones above them, and everything that lies on it.
public sealed partial class InGameLogic
{
    /// Hidden cells above each column.
    const int SpawnRows = 11;

    /// After the entries of the spawns were made: they supply the colours.
    public void InitBoard()
    {
        _board.Reset();
        InitCells(_igm.LevelData_Board.cellDataList);

        var cover2Dict = new Dictionary<Coord, InGameLevelSubData_Board.CellData>();
        foreach (var cell in _igm.LevelData_BoardCover2.cellDataList)
        {
            if (cover2Dict.ContainsKey(cell.coord)) Log.Error("Level", $"Invalid Cover2 Coord. ID:{cell.coverElementID}, {cell.coord}");
            cover2Dict[cell.coord] = cell;
        }
        List<Coord> fixedPieces = [], randomPieces = [];
        foreach (var cell in _igm.LevelData_Board.cellDataList)
        {
            if (cell.baseElementID == ElementIDs.BE_ID_PIECE_RANDOM) randomPieces.Add(cell.coord);
            else _board.InitBaseElement(cell);
            if (ElementIDs.IsPieceID(cell.baseElementID)) fixedPieces.Add(cell.coord);
        }
        foreach (var cell in _igm.LevelData_Board.cellDataList) _board.InitCoverElement(cell, cover2Dict);
        InitBoard_RandomPiece([.. randomPieces]);
        ShuffleForInitConnection(fixedPieces, randomPieces);

        InitReservedSpawns();
        var maxHeight = int.MinValue;
        foreach (var start in _board.SpawnStartCells) maxHeight = Math.Max(maxHeight, _board.GetHeight(start.ReceiverCoord));
        _board.SetMaxHeight(maxHeight);

        if (HasSinker()) _board.InitSinkhole();
        else _board.ResetSinkhole();
        if (_igm.EnabledView) _board.SetCellBGs();
        foreach (var element in _board.MakeElementList()) element.UpdateAfterInitBoard();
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
        _board.SetMinCoord(min);
        _board.SetMaxCoord(new(max.x, Board.SPAWN_START_Y + SpawnRows - 1));
        _board.SetMinCoordInView(min);
        _board.SetMaxCoordInView(max);

        // The marker stands above a full board: with fewer rows, elements wait so much lower.
        _board.SetBoardCenter(min, max);
        var spawnY = _board.SpawnPos.WorldPosition.Y - (Board.HEIGHT_MAX - 1 - max.y);
        _board.SetSpawnPosStartY(spawnY);
        _board.SetSpawnPosAddY(spawnY - _board.GetRawWorldPos(0, max.y + 1).Y);

        List<BoardCell> cells = new(cellDatas.Count * 2), visible = new(cellDatas.Count), starts = [];
        foreach (var data in cellDatas)
        {
            // The top of a column has nothing above it but the hidden cells, which are made for it.
            var isTop = !coords.Contains(data.senderCoord);
            var cell = new BoardCell(_board, data.coord, _board.GetWorldPos(data.coord),
                isTop ? data.coord.Up() : data.senderCoord, data.receiverCoord, false);
            visible.Add(cell);
            cells.Add(cell);
            _board.CoordListInViewSortFree.Add(data.coord);
            if (isTop) starts.Add(AddSpawnCells(cells, data.coord));
        }
        cells.Sort(static (a, b) => a.Coord.y != b.Coord.y ? a.Coord.y.CompareTo(b.Coord.y) : a.Coord.x.CompareTo(b.Coord.x));
        _board.SetCellList(cells);
        _board.SetCellListInView(visible);
        _board.SetSpawnStartCellList(starts);
    }

    /// Answers the lowest of them, which feeds the top directly.
    BoardCell AddSpawnCells(List<BoardCell> cells, Coord top)
    {
        var receiver = top;
        var first = cells.Count;
        for (var y = Board.SPAWN_START_Y; y < Board.SPAWN_START_Y + SpawnRows; y++)
        {
            var coord = new Coord(top.x, y);
            cells.Add(new(_board, coord, _board.GetWorldPos(coord), coord.Up(), receiver, true));
            receiver = coord;
        }
        return cells[first];
    }

    /// Whether anything in the level leaves the board at the lower end of its column.
    bool HasSinker()
    {
        foreach (var row in _igm.LevelData_Property.baseElementSpawnDataList ?? []) if (IsSinker(row.ID)) return true;
        return HasSinker(_igm.LevelData_Board) || HasSinker(_igm.LevelData_Board_Spawn);

        static bool HasSinker(InGameLevelSubData_Board board) =>
            board.cellDataList.Exists(static cell => IsSinker(cell.baseElementID) || IsSinker(cell.coverElementID));
        static bool IsSinker(int id) => id != 0 && ElementResManager.GetElementResource(id)?.offspringData.hasSinker is true;
    }

    // ---- what falls first

    void InitReservedSpawns()
    {
        var spawns = _igm.LevelData_Board_Spawn.cellDataList.ToDictionary(static cell => cell.coord);
        var queues = new Dictionary<Coord, List<ReservedSpawnData>>();
        foreach (var start in _board.SpawnStartCells)
        {
            var count = 0;
            var coord = new Coord(start.Coord.x, 0);
            // Broken links may go round in a circle.
            for (; count < 500 && spawns.TryGetValue(coord, out var cell); coord = cell.senderCoord, count++)
            {
                if (!queues.TryGetValue(start.Coord, out var queue)) queues[start.Coord] = queue = [];
                if (cell.baseElementID == 0) continue;
                queue.Add(new() { beID = cell.baseElementID, beStage = cell.baseElementStage, beParamList = cell.baseElementParamList,
                    spawnStartCoord = start.Coord });
            }
            if (count > 100) Log.Error("Level", $"Too many iterate count : {count}");
        }
        _board.SetReservedSpawnInfoListDic(queues);
    }

    // ---- pieces of any colour

    /// As many of each colour as its rate says. The list is used up.
    public void InitBoard_RandomPiece(List<Coord> randomPieceCoordList)
    {
        var counts = GetPieceCounts(_initPieceSpawnInfoList, randomPieceCoordList.Count);
        for (var i = 0; i < counts.Length; i++)
        {
            var info = _initPieceSpawnInfoList[i];
            for (var n = 0; n < counts[i] && randomPieceCoordList.Count > 0; n++)
                SpawnBaseElement(info.ID, randomPieceCoordList.PopRandom(), info.stage, false);
        }
    }

    /// Shares out so many cells by the rates. Every entry gets one, as long as there are cells.
    internal static int[] GetPieceCounts(List<SpawnInfo> infos, int cellCount)
    {
        var counts = new int[infos.Count];
        var sum = 0;
        foreach (var info in infos) sum += info.initRate;
        var unit = (float)sum / cellCount;
        for (var i = 0; i < counts.Length; i++)
        {
            var count = infos[i].initRate / unit;
            counts[i] = float.IsFinite(count) ? Math.Max(1, (int)count) : 1;
        }

        for (var pass = 0; pass < 100; pass++)
        {
            var excess = -cellCount;
            foreach (var count in counts) excess += count;
            if (excess == 0) break;
            var step = Math.Sign(excess);
            for (var i = 0; i < counts.Length && excess != 0; i++)
            {
                if (step > 0 && counts[i] == 1) continue;
                counts[i] -= step;
                excess -= step;
            }
        }
        return counts;
    }

    /// Any colour of the level, by its rate on the first board.
    public int GetRandomInitPieceID()
    {
        var total = 0;
        foreach (var info in _initPieceSpawnInfoList) total += info.initRate;
        var random = World.Random.Range(0, total);
        foreach (var info in _initPieceSpawnInfoList)
        {
            if (random < info.initRate) return info.ID;
            random -= info.initRate;
        }
        Log.Error("Level", $"Invalid random chance. TotalChance : {total}, RandomValue : {random}");
        return _spawnInfoList.GetRandom().ID;
    }
}

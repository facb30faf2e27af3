namespace Fernwick;

/// <summary>Reads the drawings of a level: one sign for each cell, with the lowest row last.</summary>
public sealed partial class LevelText
{
    /// <summary>A sign with its place on the board.</summary>
    readonly record struct Drawn(int Line, Coord Coord, string Text);

    void Complain(Drawn cell, string message) => Complain(cell.Line, $"Cell {cell.Coord}, '{cell.Text}': {message}");

    /// <summary>Returns all cells except holes, from the lowest row up and from left to right.</summary>
    List<Drawn> Draw(string name)
    {
        var cells = new List<Drawn>();
        if (!_drawings.TryGetValue(name, out var rows)) return cells;
        if (rows.Count > Board.HeightMax)
            Complain(rows[0].Line, $"A drawing has {Board.HeightMax} rows at most, this one has {rows.Count}.");
        var width = Math.Min(Board.WidthMax, (_drawings.GetValueOrDefault("board") ?? rows).FirstOrDefault().Signs?.Length ?? 0);
        for (var y = 0; y < rows.Count; y++)
        {
            var row = rows[^(y + 1)];
            if (row.Signs.Length != width) Complain(row.Line, $"The row has {row.Signs.Length} cells instead of {width}.");
            for (var x = 0; x < row.Signs.Length; x++) if (row.Signs[x] != Hole) cells.Add(new(row.Line, new(x, y), row.Signs[x]));
        }
        return cells;
    }

    InGameLevelSubData_Board MakeBoard()
    {
        var board = new InGameLevelSubData_Board();
        foreach (var drawn in Draw("board"))
        {
            var cell = new InGameLevelSubData_Board.CellData { coord = drawn.Coord };
            (cell.baseElementID, cell.baseElementStage, cell.baseElementParamList) = ReadBaseElement(drawn);
            board.cellDataList.Add(cell);
        }
        if (board.cellDataList.Count == 0) Complain(1, "The level has no drawing 'board'.");
        board.RefreshSpawnCells();

        foreach (var drawn in Draw("covers"))
            if (drawn.Text != Any && FindCell(board, drawn) is { } cell)
                (cell.coverElementID, cell.coverElementStage, cell.coverElementParamList) = ReadElement(drawn, isCover: true);
        // The drawing marks the best places with the highest numbers; the game begins with the lowest.
        foreach (var drawn in Draw("boosters"))
            if (drawn.Text != Any && FindCell(board, drawn) is not null)
                board.SetPrePlayBoosterPriority(drawn.Coord, -ReadCount(drawn.Line, drawn.Text));

        CheckRoom(board);
        LinkPortals(board);
        return board;
    }

    /// <summary>Reads the second layer of covers, which appears when the first one is gone.</summary>
    InGameLevelSubData_Board MakeSecondCovers(InGameLevelSubData_Board board)
    {
        var covers = new InGameLevelSubData_Board();
        foreach (var drawn in Draw("covers2"))
        {
            if (drawn.Text == Any || FindCell(board, drawn) is null) continue;
            var cell = covers.AddCellData(drawn.Coord, setRandomPiece: false);
            (cell.coverElementID, cell.coverElementStage, cell.coverElementParamList) = ReadElement(drawn, isCover: true);
        }
        return covers;
    }

    /// <summary>Reads the elements that fall into each column first. After the last element in the drawing, random elements follow.</summary>
    InGameLevelSubData_Board MakeFirstSpawns()
    {
        var spawns = new InGameLevelSubData_Board();
        var drawing = Draw("first");
        foreach (var drawn in drawing)
        {
            if (!drawing.Exists(other => other.Coord.x == drawn.Coord.x && other.Coord.y >= drawn.Coord.y && other.Text != Any)) continue;
            var cell = spawns.AddCellData(drawn.Coord, setRandomPiece: false);
            (cell.baseElementID, cell.baseElementStage, cell.baseElementParamList) = ReadBaseElement(drawn);
            if (cell.baseElementID is not (ElementIDs.NoElement or ElementIDs.PieceRandom) && !Falls(cell.baseElementID))
                Complain(drawn, "It does not fall.");
            if (drawn.Coord.y > 0 && !spawns.ContainsCellData(drawn.Coord.Down())) Complain(drawn, "It never falls in: there is a hole below it.");
        }
        spawns.RefreshSpawnCells();
        return spawns;
    }

    InGameLevelSubData_Board MakeAfterClear(InGameLevelSubData_Board board)
    {
        var after = new InGameLevelSubData_Board();
        foreach (var drawn in Draw("after"))
        {
            if (FindCell(board, drawn) is null) continue;
            var cell = after.AddCellData(drawn.Coord, setRandomPiece: false);
            (cell.baseElementID, cell.baseElementStage, cell.baseElementParamList) = ReadBaseElement(drawn);
        }
        return after;
    }

    InGameLevelSubData_Board.CellData? FindCell(InGameLevelSubData_Board board, Drawn drawn)
    {
        var cell = board.GetCellData(drawn.Coord);
        if (cell is null) Complain(drawn, "The board has a hole here.");
        return cell;
    }

    // ---- elements

    (int id, int stage, List<string>? @params) ReadBaseElement(Drawn drawn) => drawn.Text switch
    {
        Any => (ElementIDs.PieceRandom, 1, null),
        Empty => (ElementIDs.NoElement, 0, null),
        _ => ReadElement(drawn, isCover: false),
    };

    /// <summary>Reads a sign, such as "C", or "C3" for the third stage.</summary>
    (int id, int stage, List<string>? @params) ReadElement(Drawn drawn, bool isCover)
    {
        var letters = drawn.Text.TrimEnd([.. "0123456789"]);
        var stage = letters == drawn.Text ? 1 : int.TryParse(drawn.Text[letters.Length..], out var number) ? number : 0;
        if (!_signs.TryGetValue(letters, out var sign)) Complain(drawn, "No element has this sign.");
        else if (ElementIDs.IsCoverElementID(sign.ID) != isCover)
            Complain(drawn, isCover ? "This is no cover." : "Covers have a drawing of their own.");
        else if (!ElementResManager.GetElementResource(sign.ID)!.IsReal()) Complain(drawn, "It never lies on a board.");
        else if (StageFault(sign.ID, stage) is { } fault) Complain(drawn, fault);
        else return (sign.ID, stage, sign.Params);
        return default;
    }

    /// <summary>Checks that large elements have room. They are drawn at their lower left cell;
    /// their other cells must be '_' or, for covers, '.'.</summary>
    void CheckRoom(InGameLevelSubData_Board board)
    {
        foreach (var cell in board.cellDataList)
        {
            CheckRoom(cell.baseElementID, cell.baseElementStage, static other => other.baseElementID);
            CheckRoom(cell.coverElementID, cell.coverElementStage, static other => other.coverElementID);

            void CheckRoom(int id, int stage, Func<InGameLevelSubData_Board.CellData, int> elementOf)
            {
                if (id == 0 || ElementResManager.GetElementResource(id) is not { } element) return;
                foreach (var offset in element.MakeCoordOffsetList(stage))
                {
                    if (offset == Coord.zero) continue;
                    var covered = board.GetCellData(cell.coord + offset);
                    if (covered is not null && elementOf(covered) == 0) continue;
                    Complain(LineOf(cell.coord),
                        $"Cell {cell.coord}: '{element.ElementName}' needs the cell {cell.coord + offset} too, and it is not free.");
                    return;
                }
            }
        }
    }

    int LineOf(Coord coord) => _drawings["board"][^(coord.y + 1)].Line;

    // ---- portals

    /// <summary>Links both ends of each portal: elements that fall into 'a>' come out of '>a'.</summary>
    void LinkPortals(InGameLevelSubData_Board board)
    {
        var portals = Draw("portals").FindAll(static cell => cell.Text != Any);
        if (portals.Count == 0) return;
        foreach (var exit in portals)
        {
            if (FindCell(board, exit) is not { } to || exit.Text.EndsWith('>')) continue;
            var entry = portals.Find(cell => cell.Text == exit.Text.TrimStart('>') + '>');
            if (!exit.Text.StartsWith('>') || entry.Text is null) Complain(exit, "A portal has two ends, like 'a>' and '>a'.");
            else if (board.GetCellData(entry.Coord) is { } from) Link(board, from, to);
        }
        foreach (var exit in portals)
            if (exit.Text.StartsWith('>') && IsCircle(board, exit.Coord)) Complain(exit, "Whatever falls in here comes back for ever.");
        foreach (var column in board.cellDataList.GroupBy(static cell => cell.coord.x))
        {
            var tops = column.Where(static cell => cell.senderCoord == Coord.none).ToList();
            if (tops.Count > 1) Complain(LineOf(tops[0].coord), $"Cell {tops[0].coord}: Nothing falls into it. A portal has cut its column.");
        }
    }

    static void Link(InGameLevelSubData_Board board, InGameLevelSubData_Board.CellData from, InGameLevelSubData_Board.CellData to)
    {
        if (board.GetCellData(from.receiverCoord) is { } below && below.senderCoord == from.coord) below.senderCoord = Coord.none;
        if (board.GetCellData(to.senderCoord) is { } above && above.receiverCoord == to.coord) above.receiverCoord = Coord.none;
        (from.receiverCoord, to.senderCoord) = (to.coord, from.coord);
    }

    static bool IsCircle(InGameLevelSubData_Board board, Coord start)
    {
        var steps = 0;
        for (var cell = board.GetCellData(start); cell is not null; cell = board.GetCellData(cell.receiverCoord))
            if (steps++ > board.cellDataList.Count) return true;
        return false;
    }
}

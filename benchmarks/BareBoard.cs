using Fernwick;

/// The least work that a level needs: taps, falling pieces and new ones on a plain array, without any other rule.
sealed class BareBoard
{
    const int Hole = -1, None = 0;

    readonly int[] cells = new int[Board.WIDTH_MAX * Board.HEIGHT_MAX];
    readonly Stack<int> group = [];
    int colors;

    public void Play(InGameLevelData_Editor level, ulong seed)
    {
        var random = new Rng(seed);
        colors = level.propertyData!.GetPieceColorCount();
        Array.Fill(cells, Hole);
        foreach (var cell in level.boardData!.cellDataList) cells[cell.coord.y * Board.WIDTH_MAX + cell.coord.x] = random.Range(1, colors + 1);
        for (int moves = level.briefData!.moveCount, taps = 0; moves > 0 && taps < 1000; taps++)
        {
            var cell = random.Range(0, cells.Length);
            if (cells[cell] == Hole || !Clear(cell)) continue;
            moves--;
            for (var x = 0; x < Board.WIDTH_MAX; x++) Fall(x, random);
        }
    }

    /// Clears the group of this piece. Returns false for a piece without a partner, which stays.
    bool Clear(int start)
    {
        var (color, count) = (cells[start], 0);
        group.Push(start);
        while (group.TryPop(out var cell))
        {
            if (cells[cell] != color) continue;
            cells[cell] = None;
            count++;
            var x = cell % Board.WIDTH_MAX;
            if (x > 0) group.Push(cell - 1);
            if (x < Board.WIDTH_MAX - 1) group.Push(cell + 1);
            if (cell >= Board.WIDTH_MAX) group.Push(cell - Board.WIDTH_MAX);
            if (cell + Board.WIDTH_MAX < cells.Length) group.Push(cell + Board.WIDTH_MAX);
        }
        if (count == 1) cells[start] = color;
        return count > 1;
    }

    void Fall(int x, Rng random)
    {
        var lowest = x;
        for (var cell = x; cell < cells.Length; cell += Board.WIDTH_MAX)
        {
            if (cells[cell] is Hole or None) continue;
            while (cells[lowest] == Hole) lowest += Board.WIDTH_MAX;
            (cells[lowest], cells[cell]) = (cells[cell], cell == lowest ? cells[cell] : None);
            lowest += Board.WIDTH_MAX;
        }
        for (; lowest < cells.Length; lowest += Board.WIDTH_MAX) if (cells[lowest] == None) cells[lowest] = random.Range(1, colors + 1);
    }
}

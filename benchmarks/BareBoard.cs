using Fernwick;

/// <summary>The least work that a level needs: taps, falling pieces and new ones on a plain array, without any other rule.</summary>
sealed class BareBoard
{
    const int Hole = -1, None = 0;

    readonly int[] _cells = new int[Board.WidthMax * Board.HeightMax];
    readonly Stack<int> _group = [];
    int _colors;

    public void Play(InGameLevelData_Editor level, ulong seed)
    {
        var random = new Rng(seed);
        _colors = level.propertyData!.GetPieceColorCount();
        Array.Fill(_cells, Hole);
        foreach (var cell in level.boardData!.cellDataList) _cells[cell.coord.y * Board.WidthMax + cell.coord.x] = random.Range(1, _colors + 1);
        for (int moves = level.briefData!.moveCount, taps = 0; moves > 0 && taps < 1000; taps++)
        {
            var cell = random.Range(0, _cells.Length);
            if (_cells[cell] == Hole || !Clear(cell)) continue;
            moves--;
            for (var x = 0; x < Board.WidthMax; x++) Fall(x, random);
        }
    }

    /// <summary>Clears the group of this piece. Returns false for a piece without a partner, which stays.</summary>
    bool Clear(int start)
    {
        var (color, count) = (_cells[start], 0);
        _group.Push(start);
        while (_group.TryPop(out var cell))
        {
            if (_cells[cell] != color) continue;
            _cells[cell] = None;
            count++;
            var x = cell % Board.WidthMax;
            if (x > 0) _group.Push(cell - 1);
            if (x < Board.WidthMax - 1) _group.Push(cell + 1);
            if (cell >= Board.WidthMax) _group.Push(cell - Board.WidthMax);
            if (cell + Board.WidthMax < _cells.Length) _group.Push(cell + Board.WidthMax);
        }
        if (count == 1) _cells[start] = color;
        return count > 1;
    }

    void Fall(int x, Rng random)
    {
        var lowest = x;
        for (var cell = x; cell < _cells.Length; cell += Board.WidthMax)
        {
            if (_cells[cell] is Hole or None) continue;
            while (_cells[lowest] == Hole) lowest += Board.WidthMax;
            (_cells[lowest], _cells[cell]) = (_cells[cell], cell == lowest ? _cells[cell] : None);
            lowest += Board.WidthMax;
        }
        for (; lowest < _cells.Length; lowest += Board.WidthMax) if (_cells[lowest] == None) _cells[lowest] = random.Range(1, _colors + 1);
    }
}

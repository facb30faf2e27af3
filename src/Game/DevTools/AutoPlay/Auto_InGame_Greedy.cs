namespace Fernwick;

/// <summary>Plays like a person who looks at the whole board but only one move ahead: works towards the goals, and saves power-ups for good moments.
/// Moves are only rated, not tried on the board: so thousands of games take seconds.</summary>
public class Auto_InGame_Greedy : AAuto_InGame_ByMove
{
    // Worth of each effect of a move. A hit on a blocker that is a goal is worth 1.
    const float GoalPiece = 0.5f, OtherBlocker = 0.3f, StepOfSinker = 0.6f, RemoteHit = 0.6f, LastHit = 0.3f, Nearness = 0.5f, Habit = 0.02f;

    /// <summary>Part of a power-up's worth that is lost by using it now. This part is smaller if there are more power-ups.</summary>
    const float Patience = 0.9f;

    /// <summary>With this number of moves left, power-ups are not saved any more.</summary>
    const int Hurry = 3;

    /// <summary>Part of the moves that are made at random, from 0 to 1.</summary>
    readonly float _carelessness = 0;

    readonly HashSet<Coord> _seen = [], _hits = [];
    readonly HashSet<uint> _counted = [];
    readonly List<Coord> _group = [], _visited = [], _targets = [];
    readonly List<ABE_PowerUp> _powerUps = [];
    int _powerUpsOnBoard;

    /// <summary>All possible moves, and their worth.</summary>
    protected List<(Coord Coord, float Worth)> Ranked { get; } = [];

    public override int Version => 9;

    protected override Coord? FindMove()
    {
        var (best, bestWorth) = ((Coord?)null, float.MinValue);
        var isCareless = _carelessness > 0 && World.Random.Value < _carelessness;
        _seen.Clear();
        Ranked.Clear();
        FindTargets();
        foreach (var cell in Manager.Board.CellsInView)
        {
            if (_seen.Contains(cell.Coord) || cell.CoverElement?.IsValidBETouch() is false) continue;
            if (WorthOf(cell) is not { } worth) continue;
            if (isCareless) worth = World.Random.Value;
            Ranked.Add((cell.Coord, worth));
            if (worth <= bestWorth) continue;
            (best, bestWorth) = (cell.Coord, worth);
        }
        return best;
    }

    void FindTargets()
    {
        _targets.Clear();
        _powerUpsOnBoard = Manager.Board.CellsInView.Count(static cell => cell.BaseElement is ABE_PowerUp);
        foreach (var cell in Manager.Board.CellsInView)
        {
            if (cell.BaseElement?.IsValidSink() is true) AddWayDown(cell);
            else if (cell.CoverElement is { } cover && IsWanted(cover) || cell.BaseElement is { } element && element.IsBlocker() && IsWanted(element))
                _targets.Add(cell.Coord);
        }
    }

    void AddWayDown(BoardCell sinker)
    {
        for (var cell = Manager.Board.GetCellInView(sinker.ReceiverCoord); cell is not null; cell = Manager.Board.GetCellInView(cell.ReceiverCoord))
            _targets.Add(cell.Coord);
    }

    float? WorthOf(BoardCell cell) => cell.BaseElement switch
    {
        BE_Piece piece => WorthOfMatch(cell.Coord, piece.PieceColorType),
        ABE_PowerUp powerUp => WorthOfPowerUp(powerUp),
        _ => null,
    };

    // ---- groups

    float? WorthOfMatch(Coord start, PieceColorType color)
    {
        var (logic, board) = (Manager.Logic, Manager.Board);
        _group.Clear();
        _hits.Clear();
        _counted.Clear();
        if (!logic.Matches.IsValidMatch(start, color)) return null;
        _group.Add(start);
        _seen.Add(start);
        for (var i = 0; i < _group.Count; i++)
            foreach (var next in (ReadOnlySpan<Coord>)[_group[i].Left(), _group[i].Right(), _group[i].Up(), _group[i].Down()])
            {
                if (_group.Contains(next)) continue;
                if (!logic.Matches.IsValidMatch(next, color)) _hits.Add(next);
                else if (_seen.Add(next)) _group.Add(next);
            }
        if (_group.Count < 2) return null;

        var worth = Habit * _group.Count + ValueOf(logic.PowerUps.GetPowerUpTypeOfPieceCount(_group.Count));
        foreach (var coord in _group) worth += WorthOfClearing(board.GetCellInView(coord)!);
        foreach (var coord in _hits)
        {
            if (board.GetCellInView(coord) is not { } cell) continue;
            if (cell.CoverElement is { } cover && cover.IsValidSideMatchHit(color)) worth += WorthOfHit(cover);
            if (cell.BaseElement is { } element && cell.CoverElement?.IsValidBEMatchHit() is not false && element.IsValidSideMatchHit(color))
                worth += WorthOfHit(element);
        }
        foreach (var element in board.Elements) if (element.IsValidRemoteMatchHit(color)) worth += RemoteHit;
        return worth + Nearness / (1 + DistanceToTarget());
    }

    /// <summary>Returns the steps between the group and the nearest target.
    /// A move near a target mixes the pieces there, which helps the next match.</summary>
    int DistanceToTarget()
    {
        var nearest = int.MaxValue / 2;
        foreach (var target in _targets) foreach (var coord in _group)
            nearest = Math.Min(nearest, Math.Abs(target.x - coord.x) + Math.Abs(target.y - coord.y));
        return nearest;
    }

    // ---- power-ups

    /// <summary>Returns the worth of everything that the power-up hits, minus the worth of keeping it for later.</summary>
    float WorthOfPowerUp(ABE_PowerUp powerUp)
    {
        _powerUps.Clear();
        _visited.Clear();
        _counted.Clear();
        Manager.Logic.PowerUps.RecurGetConnectedPowerUpList(_visited, _powerUps, powerUp.Coord);
        var worth = 0f;
        foreach (var each in _powerUps)
        {
            _seen.Add(each.Coord);
            if (Manager.GoalManager.MoveCount > Hurry) worth -= ValueOf(each.PowerUpType) * Patience / (1 + _powerUpsOnBoard);
        }
        foreach (var cell in Manager.Board.CellsInView) if (IsReached(cell, powerUp)) worth += WorthOfBlast(cell, powerUp.PowerUpType);
        return worth;
    }

    bool IsReached(BoardCell cell, ABE_PowerUp start)
    {
        var (lines, areas, colors) = (Count(PowerUpType.Line), Count(PowerUpType.Area), Count(PowerUpType.Color));
        int x = Math.Abs(cell.Coord.x - start.Coord.x), y = Math.Abs(cell.Coord.y - start.Coord.y);
        if (colors > 1) return true;
        if (colors == 1)
        {
            var color = _powerUps.Find(static each => each.PowerUpType == PowerUpType.Color)!.GetPieceColorType();
            // Each piece of this colour becomes a copy of the other power-up, which also hits the cells beside it.
            return IsColor(cell.Coord) || lines + areas > 0
                && (IsColor(cell.Coord.Left()) || IsColor(cell.Coord.Right()) || IsColor(cell.Coord.Up()) || IsColor(cell.Coord.Down()));
            bool IsColor(Coord coord) => Manager.Board.GetCellInView(coord)?.BaseElement is BE_Piece piece && piece.PieceColorType == color;
        }
        if (areas > 1) return x <= 3 && y <= 3;
        if (areas == 1) return lines > 0 ? x <= 1 || y <= 1 : x <= 1 && y <= 1;
        if (lines > 1) return x == 0 || y == 0;
        return start is BE_PowerUp_Line { LineDirType: LineDirType.Vertical } ? x == 0 : y == 0;
    }

    int Count(PowerUpType type) => _powerUps.Count(each => each.PowerUpType == type);

    float WorthOfBlast(BoardCell cell, PowerUpType type)
    {
        if (cell.CoverElement is { } cover && cover.IsValidPowerUpHit(type)) return WorthOfHit(cover);
        if (cell.BaseElement is not { } element) return 0;
        if (element.IsPiece()) return WorthOfClearing(cell);
        return element.IsValidPowerUpHit(type) ? WorthOfHit(element) : 0;
    }

    static float ValueOf(PowerUpType type) => type switch
    {
        PowerUpType.Line => 1.5f,
        PowerUpType.Area => 2.5f,
        PowerUpType.Color => 5,
        _ => 0,
    };

    // ---- hits

    /// <summary>Returns the worth of clearing a cell: its piece may be a goal, and the elements above fall.</summary>
    float WorthOfClearing(BoardCell cell)
    {
        var worth = cell.BaseElement is { } piece && IsWanted(piece) ? GoalPiece : 0;
        return worth + (cell.CoverElement is { } cover ? WorthOfHit(cover) : WorthOfWayDown(cell.Coord));
    }

    /// <summary>Returns the worth of freeing a cell below elements that have to reach the ground.</summary>
    float WorthOfWayDown(Coord coord)
    {
        var (board, worth) = (Manager.Board, 0f);
        for (var cell = board.GetCellInView(coord); cell is not null; cell = board.GetCellInView(cell.SenderCoord))
            if (cell.BaseElement?.IsValidSink() is true) worth += StepOfSinker;
        return worth;
    }

    /// <summary>Returns the worth of a hit. Large elements cover several cells, but count once.</summary>
    float WorthOfHit(AElement element)
    {
        if (!element.IsBlocker()) return WorthOfWayDown(element.Coord);
        if (!element.IsValidMultiMatchHit() && !_counted.Add(element.UID)) return 0;
        return (IsWanted(element) ? 1 : OtherBlocker) + LastHit / Math.Max(1, element.GetStage()) + WorthOfWayDown(element.Coord);
    }

    bool IsWanted(AElement element)
    {
        foreach (var goal in Manager.GoalManager.GoalInfos)
            if (goal.enabled && goal.remainingCount > 0
                && (goal.ID == element.ID || goal.ID == element.GroupGoalID || element.offspringData.possibleGoals.Contains(goal.ID))) return true;
        return false;
    }
}

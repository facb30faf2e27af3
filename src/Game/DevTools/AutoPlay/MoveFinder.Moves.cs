namespace Fernwick;

/// <summary>Lists the moves of a board. Of several taps with the same effect, only one is tried.</summary>
public sealed partial class MoveFinder
{
    List<Coord> FindMoves()
    {
        var board = Manager.Board;
        List<Coord> moves = [], visited = [], skipped = [];
        foreach (var cell in board.CellsInView)
        {
            if (skipped.Contains(cell.Coord)) continue;
            if (cell.BaseElement is BE_Piece piece) SkipRestOfGroup(piece, cell.Coord, skipped);
            else if (cell.BaseElement is not ABE_PowerUp) continue;
            else if (_optimizeCCCombination) SkipSameCombinations(cell.Coord, visited, skipped);
            moves.Add(cell.Coord);
        }
        return moves;
    }

    /// <summary>Skips other cells of the same group. A small group disappears in the same way from every cell. A large group leaves a power-up, which
    /// falls down from the tapped cell: so of the group's cells above each other, only the lowest is tried.</summary>
    void SkipRestOfGroup(BE_Piece piece, Coord coord, List<Coord> skipped)
    {
        var (manager, group) = (Manager, new List<Coord>());
        manager.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, coord, group);
        if (group.Count < manager.Logic.PowerUps.RequirePieceCountMinForGeneratePowerUp) skipped.AddRange(group);
        else
        {
            for (var above = coord.Up(); manager.Board.GetBaseElementInView(above) is BE_Piece other
                && other.PieceColorType == piece.PieceColorType; above = above.Up()) skipped.Add(above);
        }
    }

    /// <summary>Skips power-ups whose tap has the same effect as a tap on another one of the group. With several colour power-ups in the group, all
    /// taps have the same effect; with a single one, all taps on power-ups of the same kind.</summary>
    void SkipSameCombinations(Coord coord, List<Coord> visited, List<Coord> skipped)
    {
        var group = new List<ABE_PowerUp>();
        Manager.Logic.PowerUps.RecurGetConnectedPowerUpList(visited, group, coord);
        if (group.Count < 2) return;
        var colors = group.Count(static powerUp => powerUp.PowerUpType == PowerUpType.Color);
        if (colors == 0) return;
        var (hasLine, hasArea) = (false, false);
        foreach (var powerUp in group)
        {
            var isLine = powerUp.PowerUpType == PowerUpType.Line;
            if (colors > 1 || (isLine ? hasLine : hasArea) && powerUp.PowerUpType != PowerUpType.Color) skipped.Add(powerUp.Coord);
            hasLine |= isLine;
            hasArea |= powerUp.PowerUpType == PowerUpType.Area;
        }
    }
}

namespace Fernwick;

/// Taps that would do the same are tried once.
public sealed partial class MoveFinder
{
    List<Coord> FindMoves()
    {
        var board = Manager.Board;
        List<Coord> moves = [], visited = [], closed = [];
        foreach (var cell in board.CellsInView)
        {
            if (closed.Contains(cell.Coord)) continue;
            if (cell.BaseElement is BE_Piece piece) CloseLikePiece(piece, cell.Coord, closed);
            else if (cell.BaseElement is not ABE_PowerUp) continue;
            else if (_optimizeCCCombination) CloseLikePowerUp(cell.Coord, visited, closed);
            moves.Add(cell.Coord);
        }
        return moves;
    }

    /// A small group goes the same way wherever it is tapped. A large one leaves its power-up there, which falls down its own colour.
    void CloseLikePiece(BE_Piece piece, Coord coord, List<Coord> closed)
    {
        var (manager, group) = (Manager, new List<Coord>());
        manager.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, coord, group);
        if (group.Count < manager.Logic.PowerUps.RequirePieceCountMinForGeneratePowerUp) closed.AddRange(group);
        else
        {
            for (var above = coord.Up(); manager.Board.GetBaseElementInView(above) is BE_Piece other
                && other.PieceColorType == piece.PieceColorType; above = above.Up()) closed.Add(above);
        }
    }

    /// Of a group with one colour power-up, only the first of each other kind makes a difference; with several of them, none does.
    void CloseLikePowerUp(Coord coord, List<Coord> visited, List<Coord> closed)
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
            if (colors > 1 || (isLine ? hasLine : hasArea) && powerUp.PowerUpType != PowerUpType.Color) closed.Add(powerUp.Coord);
            hasLine |= isLine;
            hasArea |= powerUp.PowerUpType == PowerUpType.Area;
        }
    }
}

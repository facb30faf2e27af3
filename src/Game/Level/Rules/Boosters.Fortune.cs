namespace Fernwick;

/// <summary>The wheel of fortune turns one piece into a power-up, where that is of most use.</summary>
public sealed partial class Boosters
{
    bool IsValidBoosterInput_Fortune()
    {
        foreach (var cell in Board.CellsInView)
            if (cell.BaseElement?.IsPiece() is true && (cell.CoverElement is not { } cover || cover.IsValidBETouch() && !cover.IsValidHold()))
                return true;
        return false;
    }

    bool RunBooster_Fortune()
    {
        if (!IsValidBoosterInput_Fortune()) return false;
        StartRoutine(ProcessRunBooster_Fortune());
        return true;
    }

    IEnumerator<Wait> ProcessRunBooster_Fortune()
    {
        using var move = Board.Lock(InGameLogicLockType.Booster);
        var type = (PowerUpType)World.Random.Range(1, 4);
        var color = PieceColorType.None;
        if (type == PowerUpType.Color) color = Logic.Spawner.GetRandomAvailableColor();
        var id = type switch
        {
            PowerUpType.Line => ElementIDs.GetPowerUpID_Line(Logic.PowerUps.FlipLineDir()),
            PowerUpType.Area => ElementIDs.PowerUpArea,
            _ => ElementIDs.GetPowerUpID_Color(color),
        };

        var places = FindPiecesBesidePowerUps();
        if (places.Count == 0) places = FindPiecesThatReach(type);
        if (places.Count == 0) places = FindUsablePieces();
        if (color != PieceColorType.None
            && places.FindAll(coord => Board.GetBaseElement(coord)!.GetPieceColorType() == color) is { Count: > 0 } same) places = same;
        PutPowerUp(id, places.GetRandom());
        World.Sounds.Play("sfx_booster_random_use2");
        Logic.PieceForms.UpdatePieceForm();
        yield return Wait.NextFrame;
    }

    public void PutPowerUp(int powerUpID, Coord coord)
    {
        if (Board.ChangeBaseElement(powerUpID, coord) is { } powerUp && !Logic.IsFastMode()
            && Manager.ShowEffect("Effect/PrePlayBooster/PutPrePlayBooster", Board.GetWorldPos(coord)) is { } effect) powerUp.AttachEffect(effect);
        Logic.PowerUps.UpdatePowerUpMatchConnectedShadow();
    }

    public List<Coord> FindUsablePieces()
    {
        var coords = new List<Coord>();
        foreach (var cell in Board.CellsInView)
            if (cell.BaseElement?.IsPiece() is true && cell.CoverElement?.IsValidBETouch() is not false) coords.Add(cell.Coord);
        return coords;
    }

    /// <summary>Returns pieces beside power-ups: only those where a new power-up would join the fewest others.</summary>
    List<Coord> FindPiecesBesidePowerUps()
    {
        var coords = new List<Coord>();
        var fewest = int.MaxValue;
        foreach (var coord in FindUsablePieces())
        {
            var count = CountConnectedPowerUps(coord);
            if (count == 0 || count > fewest) continue;
            if (count < fewest) coords.Clear();
            fewest = count;
            coords.Add(coord);
        }
        return coords;
    }

    int CountConnectedPowerUps(Coord coord)
    {
        var visited = new List<Coord> { coord };
        return CountNear(coord);

        int CountNear(Coord at) => Count(at.Up()) + Count(at.Down()) + Count(at.Left()) + Count(at.Right());

        int Count(Coord at)
        {
            if (visited.Contains(at)) return 0;
            visited.Add(at);
            return Board.GetBaseElement(at)?.IsPowerUp() is true ? 1 + CountNear(at) : 0;
        }
    }

    /// <summary>Returns the pieces from where the power-up may hit blockers. For a firecracker, looks in a random direction, which need not be that
    /// of the firecracker. For a star bomb, a piece is listed once for each column with blockers, so it is more likely to be chosen.</summary>
    List<Coord> FindPiecesThatReach(PowerUpType type)
    {
        var coords = new List<Coord>();
        var distance = (ElementResManager.GetElementResource(ElementIDs.PowerUpArea) as BE_PowerUp_Area)?.Distance ?? 1;
        var (min, max) = (Board.MinCoordInView, Board.MaxCoordInView);
        foreach (var coord in FindUsablePieces())
        {
            if (type == PowerUpType.Color) coords.Add(coord);
            else if (type == PowerUpType.Line)
            {
                var isRow = World.Random.Range(0, 2) == 0;
                if (isRow ? HasTarget(min.x, max.x, coord.y, coord.y) : HasTarget(coord.x, coord.x, min.y, max.y)) coords.Add(coord);
            }
            else for (var x = coord.x - distance; x <= coord.x + distance; x++) if (HasTarget(x, x, coord.y - distance, coord.y + distance))
                coords.Add(coord);
        }
        return coords;

        bool HasTarget(int fromX, int toX, int fromY, int toY)
        {
            for (var x = fromX; x <= toX; x++)
                for (var y = fromY; y <= toY; y++)
                    if (Board.GetCellInView(new(x, y)) is { } cell && (cell.CoverElement is not null || cell.BaseElement?.IsBlocker() is true))
                        return true;
            return false;
        }
    }
}

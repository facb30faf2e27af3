namespace Fernwick;

/// <summary>Scores the power-ups on the board in the same unit as blockers: players with strong power-ups need less help.</summary>
public sealed partial class BlockerScores
{
    readonly List<Coord> _visitedForPowerUpScore = [];
    readonly List<ABE_PowerUp> _connectedPowerUps = [];

    /// <summary>Returns the score of all single power-ups, plus that of the best group that can be combined.</summary>
    public int GetPowerUpScoreOnBoard()
    {
        var (sum, best) = (0, 0);
        _visitedForPowerUpScore.Clear();
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not ABE_PowerUp) continue;
            _connectedPowerUps.Clear();
            Logic.PowerUps.RecurGetConnectedPowerUpList(_visitedForPowerUpScore, _connectedPowerUps, cell.Coord);
            if (_connectedPowerUps.Count == 1) sum += GetSingleScore(_connectedPowerUps[0].ID);
            else if (_connectedPowerUps.Count > 1) best = Math.Max(best, GetCombinationScore(_connectedPowerUps));
        }
        return best + sum;
    }

    static int GetSingleScore(int powerUpID)
    {
        var constants = ConstDataManager.I.Data;
        if (ElementIDs.IsPowerUpID_Line(powerUpID)) return constants.powerUpScore_LB;
        if (ElementIDs.IsPowerUpID_Area(powerUpID)) return constants.powerUpScore_AB;
        return ElementIDs.IsPowerUpID_Color(powerUpID) ? constants.powerUpScore_CC : 0;
    }

    int GetCombinationScore(List<ABE_PowerUp> powerUpList)
    {
        var constants = ConstDataManager.I.Data;
        var type = GetPowerUpCombinationTypeForScore(powerUpList, out var color);
        return type switch
        {
            PowerUpType.Line_Line => constants.powerUpScore_LB * constants.powerUpCombinationScoreWeight_LB_LB,
            PowerUpType.Area_Line => constants.powerUpScore_LB * constants.powerUpCombinationScoreWeight_AB_LB,
            PowerUpType.Area_Area => constants.powerUpScore_AB * constants.powerUpCombinationScoreWeight_AB_AB,
            PowerUpType.Color_Line => GetPieceCountForColorPowerUpCombinationScore(color, type) * constants.powerUpScore_LB,
            PowerUpType.Color_Area => GetPieceCountForColorPowerUpCombinationScore(color, type) * constants.powerUpScore_AB,
            PowerUpType.Color_Color => GetBlockerCountForPowerUpScore() * constants.powerUpCombinationScore_CC_CC,
            _ => 0,
        };
    }

    /// <summary>Returns the combination for which the group gets its score:
    /// one with a firecracker, even if the group could make a stronger one with a star bomb.</summary>
    static PowerUpType GetPowerUpCombinationTypeForScore(List<ABE_PowerUp> powerUpList, out PieceColorType pieceColorType)
    {
        var (lines, areas, colors) = (0, 0, 0);
        pieceColorType = PieceColorType.None;
        foreach (var powerUp in powerUpList)
        {
            switch (powerUp.PowerUpType)
            {
                case PowerUpType.Line: lines++; break;
                case PowerUpType.Area: areas++; break;
                case PowerUpType.Color:
                    colors++;
                    pieceColorType = powerUp.GetPieceColorType();
                    break;
                default: Log.Error("Level", $"Invalid PowerUpType : {powerUp.PowerUpType}"); break;
            }
        }
        if (colors > 1) return PowerUpType.Color_Color;
        if (colors == 1 && lines > 0) return PowerUpType.Color_Line;
        if (colors == 1 && areas > 0) return PowerUpType.Color_Area;
        if (colors == 0 && areas > 0 && lines > 0) return PowerUpType.Area_Line;
        if (colors == 0 && areas > 1) return PowerUpType.Area_Area;
        if (colors == 0 && areas == 0 && lines > 1) return PowerUpType.Line_Line;
        Log.Error("Level", $"Invalid powerUpCombinationType. ColorCount : {colors}, AreaCount : {areas}, LineCount : {lines}");
        return PowerUpType.None;
    }

    /// <summary>Counts the pieces that a combination with a colour power-up would reach.</summary>
    int GetPieceCountForColorPowerUpCombinationScore(PieceColorType pieceColorType, PowerUpType powerUpCombinationType)
    {
        var count = 0;
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not { } piece || !ElementIDs.IsPieceID(piece.ID) || piece.GetPieceColorType() != pieceColorType) continue;
            if (cell.CoverElement is not { } cover || cover.IsValidBEHitByPowerUp(powerUpCombinationType)
                || cover.IsValidPowerUpHit(powerUpCombinationType)) count++;
        }
        return count;
    }

    int GetBlockerCountForPowerUpScore()
    {
        var count = 0;
        foreach (var cell in Board.CellsInView) if (cell.CoverElement is not null || cell.BaseElement?.IsBlocker() is true) count++;
        return count;
    }
}

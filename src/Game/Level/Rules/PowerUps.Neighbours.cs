namespace Fernwick;

/// <summary>Finds power-ups that touch each other, and lets them glow, because they could be combined.</summary>
public sealed partial class PowerUps
{
    public void UpdatePowerUpMatchConnectedShadow()
    {
        if (!Board.EnabledUpdatePieceForm || Logic.IsFastMode()) return;
        foreach (var cell in Board.CellsInView)
        {
            if (!IsPowerUpInView(cell.Coord)) continue;
            cell.BaseElement!.ShowMatchConnectedShadow(IsBesidePowerUp(cell.Coord));
        }
    }

    public void ResetPowerUpMatchConnectedShadow()
    {
        foreach (var cell in Board.CellsInView) if (cell.BaseElement is ABE_PowerUp powerUp) powerUp.ShowMatchConnectedShadow(false);
    }

    public bool IsPowerUpInView(Coord coord) =>
        Board.GetCellInView(coord) is { BaseElement: ABE_PowerUp } cell && cell.CoverElement?.IsValidBETouch() is not false;

    /// <summary>Returns true if a power-up here would combine with one beside it.</summary>
    public bool IsBesidePowerUp(Coord coord)
    {
        return Joins(coord.Up()) || Joins(coord.Down()) || Joins(coord.Left()) || Joins(coord.Right());

        bool Joins(Coord at) => IsPowerUpInView(at) && Board.GetCellInView(at)!.CoverElement?.IsValidPowerUpCombination() is not false;
    }

    readonly List<Coord> _searchedCoords = [];
    readonly List<PowerUpType> _missingTypes = [];

    /// <summary>Returns true if power-ups of these types touch each other, directly or through others.</summary>
    public bool HasCombination(List<PowerUpType> powerUpTypes)
    {
        _searchedCoords.Clear();
        foreach (var cell in Board.CellsInView)
        {
            _missingTypes.Clear();
            _missingTypes.AddRange(powerUpTypes);
            if (FindMissingTypes(cell.Coord)) return true;
        }
        return false;
    }

    bool FindMissingTypes(Coord coord)
    {
        if (Board.GetCellInView(coord)?.BaseElement is not ABE_PowerUp powerUp || _searchedCoords.Contains(coord)) return false;
        _searchedCoords.Add(coord);
        for (var i = 0; i < _missingTypes.Count; i++)
        {
            if (!ElementIDs.IsPowerUpID(powerUp.ID, _missingTypes[i])) continue;
            _missingTypes.RemoveAt(i);
            break;
        }
        return _missingTypes.Count == 0 || FindMissingTypes(coord.Left()) || FindMissingTypes(coord.Right()) || FindMissingTypes(coord.Down())
            || FindMissingTypes(coord.Up());
    }

    public void RecurGetConnectedPowerUpList(List<Coord> visitedCoordList, List<ABE_PowerUp> powerUpList, Coord coord)
    {
        if (visitedCoordList.Contains(coord)) return;
        visitedCoordList.Add(coord);
        if (Board.GetCellInView(coord) is not { BaseElement: ABE_PowerUp powerUp } cell || cell.CoverElement?.IsValidPowerUpCombination() is false)
            return;
        powerUpList.Add(powerUp);
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Up());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Down());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Left());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Right());
    }
}

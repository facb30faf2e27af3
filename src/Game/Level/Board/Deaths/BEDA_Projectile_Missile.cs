namespace Fernwick;

/// <summary>Launches missiles, each at a target of its own: goals first, then blockers, then anything that can be hit.</summary>
public sealed class BEDA_Projectile_Missile : ABEDA_Projectile
{
    readonly List<Coord> _usedCoordList = [], _allAvailableCoordList = [], _availableCoordList = [], _goalCoordList = [], _blockerCoordList = [];

    protected override IEnumerator<Wait> OnProcessRun()
    {
        _usedCoordList.Clear();
        _allAvailableCoordList.Clear();
        _availableCoordList.Clear();
        _goalCoordList.Clear();
        _blockerCoordList.Clear();
        foreach (var cell in Board.CellsInView)
        {
            if (!Board.IsValidBoosterHit(cell.Coord)) continue;
            _allAvailableCoordList.Add(cell.Coord);
            _availableCoordList.Add(cell.Coord);
            if (IsGoal(cell.BaseElement) || IsGoal(cell.CoverElement)) _goalCoordList.Add(cell.Coord);
            if (cell.CoverElement is not null || cell.BaseElement is { ID: var id } && !ElementIDs.IsPieceID(id) && !ElementIDs.IsPowerUpID(id))
                _blockerCoordList.Add(cell.Coord);
        }
        return base.OnProcessRun();
    }

    bool IsGoal(AElement? element) => element is not null && Rules.IsGoal(element.ID, element.GroupGoalID);

    protected override void RunProjectile(AProjectile projectile)
    {
        if (GetRandomTargetCoord() is not { } target)
        {
            projectile.Destroy();
            return;
        }
        _usedCoordList.Add(target);
        projectile.Run(new Projectile_Missile.Param(target));
    }

    /// <summary>Returns a random target, or null if nothing on the board can be hit.</summary>
    Coord? GetRandomTargetCoord() =>
        PopUnused(_goalCoordList) ?? PopUnused(_blockerCoordList) ?? PopUnused(_availableCoordList) ??
        (_allAvailableCoordList.Count > 0 ? _allAvailableCoordList.GetRandom() : null);

    Coord? PopUnused(List<Coord> coords)
    {
        while (coords.Count > 0)
        {
            var coord = coords.PopRandom();
            if (!_usedCoordList.Contains(coord)) return coord;
        }
        return null;
    }
}

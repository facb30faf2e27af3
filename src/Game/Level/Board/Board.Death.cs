namespace Fernwick;

/// <summary>Lets elements die, alone or with their group.</summary>
public sealed partial class Board
{
    /// <summary>Flight of the goal icon after a single death: each icon has a curve of its own.</summary>
    static readonly Flight _alone = new(HasOwnBow: true);

    readonly List<Coord> _visited = [];

    // ---- one element

    public void DieElement(AElement element, Actor hitter)
    {
        if (element is ACoverElement cover) DieCoverElement(cover);
        else if (element is ABaseElement baseElement) DieBaseElement(baseElement, hitter);
    }

    /// <summary>Hits the cover above the element, and lets the element die.</summary>
    public void DieBaseElement(ABaseElement element, Actor hitter = default, bool showEffect = true)
    {
        if (element.IsDead || element.IsDestroyed) return;
        HitCoverAbove(element, hitter);
        // The hit on the cover may have completed a goal, and that may have killed the element already.
        if (!element.IsDead && !element.IsDestroyed) Die(element, showEffect);
    }

    public void DieCoverElement(ACoverElement element)
    {
        if (!element.IsDead && !element.IsDestroyed) Die(element, showEffect: true);
    }

    /// <summary>Lets the element die, before or after its die action: see `AElement.Death`.</summary>
    void Die(AElement element, bool showEffect)
    {
        if (element.IsDieAfterAction())
        {
            element.ActionBeforeDie(showEffect, _alone);
            return;
        }
        Remove(element);
        element.DieBeforeAction(showEffect, _alone);
    }

    /// <summary>Removes the element from its cells. The element can still die afterwards.</summary>
    public void Remove(AElement element)
    {
        if (element is ACoverElement) RemoveCoverElement(element.Coord);
        else RemoveBaseElement(element.Coord);
    }

    public bool DieBaseElementIfPossible(ABaseElement element, Actor hitter)
    {
        if (element.IsNeverDie()) return false;
        DieBaseElement(element, hitter);
        return true;
    }

    public bool DieCoverElementIfPossible(ACoverElement element)
    {
        if (element.IsNeverDie()) return false;
        DieCoverElement(element);
        return true;
    }

    /// <summary>Removes the element from the board and hits the cover above it, as a death does. The caller lets the element die later.</summary>
    public void PreDieBaseElement(ABaseElement element)
    {
        HitCoverAbove(element, default);
        RemoveBaseElement(element.Coord);
    }

    public void HitCoverAbove(ABaseElement element, Actor hitter)
    {
        if (GetCoverElement(element.Coord) is not { LockedForPowerUp: false } cover) return;
        var color = element.GetPieceColorType();
        if (element.IsPiece() || element.ID == ElementIDs.Dummy)
        {
            if (cover.IsValidHitByBEHit_Piece(color)) cover.HitByBE_Piece(color, hitter);
        }
        else if (element.IsPowerUp())
        {
            if (cover.IsValidHitByBEHit_PowerUp()) cover.HitByBE_PowerUp(hitter);
        }
        else if (cover.IsValidHitByBEHit_Others()) cover.HitByBE_Others(color, hitter);
    }

    /// <summary>Creates the covers of the second layer, which appear when the covers above them are gone.</summary>
    public void CreateCover2Element(Dictionary<Coord, (int elementID, int stage)> covers, Origin origin)
    {
        foreach (var (coord, (id, stage)) in covers)
            if (id is not (ElementIDs.NoElement or ElementIDs.NoCover) && GetCellInView(coord) is not null)
                SetCoverElement(id, coord, stage, origin: origin);
    }

    // ---- groups of base elements

    public bool IsBEReadyToDie_AllGroup(int groupID)
    {
        foreach (var cell in CellsInView)
            if (cell.BaseElement is { } element && element.GetGroupID() == groupID && !element.IsReadyToDie()) return false;
        return true;
    }

    public bool IsBEReadyToDie_ConnectedGroup(int groupID, Coord coord)
    {
        _visited.Clear();
        return Recur(coord);

        bool Recur(Coord at)
        {
            if (!Visit(at) || GetBaseElement(at) is not { } element || element.GetGroupID() != groupID) return true;
            return element.IsReadyToDie() && Recur(at.Left()) && Recur(at.Right()) && Recur(at.Down()) && Recur(at.Up());
        }
    }

    bool Visit(Coord coord)
    {
        if (_visited.Contains(coord)) return false;
        _visited.Add(coord);
        return true;
    }

    public void DieBEGroup_All(int groupID)
    {
        foreach (var cell in CellsInView)
            if (cell.BaseElement is { } element && element.GetGroupID() == groupID) DieBaseElement(element);
    }

    /// <summary>Kills the connected members of the group one after another:
    /// with a delay of `connectedDieDelay` seconds for each cell of distance.</summary>
    public void DieBEGroup_Connected(int groupID, Coord coord, float connectedDieDelay)
    {
        _visited.Clear();
        Recur(coord);

        void Recur(Coord at)
        {
            if (!Visit(at) || GetBaseElement(at) is not { } element || element.GetGroupID() != groupID) return;
            if (element.DieAction is ConnectedDieDelayDieAction action) action.SetDelay(Coord.Distance(at, coord) * connectedDieDelay);
            DieBaseElement(element);
            Recur(at.Left());
            Recur(at.Right());
            Recur(at.Down());
            Recur(at.Up());
        }
    }

    // ---- groups of covers

    public void DieCEGroup_All(int groupID)
    {
        foreach (var cell in CellsInView)
            if (cell.CoverElement is { } element && element.GetGroupID() == groupID) DieCoverElement(element);
    }

    /// <summary>Kills the cover at `coord`, which covers `size` cells, and the covers of its group that are connected to it. After a large cover, the
    /// search goes on beyond its right and upper edges, because all its cells are free at once.</summary>
    public void DieCEGroup_Connected(int groupID, Coord coord, Coord size)
    {
        _visited.Clear();
        Recur(coord);
        if (size.x >= 2) Again(new(coord.x + size.x, coord.y));
        if (size.y >= 2) Again(new(coord.x, coord.y + size.y));

        void Again(Coord at)
        {
            _visited.Remove(at);
            Recur(at);
        }

        void Recur(Coord at)
        {
            if (!Visit(at) || GetCoverElement(at) is not { } element || element.GetGroupID() != groupID) return;
            DieCoverElement(element);
            Recur(at.Left());
            Recur(at.Right());
            Recur(at.Down());
            Recur(at.Up());
        }
    }
}

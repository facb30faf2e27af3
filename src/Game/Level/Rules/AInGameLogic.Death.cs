namespace Fernwick;

/// How elements leave the board: alone, or with their group.
public abstract partial class AInGameLogic
{
    readonly List<Coord> _groupVisitedCoordListForRecycle = [];

    // ---- one element

    public void DieElement(AElement element, uint hitFromElementUID, int hitFromElementID)
    {
        if (element is ACoverElement cover) DieCoverElement(cover, true);
        else if (element is ABaseElement baseElement) DieBaseElement(baseElement, hitFromElementUID, hitFromElementID, true);
    }

    /// Its death also hits the cover above it.
    public void DieBaseElement(ABaseElement element, uint hitFromElementUID, int hitFromElementID, bool showEffect)
    {
        if (element.IsDead || element.IsDestroyed) return;
        HitCoverAbove(element, hitFromElementUID, hitFromElementID);
        if (element.IsDieAfterAction())
        {
            element.ActionBeforeDie(showEffect, 0, 0, true);
            return;
        }
        _board.RemoveBaseElement(element.Coord);
        element.DieBeforeAction(showEffect, 0, 0, true);
    }

    public void DieCoverElement(ACoverElement element, bool showEffect)
    {
        if (element.IsDead || element.IsDestroyed) return;
        if (element.IsDieAfterAction())
        {
            element.ActionBeforeDie(showEffect, 0, 0, true);
            return;
        }
        _board.RemoveCoverElement(element.Coord);
        element.DieBeforeAction(showEffect, 0, 0, true);
    }

    public bool DieBaseElementIfPossible(ABaseElement element, uint hitFromElementUID, int hitFromElementID)
    {
        if (element.IsNeverDie()) return false;
        DieBaseElement(element, hitFromElementUID, hitFromElementID, true);
        return true;
    }

    public bool DieCoverElementIfPossible(ACoverElement element)
    {
        if (element.IsNeverDie()) return false;
        DieCoverElement(element, true);
        return true;
    }

    /// Takes it off the board like a death, which follows later.
    void PreDieBaseElement(ABaseElement element)
    {
        HitCoverAbove(element, 0, 0);
        _board.RemoveBaseElement(element.Coord);
    }

    void HitCoverAbove(ABaseElement element, uint hitFromElementUID, int hitFromElementID)
    {
        if (_board.GetCoverElement(element.Coord) is not { LockedForPowerUp: false } cover) return;
        var color = element.GetPieceColorType();
        if (element.IsPiece() || element.ID == Common.BE_ID_DUMMY)
        {
            if (cover.IsValidHitByBEHit_Piece(color)) cover.HitByBE_Piece(color, hitFromElementUID, hitFromElementID);
        }
        else if (element.IsPowerUp())
        {
            if (cover.IsValidHitByBEHit_PowerUp()) cover.HitByBE_PowerUp(hitFromElementUID, hitFromElementID);
        }
        else if (cover.IsValidHitByBEHit_Others()) cover.HitByBE_Others(color, hitFromElementUID, hitFromElementID);
    }

    /// Gone at once: no death, no goal, no hit.
    public void DestroyBaseElement(ABaseElement element) => _board.DestroyBaseElement(element.Coord);
    public void DestroyCoverElement(ACoverElement element) => _board.DestroyCoverElement(element.Coord);

    /// What a cover left behind.
    public void CreateCover2Element(Dictionary<Coord, (int elementID, int stage)> covers, uint fromElementUID, int fromElementID,
        uint parentsEnemyUID)
    {
        foreach (var (coord, (id, stage)) in covers)
            if (id is not (Common.BE_ID_NONE or Common.CE_ID_NONE) && _board.GetCellInView(coord) is not null)
                _board.SetCoverElement(id, coord, stage, false, fromElementUID, fromElementID, parentsEnemyUID);
    }

    // ---- groups of base elements

    public bool IsBEReadyToDie_AllGroup(int groupID)
    {
        foreach (var cell in _board.CellsInView) if (cell.BaseElement is { } element && element.GetGroupID() == groupID && !element.IsReadyToDie())
            return false;
        return true;
    }

    public bool IsBEReadyToDie_ConnectedGroup(int groupID, Coord coord)
    {
        _groupVisitedCoordListForRecycle.Clear();
        return Recur(coord);

        bool Recur(Coord at)
        {
            if (!Visit(at) || _board.GetBaseElement(at) is not { } element || element.GetGroupID() != groupID) return true;
            return element.IsReadyToDie() && Recur(at.Left()) && Recur(at.Right()) && Recur(at.Down()) && Recur(at.Up());
        }
    }

    bool Visit(Coord coord)
    {
        if (_groupVisitedCoordListForRecycle.Contains(coord)) return false;
        _groupVisitedCoordListForRecycle.Add(coord);
        return true;
    }

    public void DieBEGroup_All(int groupID)
    {
        foreach (var cell in _board.CellsInView) if (cell.BaseElement is { } element && element.GetGroupID() == groupID)
            DieBaseElement(element, 0, 0, true);
    }

    /// A wave that spreads from the first member.
    public void DieBEGroup_Connected(int groupID, Coord coord, float connectedDieDelay)
    {
        _groupVisitedCoordListForRecycle.Clear();
        Recur(coord);

        void Recur(Coord at)
        {
            if (!Visit(at) || _board.GetBaseElement(at) is not { } element || element.GetGroupID() != groupID) return;
            if (element.DieAction is ConnectedDieDelayDieAction action) action.SetDelay(Coord.Distance(at, coord) * connectedDieDelay);
            DieBaseElement(element, 0, 0, true);
            Recur(at.Left());
            Recur(at.Right());
            Recur(at.Down());
            Recur(at.Up());
        }
    }

    // ---- groups of covers

    public void DieCEGroup_All(int groupID)
    {
        foreach (var cell in _board.CellsInView) if (cell.CoverElement is { } element && element.GetGroupID() == groupID)
            DieCoverElement(element, true);
    }

    /// From a large cover it also goes on beyond the far edges.
    public void DieCEGroup_Connected(int groupID, Coord coord, Coord size)
    {
        _groupVisitedCoordListForRecycle.Clear();
        Recur(coord);
        if (size.x >= 2) Again(new(coord.x + size.x, coord.y));
        if (size.y >= 2) Again(new(coord.x, coord.y + size.y));

        void Again(Coord at)
        {
            _groupVisitedCoordListForRecycle.Remove(at);
            Recur(at);
        }

        void Recur(Coord at)
        {
            if (!Visit(at) || _board.GetCoverElement(at) is not { } element || element.GetGroupID() != groupID) return;
            DieCoverElement(element, true);
            Recur(at.Left());
            Recur(at.Right());
            Recur(at.Down());
            Recur(at.Up());
        }
    }
}

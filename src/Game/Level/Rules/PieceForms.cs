namespace Fernwick;

/// <summary>Updates the looks that depend on neighbours: pieces carry the icon of the power-up that their group would make,
/// and blockers join with others of their kind.</summary>
public sealed class PieceForms(InGameLogic logic) : ALevelRules(logic)
{
    readonly HashSet<Coord> _visitedForForms = [];
    readonly List<Coord> _groupForForms = [];

    void SetPieceForm(AElement element, int stage, int connectedCount)
    {
        if (element is not BE_Piece piece) return;
        piece.SetStage(stage);
        piece.SetConnectedCount(connectedCount);
    }

    public void ResetPieceForm()
    {
        foreach (var cell in Board.CellsInView) if (cell.BaseElement is BE_Piece piece) SetPieceForm(piece, 1, 1);
    }

    /// <summary>Called before each update. When all goals are reached and the board has settled, removes all icons,
    /// and returns false from then on: no move will follow.</summary>
    bool CanUpdatePieceForm()
    {
        if (!Board.EnabledUpdatePieceForm) return false;
        if (Logic.IsStrictPlaying && Logic.IsPlayingExceptFalling || Goals.HasGoal()) return true;
        ResetPieceForm();
        Logic.PowerUps.ResetPowerUpMatchConnectedShadow();
        return Board.EnabledUpdatePieceForm = false;
    }

    // ---- all icons at once

    public void UpdatePieceForm()
    {
        if (!CanUpdatePieceForm()) return;
        var (visited, group) = (_visitedForForms, _groupForForms);
        visited.Clear();
        foreach (var cell in Board.CellsInView)
        {
            if (cell.Locked) continue;
            group.Clear();
            var isStable = CollectStableGroup(cell, visited, group);
            var form = Logic.PowerUps.GetFormOf(group.Count);
            // A small group keeps its old icons until all its pieces have landed.
            if (form > 1 || isStable) foreach (var coord in group) SetPieceForm(Board.GetBaseElement(coord)!, form, group.Count);
        }
    }

    bool CollectStableGroup(BoardCell cell, HashSet<Coord> visited, List<Coord> group)
    {
        if (!visited.Add(cell.Coord)) return true;
        if (cell.Locked) return false;
        if (cell.BaseElement is not { } element) return true;
        if (element.IsPlayingOrLockedExceptFalling() || element.IsFalling) return false;
        if (!element.IsPiece() || cell.CoverElement?.IsValidMatch(element.GetPieceColorType()) is false) return true;
        group.Add(cell.Coord);
        var isStable = !element.IsLanding;
        isStable &= VisitNeighbour(cell.Coord.Right());
        isStable &= VisitNeighbour(cell.Coord.Left());
        isStable &= VisitNeighbour(cell.Coord.Up());
        isStable &= VisitNeighbour(cell.Coord.Down());
        return isStable;

        bool VisitNeighbour(Coord coord)
        {
            if (visited.Contains(coord) || Board.GetCellInView(coord) is not { BaseElement: { } other } next) return true;
            if (next.Locked || other.IsPlayingOrLockedExceptFalling() || other.IsFalling) return false;
            if (!other.IsPiece() || other.GetPieceColorType() != element.GetPieceColorType()) return true;
            return CollectStableGroup(next, visited, group) && !other.IsLanding;
        }
    }

    // ---- icons in each frame in which the board moves

    public void UpdatePieceForm2()
    {
        if (!CanUpdatePieceForm()) return;
        var visited = _visitedForForms;
        visited.Clear();
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not BE_Piece piece || visited.Contains(cell.Coord)) continue;
            switch (piece.ElementFormCheckState)
            {
                case ElementFormCheckState.Invalidate:
                    SetPieceForm(piece, 1, 1);
                    piece.SetElementFormCheckState(ElementFormCheckState.WaitLanding);
                    UpdateGroup(cell.Coord.Left());
                    UpdateGroup(cell.Coord.Right());
                    break;
                case ElementFormCheckState.WaitLanding when !piece.IsFalling:
                    UpdateGroup(cell.Coord);
                    piece.SetElementFormCheckState(ElementFormCheckState.Finished);
                    break;
                case ElementFormCheckState.InvalidateSingle:
                    if (!UpdateGroup(cell.Coord)) SetPieceForm(piece, 1, 0);
                    break;
            }
        }

        // Returns false if there is no piece here.
        bool UpdateGroup(Coord coord)
        {
            if (visited.Contains(coord) || Board.GetCellInView(coord)?.BaseElement is not { } element) return false;
            var group = _groupForForms;
            group.Clear();
            RecurGetConnectedPiece(element.GetPieceColorType(), coord, group);
            var form = Logic.PowerUps.GetFormOf(group.Count);
            foreach (var member in group)
            {
                SetPieceForm(Board.GetBaseElement(member)!, form, group.Count);
                visited.Add(member);
            }
            return group.Count > 0;
        }
    }

    /// <summary>Collects all pieces of this colour that are connected to this cell.</summary>
    public void RecurGetConnectedPiece(PieceColorType pieceColorType, Coord coord, List<Coord> validCoordList)
    {
        if (validCoordList.Contains(coord) || Board.GetCellInView(coord) is not { BaseElement: BE_Piece { IsFalling: false } piece } cell) return;
        if (piece.PieceColorType != pieceColorType || cell.IsLocked(BoardCellLockID.ViewOff)
            || cell.CoverElement?.IsValidMatch(pieceColorType) is false) return;
        validCoordList.Add(coord);
        RecurGetConnectedPiece(pieceColorType, coord.Left(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Right(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Down(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Up(), validCoordList);
    }

    // ---- shapes of neighbours of one kind

    public void UpdateConnectedElementShape()
    {
        if (Logic.IsFastMode()) return;
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is { View: not null } element) CheckNearDir(element);
            if (cell.CoverElement is { View: not null } cover) CheckNearDir(cover);
        }
    }

    public void UpdateStaleShapes()
    {
        if (!Board.AreShapesStale) return;
        Board.AreShapesStale = false;
        foreach (var cell in Board.CellsInView) if (cell.CoverElement is { View.JoinsNeighbours: true } cover) CheckNearDir(cover);
    }

    void CheckNearDir(AElement element)
    {
        var neighbours = new List<MaskedDirection>();
        foreach (var offset in element.GetCoordOffsetList())
        {
            var coord = element.Coord + offset;
            var near = MaskedDirection.None;
            for (var i = 0; i < _around.Length; i++) if (HasSameElement(element, coord + _around[i])) near |= (MaskedDirection)(1 << i);
            neighbours.Add(near);
        }
        element.SetConnectedObject(neighbours);
    }

    /// <summary>Offsets of the neighbours, in the order of the bits of `MaskedDirection`.</summary>
    static readonly Coord[] _around = [new(-1, 1), new(0, 1), new(1, 1), new(-1, 0), new(1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    bool HasSameElement(AElement element, Coord coord)
    {
        if (Board.GetCellInView(coord) is not { } cell) return false;
        if (element is ABaseElement) return cell.BaseElement?.ID == element.ID;
        return cell.CoverElement is { } cover && (cover.ID == element.ID || cover.GetGroupID() == element.GetGroupID());
    }
}

namespace Fernwick;

/// Pieces carry the sign of the power-up that their group would make, and blockers join with their neighbours.
public sealed partial class InGameLogic
{
    readonly HashSet<Coord> _visitedForForms = [];
    readonly List<Coord> _groupForForms = [];

    /// Off once all goals are reached.
    public bool EnabledUpdatePieceForm { get; set; } = true;

    void SetPieceForm(AElement element, int stage, int connectedCount)
    {
        if (element is not BE_Piece piece) return;
        piece.SetStage(stage);
        piece.SetConnectedCount(connectedCount);
    }

    /// 1: plain. Larger groups have higher forms.
    int GetFormOf(int groupSize)
    {
        for (var i = 0; i < _powerUpDatas.Length; i++) if (groupSize >= _powerUpDatas[i].requirePieceCount) return _powerUpDatas.Length - i + 1;
        return 1;
    }

    public void ResetPieceForm()
    {
        foreach (var cell in _board.CellsInView) if (cell.BaseElement is BE_Piece piece) SetPieceForm(piece, 1, 1);
    }

    bool CanUpdatePieceForm()
    {
        if (!EnabledUpdatePieceForm) return false;
        if (IsStrictPlaying && IsPlayingExceptFalling || Goals.HasGoal()) return true;
        ResetPieceForm();
        ResetPowerUpMatchConnectedShadow();
        return EnabledUpdatePieceForm = false;
    }

    // ---- all at once

    public void UpdatePieceForm()
    {
        if (!CanUpdatePieceForm()) return;
        var (visited, group) = (_visitedForForms, _groupForForms);
        visited.Clear();
        foreach (var cell in _board.CellsInView)
        {
            if (cell.Locked) continue;
            group.Clear();
            var isStable = CollectStableGroup(cell, visited, group);
            var form = GetFormOf(group.Count);
            // A small group that is still growing keeps its signs.
            if (form > 1 || isStable) foreach (var coord in group) SetPieceForm(_board.GetBaseElement(coord)!, form, group.Count);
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
            if (visited.Contains(coord) || _board.GetCellInView(coord) is not { BaseElement: { } other } next) return true;
            if (next.Locked || other.IsPlayingOrLockedExceptFalling() || other.IsFalling) return false;
            if (!other.IsPiece() || other.GetPieceColorType() != element.GetPieceColorType()) return true;
            return CollectStableGroup(next, visited, group) && !other.IsLanding;
        }
    }

    // ---- in each frame in which the board moves

    public void UpdatePieceForm2()
    {
        if (!CanUpdatePieceForm()) return;
        var visited = _visitedForForms;
        visited.Clear();
        foreach (var cell in _board.CellsInView)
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

        // False when there is no group.
        bool UpdateGroup(Coord coord)
        {
            if (visited.Contains(coord) || _board.GetCellInView(coord)?.BaseElement is not { } element) return false;
            var group = _groupForForms;
            group.Clear();
            RecurGetConnectedPiece(element.GetPieceColorType(), coord, group);
            var form = GetFormOf(group.Count);
            foreach (var member in group)
            {
                SetPieceForm(_board.GetBaseElement(member)!, form, group.Count);
                visited.Add(member);
            }
            return group.Count > 0;
        }
    }

    /// Every piece of the colour that is joined to this one.
    public void RecurGetConnectedPiece(PieceColorType pieceColorType, Coord coord, List<Coord> validCoordList)
    {
        if (validCoordList.Contains(coord) || _board.GetCellInView(coord) is not { BaseElement: BE_Piece { IsFalling: false } piece } cell) return;
        if (piece.PieceColorType != pieceColorType || cell.IsLocked(BoardCellLockID.ViewOff)
            || cell.CoverElement?.IsValidMatch(pieceColorType) is false) return;
        validCoordList.Add(coord);
        RecurGetConnectedPiece(pieceColorType, coord.Left(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Right(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Down(), validCoordList);
        RecurGetConnectedPiece(pieceColorType, coord.Up(), validCoordList);
    }

    // ---- what must be looked at again

    public void InvalidatePieceForm(Coord coord)
    {
        if (_board.GetCellInView(coord)?.BaseElement is BE_Piece { ElementFormCheckState: ElementFormCheckState.Finished } piece)
            piece.SetElementFormCheckState(ElementFormCheckState.InvalidateSingle);
    }

    public void InvalidatePieceFormNear(Coord coord)
    {
        InvalidatePieceForm(coord.Left());
        InvalidatePieceForm(coord.Right());
        InvalidatePieceForm(coord.Down());
        InvalidatePieceForm(coord.Up());
    }

    /// Whenever a cell gets another element.
    public void InvalidateUpdatePieceFormSide(Coord coord)
    {
        if (EnabledUpdatePieceForm && !IsFastMode()) InvalidatePieceFormNear(coord);
    }

    // ---- shapes of neighbours of one kind

    public void UpdateConnectedElementShape()
    {
        if (IsFastMode()) return;
        foreach (var cell in _board.CellsInView)
        {
            if (cell.BaseElement is { View: not null } element) CheckNearDir(element);
            if (cell.CoverElement is { View: not null } cover) CheckNearDir(cover);
        }
    }

    bool _areShapesStale;

    /// A cover that joins with its neighbours has come or gone.
    public void InvalidateShapes() => _areShapesStale = true;

    void UpdateStaleShapes()
    {
        if (!_areShapesStale) return;
        _areShapesStale = false;
        foreach (var cell in _board.CellsInView) if (cell.CoverElement is { View.JoinsNeighbours: true } cover) CheckNearDir(cover);
    }

    void CheckNearDir(AElement element)
    {
        var neighbours = new List<MaskedDirection>();
        foreach (var offset in element.GetCoordOffsetList())
        {
            var coord = element.Coord + offset;
            var near = MaskedDirection.None;
            for (var i = 0; i < around.Length; i++) if (HasSameElement(element, coord + around[i])) near |= (MaskedDirection)(1 << i);
            neighbours.Add(near);
        }
        element.SetConnectedObject(neighbours);
    }

    /// In the order of the bits of MaskedDirection.
    static readonly Coord[] around = [new(-1, 1), new(0, 1), new(1, 1), new(-1, 0), new(1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    bool HasSameElement(AElement element, Coord coord)
    {
        if (_board.GetCellInView(coord) is not { } cell) return false;
        if (element is ABaseElement) return cell.BaseElement?.ID == element.ID;
        return cell.CoverElement is { } cover && (cover.ID == element.ID || cover.GetGroupID() == element.GetGroupID());
    }
}

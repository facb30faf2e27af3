namespace Fernwick;

/// <summary>Finds the group of pieces to which the piece in this cell belongs. Fails if the piece has no neighbour of its colour.</summary>
public sealed class FindBoardGroup : ABoardTask
{
    SharedCoord _coord = null!;
    SharedCoordList _storeResult = null!;

    protected override void OnStart()
    {
        var (coord, group) = (_coord.Get(Tree), new List<Coord>());
        if (Board.GetBaseElementInView(coord) is { } element)
            Level.Logic.PieceForms.RecurGetConnectedPiece(element.GetPieceColorType(), coord, group);
        if (group.Count < 2) Status = TreeStatus.Failure;
        _storeResult.Set(Tree, group);
    }
}

static class BoardSearchExtension
{
    internal static bool HasElement(this BoardCell cell, List<int> ids) =>
        ids.Contains(cell.BaseElement?.ID ?? 0) || ids.Contains(cell.CoverElement?.ID ?? 0);
}

/// <summary>Finds the first cell with one of these elements.</summary>
public sealed class FindBoardElement : ABoardTask
{
    SharedIntList _elementIDList = null!;
    SharedCoord _storeResult = null!;

    protected override void OnStart()
    {
        var ids = _elementIDList.Get(Tree);
        if (Board.CellsInView.Find(cell => cell.HasElement(ids)) is { } cell) _storeResult.Set(Tree, cell.Coord);
        else Status = TreeStatus.Failure;
    }
}

/// <summary>Finds the cell where the booster in hand hits the most blockers. Fails if the booster can hit none.</summary>
public sealed class FindBoosterTarget : ABoardTask
{
    SharedCoord _storeResult = null!;

    protected override void OnStart()
    {
        var (boosters, booster) = (Level.Logic.Boosters, Level.Logic.Boosters.ReadyBoosterData);
        var things = booster is { highlightBoard: true }
            ? Board.CellsInView.FindAll(cell => IsInTheWay(cell) && boosters.CanRunBooster(cell.Coord)) : [];
        if (things.MaxBy(cell => things.Count(other => IsHitWith(cell.Coord, other.Coord))) is { } best) _storeResult.Set(Tree, best.Coord);
        else Status = TreeStatus.Failure;

        bool IsHitWith(Coord aim, Coord coord) => booster!.ID switch
        {
            BoosterIDs.PartyBlower => coord.y == aim.y, BoosterIDs.Bowling => coord.x == aim.x, _ => coord == aim,
        };
    }

    static bool IsInTheWay(BoardCell cell) => cell.CoverElement is not null || cell.BaseElement is not (null or BE_Piece or ABE_PowerUp);
}

/// <summary>Finds the largest group of pieces that hits one of these elements when it pops. If such an element must fall out at the lower edge, finds
/// a power-up that clears the way below it, or else a group there.</summary>
public sealed class FindBoardGroupBeside : ABoardTask
{
    SharedIntList _elementIDList = null!;
    SharedCoord _storeResult = null!;

    protected override void OnStart()
    {
        var ids = _elementIDList.Get(Tree);
        if (Board.CellsInView.Find(cell => cell.BaseElement is ABE_PowerUp ready && IsReadyFor(ready, ids)) is { } help)
        {
            _storeResult.Set(Tree, help.Coord);
            return;
        }
        var (best, seen) = (new List<Coord>(), new HashSet<Coord>());
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not BE_Piece piece || seen.Contains(cell.Coord)) continue;
            var group = new List<Coord>();
            Level.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, cell.Coord, group);
            seen.UnionWith(group);
            if (group.Count < 2 || group.Count <= best.Count) continue;
            var index = group.FindIndex(coord => Hits(coord, piece.PieceColorType, ids));
            if (index < 0) continue;
            // A large group leaves a power-up at the tapped piece. That would stop the falling element, so tap another piece of the group.
            if (IsUnderSinker(group[index], ids)) index = Math.Max(0, group.FindIndex(coord => !IsUnderSinker(coord, ids)));
            best = [group[index], .. group];
        }
        if (best.Count > 0) _storeResult.Set(Tree, best[0]);
        else Status = TreeStatus.Failure;
    }

    bool IsReadyFor(ABE_PowerUp ready, List<int> ids) => Board.Sinkers.Exists(sinker => ids.Contains(sinker.ID)
        && sinker.Coord.x == ready.Coord.x && sinker.Coord.y > ready.Coord.y && ready.Reaches(sinker.Coord));

    bool Hits(Coord coord, PieceColorType color, List<int> ids) =>
        IsOneOf(coord, ids) || IsHit(coord.Left(), color, ids) || IsHit(coord.Right(), color, ids)
        || IsHit(coord.Down(), color, ids) || IsHit(coord.Up(), color, ids)
        || IsUnderSinker(coord, ids);

    /// <summary>True if an element that must fall out lies above this cell, with only pieces in between.
    /// The element comes down when these pieces pop.</summary>
    bool IsUnderSinker(Coord coord, List<int> ids)
    {
        var above = Board.GetBaseElementInView(coord = coord.Up());
        while (above is BE_Piece) above = Board.GetBaseElementInView(coord = coord.Up());
        return above is not null && ids.Contains(above.ID) && Board.Sinkers.Contains(above);
    }

    bool IsHit(Coord coord, PieceColorType color, List<int> ids) => IsOneOf(coord, ids) && Level.Board.IsValidSideMatchHit(coord, color);
    bool IsOneOf(Coord coord, List<int> ids) => Board.GetCellInView(coord)?.HasElement(ids) is true;
}

using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Creates the products of elements: in a pattern of cells, in all cells around, or by a throw to a random cell.
/// The board is busy meanwhile.</summary>
public sealed class Products(Board board)
{
    /// <summary>Seconds until a product appears, even if its maker sets a shorter delay.</summary>
    const float ShortestDelay = 0.15f;

    public bool IsGenerating() => board.ContainsLock(InGameLogicLockType.Generate) || board.ContainsLock(InGameLogicLockType.GenerateCover);

    /// <summary>The element to create, its maker, and the hitter of the maker. The same hit must not kill the product, too.</summary>
    public readonly record struct Product(int ID, int Stage, Actor Maker, Actor Hitter, float Delay, bool AndCrush, PowerUpType CrushType,
        uint SafeMoveUID)
    {
        public Origin Origin => new(Maker, Hitter.UID, SafeMoveUID);
    }

    public void SetBaseElementsInDistance(Product product, Coord center, int distance) =>
        Start(product, ("Center", center), ProcessSetBaseElements(product, CellsAround(center, distance)));

    public void SetBaseElementsOnOffsetList(Product product, Coord pivot, List<Coord> offsetList) =>
        Start(product, ("Pivot", pivot), ProcessSetBaseElements(product, CellsAt(pivot, offsetList)));

    public void SetCoverElementsInDistance(Product product, Coord center, int distance) =>
        Start(product, ("Center", center), ProcessSetCoverElements(product, CellsAround(center, distance)));

    public void SetCoverElementsOnOffsetList(Product product, Coord pivot, List<Coord> offsetList) =>
        Start(product, ("Pivot", pivot), ProcessSetCoverElements(product, CellsAt(pivot, offsetList)));

    /// <summary>Throws a base element to a random cell. Thrown elements are never crushed where they land.</summary>
    public void ThrowBaseElementToRandomCoord(AElement from, Product product, string thrownActionName) =>
        Start(product, ("FromCoord", from.Coord), ProcessThrow(from, product with { AndCrush = false }, from.Coord, thrownActionName));

    public void ThrowCoverElementToRandomCoord(AElement from, Product product, string thrownActionName) =>
        Start(product, ("FromCoord", from.Coord), ProcessThrow(from, product with { AndCrush = false }, from.Coord, thrownActionName));

    /// <summary>Starts the steps that create a product. Logs a product with stage 0, a mistake in the template of its maker,
    /// but creates it all the same.</summary>
    void Start(Product product, (string Name, Coord Coord) place, IEnumerator<Wait> steps, [CallerMemberName] string operation = "")
    {
        if (product.Stage == 0)
            Log.Error("Board", $"Invalid stage in {operation}. ID : {product.ID}, Stage : {product.Stage}, {place.Name} : {place.Coord}");
        board.Rules.StartRoutine(Generate(ElementIDs.IsBaseElementID(product.ID), steps));
    }

    // ---- target cells

    List<BoardCell> CellsAround(Coord center, int distance)
    {
        var cells = new List<BoardCell>();
        for (var y = center.y - distance; y <= center.y + distance; y++)
            for (var x = center.x - distance; x <= center.x + distance; x++)
                if (board.GetCellInView(new(x, y)) is { } cell) cells.Add(cell);
        return cells;
    }

    List<BoardCell> CellsAt(Coord pivot, List<Coord> offsets)
    {
        var cells = new List<BoardCell>();
        foreach (var offset in offsets) if (board.GetCellInView(pivot + offset) is { } cell) cells.Add(cell);
        return cells;
    }

    static bool IsFree(BoardCell cell) => cell.BaseElement?.IsPiece() is not false;

    /// <summary>Returns true if a cover can lie on this cell: on an empty cell, or on an element of one cell that dies in the normal way.</summary>
    static bool CanBeCovered(BoardCell cell) =>
        cell.CoverElement is null
            && (cell.BaseElement is not { } element || element.GetCoordOffsetList().Count < 2 && element.DieType == DieType.Normal);

    // ---- products on a pattern of cells

    /// <summary>Keeps the board busy while the product is made, and updates the goals afterwards.</summary>
    IEnumerator<Wait> Generate(bool isBase, IEnumerator<Wait> steps)
    {
        using (board.Lock(isBase ? InGameLogicLockType.Generate : InGameLogicLockType.GenerateCover)) yield return Wait.For(steps);
        board.Rules.UpdateGoals();
    }

    /// <summary>Replaces pieces by the product. These pieces disappear without a death.</summary>
    IEnumerator<Wait> ProcessSetBaseElements(Product product, List<BoardCell> cells)
    {
        using var closed = new CellLocks();
        using var spawnLock = board.LockSpawn(SpawnLockID.Generate);
        foreach (var cell in cells) closed.Add(cell, BoardCellLockID.GenerateBE);
        yield return board.Rules.IsFastMode() ? Wait.NextFrame : Wait.Seconds(Math.Max(product.Delay, ShortestDelay));

        var columns = new List<int>();
        foreach (var cell in cells)
        {
            closed.Open(cell.Coord);
            if (board.Manager.State != InGameState.Play || !board.HasRoom(product.ID, product.Stage, cell.Coord, IsFree)) continue;
            var element = board.ChangeBaseElement(product.ID, cell.Coord, product.Stage, product.Origin);
            if (product.AndCrush && element?.Crush(product.Hitter, product.CrushType, out _) is true && element.IsDead) continue;
            foreach (var offset in Board.FootprintOf(product.ID, product.Stage)) columns.AddUnique(cell.Coord.x + offset.x);
            board.InvalidatePieceFormNear(cell.Coord);
        }
        foreach (var x in columns) board.ValidateFalling(x);
    }

    IEnumerator<Wait> ProcessSetCoverElements(Product product, List<BoardCell> cells)
    {
        using var spawnLock = board.LockSpawn(SpawnLockID.Generate);
        yield return board.Rules.Pause(Math.Max(product.Delay, ShortestDelay));

        foreach (var cell in cells)
        {
            if (board.Manager.State != InGameState.Play || !board.HasRoom(product.ID, product.Stage, cell.Coord, CanBeCovered)) continue;
            var element = board.SetCoverElement(product.ID, cell.Coord, product.Stage, true, product.Origin);
            if (product.AndCrush && element?.Crush(product.Hitter, product.CrushType, out _) is true && element.IsDead) continue;
            board.InvalidatePieceForm(cell.Coord);
            board.InvalidatePieceFormNear(cell.Coord);
        }
    }

    // ---- thrown products

    IEnumerator<Wait> ProcessThrow(AElement from, Product product, Coord fromCoord, string thrownActionName)
    {
        var isBase = ElementIDs.IsBaseElementID(product.ID);
        var fromPos = from.View?.GetThrowPos() ?? board.GetWorldPos(fromCoord);
        board.Rules.AddReservedElementID(product.ID);
        yield return board.Rules.Pause(Math.Max(product.Delay, ShortestDelay));
        if (isBase) yield return Wait.NextFrame;

        BoardCell? target = null;
        while (board.Manager.State == InGameState.Play && (target = FindThrowTarget(product)) is null && IsMovingBesidesThrows())
            yield return Wait.NextFrame;
        board.RemoveReservedElementID(product.ID);
        if (target is not null) yield return Wait.For(Land(product, target, fromPos, fromCoord, thrownActionName));
    }

    BoardCell? FindThrowTarget(Product product)
    {
        Predicate<BoardCell> canLand = ElementIDs.IsBaseElementID(product.ID) ? CanLand : CanBeCovered;
        var targets = board.CellsInView.FindAll(target =>
            board.HasRoom(product.ID, product.Stage, target.Coord, cell => !cell.IsLockedExcept(_locksIgnoredByThrows) && canLand(cell)));
        return targets.Count > 0 ? targets.GetRandom() : null;
    }

    static bool CanLand(BoardCell cell) =>
        cell.CoverElement?.IsValidHold() is not true && IsFree(cell) && cell.BaseElement?.IsPlayingOrLocked() is not true;

    static readonly BoardCellLockID[] _locksIgnoredByThrows = [BoardCellLockID.BEDA_PowerUp_Color_Color];

    /// <summary>True while anything else moves, so that a cell may still become free. If nothing moves, the throw is given up.</summary>
    bool IsMovingBesidesThrows() =>
        board.HasLockedCell() || board.HasPlayingElement() || board.ContainsLock(static type => type < InGameLogicLockType.Generate);

    IEnumerator<Wait> Land(Product product, BoardCell target, Vector2 fromPos, Coord fromCoord, string thrownActionName)
    {
        var isBase = ElementIDs.IsBaseElementID(product.ID);
        // Elements that stay visible until the thrown element has landed.
        var replaced = new List<ABaseElement>();
        using var closed = new CellLocks();
        var cells = isBase ? CellsAt(target.Coord, Board.FootprintOf(product.ID, product.Stage)) : [];
        foreach (var cell in cells)
        {
            if (board.RemoveBaseElement(cell.Coord) is { } old) replaced.Add(old);
            closed.Add(cell, BoardCellLockID.ThrowBE);
        }
        AElement? element = isBase
            ? board.SetBaseElement(product.ID, target.Coord, product.Stage, true, product.Origin)
            : board.SetCoverElement(product.ID, target.Coord, product.Stage, true, product.Origin);
        if (element is not null && !board.Rules.IsFastMode())
        {
            element.Node.WorldPosition = fromPos;
            var path = $"InGameElementThrownAction/{thrownActionName}";
            if (thrownActionName != "" && board.World.Resources.Exists(path) && Template.Get(path).Instantiate(board.World)
                .Get<ThrownAction>() is { } action)
            {
                action.Throw(board.Manager, element, fromPos, fromCoord, target.Coord);
                while (action.IsPlaying) yield return Wait.NextFrame;
                action.Node.Destroy();
            }
            else element.Move(target.Pos, true);
        }
        foreach (var x in cells.Select(static cell => cell.Coord.x).Distinct()) board.ValidateFalling(x);
        // Compare UIDs: the element may die on its way, and its pooled object may be another element by then.
        for (var uid = element?.UID; element?.UID == uid && element?.IsPlayingOrLocked() is true;) yield return Wait.NextFrame;
        closed.Dispose();
        foreach (var old in replaced) old.Destroy();
        board.InvalidatePieceForm(target.Coord);
        board.InvalidatePieceFormNear(target.Coord);
    }
}

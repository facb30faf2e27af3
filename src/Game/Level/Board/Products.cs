using System.Runtime.CompilerServices;

namespace Fernwick;

/// Elements bring forth others: on a pattern of cells, all around, or thrown anywhere. The board is busy meanwhile.
public sealed class Products(Board board)
{
    float _generateDelay = 0.15f;

    public bool IsGenerating() => board.ContainsLock(InGameLogicLockType.Generate) || board.ContainsLock(InGameLogicLockType.GenerateCover);

    /// What is made, by whom, and who hit that one: the same blow must not kill the newcomer.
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

    /// What flies is not crushed where it lands.
    public void ThrowBaseElementToRandomCoord(AElement from, Product product, string thrownActionName) =>
        Start(product, ("FromCoord", from.Coord), ProcessThrow(from, product with { AndCrush = false }, from.Coord, thrownActionName));

    public void ThrowCoverElementToRandomCoord(AElement from, Product product, string thrownActionName) =>
        Start(product, ("FromCoord", from.Coord), ProcessThrow(from, product with { AndCrush = false }, from.Coord, thrownActionName));

    /// One without a stage comes all the same: whoever has authored its maker learns of it.
    void Start(Product product, (string Name, Coord Coord) place, IEnumerator<Wait> steps, [CallerMemberName] string operation = "")
    {
        if (product.Stage == 0)
            Log.Error("Board", $"Invalid stage in {operation}. ID : {product.ID}, Stage : {product.Stage}, {place.Name} : {place.Coord}");
        board.Rules.StartRoutine(Generate(ElementIDs.IsBaseElementID(product.ID), steps));
    }

    // ---- where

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

    /// Covers lie on small elements that die like any other.
    static bool CanBeCovered(BoardCell cell) =>
        cell.CoverElement is null
            && (cell.BaseElement is not { } element || element.GetCoordOffsetList().Count < 2 && element.DieType == DieType.Normal);

    // ---- on a pattern

    /// Goals that wait for it are settled afterwards.
    IEnumerator<Wait> Generate(bool isBase, IEnumerator<Wait> steps)
    {
        using (board.Lock(isBase ? InGameLogicLockType.Generate : InGameLogicLockType.GenerateCover)) yield return Wait.For(steps);
        board.Rules.UpdateGoals();
    }

    /// Takes the places of pieces, which don't die of it.
    IEnumerator<Wait> ProcessSetBaseElements(Product product, List<BoardCell> cells)
    {
        using var closed = new CellLocks();
        using var spawnLock = board.LockSpawn(SpawnLockID.Generate);
        foreach (var cell in cells) closed.Add(cell, BoardCellLockID.GenerateBE);
        yield return board.Rules.IsFastMode() ? Wait.NextFrame : Wait.Seconds(Math.Max(product.Delay, _generateDelay));

        var columns = new List<int>();
        foreach (var cell in cells)
        {
            closed.Open(cell.Coord);
            if (board.Manager.State != InGameState.Play || !board.HasRoom(product.ID, product.Stage, cell.Coord, IsFree)) continue;
            var element = board.ChangeBaseElement(product.ID, cell.Coord, product.Stage, product.Origin);
            if (product.AndCrush && element?.Crush(product.Hitter, product.CrushType, out _) is true) continue;
            foreach (var offset in Board.FootprintOf(product.ID, product.Stage)) columns.AddUnique(cell.Coord.x + offset.x);
            board.InvalidatePieceFormNear(cell.Coord);
        }
        foreach (var x in columns) board.ValidateFalling(x);
    }

    IEnumerator<Wait> ProcessSetCoverElements(Product product, List<BoardCell> cells)
    {
        using var spawnLock = board.LockSpawn(SpawnLockID.Generate);
        yield return board.Rules.Pause(Math.Max(product.Delay, _generateDelay));

        foreach (var cell in cells)
        {
            if (board.Manager.State != InGameState.Play || !board.HasRoom(product.ID, product.Stage, cell.Coord, CanBeCovered)) continue;
            var element = board.SetCoverElement(product.ID, cell.Coord, product.Stage, true, product.Origin);
            if (product.AndCrush && element?.Crush(product.Hitter, product.CrushType, out _) is true) continue;
            board.InvalidatePieceForm(cell.Coord);
            board.InvalidatePieceFormNear(cell.Coord);
        }
    }

    // ---- thrown

    IEnumerator<Wait> ProcessThrow(AElement from, Product product, Coord fromCoord, string thrownActionName)
    {
        var isBase = ElementIDs.IsBaseElementID(product.ID);
        var fromPos = from.View?.GetThrowPos() ?? board.GetWorldPos(fromCoord);
        board.Rules.AddReservedElementID(product.ID);
        yield return board.Rules.Pause(Math.Max(product.Delay, _generateDelay));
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
            board.HasRoom(product.ID, product.Stage, target.Coord, cell => !cell.IsLockedExcept(locksBesideThrows) && canLand(cell)));
        return targets.Count > 0 ? targets.GetRandom() : null;
    }

    static bool CanLand(BoardCell cell) =>
        cell.CoverElement?.IsValidHold() is not true && IsFree(cell) && cell.BaseElement?.IsPlayingOrLocked() is not true;

    static readonly BoardCellLockID[] locksBesideThrows = [BoardCellLockID.BEDA_PowerUp_Color_Color];

    /// While anything else still moves, a place may become free. On a board at rest there will never be one: the throw is dropped.
    bool IsMovingBesidesThrows() =>
        board.HasLockedCell() || board.HasPlayingElement() || board.ContainsLock(static type => type < InGameLogicLockType.Generate);

    IEnumerator<Wait> Land(Product product, BoardCell target, Vector2 fromPos, Coord fromCoord, string thrownActionName)
    {
        var isBase = ElementIDs.IsBaseElementID(product.ID);
        // They lie below until the newcomer has landed.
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
        // It may be hit on its way, and its object be another element by then.
        for (var uid = element?.UID; element?.UID == uid && element?.IsPlayingOrLocked() is true;) yield return Wait.NextFrame;
        closed.Dispose();
        foreach (var old in replaced) old.Destroy();
        board.InvalidatePieceForm(target.Coord);
        board.InvalidatePieceFormNear(target.Coord);
    }
}

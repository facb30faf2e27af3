namespace Fernwick;

/// Elements bring forth others: on a pattern of cells, all around, or thrown anywhere. The board is busy meanwhile.
public abstract partial class AInGameLogic
{
    float _generateDelay = 0.15f;
    int _generatingCount, _generatingBECount;

    public bool IsGenerating() => _generatingCount > 0;
    public bool IsGeneratingBE() => _generatingBECount > 0;

    void ResetGenerate() => _generatingCount = _generatingBECount = 0;

    /// What is made, by whom, and who hit that.
    readonly record struct Product(int ID, int Stage, uint FromUID, int FromID, uint HitterUID, int HitterID, float Delay, bool AndCrush, PowerUpType CrushType);

    public void SetBaseElementsInDistance(int beID, int beStage, Coord center, int distance, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) =>
        StartRoutine(ProcessSetBaseElements(new(beID, beStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, generateAndCrush, crushPowerUpType), CellsAround(center, distance)));

    public void SetBaseElementsOnOffsetList(int beID, int beStage, Coord pivot, List<Coord> offsetList, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) =>
        StartRoutine(ProcessSetBaseElements(new(beID, beStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, generateAndCrush, crushPowerUpType), CellsAt(pivot, offsetList)));

    public void SetCoverElementsInDistance(int ceID, int ceStage, Coord center, int distance, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) =>
        StartRoutine(ProcessSetCoverElements(new(ceID, ceStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, generateAndCrush, crushPowerUpType), CellsAround(center, distance)));

    public void SetCoverElementsOnOffsetList(int ceID, int ceStage, Coord pivot, List<Coord> offsetList, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType) =>
        StartRoutine(ProcessSetCoverElements(new(ceID, ceStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, generateAndCrush, crushPowerUpType), CellsAt(pivot, offsetList)));

    public void ThrowBaseElementToRandomCoord(AElement from, int beID, int beStage, Coord fromCoord, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType, string thrownActionName) =>
        StartRoutine(ProcessThrow(from, new(beID, beStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, false, PowerUpType.None), fromCoord, thrownActionName));

    public void ThrowCoverElementToRandomCoord(AElement from, int ceID, int ceStage, Coord fromCoord, uint fromElementUID, int fromElementID, uint lastHitFromElementUID, int lastHitFromElementID, float generateDelay, bool generateAndCrush, PowerUpType crushPowerUpType, string thrownActionName) =>
        StartRoutine(ProcessThrow(from, new(ceID, ceStage, fromElementUID, fromElementID, lastHitFromElementUID, lastHitFromElementID, generateDelay, false, PowerUpType.None), fromCoord, thrownActionName));

    // ---- where

    List<BoardCell> CellsAround(Coord center, int distance)
    {
        var cells = new List<BoardCell>();
        for (var y = center.y - distance; y <= center.y + distance; y++)
            for (var x = center.x - distance; x <= center.x + distance; x++)
                if (_board.GetCellInView(new(x, y)) is { } cell) cells.Add(cell);
        return cells;
    }

    List<BoardCell> CellsAt(Coord pivot, List<Coord> offsets)
    {
        var cells = new List<BoardCell>();
        foreach (var offset in offsets) if (_board.GetCellInView(pivot + offset) is { } cell) cells.Add(cell);
        return cells;
    }

    /// Covers lie on small elements that die like any other.
    static bool CanBeCovered(BoardCell cell) => cell.CoverElement is null && (cell.BaseElement is not { } element || element.GetCoordOffsetList().Count < 2 && element.DieType == DieType.Normal);

    // ---- on a pattern

    void BeginGenerating(bool isBase)
    {
        _generatingCount++;
        if (isBase) _generatingBECount++;
    }

    void EndGenerating(bool isBase)
    {
        _generatingCount--;
        if (isBase) _generatingBECount--;
        Goals.UpdateInfo(true);
    }

    /// Takes the places of pieces, which don't die of it.
    IEnumerator<Wait> ProcessSetBaseElements(Product product, List<BoardCell> cells)
    {
        BeginGenerating(true);
        LockSpawn(SpawnLockID.Generate);
        foreach (var cell in cells) cell.SetLocked(BoardCellLockID.GenerateBE, true);
        yield return IsFastMode() ? Wait.NextFrame : Wait.Seconds(Math.Max(product.Delay, _generateDelay));

        var columns = new List<int>();
        foreach (var cell in cells)
        {
            cell.SetLocked(BoardCellLockID.GenerateBE, false);
            if (_igm.State != InGameState.Play || cell.BaseElement is { } old && !old.IsPiece()) continue;
            var element = _board.ChangeBaseElement(product.ID, cell.Coord, product.Stage, product.FromUID, product.FromID, product.HitterUID);
            if (product.AndCrush && element?.Crush(product.HitterUID, product.HitterID, product.CrushType, out _) is true) continue;
            columns.AddUnique(cell.Coord.x);
            InvalidatePieceFormNear(cell.Coord);
        }
        foreach (var x in columns) ValidateFalling(x);
        UnlockSpawn(SpawnLockID.Generate);
        EndGenerating(true);
    }

    IEnumerator<Wait> ProcessSetCoverElements(Product product, List<BoardCell> cells)
    {
        BeginGenerating(false);
        LockSpawn(SpawnLockID.Generate);
        yield return Pause(Math.Max(product.Delay, _generateDelay));

        foreach (var cell in cells)
        {
            if (_igm.State != InGameState.Play || !CanBeCovered(cell)) continue;
            var element = _board.SetCoverElement(product.ID, cell.Coord, product.Stage, true, product.FromUID, product.FromID, product.HitterUID);
            if (product.AndCrush && element?.Crush(product.HitterUID, product.HitterID, product.CrushType, out _) is true) continue;
            InvalidatePieceForm(cell.Coord);
            InvalidatePieceFormNear(cell.Coord);
        }
        UnlockSpawn(SpawnLockID.Generate);
        EndGenerating(false);
    }

    // ---- thrown

    IEnumerator<Wait> ProcessThrow(AElement from, Product product, Coord fromCoord, string thrownActionName)
    {
        var isBase = Common.IsBaseElementID(product.ID);
        var fromPos = from.View?.GetThrowPos() ?? _board.GetWorldPos(fromCoord);
        BeginGenerating(isBase);
        AddReservedElementID(product.ID);
        yield return Pause(Math.Max(product.Delay, _generateDelay));
        if (isBase) yield return Wait.NextFrame;

        BoardCell? target = null;
        while (_igm.State == InGameState.Play && (target = FindThrowTarget(isBase)) is null && IsMovingBesidesThrows()) yield return Wait.NextFrame;
        _board.RemoveReservedElementID(product.ID);
        if (target is not null) yield return Wait.For(Land(product, target, fromPos, fromCoord, thrownActionName));
        EndGenerating(isBase);
    }

    BoardCell? FindThrowTarget(bool isBase)
    {
        var targets = new List<BoardCell>();
        foreach (var cell in _board.CellsInView)
        {
            if (cell.IsLockedExcept(locksBesideThrows)) continue;
            if (isBase ? cell.CoverElement?.IsValidHold() is not true && (cell.BaseElement is null || cell.BaseElement.IsPiece() && !cell.BaseElement.IsPlayingOrLocked()) : CanBeCovered(cell)) targets.Add(cell);
        }
        return targets.Count > 0 ? targets.GetRandom() : null;
    }

    static readonly BoardCellLockID[] locksBesideThrows = [BoardCellLockID.BEDA_PowerUp_Color_Color];

    /// While anything else still moves, a place may become free. On a board at rest there will never be one: the throw is dropped.
    bool IsMovingBesidesThrows() => HasLockedCell() || HasPlayingElement() || _lockTypeList.Count > 0 || _igm.DieActionElementManager.IsPlaying();

    IEnumerator<Wait> Land(Product product, BoardCell target, Vector2 fromPos, Coord fromCoord, string thrownActionName)
    {
        var isBase = Common.IsBaseElementID(product.ID);
        // It lies below until the newcomer has landed.
        var replaced = isBase && target.BaseElement is not null ? _board.RemoveBaseElement(target.Coord) : null;
        if (isBase) target.SetLocked(BoardCellLockID.ThrowBE, true);
        AElement? element = isBase
            ? _board.SetBaseElement(product.ID, target.Coord, product.Stage, true, product.FromUID, product.FromID, product.HitterUID)
            : _board.SetCoverElement(product.ID, target.Coord, product.Stage, true, product.FromUID, product.FromID, product.HitterUID);
        if (element is not null && !IsFastMode())
        {
            element.Node.WorldPosition = fromPos;
            var path = $"InGameElementThrownAction/{thrownActionName}";
            if (thrownActionName != "" && World.Resources.Exists(path) && Template.Get(path).Instantiate(World).Get<AElementThrownAction>() is { } action)
            {
                action.Throw(_igm, element, fromPos, fromCoord, target.Coord);
                while (action.IsPlaying) yield return Wait.NextFrame;
                action.Node.Destroy();
            }
            else element.Move(target.Pos, true);
        }
        if (isBase) ValidateFalling(target.Coord.x);
        while (element?.IsPlayingOrLocked() is true) yield return Wait.NextFrame;
        if (isBase) target.SetLocked(BoardCellLockID.ThrowBE, false);
        replaced?.Destroy();
        InvalidatePieceForm(target.Coord);
        InvalidatePieceFormNear(target.Coord);
    }
}

namespace Fernwick;

/// <summary>Lets elements fall from cell to cell. Sinkers leave the board at the lower end of their column.</summary>
public sealed partial class InGameLogic
{
    static readonly BoardCellLockID[] _locksIgnoredByFalls = [BoardCellLockID.Spread, BoardCellLockID.ThrowBE, BoardCellLockID.ThrowCE];

    /// <summary>True once elements may fall: after the first move or booster at the latest.</summary>
    public bool EnabledFall { get; set; }

    public void CheckFall()
    {
        if (!EnabledFall) return;
        var isLocked = Board.IsLockedOrLockedForSpawnExcept(_locksIgnoredByFalls);
        var isFast = IsFastMode();
        _sank = false;
        foreach (var cell in Board.Cells)
        {
            if (cell.BaseElement is not { } element) continue;
            // While the board is locked, nothing new comes in from above.
            if (isLocked && cell.Spawn && Board.GetCoord(element.Node.WorldPosition).y >= Board.SpawnStartY) continue;
            if (element.IsPlayingOrLocked())
            {
                if (!element.IsFalling || element.LastUpdateFallFrameUID == _currFrameUID) continue;
                if (element.UpdateFall(!isLocked && !IsBlockedFastFall, !isLocked && isFast, _currFrameUID)) continue;
                if (Sink(element)) continue;
            }
            // Most elements lie on another one: skip them early.
            if (cell.Receiver?.BaseElement is { } below && below != element) continue;
            if (cell.Locked || cell.Coord != element.Coord || !element.IsValidFalling()) continue;
            if (cell.CoverElement is { } cover && (cover.IsValidHold() || cover.IsPlayingOrLocked())) continue;
            if (Sink(element)) continue;
            var isNear = isLocked || IsBlockedFastFall;
            StartFall(element, isNear ? Board.GetFallingTargetCoord_Near(element, cell.Coord) : Board.GetFallingTargetCoord_Far(element, cell.Coord));
        }
    }

    bool Sink(ABaseElement element)
    {
        if (!Board.IsValidSink(element)) return false;
        _sank = true;
        Board.DieBaseElement(element);
        return true;
    }

    void StartFall(ABaseElement element, Coord target)
    {
        if (target == Coord.none || target == element.Coord || Board.GetCell(target) is not { BaseElement: null } cell) return;
        while (cell is { Spawn: true, Receiver: { } below }) cell = below;
        element.Fall(target, cell.Pos);
    }
}

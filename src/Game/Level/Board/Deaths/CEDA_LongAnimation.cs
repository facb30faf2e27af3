namespace Fernwick;

/// A cover that takes its time to go: its cells stay closed, and the move waits for it.
public class CEDA_LongAnimation : ACoverElementDieAction
{
    protected readonly float _animationDuration = 0;

    bool _viewOff;
    protected uint _lastHitFromElementUID;
    readonly List<BoardCell> _lockedCells = [];

    BoardCellLockID LockID => _viewOff ? BoardCellLockID.ViewOff : BoardCellLockID.CEDA_LongAnimation;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        // What lies below a cover that let no match through stays out of the matches until the end.
        _viewOff = Element is CE_Common common && !common.GetStageData(common.StageBeforeDie).beMatchCan;
        _lastHitFromElementUID = Element.LastHitFromElementUID;
        _lockedCells.Clear();
        foreach (var offset in Element.GetCoordOffsetList())
        {
            if (Board.GetCell(Element.Coord + offset) is not { } cell) continue;
            cell.SetLocked(LockID, true);
            _lockedCells.Add(cell);
        }
        Logic.Lock(InGameLogicLockType.LongAnimation);
        yield return Logic.Pause(_animationDuration);
    }

    protected override void PostAction_BeforeDestroy()
    {
        foreach (var cell in _lockedCells)
        {
            cell.SetLocked(LockID, false);
            if (_viewOff) Logic.InvalidatePieceForm(cell.Coord);
        }
    }

    protected override void PostAction_AfterDestroy() => Logic.Unlock(InGameLogicLockType.LongAnimation);
}

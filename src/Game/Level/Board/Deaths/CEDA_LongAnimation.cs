namespace Fernwick;

/// <summary>A cover that disappears slowly: its cells stay locked, and the board waits for the end of the animation.</summary>
public class CEDA_LongAnimation : AElementDieAction
{
    protected readonly float _animationDuration = 0;

    bool _viewOff;
    protected uint _enemyUID;
    IDisposable? _move;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        // If the cover has kept the elements below from matching, they can't match before the animation ends.
        _viewOff = Element is CE_Common common && !common.GetStageData(common.StageBeforeDie).beMatchCan;
        _enemyUID = Element.LastHitFromElementUID;
        var lockID = _viewOff ? BoardCellLockID.ViewOff : BoardCellLockID.CEDA_LongAnimation;
        foreach (var offset in Element.GetCoordOffsetList()) Locks.Add(Board.GetCell(Element.Coord + offset), lockID);
        _move = Board.Lock(InGameLogicLockType.LongAnimation);
        yield return Rules.Pause(_animationDuration);
    }

    protected override void PostAction_BeforeDestroy()
    {
        Locks.Dispose();
        if (_viewOff) foreach (var offset in Element.GetCoordOffsetList()) Board.InvalidatePieceForm(Element.Coord + offset);
    }

    protected override void OnStop() => _move?.Dispose();
}

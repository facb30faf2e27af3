/*
 * Holds a dying cover on the board while its animation runs. OnProcessRun locks the cells it
 * covers and the game logic, then waits; PostAction_BeforeDestroy opens those same cells, and
 * PostAction_AfterDestroy releases the logic. CEDA_Roof adds its own animations and sound around
 * this and, once the logic is unlocked, creates the covers that it noted in PreAction.
 */
namespace Fernwick;

/// A cover that takes its time to go: its cells stay closed, and the move waits for it.
public class CEDA_LongAnimation : ACoverElementDieAction
{
    protected readonly float _animationDuration = 0;

    bool _viewOff;
    protected uint _lastHitFromElementUID;
    readonly List<BoardCell> _lockedCells = [];

    /// <summary>
    /// Locking and unlocking must get the same answer here, so _viewOff is set before the first
    /// lock and left alone afterwards.
    /// </summary>
    BoardCellLockID LockID => _viewOff ? BoardCellLockID.ViewOff : BoardCellLockID.CEDA_LongAnimation;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        // What lies below a cover that let no match through stays out of the matches until the end.
        _viewOff = Element is CE_Common common && !common.GetStageData(common.StageBeforeDie).beMatchCan;
        // Kept in a field because CEDA_Roof still needs it after the element is destroyed.
        _lastHitFromElementUID = Element.LastHitFromElementUID;
        _lockedCells.Clear();
        foreach (var offset in Element.GetCoordOffsetList())
        {
            // Offsets without a cell are skipped, so only cells that were really locked are
            // remembered for unlocking.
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

/// The roof stays until its chimney has gone, and may leave other covers behind.
public sealed class CEDA_Roof : CEDA_LongAnimation
{
    readonly float _coreDestroyBeforeDelay = 0.25f;
    readonly Dictionary<Coord, (int elementID, int stage)> _leftBehind = [];

    public override bool DieAfterAction => true;
    ElementView_Roof? RoofView => Element.View as ElementView_Roof;

    protected override void PreAction()
    {
        _leftBehind.Clear();
        // Copied now, since the covers left behind are created only after this one is destroyed.
        if (Element is CE_Common { Cover2Type: Cover2Type.CanUse } common) foreach (var (coord, info) in common.GenerateCover2InfoDict) _leftBehind[coord] = info;
        RoofView?.PlayRoofCoreReadyDestroyAnim();
        Element.View?.ResetSortingLayer();
        StartRoutine(DestroyCore());
    }

    IEnumerator<Wait> DestroyCore()
    {
        // Starts the chimney's end 0.25 seconds before the pause in OnProcessRun is over: a
        // duration of 1 would wait 0.75.
        yield return Wait.Seconds(_animationDuration - _coreDestroyBeforeDelay);
        RoofView?.PlayRoofCoreDestroyAnim();
    }

    protected override void PostAction_BeforeDestroy()
    {
        base.PostAction_BeforeDestroy();
        if (RoofView is not { } view) return;
        view.PlayWallDestroyAnim();
        if (view.FinalDestroyAudioName != "") World.Sounds.Play(view.FinalDestroyAudioName);
    }

    protected override void PostAction_AfterDestroy()
    {
        base.PostAction_AfterDestroy();
        if (_leftBehind.Count > 0) Logic.CreateCover2Element(_leftBehind, 0, ElementID, _lastHitFromElementUID);
    }
}

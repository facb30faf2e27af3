namespace Fernwick;

/// <summary>Lets some kinds of elements react at the end of a move: they regain a stage, or jump up if they have not fallen.</summary>
public partial class BE_Common
{
    uint _lastOnMovePostProcessMoveUID;

    public override JumpType GetJumpTypeForNonFalling() => GetStageData().jumpTypeForNonFalling;
    public override bool HasJumpUpStage() => HasStage(static stage => stage.jumpTypeForNonFalling == JumpType.Up1);

    /// <summary>Ignores the current move: the element reacts to the next move at the earliest.</summary>
    protected override void OnReleasedFromCoverElement()
    {
        base.OnReleasedFromCoverElement();
        SetMoveCountWhenInit(Rules.MoveCount);
        _lastOnMovePostProcessMoveUID = Rules.MoveUID;
    }

    public override bool OnMovePostProcess_Last(uint moveUID, int moveCount)
    {
        if (_lastOnMovePostProcessMoveUID >= moveUID || moveCount == MoveCountWhenInit) return false;
        _lastOnMovePostProcessMoveUID = moveUID;
        if (IsDisabled()) return false;
        var jumpType = GetJumpTypeForNonFalling();
        var hasRecovered = Recover(moveUID);
        return LastFallUID != moveUID && Jump(jumpType) || hasRecovered;
    }

    bool Recover(uint moveUID)
    {
        if (_stageRecoverMax < 1 || Board.GetCoverElement(Coord)?.IsValidBEMatch() == false) return false;
        switch (_stageRecoverType)
        {
            case StageRecoverType.IncreaseForNonHit when LastHitMoveUID != moveUID && CurrStage < _stageRecoverMax:
                CurrStage++;
                break;
            case StageRecoverType.Rotate:
                CurrStage = CurrStage >= _stageRecoverMax ? 1 : CurrStage + 1;
                break;
            default:
                return false;
        }
        RecoverViewStage();
        return true;
    }

    public bool Jump(JumpType jumpType)
    {
        if (jumpType != JumpType.Up1 || GetCoordOffsetList().Count > 1 || Board.GetCoverElement(Coord)?.IsValidHold() == true) return false;
        if (Board.GetCellInView(Coord.Up()) is not { } target) return false;
        StartRoutine(ProcessJump(target));
        return true;
    }

    IEnumerator<Wait> ProcessJump(BoardCell target)
    {
        SetIsMoving(true);
        try
        {
            yield return Wait.NextFrame;
            while (IsBusy(target) || WillBeFilled(target)) yield return Wait.NextFrame;
            if (!Board.IsValidJumpTarget(target)) yield break;
            if (View is { } view)
            {
                Show();
                if (view.PlayAnim_JumpUp(CurrStage) && view.GetJumpAudioName(CurrStage) is { Length: > 0 } sound) World.Sounds.Play(sound);
            }
            yield return Wait.For(Board.ProcessSwapBE(Coord, target.Coord));
        }
        finally
        {
            SetIsMoving(false);
        }
    }

    static bool IsBusy(BoardCell cell) =>
        cell.Locked || cell.CoverElement?.IsPlayingOrLocked() == true || cell.BaseElement?.IsPlayingOrLocked() == true;

    /// <summary>Returns true if this cell is empty and an element will still fall into it.</summary>
    bool WillBeFilled(BoardCell target)
    {
        if (target.BaseElement is not null || target.CoverElement?.IsValidHold() == true) return false;
        ABaseElement? next = null;
        for (var cell = Board.GetCellInView(target.SenderCoord); cell is not null; cell = Board.GetCellInView(cell.SenderCoord))
        {
            if (cell.CoverElement?.IsValidHold() == true || cell.BaseElement?.IsValidFalling() == false) return false;
            next ??= cell.BaseElement;
        }
        return next is null ? Board.IsEnabledSpawn() : Board.CanStillFall(next);
    }
}

namespace Fernwick;

/// Taps: which of them are moves.
public sealed partial class InGameLogic
{
    /// For the tap that waits for a lesson; gone at the next start.
    public event Action<Coord>? OnInputted;

    /// A tap that could be no move, on a board at rest.
    public event Action<Coord>? OnRefused;

    /// Answers whether the tap was a move. One that can't be is shaken off.
    public bool InputTouch(Vector2 worldPos)
    {
        var coord = Board.GetCoord(worldPos);
        if (InputTouch(coord)) return true;
        // Without any move left the level is about to end: whoever taps on must not keep it busy.
        if (!IsPlaying && !IsWaiting() && Board.GetBaseElementInView(coord) is { } element && !element.IsFallingOrLanding()
            && !IsValidInputTouch(coord) && IsValidPlay())
        {
            element.InvalidTouch();
            // What holds it shakes, too: through ice or vines it would hardly be seen.
            if (Board.GetCoverElement(coord) is { View: { } view } cover && !cover.IsValidBETouch()) view.ShakeHead();
            SetAllIsPlaying(true);
            World.Sounds.Play("sfx_element_click_wrong");
            OnRefused?.Invoke(coord);
        }
        return false;
    }

    public bool InputTouch(Coord coord)
    {
        if (IsPlaying || IsWaiting() || IsSkillReserved() || Board.ContainsLock(InGameLogicLockType.DieAction)) return false;
        if (Board.GetCellInView(coord) is not { BaseElement: { } element } cell || IsBusyForTouch(element)) return false;
        if (cell.CoverElement is { } cover && (cover.IsPlayingOrLocked() || !cover.IsValidBETouch())) return false;

        // The element may end the level within its answer: the move is taken first, and given back if there was none.
        Goals.PreDecreaseMoveCount();
        if (!element.Touch())
        {
            Goals.RollbackDecreaseMoveCount();
            return false;
        }
        _finishedMovePostProcess = false;
        IsInMove = _needCaptureSnapshot = true;
        SetAllIsPlaying(true);
        Goals.CallOnMoveCountUpdated();
        if (element.IsPiece()) EnabledFall = true;
        Spawner.UnlockFirstSpawn();
        OnInputted?.Invoke(coord);
        PrePlayPowerUps.ContinueAfterTouch();
        return true;
    }

    public bool IsBusyForTouch(ABaseElement element) =>
        ImpatientInput ? element.IsFalling || element.IsPlayingOrLockedExceptFalling() : element.IsPlayingOrLocked();

    /// Whether a tap here would be a move if the board were at rest.
    public bool IsValidInputTouch(Coord coord)
    {
        if (Board.GetCellInView(coord) is not { BaseElement: { } element } cell || !element.IsValidTouch() || element.IsPlayingOrLocked())
            return false;
        if (cell.CoverElement is { } cover && (cover.IsPlayingOrLocked() || !cover.IsValidBETouch())) return false;
        return !element.IsPiece() || Matches.IsValidMatch(coord);
    }

    /// Whether any move is left.
    public bool IsValidPlay()
    {
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not { } element || cell.CoverElement?.IsValidBETouch() is false) continue;
            if (element.IsPowerUp() || element.IsPiece() && Matches.IsValidMatch(cell.Coord)) return true;
        }
        return false;
    }
}

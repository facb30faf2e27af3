namespace Fernwick;

/// <summary>Decides which taps are moves.</summary>
public sealed partial class InGameLogic
{
    /// <summary>Raised after a tap that was a move. The start of the next level removes all listeners.</summary>
    public event Action<Coord>? OnInputted;

    /// <summary>Raised after a tap on an element that allows no move, while the board is at rest.</summary>
    public event Action<Coord>? OnRefused;

    /// <summary>Returns true if the tap was a move. Otherwise the element shakes, if the board is at rest.</summary>
    public bool InputTouch(Vector2 worldPos)
    {
        var coord = Board.GetCoord(worldPos);
        if (InputTouch(coord)) return true;
        // Don't shake the element if no move is possible at all: that would delay the shuffle, or the end of the level.
        if (!IsPlaying && !IsWaiting() && Board.GetBaseElementInView(coord) is { } element && !element.IsFallingOrLanding()
            && !IsValidInputTouch(coord) && IsValidPlay())
        {
            element.InvalidTouch();
            // The cover shakes too: through ice or vines the element below can hardly be seen.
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

        // `Touch` may end the level at once, so the move is counted before, and given back if the tap was no move.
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
        PrePlayBoosters.ContinueAfterTouch();
        return true;
    }

    public bool IsBusyForTouch(ABaseElement element) =>
        ImpatientInput ? element.IsFalling || element.IsPlayingOrLockedExceptFalling() : element.IsPlayingOrLocked();

    /// <summary>Returns true if a tap here would be a move while the board is at rest.</summary>
    public bool IsValidInputTouch(Coord coord)
    {
        if (Board.GetCellInView(coord) is not { BaseElement: { } element } cell || !element.IsValidTouch() || element.IsPlayingOrLocked())
            return false;
        if (cell.CoverElement is { } cover && (cover.IsPlayingOrLocked() || !cover.IsValidBETouch())) return false;
        return !element.IsPiece() || Matches.IsValidMatch(coord);
    }

    /// <summary>Returns true if any move is possible.</summary>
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

namespace Fernwick;

/// Whether the board is busy, and what happens once a move has settled.
public sealed partial class InGameLogic
{
    /// All that moves or flies over the board, beside its elements.
    readonly HeldBy<InGameLogicLockType> _moving = new();

    /// A move was made, and its end is still to come.
    bool _touched;
    bool _usedBooster, _placedPrePlayBooster, _finishedMovePostProcess, _needCaptureSnapshot;
    bool _hasSinkFall, _sank;

    /// The board was busy otherwise when it should have been checked for moves.
    bool _owesShuffleCheck;

    /// Taps count while pieces still fall.
    public bool ImpatientInput { get; set; } = true;

    // ---- at rest, or not

    /// Nothing moves, flies or is about to. Only then moves are shuffled, and a level can be lost.
    public bool IsAtRest => !IsStrictPlaying && !_moving.IsHeld && !IsSkillReserved();

    /// Taps wait.
    public bool IsPlaying { get; private set; }
    public bool IsPlayingExceptFalling { get; private set; }

    /// Until nothing on the board moves, whatever the input may do.
    public bool IsStrictPlaying { get; private set; }

    /// Elements fall cell by cell meanwhile.
    public bool IsBlockedFastFall { get; private set; }

    public event Action? OnEndedStrictPlaying;

    public void SetAllIsPlaying(bool isPlaying) => IsPlaying = IsPlayingExceptFalling = IsStrictPlaying = IsBlockedFastFall = isPlaying;

    /// Whatever moves holds this until it is still.
    public IDisposable Lock(InGameLogicLockType lockType) => _moving.Take(lockType);
    public bool ContainsLock(InGameLogicLockType lockType) => _moving.IsHeldFor(lockType);

    /// Somebody acts as soon as the board rests.
    public bool IsWaiting() => _moving.IsHeldFor(static type =>
        type is InGameLogicLockType.FlyingSkillPoint or >= InGameLogicLockType.WaitingPrePlayBooster and <= InGameLogicLockType.SkillGauge);
    public bool IsPlayingOrWaiting() => IsPlaying || IsWaiting();
    public bool IsStrictPlayingOrWaiting() => IsStrictPlaying || IsWaiting();

    /// A full gauge fires as soon as the board rests: nothing else may come first.
    public bool IsSkillReserved() => _igm.SkillManager.Skill is { SkillData.inGameSkillType: InGameSkillType.Auto } skill && skill.IsSkillPointFull();

    void ResetPlaying()
    {
        SetAllIsPlaying(false);
        _touched = _usedBooster = _placedPrePlayBooster = _finishedMovePostProcess = _shuffling = _sank = _hasSinkFall = false;
        _needCaptureSnapshot = _owesShuffleCheck = false;
        EnabledUpdatePieceForm = EnabledShuffle = true;
        _moving.Clear();
    }

    // ---- the end of each frame

    void UpdateIsPlaying(bool hasSpawned)
    {
        _hasSinkFall = EnabledFall && HasSinkFall();
        var (wasStrict, wasPlaying) = (IsStrictPlaying, IsPlaying);
        var hasBusyElement = HasPlayingElementExceptFalling();
        var isLocked = HasLockedCell();
        var isActing = IsActing;
        var isCovering = ContainsLock(InGameLogicLockType.GenerateCover);
        if (!EnabledFall && !isActing && !isCovering && IsEnabledSpawn())
        {
            EnabledFall = true;
            return;
        }

        var isFallBlocked = isActing || hasBusyElement && HasPlayingElementAffectingFalling();
        if (!_finishedMovePostProcess && !isFallBlocked && _touched && !isLocked && !_usedBooster)
        {
            _finishedMovePostProcess = true;
            // What reacts to the move goes on with it.
            if (MovePostProcess_Last()) return;
        }

        IsBlockedFastFall = isFallBlocked;
        var isFlying = ContainsLock(InGameLogicLockType.Projectile);
        var isBusy = !ImpatientInput && isFlying || hasSpawned || isActing || isCovering || isLocked || _hasSinkFall || _sank;
        IsPlayingExceptFalling = isBusy || hasBusyElement;
        IsPlaying = IsPlayingExceptFalling || !ImpatientInput && HasPlayingElement();
        if (IsPlaying || !ImpatientInput) IsStrictPlaying = IsPlaying;

        if (wasPlaying && !IsPlaying) EndMove();
        if (ImpatientInput && !IsPlaying && IsStrictPlaying && !isFlying && !HasPlayingElement())
        {
            IsStrictPlaying = false;
            UpdatePowerUpMatchConnectedShadow();
            CheckShuffle();
        }
        if (_owesShuffleCheck && IsAtRest) CheckShuffle();
        if (wasStrict && !IsStrictPlaying) OnEndedStrictPlaying?.Invoke();
    }

    /// A booster, a power-up or whatever else the player has set off is at work, or has something still to bring.
    bool IsActing => ReadyBoosterData is not null || _moving.IsHeldFor(static type => type < InGameLogicLockType.GenerateCover)
        || _igm.State == InGameState.Play && _board.GetReservedElementIDCount() > 0;

    void EndMove()
    {
        var isShuffled = false;
        if (_touched)
        {
            ShufflePieceSpawnInfoList();
            UpdatePowerUpMatchConnectedShadow();
            MoveUID++;
            UpdateRemainSpawnCount();
            Goals.UpdateInfo(true);
            UpdateRemainBlockerScore();
            CheckDynamicDifficulty();
            AddMoveProgressStatusUnit();
            _touched = _usedBooster = false;
            isShuffled = !ImpatientInput && CheckShuffle();
        }
        if (_placedPrePlayBooster)
        {
            _placedPrePlayBooster = false;
            isShuffled = isShuffled || CheckShuffle();
        }
        if (!isShuffled && !IsWaiting()) CaptureSnapshotDuringPlay();
    }

    /// Lets every element react once to a move that has settled. True when the board moves again because of that.
    bool MovePostProcess_Last()
    {
        var hasReacted = false;
        foreach (var cell in _board.CellsInView)
        {
            hasReacted |= cell.CoverElement?.OnMovePostProcess_Last(MoveUID, Goals.MoveCount) is true;
            hasReacted |= cell.BaseElement?.OnMovePostProcess_Last(MoveUID, Goals.MoveCount) is true;
        }
        return CheckSpread() || hasReacted;
    }

    // ---- what is on the board, hidden rows included

    public bool HasLockedCell()
    {
        foreach (var cell in _board.LockedCells) if (cell.Locked) return true;
        return false;
    }

    public bool HasPlayingElement()
    {
        foreach (var element in _board.Elements) if (element.IsPlayingOrLocked()) return true;
        return false;
    }

    bool HasPlayingElementExceptFalling()
    {
        foreach (var element in _board.Elements) if (element.IsPlayingOrLockedExceptFalling()) return true;
        return false;
    }

    bool HasPlayingElementAffectingFalling()
    {
        foreach (var element in _board.Elements)
            if (element.IsPlayingOrLockedExceptFalling() && (element as ACoverElement)?.IsValidHold() is not false) return true;
        return false;
    }

    /// So many locks may lie on the cell: those of who asks.
    public bool IsLockedOrPlaying(Coord coord, int maxLockCount = 0) =>
        _board.GetCell(coord) is { } cell
            && (cell.LockedCount > maxLockCount || cell.BaseElement?.IsPlayingOrLocked() is true || cell.CoverElement?.IsPlayingOrLocked() is true);

    /// Whether anything still has a clear way off the board.
    public bool HasSinkFall()
    {
        foreach (var element in _board.Sinkers)
            if (element.IsValidSink() && _board.GetCell(element.Coord) is { } cell && cell.BaseElement == element
                && cell.CoverElement?.IsValidHold() is not true && CanSinkOut(element, cell)) return true;
        return false;
    }

    bool CanSinkOut(ABaseElement element, BoardCell cell)
    {
        var offsets = element.GetCoordOffsetList();
        for (var next = cell.Receiver; next is not null; next = next.Receiver)
        {
            if (offsets.Count < 2)
            {
                if (next.BaseElement is not null || next.CoverElement?.IsValidHold() is true) return false;
                continue;
            }
            foreach (var offset in offsets)
                if (_board.GetCell(next.Coord + offset) is { } below
                    && (below.BaseElement is { } other && other.ID != element.ID || below.CoverElement?.IsValidHold() is true)) return false;
        }
        return true;
    }
}

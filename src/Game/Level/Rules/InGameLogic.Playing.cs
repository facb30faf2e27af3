namespace Fernwick;

/// Whether the board is busy, and what happens once a move has settled.
public sealed partial class InGameLogic
{
    /// A move was made, and its end is still to come.
    public bool IsInMove { get; private set; }

    bool _usedBooster, _finishedMovePostProcess, _needCaptureSnapshot;
    bool _hasSinkFall, _sank;

    /// The board was busy otherwise when it should have been checked for moves.
    bool _owesShuffleCheck;

    /// Power-ups were put on the board, which may need a shuffle.
    public bool HasPlacedPrePlayBooster { get; set; }

    /// Taps count while pieces still fall.
    public bool ImpatientInput { get; set; } = true;

    // ---- at rest, or not

    /// Nothing moves, flies or is about to. Only then moves are shuffled, and a level can be lost.
    public bool IsAtRest => !IsStrictPlaying && !Board.HasLock && !IsSkillReserved();

    /// Taps wait.
    public bool IsPlaying { get; private set; }
    public bool IsPlayingExceptFalling { get; private set; }

    /// Until nothing on the board moves, whatever the input may do.
    public bool IsStrictPlaying { get; private set; }

    /// Elements fall cell by cell meanwhile.
    public bool IsBlockedFastFall { get; private set; }

    public event Action? OnEndedStrictPlaying;

    public void SetAllIsPlaying(bool isPlaying) => IsPlaying = IsPlayingExceptFalling = IsStrictPlaying = IsBlockedFastFall = isPlaying;

    /// Somebody acts as soon as the board rests.
    public bool IsWaiting() => Board.ContainsLock(static type =>
        type is InGameLogicLockType.FlyingSkillPoint or >= InGameLogicLockType.WaitingPrePlayBooster and <= InGameLogicLockType.SkillGauge);
    public bool IsPlayingOrWaiting() => IsPlaying || IsWaiting();
    public bool IsStrictPlayingOrWaiting() => IsStrictPlaying || IsWaiting();

    /// A full gauge fires as soon as the board rests: nothing else may come first.
    public bool IsSkillReserved() =>
        Manager.SkillManager.Skill is { SkillData.inGameSkillType: InGameSkillType.Auto } skill && skill.IsSkillPointFull();

    public void ResetPlaying()
    {
        SetAllIsPlaying(false);
        IsInMove = _usedBooster = HasPlacedPrePlayBooster = _finishedMovePostProcess = IsShuffling = _sank = _hasSinkFall = false;
        _needCaptureSnapshot = _owesShuffleCheck = false;
        Board.EnabledUpdatePieceForm = EnabledShuffle = true;
        Board.ClearLocks();
    }

    /// What a skill does ends like a move.
    public void NoteMove() => IsInMove = true;

    /// So does what a booster does, but for the reactions to a move.
    public void OnBoosterStruck()
    {
        EnabledFall = IsInMove = _usedBooster = _needCaptureSnapshot = true;
        SetAllIsPlaying(true);
    }

    /// The first look at a board that stands.
    public void BeginPlay()
    {
        _needCaptureSnapshot = true;
        if (!CheckShuffle()) CaptureSnapshotDuringPlay();
    }

    // ---- the end of each frame

    void UpdateIsPlaying(bool hasSpawned)
    {
        _hasSinkFall = EnabledFall && Board.HasSinkFall();
        var (wasStrict, wasPlaying) = (IsStrictPlaying, IsPlaying);
        var hasBusyElement = Board.HasPlayingElementExceptFalling();
        var isLocked = Board.HasLockedCell();
        var isActing = IsActing;
        var isCovering = Board.ContainsLock(InGameLogicLockType.GenerateCover);
        if (!EnabledFall && !isActing && !isCovering && Board.IsEnabledSpawn())
        {
            EnabledFall = true;
            return;
        }

        var isFallBlocked = isActing || hasBusyElement && Board.HasPlayingElementAffectingFalling();
        if (!_finishedMovePostProcess && !isFallBlocked && IsInMove && !isLocked && !_usedBooster)
        {
            _finishedMovePostProcess = true;
            // What reacts to the move goes on with it.
            if (MovePostProcess_Last()) return;
        }

        IsBlockedFastFall = isFallBlocked;
        var isFlying = Board.ContainsLock(InGameLogicLockType.Projectile);
        var isBusy = !ImpatientInput && isFlying || hasSpawned || isActing || isCovering || isLocked || _hasSinkFall || _sank;
        IsPlayingExceptFalling = isBusy || hasBusyElement;
        IsPlaying = IsPlayingExceptFalling || !ImpatientInput && Board.HasPlayingElement();
        if (IsPlaying || !ImpatientInput) IsStrictPlaying = IsPlaying;

        if (wasPlaying && !IsPlaying) EndMove();
        if (ImpatientInput && !IsPlaying && IsStrictPlaying && !isFlying && !Board.HasPlayingElement())
        {
            IsStrictPlaying = false;
            PowerUps.UpdatePowerUpMatchConnectedShadow();
            CheckShuffle();
        }
        if (_owesShuffleCheck && IsAtRest) CheckShuffle();
        if (wasStrict && !IsStrictPlaying) OnEndedStrictPlaying?.Invoke();
    }

    /// A booster, a power-up or whatever else the player has set off is at work, or has something still to bring.
    bool IsActing => Boosters.ReadyBoosterData is not null || Board.ContainsLock(static type => type < InGameLogicLockType.GenerateCover)
        || Manager.State == InGameState.Play && Board.GetReservedElementIDCount() > 0;

    void EndMove()
    {
        var isShuffled = false;
        if (IsInMove)
        {
            Spawner.ShufflePieceSpawnInfoList();
            PowerUps.UpdatePowerUpMatchConnectedShadow();
            MoveUID++;
            Spawner.UpdateRemainSpawnCount();
            Goals.UpdateInfo(true);
            BlockerScores.UpdateRemainBlockerScore();
            Difficulty.CheckDynamicDifficulty();
            Difficulty.AddMoveProgressStatusUnit();
            IsInMove = _usedBooster = false;
            isShuffled = !ImpatientInput && CheckShuffle();
        }
        if (HasPlacedPrePlayBooster)
        {
            HasPlacedPrePlayBooster = false;
            isShuffled = isShuffled || CheckShuffle();
        }
        if (!isShuffled && !IsWaiting()) CaptureSnapshotDuringPlay();
    }

    /// Lets every element react once to a move that has settled. True when the board moves again because of that.
    bool MovePostProcess_Last()
    {
        var hasReacted = false;
        foreach (var cell in Board.CellsInView)
        {
            hasReacted |= cell.CoverElement?.OnMovePostProcess_Last(MoveUID, Goals.MoveCount) is true;
            hasReacted |= cell.BaseElement?.OnMovePostProcess_Last(MoveUID, Goals.MoveCount) is true;
        }
        return CheckSpread() || hasReacted;
    }
}

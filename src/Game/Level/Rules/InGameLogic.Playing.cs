namespace Fernwick;

/// <summary>Finds out whether the board is busy, and ends a move once the board has settled.</summary>
public sealed partial class InGameLogic
{
    /// <summary>True from a move until the board has settled after it.</summary>
    public bool IsInMove { get; private set; }

    bool _usedBooster, _finishedMovePostProcess, _needCaptureSnapshot;

    /// <summary>`_sank`: true if a sinker has left the board in this frame.
    /// `_hasSinkFall`: true if another one will leave the board without a further move.</summary>
    bool _sank, _hasSinkFall;

    /// <summary>True if the check for possible moves was put off because the board was busy.</summary>
    bool _owesShuffleCheck;

    /// <summary>True if power-ups were put on the board, which may need a shuffle.</summary>
    public bool HasPlacedPrePlayBooster { get; set; }

    /// <summary>True if taps count while pieces are still falling.</summary>
    public bool ImpatientInput { get; set; } = true;

    // ---- rest and motion

    /// <summary>True if nothing moves or flies, and no skill is about to act.
    /// Only then are pieces shuffled, and only then can a level be lost.</summary>
    public bool IsAtRest => !IsStrictPlaying && !Board.HasLock && !IsSkillReserved();

    /// <summary>True while the board is too busy for taps.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Like `IsPlaying`, but pieces that only fall don't count.</summary>
    public bool IsPlayingExceptFalling { get; private set; }

    /// <summary>True while anything on the board moves, even if taps count already.</summary>
    public bool IsStrictPlaying { get; private set; }

    /// <summary>True while elements fall cell by cell, because an action is still changing the board.</summary>
    public bool IsBlockedFastFall { get; private set; }

    public event Action? OnEndedStrictPlaying;

    public void SetAllIsPlaying(bool isPlaying) => IsPlaying = IsPlayingExceptFalling = IsStrictPlaying = IsBlockedFastFall = isPlaying;

    /// <summary>Returns true if skill points, a skill or waiting power-ups may change the board as soon as it is at rest.</summary>
    public bool IsWaiting() => Board.ContainsLock(static type =>
        type is InGameLogicLockType.FlyingSkillPoint or >= InGameLogicLockType.WaitingPrePlayBooster and <= InGameLogicLockType.SkillGauge);
    public bool IsPlayingOrWaiting() => IsPlaying || IsWaiting();
    public bool IsStrictPlayingOrWaiting() => IsStrictPlaying || IsWaiting();

    /// <summary>Returns true if the gauge of the skill is full: the skill acts as soon as the board is at rest, before anything else.</summary>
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

    /// <summary>Called when a skill acts: the board settles afterwards as after a move.</summary>
    public void NoteMove() => IsInMove = true;

    /// <summary>Called when a booster was used. The board settles as after a move, but elements don't react as they do to a move.</summary>
    public void OnBoosterStruck()
    {
        EnabledFall = IsInMove = _usedBooster = _needCaptureSnapshot = true;
        SetAllIsPlaying(true);
    }

    /// <summary>Called when play begins: shuffles the board if no move is possible.</summary>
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
            // If any element reacts to the move, the move goes on.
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

    /// <summary>True while a booster, a power-up or an effect of these is at work, or while new elements are on their way to the board.</summary>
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

    /// <summary>Lets every element react once to a move that has settled. Returns true if that has set the board in motion again.</summary>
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

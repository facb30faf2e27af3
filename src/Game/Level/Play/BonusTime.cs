namespace Fernwick;

/// <summary>Runs bonus time after a win: each remaining move becomes a power-up, all power-ups go off, and each of them brings coins. The sum of the
/// coins is fixed before the show begins.</summary>
public sealed class BonusTime(InGameLogic logic) : ALevelRules(logic)
{
    const string DimmerID = "InGameLogic.ProcessResult";

    // Seconds. The pause between two moves shrinks from `MoveTerm` to `ShortestMoveTerm` within `SpeedUpTime`, once `MovesAtEvenRate` have flown.
    const float PauseBeforeMoves = 0.1f, MoveTerm = 0.25f, ShortestMoveTerm = 0.1f, SpeedUpTime = 0.5f, PauseAfterMoves = 0.5f,
        PowerUpTerm = 0.1f, PauseAtEnd = 0.2f, PauseForBusyBoard = 1;
    const int MovesAtEvenRate = 20;

    /// <summary>Part that remains of each pause once the player has touched the screen.</summary>
    const float HurriedPart = 0.08f;

    /// <summary>Seconds after the first touch in which quick taps only speed up the show. Later taps end the show.</summary>
    const float HurryBeforeEnd = 2.5f;

    /// <summary>Seconds without a touch after which the next touch ends the show:
    /// the player can't have meant that touch for the board any more.</summary>
    const float PauseBeforeSkip = 0.5f;

    /// <summary>Time of the first touch during the show; null before.</summary>
    double? _hurriedAt;

    /// <summary>Time of the last touch, or of the start of the show.
    /// A touch before the start only speeds up the show, because it may have been meant for the board.</summary>
    double _touchedAt;

    /// <summary>True if the player has skipped the show. Then the result screen appears at once, too.</summary>
    public bool IsSkipped { get; private set; }

    readonly List<MoveEffect> _moveList = [];
    Routine? _processBonusTime;
    int _coinsOnTheirWay, _coinSumLeft;

    /// <summary>Coins for the win: a fixed number, and more for each remaining move and power-up.</summary>
    public int BonusCoin { get; private set; }

    /// <summary>Coins that the counter on the screen has reached.</summary>
    public int BonusCoinForUI { get; private set; }

    // ---- callbacks and events for the screen

    public Action? OnEnableBonusTime { get; set; }
    public Action? OnDisableBonusTime { get; set; }
    public event Action<ShowingBonusTimeState>? OnShowBonusTimeLogo;
    public event Action<int>? OnBonusTimeChangedCoin;
    public event Action<int>? OnBonusTimeSetMove;

    // World positions of the two counters, as the camera of the board sees them.
    public Func<Vector2>? GetBonusTimeMovePos { get; set; }
    public Func<Vector2>? GetBonusTimeCoinPos { get; set; }

    public void ResetBonusTime()
    {
        ClearMoveList();
        (_processBonusTime, _hurriedAt, IsSkipped) = (null, null, false);
        Logic.PowerUps.OnPowerUpLaunched -= SendCoin;
        BonusCoin = BonusCoinForUI = 0;
    }

    void ClearMoveList()
    {
        foreach (var move in _moveList) if (move.Exists()) move.Node.Destroy();
        _moveList.Clear();
    }

    public void EndBonusTime() => OnDisableBonusTime?.Invoke();

    void AddCoinForUI(int amount)
    {
        BonusCoinForUI += amount;
        OnBonusTimeChangedCoin?.Invoke(BonusCoinForUI);
    }

    // ---- the sum

    public void PreCalculateBonusCoin() =>
        BonusCoin = ConstDataManager.I.Data.successRewardCoinBase + GetRemainPowerUpCoin(Goals.MoveCount, FindPowerUps().Count);

    static int GetRemainPowerUpCoin(int remainingMoves, int powerUpCount) =>
        ConstDataManager.I.Data.successRewardCoinPerPowerUp * (remainingMoves + powerUpCount);

    List<uint> FindPowerUps()
    {
        var uids = new List<uint>();
        foreach (var cell in Board.CellsInView) if (cell.BaseElement is ABE_PowerUp powerUp) uids.Add(powerUp.UID);
        return uids;
    }

    // ---- the show

    public void RunSuccessBonusTime()
    {
        World.Sounds.Warm(["sfx_bonusTime_enter_jingle", "sfx_bonusTime_moves_count", "sfx_common_coin_depart", "sfx_common_coin_arrival",
            "sfx_levelClear_enter_jingle", "sfx_common_get"]);
        Manager.SetState(InGameState.BonusTime);
        _touchedAt = double.PositiveInfinity;
        _processBonusTime = StartRoutine(ProcessSuccessBonusTime());
    }

    Wait Pause(float seconds) => Wait.Seconds(_hurriedAt is null ? seconds : seconds * HurriedPart);

    /// <summary>Called on each touch during the show. The first quick taps only speed it up; a touch after a pause ends it.</summary>
    public void Hurry()
    {
        var now = World.Clock.Now;
        var hasPaused = now - _touchedAt > PauseBeforeSkip;
        _touchedAt = now;
        _hurriedAt ??= now;
        if (hasPaused || HasSeenEnough) Skip();
    }

    public void Skip()
    {
        IsSkipped = true;
        StopSuccessBonusTime();
    }

    bool HasSeenEnough => World.Clock.Now - _hurriedAt > HurryBeforeEnd;

    /// <summary>Ends the show at once.</summary>
    void StopSuccessBonusTime()
    {
        if (Manager.State != InGameState.BonusTime) return;
        _processBonusTime?.Stop();
        ClearMoveList();
        OnBonusTimeChangedCoin?.Invoke(BonusCoin);
        EndShow();
    }

    void EndShow()
    {
        _processBonusTime = null;
        Logic.PowerUps.OnPowerUpLaunched -= SendCoin;
        OnShowBonusTimeLogo?.Invoke(ShowingBonusTimeState.Hide);
        Manager.SetState(InGameState.ResultProcess);
    }

    bool IsBoardBusyForBonus() => Logic.IsStrictPlayingOrWaiting() || Logic.IsSkillReserved();

    IEnumerator<Wait> ProcessSuccessBonusTime()
    {
        if (Logic.IsAutoUI)
        {
            StopSuccessBonusTime();
            yield break;
        }
        var constants = Manager.ConstData;
        using var touches = Manager.HoldTouches(DimmerID);
        if (IsBoardBusyForBonus()) yield return Wait.Seconds(PauseForBusyBoard);
        if (Goals.MoveCount == 0 && FindPowerUps().Count == 0)
        {
            // The level was won with the last move, so there is nothing to show.
            StopSuccessBonusTime();
            yield break;
        }
        Manager.Course.PlayJingle("sfx_bonusTime_enter_jingle");
        yield return Wait.Seconds(constants.uiBonusTimeSeqDelay);
        _touchedAt = Math.Min(_touchedAt, World.Clock.Now);
        OnShowBonusTimeLogo?.Invoke(ShowingBonusTimeState.Showing);
        yield return Pause(constants.uiBonusTimeSeqShow);
        while (IsBoardBusyForBonus()) yield return Wait.NextFrame;
        touches?.Dispose();
        OnShowBonusTimeLogo?.Invoke(ShowingBonusTimeState.ShowingWithSkippable);
        yield return Pause(constants.uiBonusTimeSeqSkippable);

        var powerUps = FindPowerUps();
        if (Goals.MoveCount > 0 || powerUps.Count > 0)
        {
            yield return Pause(PauseBeforeMoves);
            OnEnableBonusTime?.Invoke();
            BonusCoinForUI = 0;
            AddCoinForUI(ConstDataManager.I.Data.successRewardCoinBase);
            _coinSumLeft = GetRemainPowerUpCoin(Goals.MoveCount, powerUps.Count);
            yield return Wait.For(SpendMoves(powerUps));
            OnShowBonusTimeLogo?.Invoke(ShowingBonusTimeState.Showing);
            yield return Wait.NextFrame;
            yield return Wait.For(LaunchAll(powerUps));
            OnShowBonusTimeLogo?.Invoke(ShowingBonusTimeState.ShowingWithSkippable);
            yield return Pause(PauseAtEnd);
        }
        EndShow();
    }

    /// <summary>Lets each remaining move fly to a piece, and turns that piece into a power-up.</summary>
    IEnumerator<Wait> SpendMoves(List<uint> powerUps)
    {
        var pieces = Logic.Boosters.FindUsablePieces();
        // Every second level ends with star bombs, the others with firecrackers.
        var isLine = Manager.StartInfo.releaseLevel % 2 == 1;
        var (isVertical, flown, fastSince) = (false, 0, 0.0);
        for (var left = Goals.MoveCount - 1; left >= 0; left--)
        {
            OnBonusTimeSetMove?.Invoke(left);
            if (pieces.Count > 0)
            {
                flown++;
                var coord = pieces.PopRandom();
                Send("Effect/BonusTime/BonusTimeMove", GetBonusTimeMovePos?.Invoke() ?? Board.SpawnPos.WorldPosition, Board.GetWorldPos(coord),
                    () =>
                {
                    isVertical = !isVertical;
                    var id = !isLine
                        ? ElementIDs.PowerUpArea : isVertical ? ElementIDs.PowerUpLineVer : ElementIDs.PowerUpLineHor;
                    if (Board.ChangeBaseElement(id, coord) is not { } powerUp) return;
                    powerUps.Add(powerUp.UID);
                    if (Manager.ShowEffect("Effect/Misc/PowerUpGeneration", Board.GetWorldPos(coord)) is { } effect) powerUp.AttachEffect(effect);
                });
            }
            World.Sounds.Play("sfx_bonusTime_moves_count");
            var term = MoveTerm;
            if (flown > MovesAtEvenRate)
            {
                if (fastSince <= 0) fastSince = World.Clock.Now;
                term = float.Lerp(term, ShortestMoveTerm,
                    (float)Math.Min((World.Clock.Now - fastSince) / SpeedUpTime, 1));
            }
            yield return Pause(term);
        }
        while (_moveList.Count > 0) yield return Wait.NextFrame;
        yield return Pause(PauseAfterMoves);
    }

    IEnumerator<Wait> LaunchAll(List<uint> powerUps)
    {
        _coinsOnTheirWay = powerUps.Count;
        Logic.PowerUps.OnPowerUpLaunched += SendCoin;
        while (powerUps.Count > 0)
        {
            // Skip power-ups that others have set off already. The coins for them are counted all the same.
            if (Board.GetElement(powerUps.PopRandom()) is not ABE_PowerUp { IsDead: false } powerUp) continue;
            Logic.PowerUps.LaunchPowerUp(powerUp, false);
            yield return Pause(PowerUpTerm);
        }
        Logic.PowerUps.OnPowerUpLaunched -= SendCoin;
        while ((_moveList.Count > 0 || Logic.IsStrictPlaying) && !HasSeenEnough) yield return Wait.NextFrame;
        ClearMoveList();
        AddCoinForUI(BonusCoin - BonusCoinForUI);
    }

    void SendCoin(ABE_PowerUp powerUp)
    {
        World.Sounds.Play("sfx_common_coin_depart");
        Send("Effect/BonusTime/BonusTimeCoin", powerUp.Node.WorldPosition, GetBonusTimeCoinPos?.Invoke() ?? Board.SpawnPos.WorldPosition, () =>
        {
            World.Sounds.Play("sfx_common_coin_arrival");
            if (_coinsOnTheirWay <= 0) return;
            var share = _coinSumLeft / _coinsOnTheirWay--;
            _coinSumLeft -= share;
            AddCoinForUI(share);
        });
    }

    void Send(string effect, Vector2 from, Vector2 to, Action onArrived)
    {
        if (Manager.ShowEffect(effect, from)?.Get<MoveEffect>() is not { } move)
        {
            onArrived();
            return;
        }
        _moveList.Add(move);
        move.Fly(to, () =>
        {
            _moveList.Remove(move);
            onArrived();
        });
    }
}

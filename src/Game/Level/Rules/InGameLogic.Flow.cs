namespace Fernwick;

/// How a level begins, goes on after a loss, and ends.
public sealed partial class InGameLogic
{
    const string DIMMER_ID_PROCESS_RESULT = "InGameLogic.ProcessResult";

    string _bgmName = "";

    public DateTime PlayStartDateTime { get; private set; }

    /// The player has bought boosters since the level began.
    public bool MadePurchase { get; private set; }

    /// Seconds of the world's clock at the last move that cleared something worthwhile.
    public double LastWorthInputTime { get; private set; }

    /// One at the start, one after each move.
    public List<MoveProgressStatusUnit> MoveProgressStatusUnitList { get; } = [];

    // ---- what the screens do for the logic; without a screen each is skipped

    /// Whether the screen is still busy with how the level begins.
    public Func<bool>? IsUIInGamePlaying { get; set; }
    public Func<IEnumerator<Wait>>? OnRestartUI { get; set; }

    /// It was paid for once more, and what stands over the board is over.
    public Action? OnStartAgain { get; set; }
    public Action? OnContinueUI { get; set; }
    public Action<Protocol_EndInGame.ResponseParam>? OnShowResultScreen { get; set; }
    public Action? OnFail { get; set; }

    /// The player answers whether to try again.
    public Action<Action<bool>>? OnResultNotKept { get; set; }
    public Action? OnShowLevelFail { get; set; }
    public Action? OnNoValidMoves { get; set; }

    /// For the tap that waits for a lesson; gone at the next start.
    public event Action<Coord>? OnInputted;

    // ---- the start

    public IEnumerator<Wait> ProcessStartInGame(InGameStartInfo startInfo, bool restart, WaitingLevel? waiting = null)
    {
        // What a level left behind must not run on into the next one.
        StopRoutines();
        if (startInfo.enterInGameTicks < 1) startInfo.enterInGameTicks = GameTimeManager.UtcNow.Ticks;
        ChooseBgm(startInfo.levelCategoryID);
        _igm.SetState(InGameState.Ready);
        _igm.EndHighlight();
        ResetForStart();
        BuildLevel(startInfo);
        if (waiting is not null)
        {
            SetInfo(waiting.Board);
            _igm.MissionManager.SetInfo(waiting.missions);
            Goals.Continues = waiting.continues;
        }
        if (restart && OnRestartUI is not null) yield return Wait.For(OnRestartUI());
        // The page over the level opens in this frame.
        yield return Wait.NextFrame;
        while (IsUIInGamePlaying?.Invoke() is true) yield return Wait.NextFrame;

        // What was taken along lies on a board that has waited.
        if (waiting is null)
            yield return Wait.For(ProcessPrePlayBooster(startInfo.prePlayBoosterInfos,
                startInfo.useWinningStreak ? startInfo.winStreakDataID : 0, startInfo.winStreakPrePlayBoosterInfos));
        _placedPrePlayBooster = false;
        UpdatePieceForm();
        yield return Wait.NextFrame;

        _igm.InputController.Enable();
        _igm.ResultEvaluator.Run();
        UpdatePowerUpMatchConnectedShadow();
        _igm.SetState(InGameState.Play);
        if (waiting is null) LockFirstSpawn();
        SetLockedCheckAfterCompleteGenerate(false);
        _needCaptureSnapshot = true;
        if (!CheckShuffle()) CaptureSnapshotDuringPlay();
        StartAutoPlay(startInfo);
        LogStart(startInfo);
    }

    /// A level that is to play by itself brings its own player.
    partial void StartAutoPlay(InGameStartInfo startInfo);

    void ResetForStart()
    {
        _visitedCoordListForRecycle.Clear();
        _matchElementListForRecycle.Clear();
        _matchHitBEUIDListForRecycle.Clear();
        _matchHitCEUIDListForRecycle.Clear();
        MoveProgressStatusUnitList.Clear();
        OnInputted = null;
        RemainAlphabetSpawnCount = -1;
        EnabledFall = false;
        ResetPlaying();

        FixedLineDir = LineDirType.None;
        ResetBonusTime();
        ResetBooster();
        ResetSpread();
        ResetSpawn();
        DestroyForObjPool();
        IsAutoUI = false;
        ResetPrePlayBooster();
        ResetBasicMission();
        ResetSnapshots();

        _igm.ResetManagers();
        (_easyDifficultyMoveCount, MoveUID, _currFrameUID, MadePurchase) = (0, 1, 1, false);
        PlayStartDateTime = GameTimeManager.UtcNow;
    }

    void BuildLevel(InGameStartInfo startInfo)
    {
        Goals.Init();
        InitSpawnInfo();
        Goals.AddInitMove(GetExtraMoves(startInfo));
        ImpatientInput = startInfo.impatientInput;
        SetLockedCheckAfterCompleteGenerate(true);
        InitBoard();
        UpdateRemainSpawnCount();
        _igm.BoosterManager.SetBoosterInfoList(startInfo.boosterInfos);
        Goals.UpdateInfo(false);
        UpdatePieceForm();
        UpdateConnectedElementShape();
        RemainAlphabetSpawnCount = startInfo.spawnAlphabet ? 1 : 0;

        // The gauge of the last level must not count for this one.
        _igm.SkillManager.SetSkill(startInfo.inGameSkillID);
        var score = CalcRemainBlockerScore();
        _lastRemainGoal = Goals.GetRemainGoalTotal();
        Goals.SetStartBlockerScore(score);
        Goals.SetRemainBlockerScore(score);
        Goals.SetRemainBlockerScorePowerUpAdjusted(GetBlockerScorePowerUpAdjusted(score));
        LastWorthInputTime = World.Clock.Now;
        SetDynamicDifficulty(Goals.MoveCount, score, startInfo.dynamicDifficultyID);
        AddMoveProgressStatusUnit();
        if (startInfo.autoPlayMode) InitLevelHasJumpUpForAuto();
        InitBasicMission();
    }

    /// What its category gives a level on top, and what goes with its skill.
    int GetExtraMoves(InGameStartInfo startInfo)
    {
        if (_tryDifficultySequenceData is not { targetTryCount: var tries }) return 0;
        var data = DataManager.I;
        return (data.GetLevelCategoryAddMovesData(startInfo.levelCategoryID, tries, Goals.StartMoveCount)?.addMoves ?? 0)
            + (data.GetLevelOverrideBySkillData(startInfo.inGameSkillID)?.GetAddMove(tries) ?? 0);
    }

    // ---- on after a loss, with the board as it is

    public IEnumerator<Wait> ProcessContinue(PrePlayBoosterInfo[] prePlayBoosterInfos)
    {
        _igm.SetState(InGameState.Ready);
        EndBonusTime();
        _igm.EndHighlight();
        PlayBgm();
        yield return Wait.For(ProcessPrePlayBooster(prePlayBoosterInfos, 0, null));
        ResetPlaying();
        ResetBooster();
        UpdatePieceForm();
        _igm.InputController.Enable();
        _igm.ResultEvaluator.Run();
        _igm.SetState(InGameState.Play);
        OnContinueUI?.Invoke();
    }

    // ---- the end

    /// Nothing of the level is left afterwards.
    public void Stop()
    {
        _igm.SkillManager.Stop();
        _igm.ResetManagers();
        StopRoutines();
        _board.ClearElements();
        DestroyForObjPool();
        _igm.SetState(InGameState.None);
        _board.ClearCellBGs();
        Enabled = false;
    }

    /// Also what has left its cell, and is still seen.
    void DestroyForObjPool()
    {
        foreach (var element in _board.Node.FindAll<AElement>()) element.Destroy();
    }

    /// No move is left. The screen tells the player, and asks for a free start; players without a screen get one at once.
    public void StopInvalidPlay()
    {
        if (_igm.StartInfo.autoPlayMode) return;
        // All that was paid for it is the player's again, until the level begins anew.
        LevelNotes.DeleteUsedBoosterInfo();
        RecordUnusedPrePlayBoosters([.. _igm.StartInfo.prePlayBoosterInfos ?? []]);
        _igm.StartInfo.isConsumed = false;
        if (OnNoValidMoves is not null) OnNoValidMoves();
        else _igm.FreeRestart();
    }

    public void Fail() => OnFail?.Invoke();
    public void ShowLevelFail() => OnShowLevelFail?.Invoke();

    public void ProcessClearInGame(Protocol_EndInGame.ResponseParam settled) => OnShowResultScreen?.Invoke(settled);

    // ---- music

    void ChooseBgm(int levelCategoryID)
    {
        _bgmName = levelCategoryID switch
        {
            LevelCategory.MAIN => "bgm_gameplay",
            LevelCategory.GRANDCARNIVAL => "bgm_gameplay_grandCarnival",
            LevelCategory.ALLSTARARENA => "bgm_gameplay_allStarArena",
            _ => _bgmName,
        };
        PlayBgm();
    }

    public void PlayBgm()
    {
        if (_bgmName != "" && !World.Sounds.IsPlaying(_bgmName)) World.Sounds.Play(_bgmName);
    }

    public void StopBgm()
    {
        if (_bgmName != "") World.Sounds.Stop(_bgmName);
    }

    // ---- how the level went

    /// None when it was never at rest with so many moves left.
    public MoveProgressStatusUnit? GetMoveProgressStatusUnit(int move) => MoveProgressStatusUnitList.Find(unit => unit.move == move);

    public void AddMoveProgressStatusUnit() => MoveProgressStatusUnitList.Add(new()
    {
        move = Goals.MoveCount - Goals.Continues.allMoves, blockerScore = Goals.RemainBlockerScore,
        blockerScorePowerUpAdjusted = Goals.RemainBlockerScorePowerUpAdjusted,
        targetBlockerScore = _normalizedDynamicDifficultyData?.GetMoveData(Goals.MoveCount)?.blockerScore ?? 0,
        tryDifficultyID = GetCurrTryDifficultyID(),
    });

    /// How far the level was when so many moves were left.
    public sealed class MoveProgressStatusUnit
    {
        public int move, blockerScore, blockerScorePowerUpAdjusted, targetBlockerScore, tryDifficultyID;
    }
}

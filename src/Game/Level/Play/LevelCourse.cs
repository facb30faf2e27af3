namespace Fernwick;

/// How a level begins, goes on after a loss, and ends.
public sealed partial class LevelCourse(InGameLogic logic) : ALevelRules(logic)
{
    string _bgmName = "";

    public DateTime PlayStartDateTime { get; private set; }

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
    /// With the coins that have come back.
    public Action<int>? OnNoValidMoves { get; set; }

    // ---- the start

    public IEnumerator<Wait> ProcessStartInGame(InGameStartInfo startInfo, bool restart, WaitingLevel? waiting = null)
    {
        // What a level left behind must not run on into the next one.
        Logic.StopRoutines();
        if (startInfo.enterInGameTicks < 1) startInfo.enterInGameTicks = GameTimeManager.UtcNow.Ticks;
        ChooseBgm(startInfo.levelCategoryID);
        Manager.SetState(InGameState.Ready);
        Manager.EndHighlight();
        ResetForStart();
        BuildLevel(startInfo);
        if (waiting is not null)
        {
            Logic.SetInfo(waiting.Board);
            Boosters.RecalculateBoosters(Manager.BoosterManager.BoosterInfos);
            Manager.MissionManager.SetInfo(waiting.missions);
            Goals.Continues = waiting.continues;
            PlayStartDateTime = PlayStartDateTime.AddSeconds(-waiting.secondsPlayed);
        }
        if (restart && OnRestartUI is not null) yield return Wait.For(OnRestartUI());
        // The page over the level opens in this frame.
        yield return Wait.NextFrame;
        Manager.InputController.WatchStart();
        while (IsUIInGamePlaying?.Invoke() is true) yield return Wait.NextFrame;

        // What was taken along lies on a board that has waited.
        if (waiting is null)
            yield return Wait.For(Logic.PrePlayPowerUps.ProcessPrePlayBooster(startInfo.prePlayBoosterInfos,
                startInfo.useWinningStreak ? startInfo.winStreakDataID : 0, startInfo.winStreakPrePlayBoosterInfos));
        Logic.HasPlacedPrePlayBooster = false;
        Logic.PieceForms.UpdatePieceForm();
        yield return Wait.NextFrame;

        Manager.InputController.Enable();
        Manager.ResultEvaluator.Run();
        Logic.PowerUps.UpdatePowerUpMatchConnectedShadow();
        Manager.SetState(InGameState.Play);
        var firesFirst = waiting is null && Manager.SkillManager.IsEnabled()
            && DataManager.I.GetLevelCategoryData(startInfo.levelCategoryID) is { beginsWithSkill: true };
        if (waiting is null && !firesFirst) Logic.Spawner.LockFirstSpawn();
        Goals.SetLockedCheckAfterCompleteGenerate(false);
        Logic.BeginPlay();
        if (firesFirst) Manager.SkillManager.Fill();
        StartAutoPlay(startInfo);
        Logic.Difficulty.LogStart(startInfo);
        if (waiting is not null && IsForHost(waiting)) TakeMovesFromHost();
    }

    // ---- a new day

    const int MovesFromHost = 3;

    /// He has given some moves.
    public event Action? HostHelped;

    /// Nobody's day begins with yesterday's loss. He helps once in a level, however often it is tried, and not where moves are paid for already.
    bool IsForHost(WaitingLevel waiting) => waiting.day < Calendar.Today && Goals.HasGoal() && !Goals.HasMoveCount()
        && Goals.Continues is { seenVideos: 0, hasHostHelped: false } && !LevelCalls.IsContinuePaid(Goals.ContinueCount)
        && Global.Notes is { } notes && notes.levelWithHostsHelp != NameOf(waiting.startInfo);

    static string NameOf(InGameStartInfo level) => $"{level.levelCategoryID}.{level.categoryStage}.{level.ShownLevel}";

    void TakeMovesFromHost()
    {
        LevelLogs.SendContinueLog(Manager);
        // It counts them up.
        OnContinueUI?.Invoke();
        Goals.TakeFromHost(MovesFromHost);
        LocalSaveManager.I.Together(() =>
        {
            Global.ChangeNotes(notes => notes.levelWithHostsHelp = NameOf(Manager.StartInfo));
            WaitingLevel.Save(Manager);
        });
        HostHelped?.Invoke();
    }

    /// A level that is to play by itself brings its own player.
    partial void StartAutoPlay(InGameStartInfo startInfo);

    void ResetForStart()
    {
        Logic.Reset();
        Manager.BonusTime.ResetBonusTime();
        DestroyForObjPool();
        Manager.MissionManager.ResetBasicMission();
        Manager.ResetManagers();
        PlayStartDateTime = GameTimeManager.UtcNow;
    }

    void BuildLevel(InGameStartInfo startInfo)
    {
        Goals.Init();
        Logic.Spawner.InitSpawnInfo();
        Goals.AddInitMove(GetExtraMoves(startInfo));
        Logic.ImpatientInput = startInfo.impatientInput;
        Goals.SetLockedCheckAfterCompleteGenerate(true);
        Logic.BoardMaker.InitBoard();
        Logic.Spawner.UpdateRemainSpawnCount();
        Manager.BoosterManager.SetBoosterInfoList(startInfo.boosterInfos);
        Goals.UpdateInfo(false);
        Logic.PieceForms.UpdatePieceForm();
        Logic.PieceForms.UpdateConnectedElementShape();
        Logic.Spawner.RemainAlphabetSpawnCount = startInfo.spawnAlphabet ? 1 : 0;

        // The gauge of the last level must not count for this one.
        Manager.SkillManager.SetSkill(startInfo.inGameSkillID);
        Logic.BlockerScores.InitBlockerScore();
        Logic.Difficulty.SetDynamicDifficulty(Goals.MoveCount, Goals.StartBlockerScore, startInfo.dynamicDifficultyID);
        Logic.Difficulty.AddMoveProgressStatusUnit();
        if (startInfo.autoPlayMode) Logic.BoardMaker.InitLevelHasJumpUpForAuto();
        Manager.MissionManager.InitBasicMission();
    }

    /// What its category gives a level on top, and what goes with its skill.
    int GetExtraMoves(InGameStartInfo startInfo)
    {
        if (Logic.Difficulty.SequenceData is not { targetTryCount: var tries }) return 0;
        var data = DataManager.I;
        return (data.GetLevelCategoryAddMovesData(startInfo.levelCategoryID, tries, Goals.StartMoveCount)?.addMoves ?? 0)
            + (data.GetLevelOverrideBySkillData(startInfo.inGameSkillID)?.GetAddMove(tries) ?? 0);
    }

    // ---- on after a loss, with the board as it is

    public IEnumerator<Wait> ProcessContinue(PrePlayBoosterInfo[] prePlayBoosterInfos)
    {
        Manager.SetState(InGameState.Ready);
        Manager.BonusTime.EndBonusTime();
        Manager.EndHighlight();
        PlayBgm();
        yield return Wait.For(Logic.PrePlayPowerUps.ProcessPrePlayBooster(prePlayBoosterInfos, 0, null));
        Logic.ResetPlaying();
        Logic.Boosters.ResetBooster();
        Logic.PieceForms.UpdatePieceForm();
        Manager.InputController.Enable();
        Manager.ResultEvaluator.Run();
        Manager.SetState(InGameState.Play);
        OnContinueUI?.Invoke();
    }

    // ---- the end

    /// Nothing of the level is left afterwards.
    public void Stop()
    {
        Manager.SkillManager.Stop();
        Manager.ResetManagers();
        Logic.StopRoutines();
        Board.ClearElements();
        DestroyForObjPool();
        Manager.SetState(InGameState.None);
        Board.ClearCellBGs();
        Logic.Enabled = false;
    }

    /// Also what has left its cell, and is still seen.
    void DestroyForObjPool()
    {
        foreach (var element in Board.Node.FindAll<AElement>()) element.Destroy();
    }

    /// No move is left. The screen tells the player, and asks for a free start; players without a screen get one at once.
    public void StopInvalidPlay()
    {
        if (Manager.StartInfo.autoPlayMode) return;
        // All that was paid for it is the player's again, until the level begins anew.
        var coinsBack = LevelNotes.LoadBegunLevel().paidCoins;
        LevelNotes.DeleteUsedBoosterInfo();
        PrePlayPowerUps.GiveAllBack(Manager.StartInfo);
        Manager.StartInfo.isConsumed = false;
        LevelNotes.SaveBegunLevel(new() { isUntouched = true });
        if (OnNoValidMoves is not null) OnNoValidMoves(coinsBack);
        else Manager.FreeRestart();
    }

    public void Fail() => OnFail?.Invoke();
    public void ShowLevelFail() => OnShowLevelFail?.Invoke();

    public void ProcessClearInGame(Protocol_EndInGame.ResponseParam settled) => OnShowResultScreen?.Invoke(settled);

    // ---- music

    /// A category without music of its own goes on with what was played before.
    void ChooseBgm(int levelCategoryID)
    {
        switch (levelCategoryID)
        {
            case LevelCategory.MAIN: _bgmName = "bgm_gameplay"; break;
            case LevelCategory.GRANDCARNIVAL: _bgmName = "bgm_gameplay_grandCarnival"; break;
            case LevelCategory.ALLSTARARENA: _bgmName = "bgm_gameplay_allStarArena"; break;
            default: Log.Error("Level", $"Not defined bgm LevelCategory : {levelCategoryID}"); break;
        }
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
}

public sealed partial class PlayerNotes
{
    /// The last one in which the host has given moves.
    public string levelWithHostsHelp = "";
}

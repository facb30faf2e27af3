namespace Fernwick;

/// <summary>Begins a level, continues it after the last move, and ends it.</summary>
public sealed partial class LevelCourse(InGameLogic logic) : ALevelRules(logic)
{
    string _bgmName = "";

    public DateTime PlayStartDateTime { get; private set; }

    // ---- callbacks of the screens; null without a screen

    /// <summary>Returns true while the screen still shows how the level begins.</summary>
    public Func<bool>? IsUIInGamePlaying { get; set; }
    public Func<IEnumerator<Wait>>? OnRestartUI { get; set; }

    /// <summary>Called when another try is paid for, to close everything over the board.</summary>
    public Action? OnStartAgain { get; set; }
    public Action? OnContinueUI { get; set; }
    public Action<Protocol_EndInGame.ResponseParam>? OnShowResultScreen { get; set; }

    /// <summary>Called when the moves are used up and the board is at rest. The level isn't lost yet.</summary>
    public Action? OnFail { get; set; }

    /// <summary>Called if the result could not be settled. Asks the player whether to try again.</summary>
    public Action<Action<bool>>? OnResultNotSaved { get; set; }
    public Action? OnShowLevelFail { get; set; }

    /// <summary>Called if no move is possible, with the coins that the player gets back.</summary>
    public Action<int>? OnNoValidMoves { get; set; }

    // ---- the start

    public IEnumerator<Wait> ProcessStartInGame(InGameStartInfo startInfo, bool restart, WaitingLevel? waiting = null)
    {
        // Routines of the last level must not run on into this one.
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
        // Wait for the page over the level, which opens in this frame.
        yield return Wait.NextFrame;
        while (IsUIInGamePlaying?.Invoke() is true) yield return Wait.NextFrame;

        // On a saved board, the power-ups are placed already.
        if (waiting is null)
            yield return Wait.For(Logic.PrePlayBoosters.ProcessPrePlayBooster(startInfo.prePlayBoosterInfos,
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
        if (waiting is not null && GetsMovesFromHost(waiting)) TakeMovesFromHost();
    }

    // ---- a new day

    const int MovesFromHost = 3;

    /// <summary>Raised when the host has given free moves.</summary>
    public event Action? HostHelped;

    /// <summary>Returns true if the host gives free moves, because the level ran out of moves on an earlier day. The host helps only once in a level,
    /// whatever the number of tries, and not if moves that the player has paid for are still to come.</summary>
    bool GetsMovesFromHost(WaitingLevel waiting) => waiting.day < Calendar.Today && Goals.HasGoal() && !Goals.HasMoveCount()
        && Goals.Continues is { seenVideos: 0, hasHostHelped: false } && !LevelCalls.IsContinuePaid(Goals.ContinueCount)
        && Global.Notes is { } notes && notes.levelWithHostsHelp != NameOf(waiting.startInfo);

    static string NameOf(InGameStartInfo level) => $"{level.levelCategoryID}.{level.categoryStage}.{level.ShownLevel}";

    void TakeMovesFromHost()
    {
        LevelLogs.SendContinueLog(Manager);
        // Must come before the moves are set: the screen counts them up from 0, instead of showing the number at once.
        OnContinueUI?.Invoke();
        Goals.SetMovesFromHost(MovesFromHost);
        LocalSaveManager.I.Together(() =>
        {
            Global.ChangeNotes(notes => notes.levelWithHostsHelp = NameOf(Manager.StartInfo));
            WaitingLevel.Save(Manager);
        });
        HostHelped?.Invoke();
    }

    /// <summary>Starts an automatic player, if `startInfo` asks for one.</summary>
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

        // Must come before `InitBlockerScore`, which counts the points on the gauge.
        Manager.SkillManager.SetSkill(startInfo.inGameSkillID);
        Logic.BlockerScores.InitBlockerScore();
        Logic.Difficulty.SetDynamicDifficulty(Goals.MoveCount, Goals.StartBlockerScore, startInfo.dynamicDifficultyID);
        Logic.Difficulty.AddMoveProgressStatusUnit();
        if (startInfo.autoPlayMode) Logic.BoardMaker.InitLevelHasJumpUpForAuto();
        Manager.MissionManager.InitBasicMission();
    }

    /// <summary>Returns the extra moves for the category of the level, and for its skill.</summary>
    int GetExtraMoves(InGameStartInfo startInfo)
    {
        if (Logic.Difficulty.SequenceData is not { targetTryCount: var tries }) return 0;
        var data = DataManager.I;
        return (data.GetLevelCategoryAddMovesData(startInfo.levelCategoryID, tries, Goals.StartMoveCount)?.addMoves ?? 0)
            + (data.GetLevelOverrideBySkillData(startInfo.inGameSkillID)?.GetAddMove(tries) ?? 0);
    }

    // ---- a continue after the last move, on the same board

    public IEnumerator<Wait> ProcessContinue(PrePlayBoosterInfo[] prePlayBoosterInfos)
    {
        Manager.SetState(InGameState.Ready);
        Manager.BonusTime.EndBonusTime();
        Manager.EndHighlight();
        PlayBgm();
        yield return Wait.For(Logic.PrePlayBoosters.ProcessPrePlayBooster(prePlayBoosterInfos, 0, null));
        Logic.ResetPlaying();
        Logic.Boosters.ResetBooster();
        Logic.PieceForms.UpdatePieceForm();
        Manager.InputController.Enable();
        Manager.ResultEvaluator.Run();
        Manager.SetState(InGameState.Play);
        OnContinueUI?.Invoke();
    }

    // ---- the end

    /// <summary>Clears everything of the level.</summary>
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

    /// <summary>Destroys all elements, even those that have left their cells and are still visible.</summary>
    void DestroyForObjPool()
    {
        foreach (var element in Board.Node.FindAll<AElement>()) element.Destroy();
    }

    /// <summary>Called if no move is possible. The screen tells the player, and then starts the level again for free.
    /// Without a screen, the level starts again at once.</summary>
    public void StopInvalidPlay()
    {
        if (Manager.StartInfo.autoPlayMode) return;
        // The player gets back everything that was paid for the level.
        var coinsBack = LevelNotes.LoadBegunLevel().paidCoins;
        LevelNotes.DeleteUsedBoosterInfo();
        PrePlayBoosters.GiveAllBack(Manager.StartInfo);
        Manager.StartInfo.isConsumed = false;
        LevelNotes.SaveBegunLevel(new() { isUntouched = true });
        if (OnNoValidMoves is not null) OnNoValidMoves(coinsBack);
        else Manager.FreeRestart();
    }

    public void Fail() => OnFail?.Invoke();
    public void ShowLevelFail() => OnShowLevelFail?.Invoke();

    public void ProcessClearInGame(Protocol_EndInGame.ResponseParam settled) => OnShowResultScreen?.Invoke(settled);

    // ---- music

    /// <summary>Chooses and plays the music for the category. An unknown category keeps the music that was played before.</summary>
    void ChooseBgm(int levelCategoryID)
    {
        switch (levelCategoryID)
        {
            case LevelCategory.Main: _bgmName = "bgm_gameplay"; break;
            case LevelCategory.GrandCarnival: _bgmName = "bgm_gameplay_grandCarnival"; break;
            case LevelCategory.AllStarArena: _bgmName = "bgm_gameplay_allStarArena"; break;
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

    /// <summary>Plays a jingle. The music begins anew when only the jingle's last notes ring on.</summary>
    public void PlayJingle(string name)
    {
        StopBgm();
        World.Sounds.Play(name);
        PlayBgm();
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>The last level in which the host has given free moves.</summary>
    public string levelWithHostsHelp = "";
}

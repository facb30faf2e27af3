namespace Fernwick;

/// <summary>The course of a level, from its start to its result.</summary>
public sealed partial class InGameManager
{
    const string DimmerOfFail = "InGameManager.ProcessFail", DimmerOfResult = "InGameManager.ProcessResult";

    public ResultID ResultID { get; private set; }

    public event Action<ResultID>? OnResult;
    public event Action<InGameState>? OnStateChanged;

    /// <summary>True if automatic play has already added its extra moves in this level: see `AutoPlayData.addMoveCount`.</summary>
    public bool AddedMoveCountForUIAuto { get; set; }

    /// <summary>True if the level goes on from an earlier visit.</summary>
    bool _hasWaited;

    /// <summary>Number of times that the player came back from the shop without enough coins in this try.</summary>
    public int ShopRefusals { get; set; }

    /// <summary>The difficulty that the popup before the level has shown.</summary>
    public DisplayDifficultyType DisplayDifficulty =>
        LevelStarts.GetShownDifficulty(StartInfo.levelCategoryID, StartInfo.fileLevelGroupID, StartInfo.fileLevelID);

    /// <summary>True if a lost level can offer a continue. False if no player's record is loaded.</summary>
    public bool CanContinue => Global.Player is not null;

    public void Enable() => Node.Active = true;
    public void Disable() => Node.Active = false;

    public void SetState(InGameState state)
    {
        State = state;
        LogScheduler.I?.IsLevelPlayed = state == InGameState.Play;
        OnStateChanged?.Invoke(state);
    }

    // ---- the start

    public void StartInGame(InGameStartInfo startInfo, WaitingLevel? waiting = null)
    {
        StartInfo = startInfo;
        Board.SetCellBgEnabled(!startInfo.autoPlayMode);
        var episode = startInfo.levelCategoryID == LevelCategory.Main ? Global.Player?.MergeData?.currentEpisodeID ?? 0 : 0;
        BgManager.SetBg(startInfo.levelCategoryID, episode > 0 ? episode.ToString() : "");
        Start(restart: false, waiting);
    }

    void Start(bool restart, WaitingLevel? waiting = null)
    {
        StopRoutines();
        (ResultID, AddedMoveCountForUIAuto, ShopRefusals, _hasWaited) = (ResultID.None, false, 0, waiting is not null);
        Logic.Enabled = true;
        StartRoutine(Course.ProcessStartInGame(StartInfo, restart, waiting));
        StartRoutine(KeepForNextVisit());
    }

    /// <summary>Pays for the level and starts it again, in the same way as a level that is started at the fair.</summary>
    public void RestartScene() => Global.StartInGame_Main(StartInfo, null);

    /// <summary>Starts the level again for free. Called if no move was possible.</summary>
    public void FreeRestart()
    {
        Boosters.RecalculateBoosters(StartInfo.boosterInfos ?? []);
        LevelNotes.SaveBegunLevel(new());
        Start(restart: true);
    }

    // ---- out of moves

    /// <summary>Called when the moves are used up. Offers a continue, or ends the level if it allows none.</summary>
    public void Fail()
    {
        if (DataManager.I.GetTryDifficultySequenceData(StartInfo.fileLevelGroupID, StartInfo.fileLevelID) is { noContinue: true }) Decline();
        else StartRoutine(ProcessFail());
    }

    IEnumerator<Wait> ProcessFail()
    {
        SetState(InGameState.Fail);
        using var touches = HoldTouches(DimmerOfFail);
        while (!Logic.IsAtRest) yield return Wait.NextFrame;
        if (HasReachedAll()) yield break;
        Logic.Boosters.AreLastHope = false;
        Course.Fail();
        // `Course.Fail` may have let the player go on with a booster already.
        if (State == InGameState.Fail) HighlightGoals();
    }

    /// <summary>Lets the player go on with boosters only, without moves.
    /// If the boosters don't win the level, the continue is offered again.</summary>
    public void PlayOnWithBoosters()
    {
        EndHighlight();
        Course.PlayBgm();
        Logic.Boosters.AreLastHope = true;
        ResultEvaluator.Run();
        SetState(InGameState.Play);
    }

    /// <summary>Wins the level if all goals are reached after all. Called before a continue is offered, and before the level is lost.</summary>
    bool HasReachedAll()
    {
        GoalManager.UpdateInfo(true);
        if (GoalManager.HasGoal()) return false;
        Result(ResultID.Clear, InGameFailType.None);
        return true;
    }

    /// <summary>Called when the player refuses to continue, or if the level allows no continue.</summary>
    public void Decline()
    {
        EndHighlight();
        if (!HasReachedAll()) Result(ResultID.Fail, InGameFailType.NormalFail);
    }

    /// <summary>Returns the offer for the next continue, or null if there is none. `rewardVideoCount`: videos that pay for it; 0 for coins.</summary>
    public ContinueData? FindContinueData(int rewardVideoCount)
    {
        var countID = Math.Clamp(GoalManager.ContinueCount, 0, Protocol_ContinueInGame.ContinueCountMax);
        return DataManager.I.FindContinueData(countID, rewardVideoCount);
    }

    /// <summary>Called when the popup with the offer closes. If the player continues, the continue is paid for already.</summary>
    public void OnExitContinuePopup(bool isContinue, int rewardVideoCount)
    {
        if (!isContinue) return;
        if (FindContinueData(rewardVideoCount) is not { } row)
        {
            Log.Error("Level", $"Not found ContinueData. ContinueCount : {GoalManager.ContinueCount}, RewardVideoCount : {rewardVideoCount}");
            return;
        }
        var boosters = new PrePlayBoosterInfo[row.rewardPrePlayBoosterTypes.Length];
        for (var i = 0; i < boosters.Length; i++)
            boosters[i] = new() { boosterType = row.rewardPrePlayBoosterTypes[i], count = row.rewardPrePlayBoosterCounts[i] };
        Log.Info("Level", "ContinueGame");
        GoalManager.Continue(row.moveCount, rewardVideoCount > 0);
        StartRoutine(Course.ProcessContinue(boosters));
        // Save the level together with the power-ups that are not on the board yet.
        WaitingLevel.Save(this);
    }

    // ---- the result

    public void Result(ResultID resultID, InGameFailType failType)
    {
        Log.Info("Level", $"Result : {resultID}, PlayTime : {(GameTimeManager.UtcNow - Course.PlayStartDateTime).TotalSeconds}");
        Course.StopBgm();
        // Cancel a booster that is being aimed: the board would wait for it.
        Logic.Boosters.PutBack();
        ResultID = resultID;
        SetState(InGameState.ResultProcess);
        InputController.Disable();
        ResultEvaluator.Stop();
        if (resultID == ResultID.Clear) BonusTime.PreCalculateBonusCoin();
        OnResult?.Invoke(resultID);
        // Levels with `formalPlay` send this log later, once the result is settled.
        if (!StartInfo.formalPlay) LevelLogs.TrySendEndInGameLog(LevelLogs.NoteLevelEnd(this, resultID, failType), null);
        if (StartInfo.saveResult)
            LevelCalls.CallProtocol_EndInGame(this, resultID, failType, settled => StartRoutine(ProcessResult(resultID, failType, settled)));
        else StartRoutine(ProcessResult(resultID, failType, new()));
    }

    IEnumerator<Wait> ProcessResult(ResultID resultID, InGameFailType failType, Protocol_EndInGame.ResponseParam settled)
    {
        using (HoldTouches(DimmerOfResult)) yield return Wait.NextFrame;
        if (resultID == ResultID.Clear)
        {
            if (!Logic.IsFastMode()) BonusTime.RunSuccessBonusTime();
            while (State == InGameState.BonusTime) yield return Wait.NextFrame;
            Course.ProcessClearInGame(settled);
        }
        else if (failType != InGameFailType.InvalidFail) Course.ShowLevelFail();
        SetState(InGameState.End);
        // Must come last: this call may start the level again.
        if (failType == InGameFailType.InvalidFail) Course.StopInvalidPlay();
    }

    public void Stop()
    {
        StopRoutines();
        Course.Stop();
    }
}

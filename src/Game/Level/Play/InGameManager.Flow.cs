namespace Fernwick;

/// From the start of a level to its result.
public sealed partial class InGameManager
{
    const string DimmerOfFail = "InGameManager.ProcessFail", DimmerOfResult = "InGameManager.ProcessResult";

    /// Nobody buys a sixth continue at another price than the fifth.
    const int LastContinueCountID = 4;

    public ResultID ResultID { get; private set; }

    public event Action<ResultID>? OnResult;
    public event Action<InGameState>? OnStateChanged;

    /// An automatic player of the screens has had its extra moves in this level.
    public bool AddedMoveCountForUIAuto { get; set; }

    /// How often the player came back from the shop without coins in this try.
    public int ShopRefusals { get; set; }

    /// As its card has named it.
    public DisplayDifficultyType DisplayDifficulty => LevelStarts.GetNamedDifficulty(StartInfo.levelCategoryID,
        LevelStarts.GetDisplayDifficulty(StartInfo.fileLevelGroupID, StartInfo.fileLevelID));

    /// With a player, a lost level offers to go on.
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
        var episode = startInfo.levelCategoryID == LevelCategory.MAIN ? Global.Player?.MergeData?.currentEpisodeID ?? 0 : 0;
        BgManager.SetBg(startInfo.levelCategoryID, episode > 0 ? episode.ToString() : "");
        Start(restart: false, waiting);
    }

    void Start(bool restart, WaitingLevel? waiting = null)
    {
        StopRoutines();
        (ResultID, AddedMoveCountForUIAuto, ShopRefusals) = (ResultID.None, false, 0);
        Logic.Enabled = true;
        StartRoutine(Course.ProcessStartInGame(StartInfo, restart, waiting));
        StartRoutine(KeepForNextVisit());
    }

    /// The whole way into the level once more, price and all.
    public void RestartScene() => Global.StartInGame_Main(StartInfo, null);

    /// The same start once more, at no price: the level had no move left.
    public void FreeRestart()
    {
        Boosters.RecalculateBoosters(StartInfo.boosterInfos ?? []);
        LevelNotes.SaveBegunLevel(new());
        Start(restart: true);
    }

    // ---- out of moves

    /// Some levels have no offer to go on: there a loss is one at once.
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
        // The next booster may be in hand already.
        if (State == InGameState.Fail) HighlightGoals();
    }

    /// The board is there again without a move, for boosters alone. The offer to go on comes again if they don't win.
    public void PlayOnWithBoosters()
    {
        EndHighlight();
        Course.PlayBgm();
        Logic.Boosters.AreLastHope = true;
        ResultEvaluator.Run();
        SetState(InGameState.Play);
    }

    /// Nobody is sold moves, or sent away, who has reached the last goal after all.
    bool HasReachedAll()
    {
        GoalManager.UpdateInfo(true);
        if (GoalManager.HasGoal()) return false;
        Result(ResultID.Clear, InGameFailType.None);
        return true;
    }

    /// The offer to go on was refused.
    public void Decline()
    {
        EndHighlight();
        if (!HasReachedAll()) Result(ResultID.Fail, InGameFailType.NormalFail);
    }

    /// The row of the next continue; none when there is no such offer. Asked before anything is paid.
    public ContinueData? FindContinueData(int rewardVideoCount)
    {
        var countID = Math.Clamp(GoalManager.ContinueCount, 0, LastContinueCountID);
        return DataManager.I.FindContinueData(countID, rewardVideoCount);
    }

    /// It is paid for already.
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
        // With the power-ups that are still on their way.
        WaitingLevel.Save(this);
    }

    // ---- the result

    public void Result(ResultID resultID, InGameFailType failType)
    {
        Log.Info("Level", $"Result : {resultID}, PlayTime : {(GameTimeManager.UtcNow - Course.PlayStartDateTime).TotalSeconds}");
        Course.StopBgm();
        // The board would wait for it.
        Logic.Boosters.PutBack();
        ResultID = resultID;
        SetState(InGameState.ResultProcess);
        InputController.Disable();
        ResultEvaluator.Stop();
        if (resultID == ResultID.Clear) BonusTime.PreCalculateBonusCoin();
        OnResult?.Invoke(resultID);
        // That of a level which is settled is sent then.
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
        // The level may begin again within this call.
        if (failType == InGameFailType.InvalidFail) Course.StopInvalidPlay();
    }

    public void Stop()
    {
        StopRoutines();
        Course.Stop();
    }
}

namespace Fernwick;

/// <summary>Restarting a level, leaving it, and keeping it for the next visit.</summary>
public sealed partial class InGameManager
{
    /// <summary>Pays for another try, and starts it. `prePlayBoosters`: power-ups to take along; null for those that are free now. `onFail`: called
    /// if the player can't pay. `offeredTicks`: UTC ticks when the level was offered.
    /// Items that were free at that time are free in this try.</summary>
    public void Restart(PrePlayBoosterInfo[]? prePlayBoosters, Action<ProtocolErrorCode>? onFail, long? offeredTicks = null)
    {
        var info = StartInfo.Clone();
        info.IsForTest = StartInfo.IsForTest;
        info.beganByItself = false;
        info.enterInGameTicks = offeredTicks ?? GameTimeManager.UtcNow.Ticks;
        info.prePlayBoosterInfos = prePlayBoosters ?? LevelStarts.MakeGivenPowerUps(info.enterInGameTicks);
        info.boosterInfos = LevelStarts.MakeBoosterInfoList(info.enterInGameTicks);
        info.activatedTimeBasedTypes = LevelStarts.ActiveItems(info.enterInGameTicks);
        info.tryCount = (Global.Player?.GetUserPlayData(info.levelCategoryID).loseStreakCount ?? 0) + 1;
        if (!info.saveResult)
        {
            StartAgain(info);
            return;
        }
        LevelCalls.CallProtocol_StartInGame(info, (started, error) =>
        {
            if (error == ProtocolErrorCode.Success) StartAgain(started);
            else onFail?.Invoke(error);
        });
    }

    void StartAgain(InGameStartInfo info)
    {
        Log.Info("Level", "Restart");
        Course.OnStartAgain?.Invoke();
        StartInfo = info;
        Init(info);
        Start(restart: true);
    }

    /// <summary>Gives up the level, and starts it again if the player can pay for that.</summary>
    public void GiveUpAndRestart()
    {
        if (!StartInfo.saveResult)
        {
            Restart(null, null);
            return;
        }
        GiveUp(() => Restart(null, _ => Course.ShowLevelFail()));
    }

    /// <summary>True if the level can be kept for the player's next visit, even while a continue is offered.</summary>
    public bool CanWait => Node.IsActive && State is InGameState.Ready or InGameState.Play or InGameState.Fail
        && StartInfo is { saveResult: true, beganByItself: false };

    /// <summary>True if the level can be saved as it is now.</summary>
    public bool IsStill => IsUntouched || State != InGameState.Ready && Logic.IsAtRest;

    /// <summary>Saves the level each time that the board comes to rest, so that it goes on from there however the game ends.</summary>
    IEnumerator<Wait> KeepForNextVisit()
    {
        if (IsUntouched) WaitingLevel.Save(this);
        // From now on, the saved level says whether it was played.
        if (!StartInfo.beganByItself) LevelNotes.NoteTouched();
        while (true)
        {
            while (!CanWait || State == InGameState.Ready || !Logic.IsAtRest || Logic.IsFastMode()) yield return Wait.NextFrame;
            WaitingLevel.Save(this);
            while (CanWait && State != InGameState.Ready && Logic.IsAtRest) yield return Wait.NextFrame;
        }
    }

    /// <summary>True while the player has used no move and no booster: leaving the level then costs nothing. A level of an event costs something as
    /// soon as the player has seen its board, because the next try has another board.</summary>
    public bool IsUntouched => StartInfo.saveResult && (StartInfo.levelCategoryID == LevelCategory.Main || State == InGameState.Ready && !_hasWaited)
        && GoalManager is { ElapsedMoveCount: 0, ContinueCount: 0 } && Logic.MoveUID == 1 && LevelNotes.LoadUsedBoosterInfo().boosterInfoList is [];

    /// <summary>Notes that the level was not played, so that settling it gives back all that it has cost.</summary>
    public static void TakeBack(InGameStartInfo level)
    {
        var begun = LevelNotes.LoadBegunLevel();
        begun.isUntouched = true;
        LevelNotes.SaveBegunLevel(begun);
        LevelNotes.DeleteUsedBoosterInfo();
        PrePlayBoosters.GiveAllBack(level);
    }

    /// <summary>Runs the action when the last move has ended, unless that move ends the level.</summary>
    public void WhenAtRest(Action action)
    {
        // Cancel a booster that is being aimed: the board would wait for it.
        Logic.Boosters.PutBack();
        StartRoutine(WaitForRest(action));
    }

    IEnumerator<Wait> WaitForRest(Action action)
    {
        if (!Logic.IsAtRest)
        {
            using var touches = HoldTouches("InGameManager.WaitForRest");
            while (State == InGameState.Play && !Logic.IsAtRest) yield return Wait.NextFrame;
        }
        if (State == InGameState.Play) action();
    }

    /// <summary>Gives up the level. `onSettled`: called when the loss is settled with the player's record.</summary>
    public void GiveUp(Action onSettled)
    {
        if (IsUntouched) TakeBack(StartInfo);
        // Collect the result while the board still exists: `Stop` clears it.
        LevelCalls.CallProtocol_EndInGame(this, ResultID.Fail, InGameFailType.GiveupFail, _ => onSettled());
        Stop();
        SetState(InGameState.ResultProcess);
    }

    /// <summary>Leaves the level for the fair, or for the `next` level.</summary>
    public void ExitInGame(InGameStartInfo? next = null)
    {
        if (StartInfo.IsForTest)
        {
            PopupManager.I.ShowMsgBox("The out-game cannot be entered in test mode");
            return;
        }
        FlyingGoalManager.Clean();
        FlyingSkillPointManager.Clean();
        PopupManager.I.ClearPopups();
        PageManager.I.Replace(PageID.LoadingOutGame, true, next);
    }
}

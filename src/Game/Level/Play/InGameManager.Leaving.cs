namespace Fernwick;

/// Another try, or out.
public sealed partial class InGameManager
{
    /// Pays once more. A refusal goes to the callback. What is in force for a time is judged by when the player was offered the level.
    public void Restart(PrePlayBoosterInfo[]? prePlayBoosters, Action<ProtocolErrorCode>? onFail, long? offeredTicks = null)
    {
        var info = StartInfo.Clone();
        info.IsForTest = StartInfo.IsForTest;
        info.beganByItself = false;
        info.enterInGameTicks = offeredTicks ?? GameTimeManager.UtcNow.Ticks;
        info.prePlayBoosterInfos = prePlayBoosters ?? [];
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

    /// The level counts as lost, and begins again at once if that can be paid.
    public void GiveUpAndRestart()
    {
        if (!StartInfo.saveResult)
        {
            Restart(null, null);
            return;
        }
        GiveUp(() => Restart(null, _ => Course.ShowLevelFail()));
    }

    /// Levels wait for the player's next visit, also when they have just offered to go on.
    public bool CanWait => Node.IsActive && State is InGameState.Ready or InGameState.Play or InGameState.Fail
        && StartInfo is { saveResult: true, beganByItself: false };

    /// Whether it can be left as it is.
    public bool IsStill => IsUntouched || State != InGameState.Ready && Logic.IsAtRest;

    /// Whatever ends the game: the level goes on from where the board last rested.
    IEnumerator<Wait> KeepForNextVisit()
    {
        if (IsUntouched) WaitingLevel.Save(this);
        while (true)
        {
            while (!CanWait || State == InGameState.Ready || !Logic.IsAtRest || Logic.IsFastMode()) yield return Wait.NextFrame;
            WaitingLevel.Save(this);
            while (CanWait && State != InGameState.Ready && Logic.IsAtRest) yield return Wait.NextFrame;
        }
    }

    /// One of the road, without a move or a booster. Whoever leaves it loses nothing. A round of an event has shown its board.
    public bool IsUntouched => StartInfo is { saveResult: true, levelCategoryID: LevelCategory.MAIN }
        && GoalManager is { ElapsedMoveCount: 0, ContinueCount: 0 } && Logic.MoveUID == 1 && LevelNotes.LoadUsedBoosterInfo().boosterInfoList is [];

    /// All that it has cost is the player's again once it is settled.
    public static void TakeBack(InGameStartInfo level)
    {
        var begun = LevelNotes.LoadBegunLevel();
        begun.isUntouched = true;
        LevelNotes.SaveBegunLevel(begun);
        PrePlayPowerUps.GiveAllBack(level);
    }

    /// The last move is played to its end first. Nothing follows if it ends the level.
    public void WhenAtRest(Action action) => StartRoutine(WaitForRest(action));

    IEnumerator<Wait> WaitForRest(Action action)
    {
        if (!Logic.IsAtRest)
        {
            using var touches = HoldTouches("InGameManager.WaitForRest");
            while (State == InGameState.Play && !Logic.IsAtRest) yield return Wait.NextFrame;
        }
        if (State == InGameState.Play) action();
    }

    /// The level is given up, and then something else follows.
    public void GiveUp(Action onSettled)
    {
        if (IsUntouched) TakeBack(StartInfo);
        // What the level came to is asked while its board is still there.
        LevelCalls.CallProtocol_EndInGame(this, ResultID.Fail, InGameFailType.GiveupFail, _ => onSettled());
        Stop();
        SetState(InGameState.ResultProcess);
    }
}

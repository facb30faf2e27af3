namespace Fernwick;

/// <summary>Settles the start and the end of a level with the player's record.</summary>
public static class LevelCalls
{
    /// <summary>Returns `Success` if the player can pay for a level, or else what is missing.</summary>
    public static ProtocolErrorCode CheckEntry(CurrencyType currency, long utcTicks)
    {
        if (Global.Player is not { } player) return ProtocolErrorCode.Success;
        if (currency == CurrencyType.Ticket && LevelFare.Ticket.NotEnoughNow(player, utcTicks)) return ProtocolErrorCode.NotEnoughTicket;
        if (currency == CurrencyType.Life && player.NotEnoughLifeForLevel(utcTicks)) return ProtocolErrorCode.NotEnoughHeart;
        return ProtocolErrorCode.Success;
    }

    /// <summary>Pays for a level. After a success, `onEnd` gets a copy of `startInfo` with the difficulty,
    /// the power-ups and the streak of this try.</summary>
    public static void CallProtocol_StartInGame(InGameStartInfo startInfo, Action<InGameStartInfo, ProtocolErrorCode> onEnd)
    {
        if (CheckEntry(startInfo.consumeCurrencyType, startInfo.enterInGameTicks) is var refusal and not ProtocolErrorCode.Success)
        {
            onEnd(startInfo, refusal);
            return;
        }
        var boosters = startInfo.prePlayBoosterInfos ?? [];
        var request = new Protocol_StartInGame.RequestParam
        {
            popupOpenTicks = startInfo.enterInGameTicks, levelCategoryID = startInfo.levelCategoryID,
            consumeCurrencyType = startInfo.consumeCurrencyType,
            releaseLevelGroupID = startInfo.releaseLevelGroupID, releaseLevel = startInfo.releaseLevel, fileLevelGroupID = startInfo.fileLevelGroupID,
            fileLevel = startInfo.fileLevelID,
            consumePrePlayBoosterTypes = [.. boosters.Select(static booster => booster.boosterType)],
            consumePrePlayBoosterCounts = [.. boosters.Select(static booster => booster.count)],
            timeBasedItemTypes = startInfo.activatedTimeBasedTypes ?? [], autoMode = startInfo.autoPlayMode,
        };
        ProtocolManager.I.Ask<Protocol_StartInGame.ResponseParam>(ProtocolID.StartInGame, request, response =>
        {
            var info = startInfo.Clone();
            Apply(response, info);
            LevelLogs.SaveLastStartInfo(info);
            if (PlayLogs.IsLogged) Analytics.I?.LogLevelStart(info);
            onEnd(info, ProtocolErrorCode.Success);
        }, error => onEnd(startInfo, error));
    }

    static void Apply(Protocol_StartInGame.ResponseParam response, InGameStartInfo info)
    {
        (info.consumeCurrencyType, info.isConsumed) = (response.consumedCurrencyType, response.isConsumed);
        info.prePlayBoosterInfos = response.inGamePrePlayBoosterTypes is not { Length: > 0 } types ? null
            : [.. types.Select((type, i) => new PrePlayBoosterInfo { boosterType = type, count = response.inGamePrePlayBoosterCounts![i] })];
        info.winStreakPrePlayBoosterInfos = null;
        (info.winStreakDataID, info.tryDifficultyID, info.tryDifficultyIndex, info.dynamicDifficultyID) =
            (response.winStreakDataID, response.tryDifficultyID, response.tryDifficultyIndex, response.dynamicDifficultyID);
        Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType = response.videoRewardedPrePlayBoosterType;
        if (Global.Notes is { useDifficulty: false }) (info.tryDifficultyID, info.winStreakDataID) = (0, 0);
        Global.ChangeNotes(notes => notes.lastPlayedLevelCategoryID = info.levelCategoryID);
    }

    // ---- the end

    /// <summary>Settles the result of a level. If that fails, asks the player whether to try again.
    /// If the player refuses, the game restarts, and the level is not settled.</summary>
    public static void CallProtocol_EndInGame(InGameManager level, ResultID resultID, InGameFailType failType,
        Action<Protocol_EndInGame.ResponseParam> onEnd) =>
        // Collect the result only once: the board may be cleared before the player tries again.
        Settle(level.Course, LevelLogs.NoteLevelEnd(level, resultID, failType), MakeEndRequest(level, resultID, failType), onEnd);

    static void Settle(LevelCourse course, LevelEnd? end, Protocol_EndInGame.RequestParam request, Action<Protocol_EndInGame.ResponseParam> onEnd)
    {
        var before = Global.Player?.Clone();
        ProtocolManager.I.Ask<Protocol_EndInGame.ResponseParam>(ProtocolID.EndInGame, request, response =>
        {
            var temporary = Global.TemporaryInfoManager;
            temporary.oldPlayer = before;
            if (before is not null && Global.Player is { } after) FairEvents.SettleLevel(before, after);
            LevelLogs.TrySendEndInGameLog(end, before);
            if (request.success)
                (temporary.hotTimeApplied, temporary.rewardRate, temporary.addedStarOriginal) =
                    (response.hotTimeApplied, response.rewardRate, response.addedStarOriginal);
            onEnd(response);
        }, _ => course.OnResultNotSaved?.Invoke(isYes =>
        {
            if (isYes) Settle(course, end, request, onEnd);
            else Global.I.RestartApplication();
        }));
    }

    /// <summary>Returns the player as if the level were won now, with the progress of all missions. `isOnlyWon`: true to count only the win, and
    /// nothing that was done in the level.</summary>
    public static PlayerView PreviewWin(InGameManager level, PlayerView player, int remainingMoves = 0, bool isOnlyWon = false)
    {
        var request = MakeEndRequest(level, ResultID.Clear, isOnlyWon ? InGameFailType.InvalidFail : InGameFailType.None);
        request.remainingMoveCount = remainingMoves;
        return Protocol_EndInGame.PreviewWin(request, player);
    }

    static Protocol_EndInGame.RequestParam MakeEndRequest(InGameManager level, ResultID resultID, InGameFailType failType)
    {
        var (info, goals) = (level.StartInfo, level.GoalManager);
        var request = new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = info.levelCategoryID, consumedCurrencyType = info.consumeCurrencyType, isConsumed = info.isConsumed,
            applyContents = info.applyContents, useWinningStreak = info.useWinningStreak,
            releaseLevelGroupID = info.releaseLevelGroupID, releaseLevel = info.releaseLevel, fileLevelGroupID = info.fileLevelGroupID,
            fileLevel = info.fileLevelID, beganTicks = info.enterInGameTicks,
            success = resultID == ResultID.Clear, failType = failType, bonusCoin = resultID == ResultID.Clear ? level.BonusTime.BonusCoin : 0,
            remainingMoveCount = goals.MoveCount, remainingGoalCounts = [.. goals.GoalInfos.Select(static goal => goal.remainingCount)],
            canEnterNewLeague = Global.Player?.Contests.CanEnterNewForestLeague() is true,
        };
        if (failType != InGameFailType.InvalidFail) AddDeeds(request, level);
        else request.paidCoins = LevelNotes.LoadBegunLevel().paidCoins;
        return request;
    }

    /// <summary>Adds the boosters that were used. Unless an automatic player plays, also adds everything that counts for missions.</summary>
    static void AddDeeds(Protocol_EndInGame.RequestParam request, InGameManager level)
    {
        if (!level.StartInfo.autoPlayMode)
        {
            level.MissionManager.GetDestroyedElementInfo(out request.destroyedElementIDs, out request.destroyedElementCounts);
            level.MissionManager.GetDestroyedElementByPowerUpInfo(out request.destroyedElementByPowerUpIDs,
                out request.destroyedElementByPowerUpCounts);
            level.MissionManager.GetGeneratedPowerUpInfo(out request.generatedPowerUpIDs, out request.generatedPowerUpCounts);
            level.MissionManager.GetDestroyedAlphabetInfo(out request.obtainedAlphabets, out request.obtainedAlphabetCounts);
        }
        request.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        request.SetBegunLevel(LevelNotes.LoadBegunLevel());
    }

    public static void CallProtocol_ContinueInGame(int continueCount, int rewardVideoCount, Action<ProtocolErrorCode> onEnd) =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ContinueInGame,
            new Protocol_ContinueInGame.RequestParam
            {
                continueCount = continueCount, rewardVideoCount = rewardVideoCount, isPaid = IsContinuePaid(continueCount),
            },
            _ => onEnd(ProtocolErrorCode.Success), onEnd);

    /// <summary>Returns true if the next continue is paid for, but the game was killed before its moves came.</summary>
    public static bool IsContinuePaid(int continueCount) => LevelNotes.LoadBegunLevel().paidContinues > continueCount;
}

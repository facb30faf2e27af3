namespace Fernwick;

/// <summary>Settles a level that has ended. Coins, energy, stars and trophies wait in the record until a lobby shows them.</summary>
public sealed partial class Protocol_EndInGame : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EndInGame;

    public sealed class RequestParam : PlayedLevel
    {
        public CurrencyType consumedCurrencyType;
        public bool isConsumed;
        public bool useWinningStreak;
        public int releaseLevelGroupID, releaseLevel;
        public int[] remainingGoalCounts = [];
        public string[]? obtainedAlphabets;
        public int[]? obtainedAlphabetCounts;
        public int bonusCoin;
        public InGameFailType failType;
    }

    public sealed class ResponseParam : AResponseParam
    {
        internal EndedLevel? ended;
        public int addedCoin, addedEnergy, addedTrophy;
        public int difficultyBonusRate = 1;

        /// <summary>`addedStar`: stars of this win with all multipliers. `addedStarOriginal`: the same without them.</summary>
        public int addedStar = 1, addedStarOriginal = 1;
        public int addedForestLeagueScore;
        public bool hotTimeApplied;
        public int rewardRate = 1;

        /// <summary>Progress that the level has brought to each mission, before any multiplier.</summary>
        public List<(uint UID, int count)> missionOriginObtainedInfoList => ended?.MissionOrigins ?? [];
    }

    /// <summary>Rewards for winning this level.</summary>
    readonly record struct Worth(int Energy, int Trophy, int LeagueScore);

    /// <summary>The order of the steps matters:
    /// 1. `Rate` comes before the win: the streak and the tries until now decide how much it brings.
    /// 2. The difficulty follows `ProceedLevel`, because it is set for the next level.
    /// 3. Events (`End`) see the new level, streaks and balances.
    /// 4. `UpdateOpenContents` comes last, so that events can ask what has opened just now (`HasJustOpened`).</summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? stored)
    {
        var (own, record, response) = ((RequestParam)request, stored!, new ResponseParam());
        var (category, oldLevel) = (own.levelCategoryID, record.level);
        var play = record.GetUserPlayData(category);
        var (oldLoseStreakCount, oldLoseStreakScore, oldWinStreakScore) = (play.loseStreakCount, play.loseStreakScore, play.winStreakScore);
        // A level whose board has no possible move restarts at once, so the player is still in a level.
        record.isPlaying = own.failType == InGameFailType.InvalidFail;
        DifficultyRules.ClearFiredRules(play);
        record.freeBoosterDataList?.Clear();

        var worth = Rate(own, response, record);
        if (own.success || own.failType == InGameFailType.InvalidFail) CheckConsumeCurrency(own, record, oldLevel);
        if (own.failType == InGameFailType.InvalidFail) own.ReturnCoins(record);
        if (own.success)
        {
            record.hotTimeMultiOnObtainedStar = response.rewardRate;
            if (oldLoseStreakCount == 0 && category is LevelCategory.Main or LevelCategory.AllStarArena)
                record.contests.firstTryClearCount++;
            ProceedLevel(own, response, record, worth);
            UpdateDifficultiesForSuccess(own, record, oldLevel, oldWinStreakScore);
            record.levelPlayUID = PlayerRecord.MakeLevelPlayUID(now);
        }
        else if (own.isUntouched) own.ReturnPrice(record);
        else if (own.failType is InGameFailType.NormalFail or InGameFailType.GiveupFail or InGameFailType.SessionFail)
            UpdateDifficultiesForFail(own, record, oldLoseStreakScore);
        Log.Info("Protocol", $"TryDifficulty Signed Index : {play.tryDifficultySignedIndex}");

        Refill(record, now);
        own.SettleBoosters(record);
        if (own.success && own.applyContents) record.contests.recentLevelClearTime = GameTimeManager.UtcNow.Ticks;
        response.ended = End(own, response, record, worth, oldLevel, oldLoseStreakCount, now);
        FairEvents.PassTime(record, response.ended);
        record.UpdateOpenContents(record.level);
        response.record = record;
        return response;
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        ((RequestParam)request).ForgetUsedBoosters();
        LevelNotes.ForgetWaitingLevel();
        ((ResponseParam)response).ended!.Keep();
    }

    /// <summary>Tells all events at the fair that the level has ended. Returns what they have added.</summary>
    static EndedLevel End(RequestParam own, ResponseParam response, PlayerRecord record, Worth worth, int oldLevel, int loseStreak, DateTime now)
    {
        var ended = new EndedLevel(now, oldLevel, own)
        {
            WinStreak = record.GetUserPlayData(own.levelCategoryID).winStreakCount, LoseStreak = loseStreak, RewardRate = response.rewardRate,
            DifficultyRate = response.difficultyBonusRate, LeagueScore = worth.LeagueScore,
        };
        FairEvents.EndLevel(record, ended);
        return ended;
    }

    /// <summary>Returns a copy of the player as they would be after this level. Saves nothing.</summary>
    public static PlayerView PreviewWin(RequestParam own, PlayerView player)
    {
        var (after, response) = (player.Clone(), new ResponseParam());
        var worth = Rate(own, response, after.Record);
        End(own, response, after.Record, worth, player.Level, player.GetUserPlayData(own.levelCategoryID).loseStreakCount, GameTimeManager.UtcNow);
        return after;
    }

    /// <summary>Returns the rewards of a win. A hard level multiplies energy and league score, but only in main levels. A winning streak or double
    /// time multiplies the league score, and the stars in `response`.</summary>
    static Worth Rate(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var (isMain, isArena) = (own.levelCategoryID == LevelCategory.Main, own.levelCategoryID == LevelCategory.AllStarArena);
        var streak = own.useWinningStreak
            ? DataManager.I.GetWinStreakDataByStreakCount(record.GetWinStreakCountForData(own.levelCategoryID)) : null;
        response.rewardRate = Math.Max(streak?.rewardRate ?? 1, IsInHotTime(own, record) ? ConstDataManager.I.Data.hotTimeRewardRate : 1);
        response.hotTimeApplied = response.rewardRate > 1;

        var energy = ConstDataManager.I.Data.successRewardEnergyBase;
        var tries = record.GetUserPlayData(own.levelCategoryID).loseStreakCount + 1;
        var trophy = isArena ? Math.Max(0, AllStarArenaRules.GetAllStarArenaTrophyCount(tries)) : 0;
        if (DataManager.I.GetDisplayDifficultyData(own.fileLevelGroupID, own.fileLevel) is not { } difficulty) return new(energy, trophy, 0);
        var points = ConstDataManager.I.Data.forestLeagueDisplayDifficultyPoint
            .ElementAtOrDefault(isArena ? 0 : (int)difficulty.displayDifficultyType);
        if (!isMain) return new(energy, trophy, points * response.rewardRate);

        response.difficultyBonusRate = difficulty.rewardRate;
        response.addedStarOriginal = difficulty.starCount;
        response.addedStar = difficulty.rewardRate * response.rewardRate * difficulty.starCount;
        response.addedForestLeagueScore = points * difficulty.rewardRate * response.rewardRate;
        return new(energy * difficulty.rewardRate, trophy, response.addedForestLeagueScore);
    }

    /// <summary>Returns whether double time was active when the level began. It may end during the level.</summary>
    static bool IsInHotTime(RequestParam own, PlayerRecord record) => own.applyContents
        && record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, own.beganTicks > 0 ? own.beganTicks : GameTimeManager.UtcNow.Ticks);

    /// <summary>Gives back the price of a level that was won, or that had no possible move left.</summary>
    static void CheckConsumeCurrency(RequestParam own, PlayerRecord record, int oldLevel)
    {
        if (own.isConsumed && LevelPrice.IsConsumeCurrency(own.levelCategoryID, record.useReleaseLevel, record.levelGroupID, oldLevel))
            LevelFare.Of(own.consumedCurrencyType)?.Return(record);
    }

    static void ProceedLevel(RequestParam own, ResponseParam response, PlayerRecord record, Worth worth)
    {
        response.addedEnergy = own.levelCategoryID == LevelCategory.Main ? worth.Energy : 0;
        response.addedCoin = Math.Max(own.bonusCoin, 0) * response.difficultyBonusRate;
        record.remainObtainedCoin = Stocks.Sum(record.remainObtainedCoin, response.addedCoin);
        if (own.levelCategoryID == LevelCategory.AllStarArena) ProceedArena(response, record, worth.Trophy);
        if (own.levelCategoryID != LevelCategory.Main) return;

        CheckInGameTutorial(record);
        // Winning an earlier level again doesn't raise the player's level.
        if (own.releaseLevel == record.level) record.level = own.releaseLevel + 1;
        record.remainObtainedEnergy = Stocks.Sum(record.remainObtainedEnergy, response.addedEnergy);
    }

    static void ProceedArena(ResponseParam response, PlayerRecord record, int trophy)
    {
        response.addedTrophy = trophy;
        if (record.allStarArenaPlayData is not { } arena || record.IsAllStarArenaTimeFinished()) return;
        arena.remainObtainedStar += trophy;
        AllStarArenaRules.CheckRefreshAllStarArenaLevels(record);
        arena.GoNextLevel();
        AllStarArenaRules.CheckRefreshAllStarArenaLevels(record);
    }

    /// <summary>Marks the lesson that this level began with as over, unless it can also begin at a later level (`checkPastLevel`).</summary>
    static void CheckInGameTutorial(PlayerRecord record)
    {
        if (Global.Notes is not { isOnTutorial: true }) return;
        var lesson = DataManager.I.FindTutorialData(LevelIDType.File, record.GetFileLevelGroupID(), record.GetFileLevel(),
            TutorialConditionType.InGamePlayStart)
            ?? DataManager.I.FindTutorialData(LevelIDType.Release, record.levelGroupID, record.level, TutorialConditionType.InGamePlayStart);
        if (lesson is { checkPastLevel: false } && !record.IsEndedTutorialID(lesson.ID)) record.AddEndedTutorialID(lesson.ID);
    }
}

namespace Fernwick;

/// A level ends: what it brought and cost is settled. Coins, energy, stars and trophies wait until a lobby shows them.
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

        /// Stars of the level, with all rates and without.
        public int addedStar = 1, addedStarOriginal = 1;
        public int addedForestLeagueScore;
        public bool hotTimeApplied;
        public int rewardRate = 1;

        /// What each mission has counted, before any rate.
        public List<(uint UID, int count)> missionOriginObtainedInfoList => ended?.MissionOrigins ?? [];
    }

    /// What winning this level is worth.
    readonly record struct Worth(int Energy, int Trophy, int LeagueScore);

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? stored)
    {
        var (own, record, response) = ((RequestParam)request, stored!, new ResponseParam());
        var (category, oldLevel) = (own.levelCategoryID, record.level);
        var play = record.GetUserPlayData(category);
        var (oldLoseStreakCount, oldLoseStreakScore, oldWinStreakScore) = (play.loseStreakCount, play.loseStreakScore, play.winStreakScore);
        // One that had no move left begins anew at once, and may wait for the next visit like all others.
        record.isPlaying = own.failType == InGameFailType.InvalidFail;
        DifficultyRules.ClearFiredRules(play);
        record.freeBoosterDataList?.Clear();

        var worth = Rate(own, response, record);
        if (own.success || own.failType == InGameFailType.InvalidFail) CheckConsumeCurrency(own, record, oldLevel);
        if (own.failType == InGameFailType.InvalidFail) own.ReturnCoins(record);
        if (own.success)
        {
            record.hotTimeMultiOnObtainedStar = response.rewardRate;
            if (oldLoseStreakCount == 0 && category is LevelCategory.MAIN or LevelCategory.ALLSTARARENA)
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

    /// What the level means for all that goes on at the fair.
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

    /// The player as all would stand after this level. Nothing of it is kept.
    public static PlayerView AfterMissionsOf(RequestParam own, PlayerView player)
    {
        var (after, response) = (player.Clone(), new ResponseParam());
        var worth = Rate(own, response, after.Record);
        End(own, response, after.Record, worth, player.Level, player.GetUserPlayData(own.levelCategoryID).loseStreakCount, GameTimeManager.UtcNow);
        return after;
    }

    /// What a streak and a hard level multiply. Hard levels count in the main line only.
    static Worth Rate(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var (isMain, isArena) = (own.levelCategoryID == LevelCategory.MAIN, own.levelCategoryID == LevelCategory.ALLSTARARENA);
        var streak = own.useWinningStreak
            ? DataManager.I.GetWinStreakDataByStreakCount(record.GetWinStreakCountForData(own.levelCategoryID)) : null;
        response.rewardRate = Math.Max(streak?.rewardRate ?? 1, IsInHotTime(own, record) ? ConstDataManager.I.Data.hotTimeRewardRate : 1);
        response.hotTimeApplied = response.rewardRate > 1;

        var energy = ConstDataManager.I.Data.successRewardEnergyBase;
        var tries = record.GetUserPlayData(own.levelCategoryID).loseStreakCount + 1;
        var trophy = isArena ? Math.Max(0, ArenaRules.GetAllStarArenaTrophyCount(tries)) : 0;
        if (DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel) is not { } sequence) return new(energy, trophy, 0);
        if (DataManager.I.FindDisplayDifficultyData(sequence.displayDifficultyType) is not { } difficulty)
        {
            Log.Error("Protocol", $"Not found DisplayDifficultyData : {sequence.displayDifficultyType}");
            return new(energy, trophy, 0);
        }
        var points = ConstDataManager.I.Data.forestLeagueDisplayDifficultyPoint.ElementAtOrDefault(isArena ? 0 : (int)sequence.displayDifficultyType);
        if (!isMain) return new(energy, trophy, points * response.rewardRate);

        response.difficultyBonusRate = difficulty.rewardRate;
        response.addedStarOriginal = difficulty.starCount;
        response.addedStar = difficulty.rewardRate * response.rewardRate * difficulty.starCount;
        response.addedForestLeagueScore = points * difficulty.rewardRate * response.rewardRate;
        return new(energy * difficulty.rewardRate, trophy, response.addedForestLeagueScore);
    }

    /// Whoever has begun in time may finish in peace.
    static bool IsInHotTime(RequestParam own, PlayerRecord record) => own.applyContents
        && record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, own.beganTicks > 0 ? own.beganTicks : GameTimeManager.UtcNow.Ticks);

    /// A win costs nothing, nor does a level that had no move left.
    static void CheckConsumeCurrency(RequestParam own, PlayerRecord record, int oldLevel)
    {
        if (own.isConsumed && LevelPrice.IsConsumeCurrency(own.levelCategoryID, record.useReleaseLevel, record.levelGroupID, oldLevel))
            LevelFare.Of(own.consumedCurrencyType)?.Return(record);
    }

    static void ProceedLevel(RequestParam own, ResponseParam response, PlayerRecord record, Worth worth)
    {
        response.addedEnergy = own.levelCategoryID == LevelCategory.MAIN ? worth.Energy : 0;
        response.addedCoin = Math.Max(own.bonusCoin, 0) * response.difficultyBonusRate;
        record.remainObtainedCoin = Stocks.Sum(record.remainObtainedCoin, response.addedCoin);
        if (own.levelCategoryID == LevelCategory.ALLSTARARENA) ProceedArena(response, record, worth.Trophy);
        if (own.levelCategoryID != LevelCategory.MAIN) return;

        CheckInGameTutorial(record);
        // Levels that were won before are only played again.
        if (own.releaseLevel == record.level) record.level = own.releaseLevel + 1;
        record.remainObtainedEnergy = Stocks.Sum(record.remainObtainedEnergy, response.addedEnergy);
    }

    static void ProceedArena(ResponseParam response, PlayerRecord record, int trophy)
    {
        response.addedTrophy = trophy;
        if (record.allStarArenaPlayData is not { } arena || record.IsAllStarArenaTimeFinished()) return;
        arena.remainObtainedStar += trophy;
        ArenaRules.CheckRefreshAllStarArenaLevels(record);
        arena.GoNextLevel();
        ArenaRules.CheckRefreshAllStarArenaLevels(record);
    }

    /// Winning the level ends the lesson that it began with. One that may come later as well is worth waiting for.
    static void CheckInGameTutorial(PlayerRecord record)
    {
        if (Global.Notes is not { isOnTutorial: true }) return;
        var lesson = DataManager.I.FindTutorialData(LevelIDType.File, record.GetFileLevelGroupID(), record.GetFileLevel(),
            TutorialConditionType.InGamePlayStart)
            ?? DataManager.I.FindTutorialData(LevelIDType.Release, record.levelGroupID, record.level, TutorialConditionType.InGamePlayStart);
        if (lesson is { checkPastLevel: false } && !record.IsEndedTutorialID(lesson.ID)) record.AddEndedTutorialID(lesson.ID);
    }
}

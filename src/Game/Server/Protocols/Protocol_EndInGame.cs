/*
 * Settles a finished level on the player's record, which is changed in place and handed back in
 * the response. OnRequest first reads the old streaks and level, clears the marks of the
 * difficulty rules and lets Rate work out the multipliers. A win then gets its entry back, moves
 * the level on and opens contents, while a loss of a listed kind only adjusts the difficulty. Used
 * boosters are settled either way, and missions and contests follow if the request lets the level
 * count. The old values must be read before these steps, because the steps overwrite them.
 */
namespace Fernwick;

/// A level ends: what it brought and cost is settled. Coins and energy wait until the lobby shows them.
public sealed partial class Protocol_EndInGame : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EndInGame;

    public sealed class RequestParam : ASettlingRequestParam
    {
        public int levelCategoryID;
        public CurrencyType consumedCurrencyType;
        public bool isConsumed;

        /// It counts for missions, events and contests.
        public bool applyContents;
        public bool useWinningStreak;
        public long enterInGameTimeTicks;
        public int releaseLevelGroupID, releaseLevel, fileLevelGroupID, fileLevel;
        public bool success;
        public int startMoveCount, remainingMoveCount, startBlockerScore, remainingBlockerScore;
        public int[] goalIDs = [], startGoalCounts = [], remainingGoalCounts = [];

        // None for a level that broke off by itself.
        public int[]? destroyedElementIDs, destroyedElementCounts, destroyedElementByPowerUpIDs, destroyedElementByPowerUpCounts, generatedPowerUpIDs, generatedPowerUpCounts;
        public string[]? obtainedAlphabets;
        public int[]? obtainedAlphabetCounts;
        public int bonusGold;
        public InGameFailType failType;
        public bool canEnterNewLeague;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int addedEnergy, addedTrophy;
        /// <summary>
        /// Stays 1 unless Rate finds a difficulty row for a main level.
        /// </summary>
        public int difficultyBonusRate = 1;

        /// Stars of the level, with all rates and without.
        public int addedStar = 1, addedStarOriginal = 1;
        /// <summary>
        /// Filled for main levels only. For other categories the score travels through leagueScore
        /// alone and this stays 0.
        /// </summary>
        public int addedForestLeagueScore;
        public bool hotTimeApplied;
        public int rewardRate = 1;
        public ServerUserData? serverUserData;
        public List<(uint UID, int count)> missionOriginObtainedInfoList = [];
    }

    /// <summary>
    /// Needs an existing record: stored is taken as not null and is never replaced here, only
    /// changed through its reference.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? stored)
    {
        var (own, record, response) = ((RequestParam)request, stored!, new ResponseParam());
        // The level is kept because ProceedLevel may raise it, while the entry check and the
        // difficulty update still need the level that was played.
        var (category, oldLevel) = (own.levelCategoryID, record.level);
        var (oldWinScore, oldLoseScore, oldLoseCount) = (record.GetWinStreakScore(category), record.GetLoseStreakScore(category), record.GetLoseStreakCount(category));
        record.isPlaying = false;
        // Comes before the difficulty updates, so the marks of the last level are gone when this
        // result is worked out.
        ClearFiredRules(record, category);
        record.freeBoosterDataList?.Clear();

        // Runs for losses as well, since leagueScore goes to UpdateMultiPlay after either result.
        // The energy is used by a win only.
        var energy = Rate(own, response, record, out var leagueScore);
        if (own.success)
        {
            ReturnEntry(own, record, category, oldLevel);
            record.hotTimeMultiOnObtainedStar = response.rewardRate;
            // The "or" belongs to the pattern, so the lose count must be 0 for both categories.
            if (oldLoseCount == 0 && category is Common.LEVELCATEGORYID_MAIN or Common.LEVELCATEGORYID_ALLSTARARENA) record.multiPlayData.firstTryClearCount++;
            ProceedLevel(own, response, record, energy);
            UpdateDifficultiesForSuccess(own, record, oldLevel, oldWinScore);
            // Must follow ProceedLevel, so that contents are opened for the level just reached.
            record.UpdateOpenContents(record.level);
            // Only a win gives a new UID; after a loss the record keeps the one it has.
            record.levelPlayUID = NetworkLogic.MakeLevelPlayUID(now);
        }
        else if (own.failType is InGameFailType.NormalFail or InGameFailType.GiveupFail or InGameFailType.SessionFail)
        {
            // Any other failType leaves the difficulty as it was, though the rule marks above are
            // already cleared.
            UpdateDifficultiesForFail(own, record, oldLoseScore);
        }
        own.SettleBoosters(record);
        if (own.applyContents)
        {
            if (own.success)
            {
                UpdateMissions(own, response, record, oldLoseCount);
                record.multiPlayData.recentLevelClearTime = now.Ticks;
            }
            // Wins and losses both count here, unlike missions, but not for a record in the
            // abusing state.
            if (!record.IsAbusingState()) UpdateMultiPlay(own, leagueScore, oldLevel, record);
        }
        response.serverUserData = record;
        return response;
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response) => ((RequestParam)request).ForgetUsedBoosters();

    /// <summary>
    /// Sets the marks of one category back to 0, which EaseMainLevels in Protocol_PurchaseShopItem
    /// reads as "not yet eased". Protocol_GetServerUserData calls it too, for a level that broke
    /// off.
    /// </summary>
    internal static void ClearFiredRules(ServerUserData record, int category)
    {
        record.SetClearStreakID(category, 0);
        record.SetHardClearStreakID(category, 0);
        record.SetFailStreakID(category, 0);
        record.SetAbsolutLogicPurchaseID(category, 0);
        record.SetAbsolutLogicAccessTimeID(category, 0);
        record.SetAccessTimeDiff(category, 0);
    }

    /// What a streak and a hard level multiply. The answer is the energy of a win.
    static int Rate(RequestParam own, ResponseParam response, ServerUserData record, out int leagueScore)
    {
        // Without a winning streak, or without a row for its count, the rate falls back to 1.
        var streak = own.useWinningStreak ? MainAssetCommon.FindWinStreakData(record.GetWinStreakCountForData(own.levelCategoryID)) : null;
        response.hotTimeApplied = streak is { rewardRate: > 1 };
        response.rewardRate = Math.Max(1, streak?.rewardRate ?? 1);

        leagueScore = 0;
        var (constants, isMain) = (ConstDataManager.I.Data, own.levelCategoryID == Common.LEVELCATEGORYID_MAIN);
        // Without a sequence row the level counts as plain: base energy, no league score, and the
        // response keeps its defaults of 1.
        if (DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel) is not { } sequence) return constants.successRewardEnergyBase;
        if (DataManager.I.FindDisplayDifficultyData(sequence.displayDifficultyType) is not { } difficulty)
        {
            Log.Error("Protocol", $"Not found DisplayDifficultyData : {sequence.displayDifficultyType}");
            return constants.successRewardEnergyBase;
        }
        // The arena takes entry 0 of the point list whatever its difficulty; others use the
        // difficulty type as index. An index outside the list gives 0 points.
        var points = own.levelCategoryID == Common.LEVELCATEGORYID_ALLSTARARENA ? 0 : (int)sequence.displayDifficultyType;
        leagueScore = constants.forestLeagueDisplayDifficultyPoint.ElementAtOrDefault(points) * response.rewardRate;
        if (!isMain) return constants.successRewardEnergyBase;
        leagueScore *= difficulty.rewardRate;
        response.difficultyBonusRate = difficulty.rewardRate;
        response.addedStarOriginal = difficulty.starCount;
        // With a difficulty rate of 3, a streak rate of 2 and 1 star, this is 6 while
        // addedStarOriginal is 1. The league points are multiplied by the same 6.
        response.addedStar = difficulty.rewardRate * response.rewardRate * difficulty.starCount;
        response.addedForestLeagueScore = leagueScore;
        // The streak rate is left out: with a difficulty rate of 3 the energy is three times the
        // base, whatever the streak.
        return constants.successRewardEnergyBase * difficulty.rewardRate;
    }

    /// A win costs nothing.
    static void ReturnEntry(RequestParam own, ServerUserData record, int category, int oldLevel)
    {
        // Nothing comes back unless the request says an entry was paid and the level played,
        // judged by the old level number, is one that costs something.
        if (!own.isConsumed || !NetworkLogic.IsConsumeCurrency(category, record.useReleaseLevel, record.levelGroupID, oldLevel)) return;
        if (own.consumedCurrencyType == CurrencyType.Ticket)
        {
            // The ticket returns to the stock it was taken from, so purchased and rewarded ones
            // stay apart. Lives work the same way.
            if (record.lastConsumeTicketIsPurchased) record.AddTicket_Purchased(1);
            else record.AddTicket_Rewarded(1);
        }
        else if (own.consumedCurrencyType == CurrencyType.Life)
        {
            if (record.lastConsumeLifeIsPurchased) record.AddLife_Purchased(1);
            else record.AddLife_Rewarded(1);
        }
    }

    /// Levels that were won before are only played again.
    static void ProceedLevel(RequestParam own, ResponseParam response, ServerUserData record, int energy)
    {
        // A negative bonus counts as 0. This runs for each category; all below is for main levels.
        record.remainObtainedCoin = Stocks.Sum(record.remainObtainedCoin, Math.Max(own.bonusGold, 0));
        if (own.levelCategoryID != Common.LEVELCATEGORYID_MAIN) return;
        // Must come before the level is raised, because the lesson is looked up by record.level.
        CheckInGameTutorial(record);
        // With the record at 40, winning 40 moves it to 41, while winning 12 again leaves it at
        // 40. Energy is added in both cases.
        if (own.releaseLevel == record.level) record.level = own.releaseLevel + 1;
        record.remainObtainedEnergy = Stocks.Sum(record.remainObtainedEnergy, energy);
        response.addedEnergy = energy;
    }

    /// Who has won the level of a lesson has learnt it.
    static void CheckInGameTutorial(ServerUserData record)
    {
        if (Global.UserInfo is not { isOnTutorial: true }) return;
        if (DataManager.I.FindTutorialData(LevelIDType.Release, record.levelGroupID, record.level, TutorialConditionType.InGamePlayStart) is { } lesson) record.AddEndedTutorialID(lesson.ID);
    }
}

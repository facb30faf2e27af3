namespace Fernwick;

/// The one row of values that hold for the whole game. Names with Permyriad count parts of 10,000.
public sealed class ConstData : AData
{
    // ---- level rewards

    public int successRewardCoinBase;
    public int successRewardCoinPerPowerUp;
    public int successRewardEnergyBase;

    /// How many times a level counts during double time.
    public int hotTimeRewardRate;

    // ---- lives and tickets

    public int surplusHeartMax;
    public int surplusHeartEquivalentTimeMinute;

    /// Extra reward with the daily bonus on a feast day.
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int feastRewardID;

    /// Energy that a letter brings if there is no room for its life or ticket.
    public int surplusEnergy;
    public int heartFillTimeMinute;
    public int heartMax;
    public int surplusTicketMax;
    public int surplusTicketEquivalentTimeMinute;
    public int ticketFillTimeMinute;
    public int ticketMax;

    /// Tickets that replace unlimited lives in rewards, for players who need no lives any more.
    public int ticketsForEndlessLives;

    /// Minutes left of an item with a time limit from which on rewards bring energy instead of more.
    public int plentyOfTimeMinute;

    /// Number of boosters of one kind from which on prizes of events bring coins instead of more.
    public int plentyOfBoosters;

    /// Energy from which on rewards bring coins instead of more, and from which on stalls also merge by themselves while they are held.
    public int plentyOfEnergy;

    // ---- missions and general

    [StringDataID] public string surplusHeartSourceRewardStringID = "";
    [StringDataID] public string surplusTicketSourceRewardStringID = "";
    public int missionMax;
    public int missionRefreshTimeMinute;
    public int numberOfMovesToShowNotice;
    [Dependency(DataManager.Key.LoseDegreeWeightData)] public int giveUpLoseDegreeWeightDataID;
    public int releaseLevelGroupID;
    public int maxLevelToRetryDirectly;

    // ---- starting balances of a new player

    public int initBoosterCount_1;
    public int initBoosterCount_2;
    public int initBoosterCount_3;
    public int initBoosterCount_4;
    public int initPrePlayBoosterCount_Line;
    public int initPrePlayBoosterCount_Area;
    public int initPrePlayBoosterCount_Color;
    public int initCoinCount;
    public int initLifeCount;
    public int initTicketCount;
    public int initEnergyCount;

    public int logCountMax;
    public int hardWinHistoryCount;
    public int hardWinScoreWeightPermyriad;
    public int releaseMajorLevel;

    // ---- reminders keep quiet at night

    public int localNotiForbiddenHourStart;
    public int localNotiForbiddenHourEnd;
    public int localNotiForbiddenHourRedirected;

    /// Minutes between a new life and the desktop's reminder.
    public int localNotiLifeDelayInMinute;

    // ---- bingo

    public int bingoMissionLineGoalCount;
    public int bingoMissionPaidRefreshCoolTime;
    [Dependency(DataManager.Key.GameRewardData)] public int bingoMissionCellRewardID;

    // ---- in-level booster hints

    public float boosterInGameNotiNoWorthInputTime;
    public int boosterInGameNotiRemainMove;

    // ---- lobby offers

    public int[] singleQuestMissionList = [];

    /// IDs of larger wishes, for players who win at least `singleQuestLargeWinCount` levels during a parade.
    public int[] singleQuestLargeMissionList = [];
    public int singleQuestLargeWinCount;
    [Dependency(DataManager.Key.ShopItemData)] public int[] lobbyDealPackageList = [];
    public int lobbyAdRewardCooltime;
    public int lobbyDealPackageIconBadgeCooltime;
    public int lobbyDealPackageShowingIntervalCooltime;
    public int bingoRefreshCoinPrice;

    /// Price of one part of a picture whose season is over.
    public int galleryPartCoinPrice;

    /// Price of one part of a picture whose season is still far ahead.

    /// Prices of the first golden frame, the second and so on. The last price holds for all further ones.
    public int[] goldenFrameCoinPrices = [];

    public int bingoRefreshCountMaxPerDay;
    public int neverEndingParadeDuration;
    public int neverEndingParadeCooltime;
    public int neverEndingLobbyTimeBasedShowingIntervalCooltime;
    public int neverEndingLobbyTimeBasedIconBadgeCooltime;

    [Dependency(DataManager.Key.MissionData)] public int[] firstBingoMissionSet = [];
    public int collectionDealShowingIntervalCooltime, collectionDealIconBadgeCooltime;

    // ---- carnival and arena level choice

    public int grandCarnivalRandomLevelNearCurrLevelThreshold;
    public int grandCarnivalRandomLevelMinReleaseLevel;
    public int grandCarnivalRandomLevelKnownLevels;

    /// Themes of the wagons: all levels of a wagon have the same one of these elements among their goals, if there are enough such levels.
    public int[] grandCarnivalThemeElements = [];
    public int allStarArenaRandomLevelNearCurrLevelThreshold;
    public int allStarArenaRandomLevelMinReleaseLevel;
    public int allStarArenaRoundMax;
    public int skillLockTooltipForceShowCooltime;
    public StoreKind store;
    public int pocketMoneyPerWeek, pocketMoneyMax;
    public AdvertiserKind advertiser;
    public float iapLoadingDelay;
    public string supportEmail = "";

    /// Web pages. If an address is empty, the game shows the text itself.
    public string termsAddress = "", privacyAddress = "";

    /// Web page for reviews of the game. If it is empty, nobody is asked for one.
    public string reviewAddress = "";

    /// First levels of the two questions, and how many times each is asked at most. Step 1 asks whether the game is fun, step 2 for a review.
    public int inAppReviewLevel_Step1, inAppReviewLevel_Step2, inAppReviewTotalCount_Step1, inAppReviewTotalCount_Step2;

    // ---- step-up package

    public int[] stepUpPackageShopItemDataIDs = [];
    public int[] stepUpPackageStartTimeInMinutes = [];
    public int[] stepUpPackageLengthInMinutes = [];
    public int stepUpPackageCycle;
    public int stepUpPackageShowingIntervalCooltime;
    public int stepUpPackageIconBadgeCooltime;
    public int stepUpPackageMaxCycleAtSameIndex;
    public int stepUpPackageStyleCount;

    /// Place of each booster in a step, from 0 on.
    public int[] stepUpPackageRewardIconPosOrder = [];

    public int seasonEventRewardThresholdDay;
    public int ageMin;
    public int ageMax;
    public int minChildAge;
    public int maxRankingGap;

    // ---- merge board

    public int mergeElementInventorySizeDefault;
    public int mergeElementInventorySizeMax;
    public int[] mergeElementInventoryExpandCoinCosts = [];
    public int[] mergeEnergyShopPurchaseCoinCosts = [];
    public int mergeEnergyShopRewardID;
    public int energyFillTimeMinute;
    public int energyMax;

    /// Building sites ask for less if the player wins fewer levels than this during a parade.
    public int mergeLightWinCount;
    public int[] alwaysActivateSpawnerExpGaugePermyriadArray = [];

    // ---- level play and difficulty

    public int addPowerUpLineDirBlockerTarget;
    public int addPowerUpLineDirBlockerTargetMax;
    public int decreaseDifficulty_InAppPurchase;
    public int[] tryDifficultyIDListForDynamicDifficulty_1 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_2 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_3 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_4 = [];
    public int[] tryDifficultyIDListForDynamicDifficulty_5 = [];
    public int dynamicDifficultyTargetDiffThresholdPermyriadUp;
    public int dynamicDifficultyTargetDiffThresholdPermyriadDown;
    public int powerUpScore_LB;
    public int powerUpScore_AB;
    public int powerUpScore_CC;
    public int powerUpCombinationScore_CC_CC;
    public int powerUpCombinationScoreWeight_LB_LB;
    public int powerUpCombinationScoreWeight_AB_AB;
    public int powerUpCombinationScoreWeight_AB_LB;
    public int dynamicDifficultyIDMin;
    public int easyThresholdForDynamicDifficulty;
    public int easyThresholdExceedToleranceCount;
    public int difficultyChangeForEasyThreshold;
    public int dynamicDifficultyChangeDegreeWeightPermyriad;
    public int[] consecutivePieceSpawnProbabilityWeights = [];
    public int surplusPowerUpSkillPoint;
    public int tryDifficultyIndexLoopFromLast;
    public int skillGaugeWeightPermyriadForDynamicDifficulty;
    public int nonFallingBlockerScore;
    public int sinkBlockerScore;

    // ---- nicknames

    public int nickNameMinLength;
    public int nickNameMaxLength;
    public int nickNameEditAvailableCount;

    // ---- league

    public int forestLeagueMinDurationSingleInMinutes;
    public int forestLeagueContentsCycle;
    public int[] forestLeagueContentsStartTimeInMinutes = [];
    public int[] forestLeagueContentsLengthInMinutes = [];
    public int forestLeagueDevMinDurationSingleInMinutes;
    public int forestLeagueDevContentsCycle;
    public int[] forestLeagueDevContentsStartTimeInMinutes = [];
    public int[] forestLeagueDevContentsLengthInMinutes = [];
    public int forestLeagueAttendUserCount;
    public int[] forestLeagueDisplayDifficultyPoint = [];
    [Dependency(DataManager.Key.GameRewardData)] public int forestLeagueStartRewardID;
    public int forestLeagueEarlyMatchingThreshold;
    public int forestLeagueEarlyMatchingUpperUserCount;
    public int forestLeagueEarlyMatchingLowerUserCount;
    public int forestLeagueEarlyMatchingFakeUserCount;
    public int forestLeagueNormalMatchingUpperUserCount;
    public int forestLeagueNormalMatchingLowerUserCount;
    public int forestLeagueSearchTimeInMinutes;

    // ---- race

    public int ponyRaceObjectiveCount;
    public int ponyRaceParticipationCap;
    public int ponyRaceCloudSearchCount;
    public int ponyRaceSearchTimeInMinutes;
    public int ponyRaceParticipationMin;
    public int ponyRaceParticipationMax;
    public int ponyRaceTargetRanking;
    public int ponyRaceContentsCycle;
    public int[] ponyRaceContentsStartTimeInMinutes = [];
    public int[] ponyRaceContentsLengthInMinutes = [];
    public int ponyRaceDevContentsCycle;
    public int[] ponyRaceDevContentsStartTimeInMinutes = [];
    public int[] ponyRaceDevContentsLengthInMinutes = [];

    // ---- arena

    public int allStarArenaLengthInHours;
    public int allStarArenaDevLengthInHours;
    public int allStarArenaParticipationStartMin;
    public int allStarArenaParticipationStartMax;
    public int allStarArenaParticipationMax;
    public int allStarArenaLevelDiffWithMe;
    public int allStarArenaFirstTrophyLimit;
    public int allStarArenaFirstSortingCount;

    // ---- generated competitors

    public int multiPlayFakeUserLevelPermyriadMin;
    public int multiPlayFakeUserLevelPermyriadMax;
    public int multiPlayFakeUserScorePermyriadMin;
    public int multiPlayFakeUserScorePermyriadMax;

    // ---- cloud fetches and rankings

    public float dataLifeTimeInSeconds;
    public int fetchTryCount;
    public float longFetchTimeoutInSeconds;
    public float longFetchFailureDelayInSeconds;
    public float shortFetchTimeoutInSeconds;
    public float shortFetchFailureDelayInSeconds;
    public float userTriggerFetchTimeoutInSeconds;
    public float userTriggerFetchFailureDelayInSeconds;
    public int worldRankingParticipationMax;
    public int countryRankingParticipationMax;
    public float globalRankingBackgroundFetchTimeInSeconds;
    public float lobbyNetworkWaitTimeInSeconds;
    public int releaseForestLeagueJoinUserCountPermyriadMin;

    [Dependency(DataManager.Key.GameRewardData)] public int[] bingoLineRewardList = [];
    [Dependency(DataManager.Key.GameRewardData)] public int[] allStarArenaEnterReward = [];

    // ---- columns that may be in the row, but that no rule reads yet

    public int showWordMission, dailyPushTimingHours, dailyPushTimingMinutes, maxVideoChanceOnWinningStreak;
    public int firstBingoTutorialCoordX, firstBingoTutorialCoordY, movesNearFailFaceAnimCount, movesNearFailWarningStringCount;
    public int forestLeagueFakeProgressMin, forestLeagueFakeProgressMax, forestUpToDateIntervalInSeconds, forestLeagueNetworkTimeoutInSeconds;
    public int ponyRaceNetworkTimeoutInSeconds, allStarArenaNetworkTimeoutInSeconds, devForestLeagueJoinUserCountPermyriadMin;
    public int moveCountRecommendMin, moveCountRecommendMax, moveCountDiffMaxPermyriad;

    // ---- values that have no column of their own yet, by name

    public Named<int>[] intDatas = [];
    public Named<float>[] floatDatas = [];
    public Named<string>[] stringDatas = [];
    public Named<int[]>[] intArrayDatas = [];
    public Named<float[]>[] floatArrayDatas = [];
    public Named<string[]>[] stringArrayDatas = [];

    public sealed class Named<T>
    {
        public string fieldName = "";
        public T value = default!;
    }

    public override DataID GetID() => 1;

    public int[] GetTryDifficultyIDListForDynamicDifficulty(int pieceCount)
    {
        switch (pieceCount)
        {
            case 1: return tryDifficultyIDListForDynamicDifficulty_1;
            case 2: return tryDifficultyIDListForDynamicDifficulty_2;
            case 3: return tryDifficultyIDListForDynamicDifficulty_3;
            case 4: return tryDifficultyIDListForDynamicDifficulty_4;
            case 5: return tryDifficultyIDListForDynamicDifficulty_5;
        }
        Log.Error("Data", $"Invalid piece count : {pieceCount}");
        return tryDifficultyIDListForDynamicDifficulty_4;
    }
}

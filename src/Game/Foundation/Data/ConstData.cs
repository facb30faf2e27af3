namespace Fernwick;

/// The one row of values that hold for the whole game. Names with Permyriad count parts of 10,000.
public sealed class ConstData : AData
{
    // ---- level rewards

    public int successRewardCoinBase;
    public int successRewardCoinPerPowerUp;
    public int successRewardEnergyBase;

    /// How many times a level counts that is won in double time.
    public int hotTimeRewardRate;

    // ---- lives and tickets

    public int surplusHeartMax;
    public int surplusHeartEquivalentTimeMinute;

    /// Lies beside the daily bonus on a feast that the host greets.
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int feastRewardID;

    /// What a letter brings to who has no room for what lies in it.
    public int surplusEnergy;
    public int heartFillTimeMinute;
    public int heartMax;
    public int surplusTicketMax;
    public int surplusTicketEquivalentTimeMinute;
    public int ticketFillTimeMinute;
    public int ticketMax;

    /// For those who have no use for lives any more.
    public int ticketsForEndlessLives;

    /// Who has so much time in which something costs nothing gets energy in place of more.
    public int plentyOfTimeMinute;

    /// Who has so many of a kind when an event begins gets coins in place of more.
    public int plentyOfBoosters;

    /// The same for energy. As long as there is so much, all stalls that are held merge by themselves.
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

    /// A new life is there for so long before the desktop says so.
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

    /// The same wishes for those who have won so many levels while the last parade passed.
    public int[] singleQuestLargeMissionList = [];
    public int singleQuestLargeWinCount;
    [Dependency(DataManager.Key.ShopItemData)] public int[] lobbyDealPackageList = [];
    public int lobbyAdRewardCooltime;
    public int lobbyDealPackageIconBadgeCooltime;
    public int lobbyDealPackageShowingIntervalCooltime;
    public int bingoRefreshCoinPrice;

    /// For a part of a picture whose days are over.
    public int galleryPartCoinPrice;

    /// And of one whose days are still far ahead.
    public int galleryPartAheadCoinPrice;

    /// For the first golden frame, the second and so on. All further ones cost as much as the last.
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

    /// One of these is among the goals of all levels of a wagon, if there are enough of them. Wagons take turns.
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

    /// Pages of the web. Without one, the game shows the text itself.
    public string termsAddress = "", privacyAddress = "";

    /// Where players can say what they think of the game. Without one, nobody is asked.
    public string reviewAddress = "";

    /// From these levels on, and so often at most: whether the game is fun, and then whether the player says so there.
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

    /// Where each booster of a step lies, from 0 on.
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

    /// Who has won fewer levels while the last parade passed finds lighter wishes on an island.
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

    // ---- may stand in the row, and are read by no rule yet

    public int showWordMission, dailyPushTimingHours, dailyPushTimingMinutes, maxVideoChanceOnWinningStreak;
    public int firstBingoTutorialCoordX, firstBingoTutorialCoordY, movesNearFailFaceAnimCount, movesNearFailWarningStringCount;
    public int forestLeagueFakeProgressMin, forestLeagueFakeProgressMax, forestUpToDateIntervalInSeconds, forestLeagueNetworkTimeoutInSeconds;
    public int ponyRaceNetworkTimeoutInSeconds, allStarArenaNetworkTimeoutInSeconds, devForestLeagueJoinUserCountPermyriadMin;
    public int moveCountRecommendMin, moveCountRecommendMax, moveCountDiffMaxPermyriad;

    // ---- further values, found by their names: something can be tuned before it has a column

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

namespace Fernwick;

/// All that a player owns. Rules change it in protocols only, which work on a copy and store that whole.
/// Numbers of the fields are those of the cloud document. Ticks are UTC; 0 means never.
public sealed partial class ServerUserData
{
    [FireStoreField(0)] public List<string> signInUserIDList = new(4);
    [FireStoreField(1)] public long lastServerUploadTicks;
    [FireStoreField(2)] public string? documentID;
    [FireStoreField(3)] public string? firstDeviceUniqueIDWithTime;
    [FireStoreField(4)] public string? firstDeviceUniqueID;
    [FireStoreField(5)] public long lastFureTimeTick;
    [FireStoreField(10)] public long lastSaveTimeTicks;
    [FireStoreField(11)] public string? userID;
    [FireStoreField(12)] public string? userUID;
    [FireStoreField(13)] public bool useReleaseLevel;
    [FireStoreField(14)] public string? levelPlayUID;
    [FireStoreField(15)] public int levelGroupID = 1;
    [FireStoreField(16)] public int level = 1;
    [FireStoreField(18)] public long lastHeartFillTimeTicks;
    [FireStoreField(19)] public int lastObtainedRewardLevel;
    [FireStoreField(21)] public uint nextMissionUID;
    [FireStoreField(23)] public int forestLeagueScore;
    [FireStoreField(24)] public int star;
    [FireStoreField(25)] public long lastObtainedHotTimeTimeTicks;
    [FireStoreField(26)] public int obtainedHotTimeCountToday;
    [FireStoreField(27)] public int hotTimeStarGoal;
    [FireStoreField(28)] public int hotTimeRewardID;
    [FireStoreField(33)] public int winStreakCount;
    [FireStoreField(50)] public bool isPlaying;
    [FireStoreField(51)] public bool lastConsumeLifeIsPurchased;
    [FireStoreField(52)] public CurrencyType lastConsumeCurrencyTypeForStartInGame;
    [FireStoreField(53)] public bool lastConsumeTicketIsPurchased;
    [FireStoreField(54)] public int lastPlayedLevelCategoryID;
    [FireStoreField(60)] public int accessTimeDiffDataID;
    [FireStoreField(61)] public int remainAccessTimeDiffDataApplyCount;
    [FireStoreField(63)] public string? firstAppOpenTime;
    [FireStoreField(65)] public float ltvRevenueValue;
    [FireStoreField(66)] public int lastRewardedLevelMilestone;
    [FireStoreField(105)] public MissionData? singleQuest;
    [FireStoreField(106)] public int singleQuestMissionIndex;
    [FireStoreField(107)] public long lastObtainedDailyBonusTimeTicks;
    [FireStoreField(108)] public int lastObtainedDailyBonusID;
    [FireStoreField(109)] public long lastObtainedLobbyAdRewardTimeTicks;
    [FireStoreField(112)] public int hotTimeMultiOnObtainedStar;
    [FireStoreField(113)] public long lastLobbyUpdateTimeTicks;
    [FireStoreField(115)] public int neverEndingParadeID;
    [FireStoreField(116)] public long neverEndingParadeStartTimeTicks;
    [FireStoreField(118)] public long lastTicketFillTimeTicks;
    [FireStoreField(120)] public List<UserPlayData> userPlayDataList = [];
    [FireStoreField(121)] public List<StepUpData> stepUpDataList = [];
    [FireStoreField(122)] public long lastPurchasedIAPTimeTicks;
    [FireStoreField(123)] public int purchaseCountOfEnergy;
    [FireStoreField(124)] public long lastPurchasedEnergyTimeTicks;
    [FireStoreField(125)] public long lastEnergyFillTimeTicks;
    [FireStoreField(126)] public int remainObtainedCoin;
    [FireStoreField(127)] public int remainObtainedEnergy;
    [FireStoreField(1003)] public UserAssetData purchasedUserAssetData = new();
    [FireStoreField(1004)] public UserAssetData rewardedUserAssetData = new();
    [FireStoreField(1005)] public AsyncMultiPlayData multiPlayData = new();
    [FireStoreField(1006)] public CSRewardData csRewardData = new();
    [FireStoreField(2001)] public List<int> endedTutorialIDList = [];
    [FireStoreField(2002)] public List<HardWinResultData> hardWinResultDataHistory = [];
    [FireStoreField(2004)] public List<TimeBasedItemData>? timeBasedDataList;
    [FireStoreField(2005)] public List<SurplusHeartData>? surplusHeartDataList;
    [FireStoreField(2006)] public List<ShopItemData>? purchasedShopItemDataList;
    [FireStoreField(2008)] public List<BoosterData> freeBoosterDataList = [];
    [FireStoreField(2009)] public List<PrePlayBoosterData> freePrePlayBoosterDataList = [];
    [FireStoreField(2010)] public List<PrePlayBoosterData> videoRewardedPrePlayBoosterDataList = [];
    [FireStoreField(2011)] public List<ContentsOpenData> openContentsDataList = [];
    [FireStoreField(2012)] public BingoMissionData? bingoMissionData;
    [FireStoreField(2014)] public List<ContentEventData> contentEventDataList = [];
    [FireStoreField(2015)] public List<SurplusTicketData>? surplusTicketDataList;
    [FireStoreField(2016)] public GrandCarnivalPlayData? grandCarnivalPlayData;
    [FireStoreField(2017)] public AllStarArenaPlayData? allStarArenaPlayData;
    [FireStoreField(2018)] public UserSkillData? userSkillData;
    [FireStoreField(2019)] public List<SeasonCollectionData> seasonCollectionDataList = [];
    [FireStoreField(2020)] public BasicMissionData basicMissionData = new();
    [FireStoreField(2022)] public MergeData mergeData = new();
    [FireStoreField(2029)] public int lastGeneratedPuzzleID;
    [FireStoreField(2030)] public List<EpisodePuzzleData> episodePuzzleDataList = [];
    [FireStoreField(2032)] public CustomRewardData customRewardData = new();
    [FireStoreField(2033)] public string? installedVersion;
    [FireStoreField(2034)] public string? currentVersion;

    /// What the clock showed last, right or wrong.
    [FireStoreField(2035)] public long lastClockTicks;

    /// Since when it shows less than the record has seen; 0 while it doesn't.
    [FireStoreField(2050)] public long clockSetBackTicks;

    // Days of the player's own calendar: on a journey, one of them may come twice.
    [FireStoreField(2051)] public int lastDailyBonusDay;
    [FireStoreField(2052)] public int singleQuestDay;
}

namespace Fernwick;

/// <summary>Everything that a player owns. Only protocols change it: they work on a copy, which then replaces the record. The numbers of the fields
/// are those of the cloud document. Ticks are in UTC; 0 means never. Fields that only one event needs are declared in its folder.</summary>
public sealed partial class PlayerRecord
{
    [Field(3)] public string? firstDeviceUniqueIDWithTime;
    [Field(4)] public string? firstDeviceUniqueID;
    [Field(5)] public long lastFutureTicks;
    [Field(10)] public long lastSaveTicks;
    [Field(11)] public string? userID;
    [Field(12)] public string? userUID;
    [Field(13)] public bool useReleaseLevel;
    [Field(14)] public string? levelPlayUID;
    [Field(15)] public int levelGroupID = 1;
    [Field(16)] public int level = 1;
    [Field(18)] public long lastLifeFillTicks;
    [Field(21)] public uint nextMissionUID;
    [Field(23)] public int forestLeagueScore;
    [Field(24)] public int star;

    /// <summary>Levels won in a row, in all categories that keep a streak.</summary>
    [Field(33)] public int winStreakCount;
    [Field(50)] public bool isPlaying;
    [Field(51)] public bool lastConsumeLifeIsPurchased;
    [Field(53)] public bool lastConsumeTicketIsPurchased;
    [Field(54)] public int lastPlayedLevelCategoryID;
    [Field(60)] public int accessTimeDiffDataID;
    [Field(61)] public int remainAccessTimeDiffDataApplyCount;
    [Field(63)] public string? firstAppOpenTime;
    [Field(65)] public float ltvRevenueValue;
    [Field(66)] public int lastRewardedLevelMilestone;
    [Field(107)] public long lastObtainedDailyBonusTicks;
    [Field(108)] public int lastObtainedDailyBonusID;
    [Field(109)] public long lastObtainedLobbyAdRewardTicks;
    [Field(112)] public int hotTimeMultiOnObtainedStar;
    [Field(113)] public long lastLobbyUpdateTicks;
    [Field(118)] public long lastTicketFillTicks;
    [Field(120)] public List<UserPlayData> userPlayDataList = [];
    [Field(121)] public List<StepUpData> stepUpDataList = [];
    [Field(122)] public long lastPurchasedIAPTicks;
    [Field(123)] public int purchaseCountOfEnergy;
    [Field(124)] public long lastPurchasedEnergyTicks;
    [Field(125)] public long lastEnergyFillTicks;
    [Field(126)] public int remainObtainedCoin;
    [Field(127)] public int remainObtainedEnergy;
    [Field(1003)] public UserAssetData purchasedUserAssetData = new();
    [Field(1004)] public UserAssetData rewardedUserAssetData = new();
    [Field(1005)] public ContestData contests = new();
    [Field(1006)] public CSRewardData csRewardData = new();
    [Field(2001)] public List<int> endedTutorialIDList = [];
    [Field(2002)] public List<HardWinResultData> hardWinResultDataHistory = [];
    [Field(2004)] public List<TimeBasedItemData>? timeBasedDataList;
    [Field(2005)] public List<SurplusData>? surplusLifeDataList;
    [Field(2006)] public List<ShopItemData>? purchasedShopItemDataList;
    [Field(2008)] public List<BoosterData> freeBoosterDataList = [];
    [Field(2009)] public List<PrePlayBoosterData> freePrePlayBoosterDataList = [];
    [Field(2010)] public List<PrePlayBoosterData> videoRewardedPrePlayBoosterDataList = [];
    [Field(2011)] public List<ContentsOpenData> openContentsDataList = [];
    [Field(2015)] public List<SurplusData>? surplusTicketDataList;
    [Field(2016)] public GrandCarnivalPlayData? grandCarnivalPlayData;
    [Field(2017)] public AllStarArenaPlayData? allStarArenaPlayData;
    [Field(2018)] public UserSkillData? userSkillData;
    [Field(2022)] public MergeData mergeData = new();
    [Field(2029)] public int lastGeneratedPuzzleID;
    [Field(2030)] public List<EpisodePuzzleData> episodePuzzleDataList = [];
    [Field(2032)] public CustomRewardData customRewardData = new();
    [Field(2033)] public string? installedVersion;
    [Field(2034)] public string? currentVersion;

    /// <summary>Time that the clock showed at the last protocol, right or wrong.</summary>
    [Field(2035)] public long lastClockTicks;

    /// <summary>Time by the clock when the player began. If the clock later shows an earlier time, it was wrong at the beginning. That is believed
    /// only once: the field is 0 from then on.</summary>
    [Field(2370)] public long firstClockTicks;

    /// <summary>Earliest time that the clock has shown since it was set back below `lastFutureTicks`, in UTC ticks;
    /// 0 if it is not set back.</summary>
    [Field(2050)] public long clockSetBackTicks;

    /// <summary>Local day of the last daily bonus. On a journey, the same day may come twice.</summary>
    [Field(2051)] public int lastDailyBonusDay;
    [Field(2053)] public OtherRunsData? otherRuns;

    [Field(2060)] public List<Sending> line = [];

    /// <summary>Counts how often the player has won, spent or chosen something.</summary>
    [Field(2061)] public int deeds;
    [Field(2062)] public List<CSRewardData> receivedGiftList = [];

    [Field(2090)] public int lastPocketMoneyDay;

    /// <summary>Money that the player can spend in the shop, in cents.</summary>
    [Field(2091)] public int pocketMoney;

    // The times of the last refills, as they would be if the clock had not leapt ahead: see `Refillable`.
    [Field(2100)] public long livesPaidUntilTicks;
    [Field(2101)] public long ticketsPaidUntilTicks;
    [Field(2102)] public long energyPaidUntilTicks;

    // The clock's last leap that may have been wrong. `leapFromTicks`: time before it. `leapToTicks`: time after it. Both are 0 if there is none.
    [Field(2104)] public long leapFromTicks;
    [Field(2105)] public long leapToTicks;

    /// <summary>Ticks of play since the clock was set back.</summary>
    [Field(2250)] public long playedBackTicks;

    /// <summary>Ticks for which the present level was played, without the time of explanations.</summary>
    [Field(2260)] public long levelTicks;

    // `dailyBonusDays`: days of the last daily bonuses. `pocketMoneyDays`: days of the last pocket money. The latest day is at the end.
    [Field(2106)] public List<int> dailyBonusDays = [];
    [Field(2107)] public List<int> pocketMoneyDays = [];

    // No rule reads these fields. They stay, so that no other field ever gets their numbers.
    [Field(19)] public int lastObtainedRewardLevel;
    [Field(25)] public long lastObtainedHotTimeTicks;
    [Field(26)] public int obtainedHotTimeCountToday;
    [Field(27)] public int hotTimeStarGoal;
    [Field(28)] public int hotTimeRewardID;
    [Field(52)] public CurrencyType lastConsumeCurrencyTypeForStartInGame;

    public static string MakeUserUID(string userID, DateTime utcNow) => $"{userID}_{utcNow.Ticks}";

    /// <summary>Gives the player another ID, so that other players see a new one, who may choose a name again. The end of the ID stays: it is the
    /// time at which the player began.</summary>
    public void BecomeAnother()
    {
        userUID = $"{Guid.NewGuid():N}_{userUID?[(userUID.LastIndexOf('_') + 1)..]}";
        contests.nickNameEditCount = 0;
    }

    public static string MakeLevelPlayUID(DateTime utcNow) => $"{utcNow.Ticks}";

    /// <summary>Returns a deep copy.</summary>
    public PlayerRecord Clone() => CloudForm.Copy(this);
}

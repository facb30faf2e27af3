namespace Fernwick;

/// What the screens see of the player's record: a copy that is filled anew after every protocol. They never see the record itself.
/// Fields with the same numbers hold the same values.
public sealed partial class ServerUserInfo
{
    // ---- the player

    [field: FireStoreField(11)] public string? UserID { get; private set; }
    [field: FireStoreField(12)] public string? UserUID { get; private set; }
    [field: FireStoreField(63)] public string? FirstAppOpenTime { get; private set; }
    [field: FireStoreField(65)] public float LtvRevenueValue { get; private set; }
    [field: FireStoreField(2033)] public string? InstalledVersion { get; private set; }
    [field: FireStoreField(2034)] public string? CurrentVersion { get; private set; }
    [field: FireStoreField(1)] public long LastServerUploadTicks { get; private set; }

    /// The latest time that any protocol has seen.
    [field: FireStoreField(5)] public long LastFutureTimeTick { get; private set; }
    [field: FireStoreField(113)] public long LastLobbyUpdateTimeTicks { get; private set; }

    // ---- levels

    [field: FireStoreField(13)] public bool UseReleaseLevel { get; private set; }
    [field: FireStoreField(14)] public string? LevelPlayUID { get; private set; }
    [field: FireStoreField(15)] public int LevelGroupID { get; private set; }
    [field: FireStoreField(16)] public int Level { get; private set; }
    [field: FireStoreField(33)] public int WinStreakCount { get; private set; }
    [field: FireStoreField(19)] public int LastObtainedRewardLevel { get; private set; }
    [field: FireStoreField(66)] public int LastRewardedLevelMilestone { get; private set; }
    [field: FireStoreField(120)] public List<UserPlayData> userPlayInfoList { get; private set; } = [];
    [field: FireStoreField(2002)] public List<HardWinResultInfo> HardWinResultInfoHistory { get; private set; } = [];
    [field: FireStoreField(2016)] public GrandCarnivalPlayData? GrandCarnivalPlayInfo { get; private set; }
    [field: FireStoreField(2017)] public AllStarArenaPlayData? AllStarArenaPlayInfo { get; private set; }
    [field: FireStoreField(2018)] public UserSkillData? UserSkillInfo { get; private set; }

    // ---- balances

    [field: FireStoreField(1003)] public UserAssetInfo PurchasedUserAssetInfo { get; private set; } = new();
    [field: FireStoreField(1004)] public UserAssetInfo RewardedUserAssetInfo { get; private set; } = new();
    [field: FireStoreField(1006)] public CSUserRewardInfo CSRewardInfo { get; private set; } = new();
    [field: FireStoreField(18)] public long LastHeartFillTimeTicks { get; private set; }
    [field: FireStoreField(118)] public long LastTicketFillTimeTicks { get; private set; }
    [field: FireStoreField(125)] public long LastEnergyFillTimeTicks { get; private set; }
    [field: FireStoreField(126)] public int RemainObtainedCoin { get; private set; }
    [field: FireStoreField(127)] public int RemainObtainedEnergy { get; private set; }
    [field: FireStoreField(24)] public int Star { get; private set; }
    public int RemainObtainedStar { get; private set; }
    [field: FireStoreField(123)] public int PurchaseCountOfEnergy { get; private set; }
    [field: FireStoreField(124)] public long LastPurchasedEnergyTimeTicks { get; private set; }
    [field: FireStoreField(2005)] public List<SurplusHeartInfo> SurplusHeartInfoList { get; private set; } = [];
    [field: FireStoreField(2015)] public List<SurplusTicketInfo> SurplusTicketInfoList { get; private set; } = [];
    [field: FireStoreField(2008)] public List<BoosterInfo> FreeBoosterInfoList { get; private set; } = [];
    [field: FireStoreField(2009)] public List<PrePlayBoosterInfo> FreePrePlayBoosterInfoList { get; private set; } = [];
    [field: FireStoreField(2010)] public List<PrePlayBoosterInfo> VideoRewardedPrePlayBoosterInfoList { get; private set; } = [];

    /// At most one of each type.
    public List<TimeBasedItemInfo> TimeBasedItemInfoList { get; private set; } = [];

    // ---- missions, events and offers

    [field: FireStoreField(105)] public MissionInfo? SingleQuest { get; private set; }
    [field: FireStoreField(2012)] public BingoMissionData? BingoMissionInfo { get; private set; }
    [field: FireStoreField(2020)] public BasicMissionInfo BasicMissionInfo { get; private set; } = new();
    [field: FireStoreField(2014)] public List<ContentEventInfo> ContentEventInfoList { get; private set; } = [];
    [field: FireStoreField(2001)] public List<int> EndedTutorialIDList { get; private set; } = [];
    [FireStoreField(2011)] public List<ContentsOpenInfo> openContentsInfoList = [];
    [field: FireStoreField(2006)] public List<ShopItemInfo> PurchasedShopItemInfoList { get; private set; } = [];
    [field: FireStoreField(121)] public List<StepUpData> StepUpInfoList { get; private set; } = [];
    [field: FireStoreField(2032)] public CustomRewardInfo CustomRewardInfo { get; private set; } = new();
    [field: FireStoreField(115)] public int NeverEndingParadeID { get; private set; }
    [field: FireStoreField(116)] public long NeverEndingParadeStartTimeTicks { get; private set; }
    [field: FireStoreField(107)] public long LastObtainedDailyBonusTimeTicks { get; private set; }
    [field: FireStoreField(2051)] public int LastDailyBonusDay { get; private set; }
    [field: FireStoreField(108)] public int LastObtainedDailyBonusID { get; private set; }
    [field: FireStoreField(109)] public long LastObtainedLobbyAdRewardTimeTicks { get; private set; }
    [field: FireStoreField(25)] public long LastObtainedHotTimeTimeTicks { get; private set; }
    [field: FireStoreField(26)] public int ObtainedHotTimeCountToday { get; private set; }
    [field: FireStoreField(27)] public int HotTimeStarGoal { get; private set; }
    [field: FireStoreField(28)] public int HotTimeRewardID { get; private set; }
    [field: FireStoreField(112)] public int HotTimeMultiOnObtainedStar { get; private set; }

    // ---- contests

    [field: FireStoreField(23)] public int ForestLeagueScore { get; private set; }
    [FireStoreField(1005)] public AsyncMultiPlayInfo multiPlayInfo = new();

    // ---- the merge board

    public MergeData? MergeInfo { get; private set; }
    [field: FireStoreField(2029)] public int LastGeneratedPuzzleID { get; private set; }

    /// One for each episode up to the current one.
    public List<EpisodePuzzleData> EpisodePuzzleInfoList { get; private set; } = [];

    // ---- what a screen may change until the next protocol

    public void SetLevel(int level) => Level = level;
    public void SetLevelPlayUID(string? levelPlayUID) => LevelPlayUID = levelPlayUID;
    public void SetBingoMissionInfo(BingoMissionData? bingoMissionInfo) => BingoMissionInfo = bingoMissionInfo;
    public void AddSurplusHeartInfo(string? source, long addedTimeTicks) => SurplusHeartInfoList.Add(new() { source = source, addedTimeTicks = addedTimeTicks });
    public void AddSurplusTicketInfo(string? source, long addedTimeTicks) => SurplusTicketInfoList.Add(new() { source = source, addedTimeTicks = addedTimeTicks });
}

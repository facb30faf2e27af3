namespace Fernwick;

/// What the screens see of the player: a copy of the record, taken anew after every protocol. Rules stand with the record; here are
/// the names that screens know, and what only they ask. Who wants to compare with what comes after keeps a Clone.
public sealed partial class ServerUserInfo
{
    /// Whatever is changed in it lasts until the next protocol.
    internal ServerUserData Record { get; private set; } = new();

    public void SetInfo(ServerUserData record)
    {
        Record = record.Clone();
        Record.multiPlayData.TidyCompetitors();
        SetPuzzles();
    }

    public ServerUserData ToServerUserData() => Record.Clone();

    public ServerUserInfo Clone()
    {
        var copy = new ServerUserInfo();
        copy.SetInfo(Record);
        return copy;
    }

    // ---- the player

    public string? UserID => Record.userID;
    public string? UserUID => Record.userUID;
    public string? FirstAppOpenTime => Record.firstAppOpenTime;
    public float LtvRevenueValue => Record.ltvRevenueValue;
    public string? InstalledVersion => Record.installedVersion;
    public string? CurrentVersion => Record.currentVersion;
    public long LastServerUploadTicks => Record.lastServerUploadTicks;

    /// The latest time that any protocol has seen.
    public long LastFutureTimeTick => Record.lastFureTimeTick;
    public long LastLobbyUpdateTimeTicks => Record.lastLobbyUpdateTimeTicks;

    // ---- levels

    public bool UseReleaseLevel => Record.useReleaseLevel;
    public string? LevelPlayUID => Record.levelPlayUID;
    public int LevelGroupID => Record.levelGroupID;
    public int Level => Record.level;
    public void SetLevel(int level) => Record.level = level;
    public int WinStreakCount => Record.winStreakCount;
    public int LastObtainedRewardLevel => Record.lastObtainedRewardLevel;
    public int LastRewardedLevelMilestone => Record.lastRewardedLevelMilestone;
    public List<UserPlayData> userPlayInfoList => Record.userPlayDataList;
    public List<ServerUserData.HardWinResultData> HardWinResultInfoHistory => Record.hardWinResultDataHistory;
    public GrandCarnivalPlayData? GrandCarnivalPlayInfo => Record.grandCarnivalPlayData;
    public AllStarArenaPlayData? AllStarArenaPlayInfo => Record.allStarArenaPlayData;
    public UserSkillData? UserSkillInfo => Record.userSkillData;

    // ---- balances

    public ServerUserData.UserAssetData PurchasedUserAssetInfo => Record.purchasedUserAssetData;
    public ServerUserData.UserAssetData RewardedUserAssetInfo => Record.rewardedUserAssetData;
    public ServerUserData.CSRewardData CSRewardInfo => Record.csRewardData;
    public long LastHeartFillTimeTicks => Record.lastHeartFillTimeTicks;
    public long LastTicketFillTimeTicks => Record.lastTicketFillTimeTicks;
    public long LastEnergyFillTimeTicks => Record.lastEnergyFillTimeTicks;
    public int RemainObtainedCoin => Record.remainObtainedCoin;
    public int RemainObtainedEnergy => Record.remainObtainedEnergy;
    public int Star => Record.star;
    public int PurchaseCountOfEnergy => Record.purchaseCountOfEnergy;
    public long LastPurchasedEnergyTimeTicks => Record.lastPurchasedEnergyTimeTicks;
    public List<ServerUserData.SurplusHeartData> SurplusHeartInfoList => Record.surplusHeartDataList ?? [];
    public List<ServerUserData.SurplusTicketData> SurplusTicketInfoList => Record.surplusTicketDataList ?? [];
    public List<ServerUserData.BoosterData> FreeBoosterInfoList => Record.freeBoosterDataList;
    public List<ServerUserData.PrePlayBoosterData> FreePrePlayBoosterInfoList => Record.freePrePlayBoosterDataList;
    public List<ServerUserData.PrePlayBoosterData> VideoRewardedPrePlayBoosterInfoList => Record.videoRewardedPrePlayBoosterDataList;
    public List<ServerUserData.TimeBasedItemData> TimeBasedItemInfoList => Record.timeBasedDataList ?? [];

    // ---- missions, events and offers

    public ServerUserData.MissionData? SingleQuest => Record.singleQuest;
    public BingoMissionData? BingoMissionInfo => Record.bingoMissionData;
    public ServerUserData.BasicMissionData BasicMissionInfo => Record.basicMissionData;
    public List<ServerUserData.ContentEventData> ContentEventInfoList => Record.contentEventDataList;
    public List<int> EndedTutorialIDList => Record.endedTutorialIDList;
    public List<ServerUserData.ContentsOpenData> openContentsInfoList => Record.openContentsDataList;
    public List<ServerUserData.ShopItemData> PurchasedShopItemInfoList => Record.purchasedShopItemDataList ?? [];
    public List<StepUpData> StepUpInfoList => Record.stepUpDataList;
    public ServerUserData.CustomRewardData CustomRewardInfo => Record.customRewardData;
    public int NeverEndingParadeID => Record.neverEndingParadeID;
    public long NeverEndingParadeStartTimeTicks => Record.neverEndingParadeStartTimeTicks;
    public long LastObtainedDailyBonusTimeTicks => Record.lastObtainedDailyBonusTimeTicks;
    public int LastObtainedDailyBonusID => Record.lastObtainedDailyBonusID;
    public long LastObtainedLobbyAdRewardTimeTicks => Record.lastObtainedLobbyAdRewardTimeTicks;
    public long LastObtainedHotTimeTimeTicks => Record.lastObtainedHotTimeTimeTicks;
    public int ObtainedHotTimeCountToday => Record.obtainedHotTimeCountToday;
    public int HotTimeStarGoal => Record.hotTimeStarGoal;
    public int HotTimeRewardID => Record.hotTimeRewardID;
    public int HotTimeMultiOnObtainedStar => Record.hotTimeMultiOnObtainedStar;

    // ---- contests

    public int ForestLeagueScore => Record.forestLeagueScore;
    public ServerUserData.AsyncMultiPlayData multiPlayInfo => Record.multiPlayData;

    // ---- the merge board

    public MergeData? MergeInfo => Record.mergeData;
    public int LastGeneratedPuzzleID => Record.lastGeneratedPuzzleID;

    /// One for each episode up to the current one.
    public List<EpisodePuzzleData> EpisodePuzzleInfoList { get; } = [];
}

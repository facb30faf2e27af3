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
    public long LastLobbyUpdateTimeTicks => Record.lastLobbyUpdateTimeTicks;

    // ---- levels

    public bool UseReleaseLevel => Record.useReleaseLevel;
    public int LevelGroupID => Record.levelGroupID;
    public int Level => Record.level;
    public void SetLevel(int level) => Record.level = level;
    public int LastRewardedLevelMilestone => Record.lastRewardedLevelMilestone;
    public GrandCarnivalPlayData? GrandCarnivalPlayInfo => Record.grandCarnivalPlayData;
    public AllStarArenaPlayData? AllStarArenaPlayInfo => Record.allStarArenaPlayData;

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
    public List<ServerUserData.TimeBasedItemData> TimeBasedItemInfoList => Record.timeBasedDataList ?? [];

    // ---- missions, events and offers

    public ServerUserData.MissionData? SingleQuest => Record.singleQuest;
    public BingoMissionData? BingoMissionInfo => Record.bingoMissionData;
    public ServerUserData.BasicMissionData BasicMissionInfo => Record.basicMissionData;
    public List<ServerUserData.ContentEventData> ContentEventInfoList => Record.contentEventDataList;
    public List<ServerUserData.ContentsOpenData> openContentsInfoList => Record.openContentsDataList;
    public List<ServerUserData.ShopItemData> PurchasedShopItemInfoList => Record.purchasedShopItemDataList ?? [];
    public ServerUserData.CustomRewardData CustomRewardInfo => Record.customRewardData;
    public long NeverEndingParadeStartTimeTicks => Record.neverEndingParadeStartTimeTicks;
    public long LastObtainedDailyBonusTimeTicks => Record.lastObtainedDailyBonusTimeTicks;
    public int LastObtainedDailyBonusID => Record.lastObtainedDailyBonusID;
    public long LastObtainedLobbyAdRewardTimeTicks => Record.lastObtainedLobbyAdRewardTimeTicks;

    // ---- contests

    public int ForestLeagueScore => Record.forestLeagueScore;
    public ServerUserData.AsyncMultiPlayData multiPlayInfo => Record.multiPlayData;

    // ---- the merge board

    public MergeData? MergeInfo => Record.mergeData;

    /// One for each episode up to the current one.
    public List<EpisodePuzzleData> EpisodePuzzleInfoList { get; } = [];
}

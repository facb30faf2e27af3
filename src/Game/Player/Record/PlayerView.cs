namespace Fernwick;

/// What the screens see of the player: a copy of the record, taken anew after every protocol. Rules stand with the record; here are
/// the names that screens know, and what only they ask. Who wants to compare with what comes after keeps a Clone.
public sealed partial class PlayerView
{
    /// Whatever is changed in it lasts until the next protocol.
    internal PlayerRecord Record { get; private set; } = new();

    public void SetInfo(PlayerRecord record)
    {
        Record = record.Clone();
        SetPuzzles();
    }

    public PlayerRecord ToRecord() => Record.Clone();

    public PlayerView Clone()
    {
        var copy = new PlayerView();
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
    public int LastRewardedLevelMilestone => Record.lastRewardedLevelMilestone;
    public GrandCarnivalPlayData? GrandCarnivalPlayInfo => Record.grandCarnivalPlayData;
    public AllStarArenaPlayData? AllStarArenaPlayInfo => Record.allStarArenaPlayData;

    // ---- balances

    public PlayerRecord.UserAssetData PurchasedUserAssetInfo => Record.purchasedUserAssetData;
    public PlayerRecord.UserAssetData RewardedUserAssetInfo => Record.rewardedUserAssetData;
    public PlayerRecord.CSRewardData CSRewardInfo => Record.csRewardData;
    public int RemainObtainedCoin => Record.remainObtainedCoin;
    public int RemainObtainedEnergy => Record.remainObtainedEnergy;
    public int Star => Record.star;
    public int PurchaseCountOfEnergy => Record.purchaseCountOfEnergy;
    public long LastPurchasedEnergyTimeTicks => Record.lastPurchasedEnergyTimeTicks;
    public List<PlayerRecord.SurplusData> SurplusLifeInfoList => Record.surplusLifeDataList ?? [];
    public List<PlayerRecord.SurplusData> SurplusTicketInfoList => Record.surplusTicketDataList ?? [];
    public List<PlayerRecord.TimeBasedItemData> TimeBasedItemInfoList => Record.timeBasedDataList ?? [];

    // ---- offers and presents

    public List<PlayerRecord.ShopItemData> PurchasedShopItemInfoList => Record.purchasedShopItemDataList ?? [];
    public PlayerRecord.CustomRewardData CustomRewardInfo => Record.customRewardData;
    public long LastObtainedDailyBonusTimeTicks => Record.lastObtainedDailyBonusTimeTicks;
    public int LastObtainedDailyBonusID => Record.lastObtainedDailyBonusID;
    public long LastObtainedLobbyAdRewardTimeTicks => Record.lastObtainedLobbyAdRewardTimeTicks;

    // ---- contests

    public int ForestLeagueScore => Record.forestLeagueScore;
    public PlayerRecord.AsyncMultiPlayData multiPlayInfo => Record.multiPlayData;

    // ---- the merge board

    public MergeData? MergeInfo => Record.mergeData;

    /// One for each episode up to the current one.
    public List<EpisodePuzzleData> EpisodePuzzleInfoList { get; } = [];
}

namespace Fernwick;

/// <summary>The player as screens see them: a copy of the record, which is replaced after every protocol. To compare with a later state, keep a
/// `Clone`. Values that many screens need have a name here, such as `Level`. Screens read all others from the `Record` itself:
/// `player.Record.paradeMission`.</summary>
public sealed partial class PlayerView
{
    /// <summary>Read it, never change it: the next protocol replaces this record.</summary>
    internal PlayerRecord Record { get; private set; } = new();

    /// <summary>Rewards that were paid, until a screen has shown them.</summary>
    readonly List<(GameRewardData Reward, GameRewardData Given)> _paid = [];

    public void SetInfo(PlayerRecord record)
    {
        Record = record.Clone();
        _paid.RemoveAll(old => record.Paid.Exists(paid => IsSame(paid.Reward, old.Reward)));
        _paid.AddRange(record.Paid);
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
    public long LastLobbyUpdateTicks => Record.lastLobbyUpdateTicks;

    // ---- levels

    public bool UseReleaseLevel => Record.useReleaseLevel;
    public int LevelGroupID => Record.levelGroupID;
    public int Level => Record.level;
    public int LastRewardedLevelMilestone => Record.lastRewardedLevelMilestone;
    public GrandCarnivalPlayData? GrandCarnivalPlayData => Record.grandCarnivalPlayData;
    public AllStarArenaPlayData? AllStarArenaPlayData => Record.allStarArenaPlayData;

    // ---- balances

    public PlayerRecord.UserAssetData PurchasedUserAssetData => Record.purchasedUserAssetData;
    public PlayerRecord.UserAssetData RewardedUserAssetData => Record.rewardedUserAssetData;
    public PlayerRecord.CSRewardData CsRewardData => Record.csRewardData;
    public int RemainObtainedCoin => Record.remainObtainedCoin;
    public int RemainObtainedEnergy => Record.remainObtainedEnergy;
    public int Star => Record.star;
    public int PurchaseCountOfEnergy => Record.purchaseCountOfEnergy;
    public long LastPurchasedEnergyTicks => Record.lastPurchasedEnergyTicks;
    public List<PlayerRecord.SurplusData> SurplusLifeDataList => Record.surplusLifeDataList ?? [];
    public List<PlayerRecord.SurplusData> SurplusTicketDataList => Record.surplusTicketDataList ?? [];
    public List<PlayerRecord.TimeBasedItemData> TimeBasedDataList => Record.timeBasedDataList ?? [];

    // ---- offers and rewards

    public List<PlayerRecord.ShopItemData> PurchasedShopItemDataList => Record.purchasedShopItemDataList ?? [];
    public PlayerRecord.CustomRewardData CustomRewardData => Record.customRewardData;
    public long LastObtainedDailyBonusTicks => Record.lastObtainedDailyBonusTicks;
    public int LastObtainedDailyBonusID => Record.lastObtainedDailyBonusID;
    public long LastObtainedLobbyAdRewardTicks => Record.lastObtainedLobbyAdRewardTicks;

    // ---- contests

    public int ForestLeagueScore => Record.forestLeagueScore;
    public PlayerRecord.ContestData Contests => Record.contests;

    // ---- the merge board

    public MergeData? MergeData => Record.mergeData;

    /// <summary>Puzzles of all episodes that the player has reached.</summary>
    public List<EpisodePuzzleData> EpisodePuzzleDataList { get; } = [];
}

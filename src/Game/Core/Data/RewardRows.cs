/*
 * Gives the table rows that describe rewards and the ways a player comes by them, such as shop
 * items, store products, daily bonuses, videos and level milestones. The rows refer to each other
 * by number, and a Dependency mark names the table that the number belongs to; NoneValue = 0 marks
 * zero as "points at nothing". GameRewardData is the centre: the other rows hold its ID, and it
 * can be copied, merged with another reward and turned into a list of currencies. To merge without
 * changing a row that others may hold, go through CloneWithCombine, since Combine and
 * AddTimeBasedItem change the row they are called on.
 */
namespace Fernwick;

/// <summary>
/// Arrays with the same ArrayGroup number are read by a common index: entry i of the first is the
/// key and entry i of the second its amount. Both must have the same length, or merging throws or
/// loses the match between them.
/// </summary>
public sealed class GameRewardData : ASingleIDData_Int
{
    public int gold;
    public int heart;

    /// Lives beyond the limit, each kept on its own.
    public int surplusHeart;
    public int ticket;
    public int surplusTicket;
    public int energy;
    [ArrayGroup(1)] public PrePlayBoosterType[] prePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] prePlayBoosterCounts = [];
    [ArrayGroup(2)] [Dependency(DataManager.Key.BoosterData)] public int[] boosterIDs = [];
    [ArrayGroup(2)] public int[] boosterCounts = [];
    [ArrayGroup(3)] public TimeBasedItemType[] timeBasedItemTypes = [];
    /// <summary>
    /// Merging adds the seconds of equal types: 600 and 900 for one type become a single entry of
    /// 1500.
    /// </summary>
    [ArrayGroup(3)] public int[] timeBasedItemDurationInSeconds = [];
    [ArrayGroup(4)] public PrePlayBoosterType[] freePrePlayBoosterTypes = [];
    [ArrayGroup(4)] public int[] freePrePlayBoosterCounts = [];
    [ArrayGroup(5)] [Dependency(DataManager.Key.BoosterData)] public int[] freeBoosterIDs = [];
    [ArrayGroup(5)] public int[] freeBoosterCounts = [];
    [ArrayGroup(6)] public PrePlayBoosterType[] videoRewardedPrePlayBoosterTypes = [];
    [ArrayGroup(6)] public int[] videoRewardedPrePlayBoosterCounts = [];

    /// Shares the arrays, which nobody changes.
    public GameRewardData Clone() => (GameRewardData)MemberwiseClone();

    /// Takes in all that the other reward holds.
    public void Combine(GameRewardData other)
    {
        // The plain and the surplus amounts are added field by field, so a merged reward still
        // knows which lives and tickets may go beyond the limit. No cap is applied here.
        gold += other.gold;
        heart += other.heart;
        surplusHeart += other.surplusHeart;
        ticket += other.ticket;
        surplusTicket += other.surplusTicket;
        energy += other.energy;
        // Each call puts new arrays in place of this row's two and leaves those of the other
        // reward alone. A clone shares its arrays with its source, so writing into them here would
        // change the source too.
        Combine(ref prePlayBoosterTypes, ref prePlayBoosterCounts, other.prePlayBoosterTypes, other.prePlayBoosterCounts);
        Combine(ref boosterIDs, ref boosterCounts, other.boosterIDs, other.boosterCounts);
        Combine(ref timeBasedItemTypes, ref timeBasedItemDurationInSeconds, other.timeBasedItemTypes, other.timeBasedItemDurationInSeconds);
        Combine(ref freePrePlayBoosterTypes, ref freePrePlayBoosterCounts, other.freePrePlayBoosterTypes, other.freePrePlayBoosterCounts);
        Combine(ref freeBoosterIDs, ref freeBoosterCounts, other.freeBoosterIDs, other.freeBoosterCounts);
        Combine(ref videoRewardedPrePlayBoosterTypes, ref videoRewardedPrePlayBoosterCounts, other.videoRewardedPrePlayBoosterTypes, other.videoRewardedPrePlayBoosterCounts);
    }

    /// <summary>
    /// Neither input changes. With 100 gold here and 50 in the other, the result has 150 and this
    /// row still 100. Fields that Combine does not touch, those of the base class included, come
    /// from this row.
    /// </summary>
    public GameRewardData CloneWithCombine(GameRewardData other)
    {
        var sum = Clone();
        sum.Combine(other);
        return sum;
    }

    /// <summary>
    /// Changes this row in place, so a row that others also hold should be cloned first. Two calls
    /// with the same type, for 60 and then 30 seconds, leave one entry of 90.
    /// </summary>
    internal void AddTimeBasedItem(TimeBasedItemType type, int seconds) => Combine(ref timeBasedItemTypes, ref timeBasedItemDurationInSeconds, [type], [seconds]);

    /// <summary>
    /// Merges two key and amount pairs. Keys [A, B] with [1, 2] and other keys [B, C] with [5, 1]
    /// give [A, B, C] with [1, 7, 1]. Existing keys keep their order and new ones follow at the
    /// end.
    /// </summary>
    static void Combine<T>(ref T[] keys, ref int[] amounts, T[] otherKeys, int[] otherAmounts)
    {
        List<T> newKeys = [.. keys];
        List<int> newAmounts = [.. amounts];
        // The keys set the length, so otherAmounts needs at least as many entries; surplus amounts
        // are ignored.
        for (var i = 0; i < otherKeys.Length; i++)
        {
            // The search runs over the growing list, so a key that occurs twice in otherKeys is
            // also summed into one entry. Duplicates already present in keys stay apart, and only
            // the first of them receives the amount.
            var index = newKeys.IndexOf(otherKeys[i]);
            if (index >= 0)
            {
                newAmounts[index] += otherAmounts[i];
                continue;
            }
            // Key and amount must be appended together, because later turns use the key's index to
            // find the amount.
            newKeys.Add(otherKeys[i]);
            newAmounts.Add(otherAmounts[i]);
        }
        (keys, amounts) = ([.. newKeys], [.. newAmounts]);
    }

    /// <summary>
    /// Lists currencies only; boosters and timed items are left out. The order is fixed, and a
    /// reward without currencies gives an empty list, not null.
    /// </summary>
    public List<(CurrencyType type, int count)> GetCurrencyList()
    {
        var list = new List<(CurrencyType, int)>();
        if (gold > 0) list.Add((CurrencyType.Coin, gold));
        // Both kinds of lives go into one entry: 3 and 2 give a count of 5. Whoever must respect
        // the limit has to read the two fields instead, as the split is lost here.
        if (heart > 0 || surplusHeart > 0) list.Add((CurrencyType.Life, heart + surplusHeart));
        if (ticket > 0 || surplusTicket > 0) list.Add((CurrencyType.Ticket, ticket + surplusTicket));
        if (energy > 0) list.Add((CurrencyType.Energy, energy));
        return list;
    }
}

public sealed class HeartRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class TicketRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

/// An item of the shop. Its place in each layout of the shop, and the items that it pushes out of it, have columns of their own.
public sealed class ShopItemData : ASingleIDData_Int
{
    public int groupID;
    [StringDataID] public string titleID = "";
    public string description = "";
    public ShopItemTag tag;
    public int imageIndex;
    [StringDataID] public string lobbyDisplayTagID = "";
    public int lobbySaleBadgeID;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    public string prefabResourcePath = "";
    public int[] sortOrderExpandNormal = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDExpandNormal = [];
    public int[] sortOrderExpandRich = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDExpandRich = [];
    public int[] sortOrderFoldingNormal = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDFoldingNormal = [];
    public int[] sortOrderFoldingRich = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDFoldingRich = [];
    public int[] sortOrderComingSoon = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDComingSoon = [];
    public bool isGroupItem;
    public bool hideByOneTimePurchase;
    public bool hideByRichUser;
    public bool hideToTier0User;
    public ShopItemSpecialCondition specialCondition;
    public int specialConditionParam;

    /// <summary>
    /// A shallow copy: setting a field on it leaves this row alone, but writing into one of its
    /// arrays would show in both.
    /// </summary>
    public ShopItemData Clone() => (ShopItemData)MemberwiseClone();
}

/// A product of the store behind the game.
public sealed class InAppPurchaseData : AData
{
    /// <summary>
    /// The link runs backwards: iapID is the field on the shop item that matches this number, so
    /// product 7 belongs to the item whose iapID is 7, not to the item with ID 7.
    /// </summary>
    [Dependency(DataManager.Key.ShopItemData, RelatedDataFieldName = "iapID")] public int ID;
    public string title = "";
    public string productID = "";
    public string priceInUSD = "";
    public bool isConsumable;

    public override DataID GetID() => ID;
}

/// An offer that is paid with something of the game.
public sealed class NonCashShopData : ASingleIDData_Int
{
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public string tempTitle = "";
    public string tempDescription = "";
    public NonCashShopValueType valueType;
    public CurrencyType priceCurrencyType;
    public int price;
    public int displayCount;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int discountBadge;
    public string prefabResourceName = "";
}

/// The bonuses of the days, one after the other and round again.
public sealed class DailyBonusData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}

/// The ID is the level.
public sealed class LevelMilestoneRewardData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// <summary>
    /// Looks the reward up anew on each call and passes a rewardID of zero on as it is, so callers
    /// must be ready for null.
    /// </summary>
    public GameRewardData? GetRewardData() => DataManager.I.GetRewardData(rewardID);
}

public sealed class RewardVideoData : ASingleIDData_Int
{
    public RewardVideoType rewardVideoType;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int prob;
}

public sealed class InterstitialData : ASingleIDData_Int
{
    public InterstitialZone zone;
    public bool use;
}

public sealed class CountryTierData : ASingleIDData_Int
{
    public int tier;
    public string[] countries = [];
    public bool canShowInterstitialAds;
    public bool isTierForUnknownUser;
    public bool isFallbackTier;
    public int adsAppearLevel;
    public int adsInitialDelay;
    public int adsInterval;
}

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    public GoodsIDType goodsIDType;
    /// <summary>
    /// The number means nothing without goodsIDType: 12 is a reward row under Reward and a shop
    /// item under Shop. Change the two together.
    /// </summary>
    [SubDependency(DataManager.Key.GameRewardData, nameof(goodsIDType), GoodsIDType.Reward)]
    [SubDependency(DataManager.Key.ShopItemData, nameof(goodsIDType), GoodsIDType.Shop)]
    public int goodsID;
    public TreasureBoxType boxType;
}

/// A present to everyone who plays a version.
public sealed class CustomRewardData : ASingleIDData_Int
{
    public int level;
    public string version = "";
    [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];

    /// <summary>
    /// An empty string means that the row is valid; other text is the error to report.
    /// </summary>
    public override string CustomValidation(DataManager dataManager)
    {
        if (version == "") return "version is Null.";
        // Takes exactly three single digits parted by dots: "1.2.3" passes, "1.10.0" fails because
        // it has six characters. The length is tested first so that the indexes after it stay
        // within the string.
        var isVersion = version.Length == 5 && version[1] == '.' && version[3] == '.' && char.IsAsciiDigit(version[0]) && char.IsAsciiDigit(version[2]) && char.IsAsciiDigit(version[4]);
        return isVersion ? "" : $"This {version} does not fit the format.";
    }
}

public sealed class WeekdayData : AData
{
    public DayType ID;
    [Dependency(DataManager.Key.GameRewardData)] public int hotTimeReward;

    public override DataID GetID() => ID;
}

/*
 * Finds the table rows for boosters, skills, rewards, prices, shop items and advertisements, and
 * works out what a reward becomes for one player. A question by ID goes to GetData; a question
 * about another column goes to FindData or FindDataList, which scan the table in its own order.
 * Single-row lookups can give null, so callers have to check. The two conversion methods clone a
 * reward, let CountOver say how much of it exceeds the player's limit, and move that part into a
 * timed item. They read the limits from ConstDataManager.I.Data, so those constants must be there
 * before a reward is converted.
 */
namespace Fernwick;

using Key = DataManager.Key;

/// Boosters, skills, rewards, and what things cost.
public static partial class DataManagerExtension
{
    public static BoosterData? GetBoosterData(this DataManager dataManager, int id) => dataManager.GetData<BoosterData>(Key.BoosterData, id);
    public static BoosterMoreData? GetBoosterMoreData(this DataManager dataManager, int boosterID) => dataManager.GetData<BoosterMoreData>(Key.BoosterMoreData, boosterID);
    public static PrePlayBoosterMoreData? GetPrePlayBoosterMoreData(this DataManager dataManager, PrePlayBoosterType type) => dataManager.GetData<PrePlayBoosterMoreData>(Key.PrePlayBoosterMoreData, type);
    public static SkillData? GetSkillData(this DataManager dataManager, int id) => dataManager.GetData<SkillData>(Key.SkillData, id);
    public static SkillGroupData? GetSkillGroupData(this DataManager dataManager, int id) => dataManager.GetData<SkillGroupData>(Key.SkillGroupData, id);
    public static ElementPropertyForSkillData? GetElementPropertyForSkillData(this DataManager dataManager, int elementID) => dataManager.GetData<ElementPropertyForSkillData>(Key.ElementPropertyForSkillData, elementID);
    public static ElementGoalData? GetElementGoalData(this DataManager dataManager, int elementID) => dataManager.GetData<ElementGoalData>(Key.ElementGoalData, elementID);

    public static ContinueData? GetContinueData(this DataManager dataManager, int id) => dataManager.GetData<ContinueData>(Key.ContinueData, id);
    /// <summary>
    /// Both counts have to match exactly. Nothing falls back to a nearby row, so a pair that the
    /// table lacks gives null.
    /// </summary>
    public static ContinueData? FindContinueData(this DataManager dataManager, int continueCountID, int videoCountID) =>
        dataManager.FindData<ContinueData>(Key.ContinueData, row => row.continueCountID == continueCountID && row.videoCountID == videoCountID);

    // ---- victories in a row

    public static WinStreakData? GetWinStreakData(this DataManager dataManager, int id) => dataManager.GetData<WinStreakData>(Key.WinStreakData, id);
    /// <summary>
    /// The ascending order matters: GetWinStreakDataByStreakCount takes the last row that is not
    /// above the streak. With rows for 3, 5 and 10, a streak of 7 gives the row for 5, and a streak
    /// of 2 gives null. Each call sorts into a new list, so changing the list leaves the table's
    /// order alone.
    /// </summary>
    public static List<WinStreakData> GetSortedWinStreakDataList(this DataManager dataManager) => [.. dataManager.GetDatas<WinStreakData>(Key.WinStreakData).OrderBy(static row => row.streak)];

    /// The best row that the streak has reached.
    public static WinStreakData? GetWinStreakDataByStreakCount(this DataManager dataManager, int streakCount) =>
        dataManager.GetSortedWinStreakDataList().FindLast(row => row.streak <= streakCount);

    // ---- rewards

    public static GameRewardData? GetRewardData(this DataManager dataManager, int id) => dataManager.GetData<GameRewardData>(Key.GameRewardData, id);
    /// <summary>
    /// The level itself is the ID, so a level without a milestone row gives null.
    /// </summary>
    public static LevelMilestoneRewardData? GetLevelMilestoneRewardData(this DataManager dataManager, int level) => dataManager.GetData<LevelMilestoneRewardData>(Key.LevelMilestoneRewardData, level);
    public static DailyBonusData? GetDailyBonusData(this DataManager dataManager, int id) => dataManager.GetData<DailyBonusData>(Key.DailyBonusData, id);
    public static List<DailyBonusData> GetAllDailyBonusDataList(this DataManager dataManager) => dataManager.GetDataList<DailyBonusData>(Key.DailyBonusData);
    public static CustomRewardData? GetCustomRewardData(this DataManager dataManager, int id) => dataManager.GetData<CustomRewardData>(Key.CustomRewardData, id);
    public static NeverEndingParadeData? GetNeverEndingParadeData(this DataManager dataManager, int id) => dataManager.GetData<NeverEndingParadeData>(Key.NeverEndingParadeData, id);
    public static WeekdayData? GetWeekdayData(this DataManager dataManager, DayType day) => dataManager.GetData<WeekdayData>(Key.WeekdayData, day);

    /// The reward as this player gets it: lives for which there is no room become time without limit.
    public static GameRewardData? GetRewardDataHeartConverted(this DataManager dataManager, int id, ServerUserData record)
    {
        // The counts are changed below, so the work is done on a clone and not on the object that
        // the lookup returned. An unknown ID ends here with null.
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        var constants = ConstDataManager.I.Data;
        var over = CountOver(reward.surplusHeart, record.surplusHeartDataList?.Count, constants.surplusHeartMax);
        // What does not fit is taken out before it is added again as time; otherwise the player
        // would get the same lives twice.
        reward.surplusHeart -= over;
        // The factor 60 turns minutes into seconds. With 2 lives over and 30 minutes for each, the
        // item gets 2 * 30 * 60 = 3600. When all lives fit, no timed item is added.
        if (over > 0) reward.AddTimeBasedItem(TimeBasedItemType.Heart, over * constants.surplusHeartEquivalentTimeMinute * 60);
        return reward;
    }

    /// The same for tickets.
    public static GameRewardData? GetRewardDataTicketConverted(this DataManager dataManager, int id, ServerUserData record)
    {
        // Cloned for the same reason as with hearts: the ticket count is lowered on this object.
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        var constants = ConstDataManager.I.Data;
        var over = CountOver(reward.surplusTicket, record.surplusTicketDataList?.Count, constants.surplusTicketMax);
        reward.surplusTicket -= over;
        if (over > 0) reward.AddTimeBasedItem(TimeBasedItemType.Ticket, over * constants.surplusTicketEquivalentTimeMinute * 60);
        return reward;
    }

    /// <summary>
    /// How many of the new ones find no room. Holding 4 of at most 5 and getting 3 gives 4 + 3 - 5
    /// = 2 over, so 1 is kept. Holding 9 would give 7, but the upper bound cuts it to 3, since no
    /// more can be converted than the reward contains. Math.Max keeps that bound at zero or above,
    /// because Math.Clamp throws when its maximum lies below its minimum. A null held, from a
    /// missing list, converts nothing.
    /// </summary>
    static int CountOver(int count, int? held, int max) => held is null ? 0 : Math.Clamp(held.Value + count - max, 0, Math.Max(count, 0));

    // ---- prices and the shop

    public static HeartRefillData? GetHeartRefillData(this DataManager dataManager, int refillCount) => dataManager.FindData<HeartRefillData>(Key.HeartRefillData, row => row.refillCount == refillCount);
    /// <summary>
    /// Searched by the number of refills, not by row ID. A count past the last row gives null and
    /// not the last price.
    /// </summary>
    public static TicketRefillData? GetTicketRefillData(this DataManager dataManager, int refillCount) => dataManager.FindData<TicketRefillData>(Key.TicketRefillData, row => row.refillCount == refillCount);
    public static NonCashShopData? GetNonCashShopData(this DataManager dataManager, int id) => dataManager.GetData<NonCashShopData>(Key.NonCashShopData, id);
    public static ShopItemData? GetShopItemData(this DataManager dataManager, int id) => dataManager.GetData<ShopItemData>(Key.ShopItemData, id);
    public static List<ShopItemData> GetAllShopItemDataList(this DataManager dataManager) => dataManager.GetDataList<ShopItemData>(Key.ShopItemData);
    public static InAppPurchaseData? GetIAPData(this DataManager dataManager, int id) => dataManager.GetData<InAppPurchaseData>(Key.InAppPurchaseData, id);
    public static List<InAppPurchaseData> GetAllIAPDataList(this DataManager dataManager) => dataManager.GetDataList<InAppPurchaseData>(Key.InAppPurchaseData);

    /// The product that is bought with the item.
    public static InAppPurchaseData? GetShopItemProductID(this DataManager dataManager, ShopItemData item) => dataManager.GetIAPData(item.iapID);
    /// <summary>
    /// The comparison is exact, with upper and lower case kept apart.
    /// </summary>
    public static InAppPurchaseData? FindIAPData(this DataManager dataManager, string productID) => dataManager.FindData<InAppPurchaseData>(Key.InAppPurchaseData, row => row.productID == productID);

    /// <summary>
    /// Goes in two steps, from the product's text ID to its purchase row, then from that row's ID
    /// to the shop item. Null means that either step found nothing. If several items share one
    /// product, the first in the table wins.
    /// </summary>
    public static ShopItemData? GetShopItemDataByProductID(this DataManager dataManager, string productID) =>
        dataManager.FindIAPData(productID) is { } product ? dataManager.FindData<ShopItemData>(Key.ShopItemData, row => row.iapID == product.ID) : null;

    // ---- advertisements

    public static RewardVideoData? GetRewardVideoData(this DataManager dataManager, RewardVideoType type) => dataManager.FindData<RewardVideoData>(Key.RewardVideoData, row => row.rewardVideoType == type);
    /// <summary>
    /// Gives the matching rows in table order, and an empty list when the type has none.
    /// </summary>
    public static List<RewardVideoData> GetAllVideoDataList(this DataManager dataManager, RewardVideoType type) => dataManager.FindDataList<RewardVideoData>(Key.RewardVideoData, row => row.rewardVideoType == type);
    public static InterstitialData? FindInterstitialData(this DataManager dataManager, InterstitialZone zone) => dataManager.FindData<InterstitialData>(Key.InterstitialData, row => row.zone == zone);
}

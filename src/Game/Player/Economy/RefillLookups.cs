namespace Fernwick;

using Key = DataManager.Key;

public static class RefillLookups
{
    /// The reward as this player gets it: lives and tickets for which there is no room become time without limit.
    public static GameRewardData? GetRewardDataConverted(this DataManager dataManager, int id, PlayerRecord record)
    {
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        var lives = CountOver(reward.surplusHeart, record.surplusLifeDataList?.Count, RefillRules.GetSurplusHeartMax());
        var tickets = CountOver(reward.surplusTicket, record.surplusTicketDataList?.Count, RefillRules.GetSurplusTicketMax());
        reward.surplusHeart -= lives;
        reward.surplusTicket -= tickets;
        if (lives > 0) reward.AddTimeBasedItem(TimeBasedItemType.Heart, lives * RefillRules.GetSurplusHeartEquivalentTimeMinute() * 60);
        if (tickets > 0) reward.AddTimeBasedItem(TimeBasedItemType.Ticket, tickets * RefillRules.GetSurplusTicketEquivalentTimeMinute() * 60);
        return reward;
    }

    static int CountOver(int count, int? held, int max) => held is null ? 0 : Math.Clamp(held.Value + count - max, 0, Math.Max(count, 0));

    // ---- prices and the shop

    public static HeartRefillData? GetHeartRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<HeartRefillData>(Key.HeartRefillData, row => row.refillCount == refillCount);

    public static TicketRefillData? GetTicketRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<TicketRefillData>(Key.TicketRefillData, row => row.refillCount == refillCount);
}

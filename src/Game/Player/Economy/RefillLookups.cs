namespace Fernwick;

public static class RefillLookups
{
    /// The reward as this player gets it: lives and tickets for which there is no room become time without limit.
    public static GameRewardData? GetRewardDataConverted(this DataManager dataManager, int id, PlayerRecord record)
    {
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        var constants = ConstDataManager.I.Data;
        Convert(ref reward.surplusHeart, record.surplusLifeDataList?.Count, constants.surplusHeartMax, TimeBasedItemType.Heart,
            constants.surplusHeartEquivalentTimeMinute);
        Convert(ref reward.surplusTicket, record.surplusTicketDataList?.Count, constants.surplusTicketMax, TimeBasedItemType.Ticket,
            constants.surplusTicketEquivalentTimeMinute);
        return reward;

        void Convert(ref int count, int? held, int max, TimeBasedItemType unlimited, int minutes)
        {
            var over = CountOver(count, held, max);
            count -= over;
            if (over > 0) reward.AddTimeBasedItem(unlimited, over * minutes * 60);
        }
    }

    static int CountOver(int count, int? held, int max) => held is null ? 0 : Math.Clamp(held.Value + count - max, 0, Math.Max(count, 0));
}

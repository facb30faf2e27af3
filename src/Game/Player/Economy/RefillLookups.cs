namespace Fernwick;

public static class RefillLookups
{
    /// The reward as this player gets it: lives and tickets for which there is no room become time without limit.
    public static GameRewardData? GetRewardDataConverted(this DataManager dataManager, int id, PlayerRecord record)
    {
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        Convert(LevelFare.Life, ref reward.surplusHeart);
        Convert(LevelFare.Ticket, ref reward.surplusTicket);
        return reward;

        void Convert(LevelFare fare, ref int count)
        {
            if (fare.Inbox(record) is not { } inbox) return;
            var over = Math.Clamp(inbox.Count + count - fare.InboxMax, 0, Math.Max(count, 0));
            count -= over;
            if (over > 0) reward.AddTimeBasedItem(fare.Unlimited, over * fare.MinutesForSurplus * 60);
        }
    }
}

namespace Fernwick;

public static class RefillLookups
{
    /// The reward as this player gets it: lives for which there is no room become time without limit.
    public static GameRewardData? GetRewardDataHeartConverted(this DataManager dataManager, int id, PlayerRecord record)
    {
        if (dataManager.GetRewardData(id)?.Clone() is not { } reward) return null;
        var constants = ConstDataManager.I.Data;
        var over = CountOver(reward.surplusHeart, record.surplusLifeDataList?.Count, constants.surplusHeartMax);
        reward.surplusHeart -= over;
        if (over > 0) reward.AddTimeBasedItem(TimeBasedItemType.Heart, over * constants.surplusHeartEquivalentTimeMinute * 60);
        return reward;
    }

    static int CountOver(int count, int? held, int max) => held is null ? 0 : Math.Clamp(held.Value + count - max, 0, Math.Max(count, 0));
}

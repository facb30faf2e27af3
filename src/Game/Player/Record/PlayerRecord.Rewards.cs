namespace Fernwick;

public sealed partial class PlayerRecord
{
    public void ApplyRewardData(GameRewardData? reward, bool isPurchased) => ApplyRewardData(reward, 1, isPurchased);

    /// Pays the reward so many times. An error ends the protocol, and so nothing is paid by halves.
    public void ApplyRewardData(GameRewardData? reward, int multi, bool isPurchased)
    {
        if (reward is null) Log.Error("Record", "ApplyRewardData error. RewardData is null");
        else Apply(reward, multi, isPurchased ? purchasedUserAssetData : rewardedUserAssetData, GameTimeManager.UtcNow);
    }

    /// A reward of the game, as this player gets it. None when there is no such reward.
    public GameRewardData? PayReward(int rewardID)
    {
        var reward = DataManager.I.GetRewardDataHeartConverted(rewardID, this);
        ApplyRewardData(reward, false);
        return reward;
    }

    void Apply(GameRewardData reward, long multi, UserAssetData balance, DateTime now)
    {
        int Times(int count) => (int)Math.Clamp(multi * count, int.MinValue, int.MaxValue);

        AddCoin(balance, multi * reward.gold);
        AddLife(balance, multi * reward.heart, now);
        AddTicket(balance, multi * reward.ticket, now);
        AddEnergy(balance, multi * reward.energy);
        AddSurplusHeart(now, Times(reward.surplusHeart));
        AddSurplusTicket(now, Times(reward.surplusTicket));

        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++)
            balance.AddPrePlayBoosterCount(reward.prePlayBoosterTypes[i], Times(reward.prePlayBoosterCounts[i]));
        for (var i = 0; i < reward.boosterIDs.Length; i++) balance.AddBoosterCount(reward.boosterIDs[i], Times(reward.boosterCounts[i]));
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++)
            AddTimeBasedItem(now, reward.timeBasedItemTypes[i], multi * reward.timeBasedItemDurationInSeconds[i]);
        for (var i = 0; i < reward.freeBoosterIDs.Length; i++) AddFreeBoosterData(reward.freeBoosterIDs[i], Times(reward.freeBoosterCounts[i]));
        for (var i = 0; i < reward.freePrePlayBoosterTypes.Length; i++)
            AddFreePrePlayBoosterData(reward.freePrePlayBoosterTypes[i], Times(reward.freePrePlayBoosterCounts[i]));

        if (reward.videoRewardedPrePlayBoosterTypes.Length > 0) ResetVideoRewardedPrePlayBoosterData();
        for (var i = 0; i < reward.videoRewardedPrePlayBoosterTypes.Length; i++)
            AddVideoRewardedPrePlayBoosterData(reward.videoRewardedPrePlayBoosterTypes[i], Times(reward.videoRewardedPrePlayBoosterCounts[i]));
    }
}

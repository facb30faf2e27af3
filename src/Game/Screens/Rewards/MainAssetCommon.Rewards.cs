namespace Fernwick;

/// A part of a reward as it is shown: its picture, and how many of it or for how long.
public readonly record struct RewardItem(Picture Icon, string Count);

public static partial class MainAssetCommon
{
    /// Everything in a reward, balances first.
    public static List<RewardItem> GetRewardIconResultList(GameRewardData reward)
    {
        var items = new List<RewardItem>();
        Add("ui/coin", reward.gold);
        Add("ui/heart", reward.heart + reward.surplusHeart);
        Add("ui/ticket", reward.ticket + reward.surplusTicket);
        Add("ui/energy", reward.energy);
        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++) items.Add(new(PrePlayBoosters.PictureOf(reward.prePlayBoosterTypes[i]), $"×{reward.prePlayBoosterCounts[i]}"));
        for (var i = 0; i < reward.boosterIDs.Length; i++) items.Add(new(PictureOfBooster(reward.boosterIDs[i]), $"×{reward.boosterCounts[i]}"));
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++)
            items.Add(new(PictureOf(reward.timeBasedItemTypes[i]), GetRemainingTimeFormatInDoubleScore(reward.timeBasedItemDurationInSeconds[i] * TimeSpan.TicksPerSecond)));
        for (var i = 0; i < reward.freePrePlayBoosterTypes.Length; i++) items.Add(new(PrePlayBoosters.PictureOf(reward.freePrePlayBoosterTypes[i]), $"×{reward.freePrePlayBoosterCounts[i]}"));
        for (var i = 0; i < reward.freeBoosterIDs.Length; i++) items.Add(new(PictureOfBooster(reward.freeBoosterIDs[i]), $"×{reward.freeBoosterCounts[i]}"));
        return items;

        void Add(string picture, int count)
        {
            if (count > 0) items.Add(new(Picture.Get(picture), $"×{count}"));
        }
    }

    static Picture PictureOfBooster(int id) => Picture.Get(DataManager.I.GetBoosterData(id)?.icon ?? "icons/gift");

    static Picture PictureOf(TimeBasedItemType type) => Picture.Get(type switch
    {
        TimeBasedItemType.PrePlayBoosterLine => "rewards/unlimited_line",
        TimeBasedItemType.PrePlayBoosterArea => "rewards/unlimited_area",
        TimeBasedItemType.PrePlayBoosterColor => "rewards/unlimited_color",
        TimeBasedItemType.Heart => "rewards/unlimited_hearts",
        _ => "rewards/unlimited_boosters",
    });
}

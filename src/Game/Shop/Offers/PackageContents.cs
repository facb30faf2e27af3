namespace Fernwick;

/// What a package holds, as offers sort it: coins and what keeps the player going, boosters for before a level, and those for during one.
public sealed record PackageContents(List<RewardItem> Main, List<RewardItem> BeforeLevel, List<RewardItem> DuringLevel)
{
    public List<RewardItem> All => [.. Main, .. BeforeLevel, .. DuringLevel];

    /// The boosters, each in the place that is written for it; those without one come last.
    public List<RewardItem> InOrder(int[] places) =>
        [.. BeforeLevel.Concat(DuringLevel).Index().OrderBy(entry => entry.Index < places.Length ? places[entry.Index] : int.MaxValue)
            .Select(static entry => entry.Item)];

    public static PackageContents Of(ShopItemData item)
    {
        var reward = DataManager.I.GetRewardData(item.rewardID) ?? new();
        var isBeforeLevel = Array.ConvertAll(reward.timeBasedItemTypes,
            static type => type is >= TimeBasedItemType.PrePlayBoosterLine and <= TimeBasedItemType.PrePlayBoosterColor);
        return new(
            Items(new()
            {
                gold = reward.gold, heart = reward.heart, surplusHeart = reward.surplusHeart,
                ticket = reward.ticket, surplusTicket = reward.surplusTicket, energy = reward.energy,
            }, false),
            Items(new() { prePlayBoosterTypes = reward.prePlayBoosterTypes, prePlayBoosterCounts = reward.prePlayBoosterCounts }, true),
            RewardItems.GetRewardIconResultList(new() { boosterIDs = reward.boosterIDs, boosterCounts = reward.boosterCounts }));

        List<RewardItem> Items(GameRewardData part, bool beforeLevel)
        {
            part.timeBasedItemTypes = [.. reward.timeBasedItemTypes.Where((_, i) => isBeforeLevel[i] == beforeLevel)];
            part.timeBasedItemDurationInSeconds = [.. reward.timeBasedItemDurationInSeconds.Where((_, i) => isBeforeLevel[i] == beforeLevel)];
            return RewardItems.GetRewardIconResultList(part);
        }
    }
}

namespace Fernwick;

/// What a package holds, as offers show it: coins, what lasts for a time or gives lives, and boosters for before and during a level.
public sealed record PackageContents(Picture CoinIcon, int Coins, List<RewardItem> Lives, List<RewardItem> BeforeLevel, List<RewardItem> DuringLevel)
{
    /// From so many coins on they lie in the next larger vessel.
    static readonly int[] vessels = [0, 700, 1500, 3000, 6000, 10000];

    public static PackageContents Of(GameRewardData reward)
    {
        var (beforeLevel, others) = (new List<int>(), new List<int>());
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++)
            (reward.timeBasedItemTypes[i] is TimeBasedItemType.PrePlayBoosterLine or TimeBasedItemType.PrePlayBoosterArea or TimeBasedItemType.PrePlayBoosterColor ? beforeLevel : others).Add(i);
        return new(
            Picture.Get($"shop/coins_{Array.FindLastIndex(vessels, least => reward.gold >= least) + 1}"), reward.gold,
            Items(new() { heart = reward.heart, surplusHeart = reward.surplusHeart, ticket = reward.ticket, surplusTicket = reward.surplusTicket, energy = reward.energy }, others),
            Items(new() { prePlayBoosterTypes = reward.prePlayBoosterTypes, prePlayBoosterCounts = reward.prePlayBoosterCounts }, beforeLevel),
            Items(new() { boosterIDs = reward.boosterIDs, boosterCounts = reward.boosterCounts }, []));

        List<RewardItem> Items(GameRewardData part, List<int> timeBased)
        {
            part.timeBasedItemTypes = [.. timeBased.Select(i => reward.timeBasedItemTypes[i])];
            part.timeBasedItemDurationInSeconds = [.. timeBased.Select(i => reward.timeBasedItemDurationInSeconds[i])];
            return MainAssetCommon.GetRewardIconResultList(part);
        }
    }
}

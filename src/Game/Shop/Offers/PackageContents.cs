namespace Fernwick;

/// <summary>The contents of a package, sorted for offers. `BeforeLevel`: power-ups to take along. `DuringLevel`: boosters for a running level.
/// `Main`: all else, such as coins.</summary>
public sealed record PackageContents(List<RewardItem> Main, List<RewardItem> BeforeLevel, List<RewardItem> DuringLevel)
{
    public List<RewardItem> All => [.. Main, .. BeforeLevel, .. DuringLevel];

    /// <summary>Returns the boosters, sorted by their `places`. Those without a place come last.</summary>
    public List<RewardItem> InOrder(int[] places) =>
        [.. BeforeLevel.Concat(DuringLevel).Index().OrderBy(entry => entry.Index < places.Length ? places[entry.Index] : int.MaxValue)
            .Select(static entry => entry.Item)];

    public static PackageContents Of(ShopItemData item)
    {
        var reward = DataManager.I.GetRewardData(item.rewardID) ?? new();
        var items = RewardItems.GetRewardIconResultList(reward).ToLookup(static part => part.Opens switch
        {
            ContentsOpenType.None or ContentsOpenType.Bingo => nameof(Main),
            ContentsOpenType.PrePlayBooster => nameof(BeforeLevel),
            _ => nameof(DuringLevel),
        });
        return new([.. items[nameof(Main)]], [.. items[nameof(BeforeLevel)]], [.. items[nameof(DuringLevel)]]);
    }
}

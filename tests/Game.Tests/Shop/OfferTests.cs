using Fernwick;

namespace Game.Tests;

public sealed class OfferTests : IDisposable
{
    const ShopItemSortOrder All = ShopItemSortOrder.AllNormal;

    readonly RuleWorld _world = new RuleWorld().With<CountryTierData>().With<ContentsOpenData>();
    readonly PlayerView _player = new();

    public void Dispose() => _world.Dispose();

    static ShopItemData Item(int id, params int[] places) => new() { ID = id, sortOrderExpandNormal = places };
    IEnumerable<int> Shown(ShopItemSortOrder order = All) => _player.CloneShopDataListBySortOrder(order).Select(item => item.ID);

    [Fact]
    public void Offers_are_sorted_by_place_and_the_lower_rank_wins_a_shared_place()
    {
        _world.With(Item(1, 3, 2), Item(2, 3, 1), Item(3, 1), Item(4), Item(5, 0), Item(6, 3, 1));
        Assert.Equal([3, 2], Shown());
        Assert.Empty(Shown(ShopItemSortOrder.AllRich));
    }

    [Fact]
    public void Offers_that_exclude_each_other_both_vanish()
    {
        ShopItemData first = Item(1, 1), second = Item(2, 2), third = Item(3, 3);
        (first.conflictIDExpandNormal, second.conflictIDExpandNormal, third.conflictIDExpandNormal) = ([2], [1], [9]);
        _world.With(first, second, third);
        Assert.Equal([3], Shown());
    }

    [Fact]
    public void An_offer_that_was_bought_once_is_not_shown_again()
    {
        ShopItemData once = Item(1, 1), forNew = Item(2, 2), always = Item(3, 3);
        (once.groupID, once.hideByOneTimePurchase, forNew.hideByRichUser) = (7, true, true);
        _world.With(once, forNew, always);
        Assert.Equal([1, 2, 3], Shown());
        _player.SetInfo(new() { purchasedShopItemDataList = [new() { id = 7 }] });
        Assert.Equal([3], Shown());
        Assert.Equal(ShopItemSortOrder.FoldingRich, _player.GetCurrentShopItemSortOrder(true));
    }

    [Theory]
    [InlineData(2, 13, true)]
    [InlineData(1, 13, false)]
    [InlineData(2, 20, false)]
    public void The_lucky_ladder_offers_only_its_current_step_and_only_in_its_hours(int step, int hour, bool isShown)
    {
        var item = Item(1, 1);
        (item.specialCondition, item.specialConditionParam) = (ShopItemSpecialCondition.StepUp, 2);
        _world.With(item);
        var constants = _world.Constants;
        (constants.stepUpPackageCycle, constants.stepUpPackageStartTimeInMinutes, constants.stepUpPackageLengthInMinutes) = (1, [12 * 60], [6 * 60]);
        _world.Now = _world.Now.Date.AddHours(hour);
        var record = new PlayerRecord();
        record.SetStepUpData(ContentsOpenType.StepUpPackage, step, 0, 0, 0, 0, 0);
        _player.SetInfo(record);
        Assert.Equal(isShown, Shown().Any());
    }

    /// <summary>A dollar buys 100 coins. A dart costs 20 coins, or 16 in a large pack.</summary>
    [Theory]
    [InlineData(100, 0, 0)]
    [InlineData(100, 1, 15)]
    [InlineData(60, 2, 0)]
    [InlineData(100, 10, 160)]
    public void A_packages_badge_compares_its_worth_with_packs_of_the_same_price(int coins, int darts, int more)
    {
        ShopItemData pack = Item(1, 1), basket = Item(2, 2);
        (pack.isGroupItem, pack.rewardID, pack.iapID, basket.rewardID, basket.iapID) = (true, 1, 1, 2, 2);
        _world.With(pack, basket);
        _world.With(new InAppPurchaseData { ID = 1, priceInUSD = "1" }, new InAppPurchaseData { ID = 2, priceInUSD = "1" });
        _world.With(new GameRewardData { ID = 1, gold = 100 }, new GameRewardData { ID = 2, gold = coins, boosterIDs = [1], boosterCounts = [darts] },
            new GameRewardData { ID = 3, boosterIDs = [1], boosterCounts = [3] },
            new GameRewardData { ID = 4, boosterIDs = [1], boosterCounts = [10] });
        _world.With(new NonCashShopData { ID = 1, priceCurrencyType = CurrencyType.Coin, price = 60, displayCount = 3, rewardID = 3 },
            new NonCashShopData { ID = 2, priceCurrencyType = CurrencyType.Coin, price = 160, displayCount = 10, rewardID = 4 });
        Assert.Equal(more, PackageValue.GetMorePercent(basket));
    }

    [Fact]
    public void An_offer_shows_all_that_is_in_it()
    {
        _world.With(new GameRewardData
        {
            ID = 1, gold = 5, boosterIDs = [2], boosterCounts = [1], freeBoosterIDs = [1], freeBoosterCounts = [1],
            freePrePlayBoosterTypes = [PrePlayBoosterType.Area], freePrePlayBoosterCounts = [1],
            timeBasedItemTypes = [TimeBasedItemType.Heart, TimeBasedItemType.BoosterDart, TimeBasedItemType.PrePlayBoosterLine],
            timeBasedItemDurationInSeconds = [60, 60, 60],
        });
        var contents = PackageContents.Of(new() { rewardID = 1 });
        Assert.Equal([RewardIconType.Coin, RewardIconType.TimeBasedItem_Life], contents.Main.Select(static item => item.Type));
        Assert.Equal([RewardIconType.TimeBasedItem_PrePlayBoosterLine, RewardIconType.FreePrePlayBooster_Area],
            contents.BeforeLevel.Select(static item => item.Type));
        Assert.Equal([RewardIconType.Booster_PartyBlower, RewardIconType.TimeBasedItem_BoosterDart, RewardIconType.FreeBooster_Dart],
            contents.DuringLevel.Select(static item => item.Type));
    }
}

using Fernwick;
using static Fernwick.TimeBasedItemType;

namespace Game.Tests;

public sealed class BalanceTests : IDisposable
{
    readonly RuleWorld world = new();
    readonly Errors errors = new();
    readonly PlayerRecord record = new();

    public void Dispose()
    {
        errors.Dispose();
        world.Dispose();
    }

    [Theory]
    [InlineData(5, 0, 8, null)]
    [InlineData(20, 0, 0, "Invalid consume coin. Consume : 20, RemainConsumeCount : 7")]
    [InlineData(0, 3, 10, "Invalid consume coin : 0")]
    [InlineData(-4, 3, 10, "Invalid consume coin : -4")]
    public void Spending_takes_what_was_bought_first_and_never_goes_below_0(int count, int purchased, int rewarded, string? error)
    {
        record.AddCoin_Purchased(3);
        record.AddCoin_Rewarded(10);
        record.ConsumeCoin(count);
        Assert.Equal((purchased, rewarded), (record.purchasedUserAssetData.coin, record.rewardedUserAssetData.coin));
        Assert.Equal(error is null ? [] : [error], errors.Messages);
    }

    [Fact]
    public void The_record_remembers_whether_the_last_life_was_bought()
    {
        record.rewardedUserAssetData.life = 2;
        record.purchasedUserAssetData.life = 1;
        LevelFare.Life.Consume(record, 1);
        Assert.True(record.lastConsumeLifeIsPurchased);
        LevelFare.Life.Consume(record, 1);
        Assert.False(record.lastConsumeLifeIsPurchased);
        record.lastConsumeLifeIsPurchased = true;
        LevelFare.Life.Consume(record, 0);
        Assert.True(record.lastConsumeLifeIsPurchased);
    }

    [Theory]
    [InlineData(2, 1, 1, null)]
    [InlineData(4, 0, 0, null)]
    [InlineData(6, 0, 0, "Invalid consume booster. ID : 2, Count : 6, RemainConsumeCount : 2")]
    [InlineData(-5, 3, 1, null)]
    public void Boosters_are_spent_in_the_same_order(int count, int purchased, int rewarded, string? error)
    {
        record.purchasedUserAssetData.SetBoosterData(2, 3);
        record.rewardedUserAssetData.SetBoosterData(2, 1);
        record.ConsumeBoosterCount(2, count);
        Assert.Equal((purchased, rewarded), (record.purchasedUserAssetData.GetBoosterCount(2), record.rewardedUserAssetData.GetBoosterCount(2)));
        Assert.Equal(error is null ? [] : [error], errors.Messages);
    }

    [Fact]
    public void A_free_booster_cannot_be_used_without_having_one()
    {
        Assert.False(record.ConsumeFreeBoosterData(1));
        Assert.Empty(record.freeBoosterDataList);
        record.freeBoosterDataList.AddCount(1, 1);
        Assert.True(record.ConsumeFreeBoosterData(1));
        Assert.False(record.ConsumeFreeBoosterData(1));
    }

    [Fact]
    public void Balances_never_overflow_or_become_negative()
    {
        record.AddCoin_Rewarded(int.MaxValue);
        record.AddCoin_Rewarded(int.MaxValue);
        record.AddCoin_Purchased(5);
        Assert.Equal((int.MaxValue, int.MaxValue), (record.rewardedUserAssetData.coin, record.GetCoin()));
        record.AddEnergy_Rewarded(-5);
        Assert.Equal(0, record.GetEnergy());
    }

    // ---- lives and tickets without room

    [Fact]
    public void Lives_without_room_go_to_the_inbox_and_then_become_time()
    {
        record.surplusLifeDataList = [];
        record.rewardedUserAssetData.life = 4;
        LevelFare.Life.Add(record, 3);
        Assert.Equal(5, record.GetLife());
        Assert.Equal(world.Now.Ticks, Assert.Single(record.surplusLifeDataList).addedTicks);
        Assert.Equal(world.Now.AddMinutes(30).Ticks, record.GetTickOfTimeBasedItem(Heart));
    }

    [Fact]
    public void Tickets_without_room_and_without_an_inbox_become_time()
    {
        LevelFare.Ticket.Add(record, record.purchasedUserAssetData, 3 + 1_000_000_000);
        Assert.Equal(3, record.GetTicket());
        Assert.Null(record.surplusTicketDataList);
        Assert.True(record.GetTickOfTimeBasedItem(Ticket) > world.Now.AddYears(1000).Ticks);
    }

    /// Lives before, room in the inbox, and what is given; then what the prize's box shows, lives and minutes.
    [Theory]
    [InlineData(5, 1, 0, 1, 1, 0)]
    [InlineData(5, 0, 0, 1, 0, 30)]
    [InlineData(4, 0, 2, 0, 1, 30)]
    [InlineData(4, 1, 3, 1, 2, 60)]
    [InlineData(8, 1, 0, 0, 0, 60)]
    public void A_prize_shows_what_its_lives_have_become(int held, int room, int lives, int surplus, int shown, int minutes)
    {
        world.With(new ContentsOpenData { contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        record.rewardedUserAssetData.life = held;
        record.surplusLifeDataList = [.. new PlayerRecord.SurplusData[1 - room]];
        var reward = new GameRewardData { heart = lives, surplusHeart = surplus };

        var box = record.WithRoom(reward, withOlder: true);
        Assert.Equal((shown, minutes * 60), (box.heart + box.surplusHeart, box.timeBasedItemDurationInSeconds.Sum()));
        record.ApplyRewardData(reward, false);
        Assert.Equal(minutes == 0 ? 0 : world.Now.AddMinutes(minutes).Ticks, record.GetTickOfTimeBasedItem(Heart));
    }

    [Fact]
    public void More_lives_fit_while_the_effect_was_in_force_at_the_last_visit_to_the_lobby()
    {
        record.AddTimeBasedItem(AddMaxLife3, 60);
        record.lastLobbyUpdateTicks = world.Now.Ticks;
        world.Now = world.Now.AddMinutes(5);
        LevelFare.Life.Add(record, 10);
        Assert.Equal(8, record.GetLife());
    }

    // ---- effects for a limited time

    [Fact]
    public void An_effect_in_force_lasts_longer_and_one_that_ended_begins_anew()
    {
        record.AddTimeBasedItem(Heart, 60);
        record.AddTimeBasedItem(Heart, 60);
        Assert.Equal(world.Now.AddSeconds(120).Ticks, record.GetTickOfTimeBasedItem(Heart));
        world.Now = world.Now.AddHours(1);
        record.AddTimeBasedItem(Heart, 60);
        Assert.Equal(world.Now.AddSeconds(60).Ticks, record.GetTickOfTimeBasedItem(Heart));
        Assert.Single(record.timeBasedDataList!);
    }

    [Fact]
    public void An_effect_ends_at_its_time_and_not_again_when_the_clock_is_set_back()
    {
        record.AddTimeBasedItem(Heart, 60);
        var end = record.GetTickOfTimeBasedItem(Heart);
        Assert.True(record.IsActivatedTimeBasedItem(Heart, end - 1));
        Assert.False(record.IsActivatedTimeBasedItem(Heart, end));
        record.FollowClock(end + 1);
        record.FollowClock(world.Now.Ticks);
        Assert.False(record.IsActivatedTimeBasedItem(Heart, world.Now.Ticks));
    }

    /// The time left never grows, and an effect that has ended doesn't come back.
    [Fact]
    public void An_effect_runs_in_levels_alone()
    {
        record.FollowClock(world.Now.Ticks);
        record.AddTimeBasedItem(Heart, 60);
        record.AddTimeBasedItem(TimeBasedItemType.HotTime, 10);
        Pass(3600, isInLevel: false, left: 60);
        Pass(20, isInLevel: true, left: 40);
        Assert.False(record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, world.Now.Ticks));
        Pass(5, isInLevel: false, left: 40);
        Assert.False(record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, world.Now.Ticks));

        void Pass(int seconds, bool isInLevel, int left)
        {
            record.isPlaying = isInLevel;
            world.Now = world.Now.AddSeconds(seconds);
            for (var asked = 0; asked < 2; asked++)
            {
                Assert.Equal(left * TimeSpan.TicksPerSecond, record.GetTimeLeft(Heart));
                record.FollowClock(world.Now.Ticks);
            }
        }
    }

    /// After three wins a main level counts double anyway, before level 9 there are no power-ups, and only the carnival takes tickets.
    [Theory]
    [InlineData(HotTime, 20, 2, 40)]
    [InlineData(HotTime, 20, 3, 60)]
    [InlineData(HotTime, 20, 3, 40, LevelCategory.GRANDCARNIVAL)]
    [InlineData(PrePlayBoosterArea, 8, 0, 60)]
    [InlineData(PrePlayBoosterArea, 9, 0, 40)]
    [InlineData(Heart, 20, 0, 40)]
    [InlineData(Heart, 20, 0, 60, LevelCategory.GRANDCARNIVAL)]
    [InlineData(Ticket, 20, 0, 60)]
    [InlineData(Ticket, 20, 0, 40, LevelCategory.GRANDCARNIVAL)]
    public void The_time_of_an_effect_stands_still_in_levels_where_it_changes_nothing(TimeBasedItemType type, int level, int wins, int left,
        int category = LevelCategory.MAIN)
    {
        world.With(new LevelCategoryData { ID = LevelCategory.MAIN, useWinningStreak = true },
                new() { ID = LevelCategory.GRANDCARNIVAL, consumeCurrencyType = CurrencyType.Ticket })
            .With(new WinStreakData { ID = 1, streak = 1, rewardRate = 1 }, new() { ID = 2, streak = 3, rewardRate = 2 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.PrePlayBooster, openLevel = 9 },
                new() { ID = 2, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 9 });
        world.Constants.hotTimeRewardRate = 2;
        (record.level, record.isPlaying, record.lastPlayedLevelCategoryID) = (level, true, category);
        record.UpdateOpenContents(level);
        record.GetUserPlayData(LevelCategory.MAIN).winStreakCount = wins;
        record.FollowClock(world.Now.Ticks);
        record.AddTimeBasedItem(type, 60);
        world.Now = world.Now.AddSeconds(20);
        for (var asked = 0; asked < 2; asked++)
        {
            Assert.Equal(left * TimeSpan.TicksPerSecond, record.GetTimeLeft(type));
            record.FollowClock(world.Now.Ticks);
        }
    }

    /// Boards are changed at the fair. Players without a board lose no time, and neither do players who are away.
    [Theory]
    [InlineData(39, 40)]
    [InlineData(38, 60)]
    public void Free_bingo_boards_run_out_at_the_fair_too(int level, int left)
    {
        world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.Bingo, openLevel = 39 });
        record.level = level;
        record.UpdateOpenContents(level);
        record.FollowClock(world.Now.Ticks);
        record.AddTimeBasedItem(FreeBingoRefresh, 60);
        world.Now = world.Now.AddSeconds(20);
        for (var asked = 0; asked < 2; asked++)
        {
            Assert.Equal(left * TimeSpan.TicksPerSecond, record.GetTimeLeft(FreeBingoRefresh));
            record.FollowClock(world.Now.Ticks);
        }
        world.Now = world.Now.AddHours(8);    // a night
        record.FollowClock(world.Now.Ticks);
        Assert.Equal(left * TimeSpan.TicksPerSecond, record.GetTimeLeft(FreeBingoRefresh));
    }

    /// `held`: minutes that the player has. `minutes`, `energy`: what half an hour and a life without room bring.
    [Theory]
    [InlineData(59, 60, 0)]
    [InlineData(60, 0, 20)]
    public void Players_with_an_hour_of_unlimited_lives_get_energy_instead_of_more(int held, int minutes, int energy)
    {
        world.With<VersionData>().With(new ContentsOpenData { contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        record.surplusLifeDataList = [new()];
        record.AddTimeBasedItem(Heart, held * 60);
        var reward = new GameRewardData { surplusHeart = 1, timeBasedItemTypes = [Heart], timeBasedItemDurationInSeconds = [1800] };

        var box = record.WithRoom(reward);
        Assert.Equal((minutes * 60, energy), (box.timeBasedItemDurationInSeconds.Sum(), box.energy));
        record.ApplyRewardData(reward, false);
        Assert.Equal((held + minutes, energy), (record.GetTimeLeft(Heart) / TimeSpan.TicksPerMinute, record.GetEnergy()));
    }

    [Fact]
    public void Setting_the_clock_back_does_not_change_the_time_left()
    {
        record.isPlaying = true;
        record.FollowClock(world.Now.Ticks);
        record.AddTimeBasedItem(Heart, 3600);
        var end = record.GetTickOfTimeBasedItem(Heart);
        record.FollowClock(world.Now.AddSeconds(-59).Ticks);
        Assert.Equal(end, record.GetTickOfTimeBasedItem(Heart));
        record.FollowClock(world.Now.Ticks);
        record.FollowClock(world.Now.AddMinutes(-30).Ticks);
        Assert.Equal(world.Now.AddMinutes(30).Ticks, record.GetTickOfTimeBasedItem(Heart));

        record.FollowClock(world.Now.AddYears(1).Ticks);
        record.FollowClock(world.Now.Ticks);
        Assert.Equal(world.Now.AddMinutes(60).Ticks, record.GetTickOfTimeBasedItem(Heart));
        record.SetTimeBasedData(Heart, world.Now.AddSeconds(40).Ticks);
        GameTimeManager.Watch(world.Now.Ticks);
        world.Now = world.Now.AddMinutes(60);
        record.FollowClock(world.Now.Ticks);
        record.FollowClock(world.Now.AddMinutes(-30).Ticks);
        Assert.False(record.IsActivatedTimeBasedItem(Heart, world.Now.AddMinutes(-30).Ticks));
    }

    // ---- gifts of the customer support

    [Fact]
    public void Gifts_of_energy_alone_are_gifts_and_add_up()
    {
        var gift = new PlayerRecord.CSRewardData { UID = 4, energy = 5 };
        record.csRewardData.Add(gift);
        record.csRewardData.Add(gift);
        Assert.Equal((10, true), (record.csRewardData.energy, record.csRewardData.HasReward()));
        record.csRewardData.Clear();
        Assert.False(record.csRewardData.HasReward());
    }
}

using Fernwick;
using static Fernwick.TimeBasedItemType;

namespace Game.Tests;

public sealed class BalanceTests : IDisposable
{
    readonly RuleWorld _world = new();
    readonly Errors _errors = new();
    readonly PlayerRecord _record = new();

    public void Dispose()
    {
        _errors.Dispose();
        _world.Dispose();
    }

    [Theory]
    [InlineData(5, 0, 8, null)]
    [InlineData(20, 0, 0, "Invalid consume coin. Consume : 20, RemainConsumeCount : 7")]
    [InlineData(0, 3, 10, "Invalid consume coin : 0")]
    [InlineData(-4, 3, 10, "Invalid consume coin : -4")]
    public void Spending_takes_what_was_bought_first_and_never_goes_below_0(int count, int purchased, int rewarded, string? error)
    {
        _record.AddCoin_Purchased(3);
        _record.AddCoin_Rewarded(10);
        _record.ConsumeCoin(count);
        Assert.Equal((purchased, rewarded), (_record.purchasedUserAssetData.coin, _record.rewardedUserAssetData.coin));
        Assert.Equal(error is null ? [] : [error], _errors.Messages);
    }

    [Fact]
    public void The_record_remembers_whether_the_last_life_was_bought()
    {
        _record.rewardedUserAssetData.life = 2;
        _record.purchasedUserAssetData.life = 1;
        LevelFare.Life.Consume(_record, 1);
        Assert.True(_record.lastConsumeLifeIsPurchased);
        LevelFare.Life.Consume(_record, 1);
        Assert.False(_record.lastConsumeLifeIsPurchased);
        _record.lastConsumeLifeIsPurchased = true;
        LevelFare.Life.Consume(_record, 0);
        Assert.True(_record.lastConsumeLifeIsPurchased);
    }

    [Theory]
    [InlineData(2, 1, 1, null)]
    [InlineData(4, 0, 0, null)]
    [InlineData(6, 0, 0, "Invalid consume booster. ID : 2, Count : 6, RemainConsumeCount : 2")]
    [InlineData(-5, 3, 1, null)]
    public void Bought_boosters_are_spent_first(int count, int purchased, int rewarded, string? error)
    {
        _record.purchasedUserAssetData.SetBoosterData(2, 3);
        _record.rewardedUserAssetData.SetBoosterData(2, 1);
        _record.ConsumeBoosterCount(2, count);
        Assert.Equal((purchased, rewarded), (_record.purchasedUserAssetData.GetBoosterCount(2), _record.rewardedUserAssetData.GetBoosterCount(2)));
        Assert.Equal(error is null ? [] : [error], _errors.Messages);
    }

    [Fact]
    public void A_free_booster_cannot_be_used_without_having_one()
    {
        Assert.False(_record.ConsumeFreeBoosterData(1));
        Assert.Empty(_record.freeBoosterDataList);
        _record.freeBoosterDataList.AddCount(1, 1);
        Assert.True(_record.ConsumeFreeBoosterData(1));
        Assert.False(_record.ConsumeFreeBoosterData(1));
    }

    [Fact]
    public void Balances_never_overflow_or_become_negative()
    {
        _record.AddCoin_Rewarded(int.MaxValue);
        _record.AddCoin_Rewarded(int.MaxValue);
        _record.AddCoin_Purchased(5);
        Assert.Equal((int.MaxValue, int.MaxValue), (_record.rewardedUserAssetData.coin, _record.GetCoin()));
        _record.AddEnergy_Rewarded(-5);
        Assert.Equal(0, _record.GetEnergy());
    }

    // ---- lives and tickets without room

    [Fact]
    public void Lives_without_room_go_to_the_inbox_and_then_become_time()
    {
        _record.surplusLifeDataList = [];
        _record.rewardedUserAssetData.life = 4;
        LevelFare.Life.Add(_record, 3);
        Assert.Equal(5, _record.GetLife());
        Assert.Equal(_world.Now.Ticks, Assert.Single(_record.surplusLifeDataList).addedTicks);
        Assert.Equal(_world.Now.AddMinutes(30).Ticks, _record.GetTickOfTimeBasedItem(Heart));
    }

    [Fact]
    public void Tickets_beyond_the_limit_become_time_with_free_levels()
    {
        LevelFare.Ticket.Add(_record, _record.purchasedUserAssetData, 3 + 1_000_000_000);
        Assert.Equal(3, _record.GetTicket());
        Assert.Null(_record.surplusTicketDataList);
        Assert.True(_record.GetTickOfTimeBasedItem(Ticket) > _world.Now.AddYears(1000).Ticks);
    }

    /// <summary>`held`: lives before the prize. `room`: free places in the inbox. `lives`, `surplus`: lives in the prize. `shown`, `minutes`: lives,
    /// and time of unlimited lives, that the prize's box shows.</summary>
    [Theory]
    [InlineData(5, 1, 0, 1, 1, 0)]
    [InlineData(5, 0, 0, 1, 0, 30)]
    [InlineData(4, 0, 2, 0, 1, 30)]
    [InlineData(4, 1, 3, 1, 2, 60)]
    [InlineData(8, 1, 0, 0, 0, 60)]
    public void A_prize_shows_the_time_that_replaces_lives_without_room(int held, int room, int lives, int surplus, int shown, int minutes)
    {
        _world.With(new ContentsOpenData { contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        _record.rewardedUserAssetData.life = held;
        _record.surplusLifeDataList = [.. new PlayerRecord.SurplusData[1 - room]];
        var reward = new GameRewardData { heart = lives, surplusHeart = surplus };

        var box = _record.WithRoom(reward, withOlder: true);
        Assert.Equal((shown, minutes * 60), (box.heart + box.surplusHeart, box.timeBasedItemDurationInSeconds.Sum()));
        _record.ApplyRewardData(reward, false);
        Assert.Equal(minutes == 0 ? 0 : _world.Now.AddMinutes(minutes).Ticks, _record.GetTickOfTimeBasedItem(Heart));
    }

    [Fact]
    public void More_lives_fit_if_there_was_room_for_more_at_the_last_visit_to_the_lobby()
    {
        _record.AddTimeBasedItem(AddMaxLife3, 60);
        _record.lastLobbyUpdateTicks = _world.Now.Ticks;
        _world.Now = _world.Now.AddMinutes(5);
        LevelFare.Life.Add(_record, 10);
        Assert.Equal(8, _record.GetLife());
    }

    // ---- items with a time limit

    [Fact]
    public void An_active_item_is_extended_and_an_ended_one_starts_anew()
    {
        _record.AddTimeBasedItem(Heart, 60);
        _record.AddTimeBasedItem(Heart, 60);
        Assert.Equal(_world.Now.AddSeconds(120).Ticks, _record.GetTickOfTimeBasedItem(Heart));
        _world.Now = _world.Now.AddHours(1);
        _record.AddTimeBasedItem(Heart, 60);
        Assert.Equal(_world.Now.AddSeconds(60).Ticks, _record.GetTickOfTimeBasedItem(Heart));
        Assert.Single(_record.timeBasedDataList!);
    }

    [Fact]
    public void An_item_that_has_ended_does_not_start_again_when_the_clock_is_set_back()
    {
        _record.AddTimeBasedItem(Heart, 60);
        var end = _record.GetTickOfTimeBasedItem(Heart);
        Assert.True(_record.IsActivatedTimeBasedItem(Heart, end - 1));
        Assert.False(_record.IsActivatedTimeBasedItem(Heart, end));
        _record.FollowClock(end + 1);
        _record.FollowClock(_world.Now.Ticks);
        Assert.False(_record.IsActivatedTimeBasedItem(Heart, _world.Now.Ticks));
    }

    /// <summary>The time left never grows, and an item that has ended doesn't start again.</summary>
    [Fact]
    public void The_time_of_an_item_runs_only_in_levels()
    {
        _record.FollowClock(_world.Now.Ticks);
        _record.AddTimeBasedItem(Heart, 60);
        _record.AddTimeBasedItem(TimeBasedItemType.HotTime, 10);
        Pass(3600, isInLevel: false, left: 60);
        Pass(20, isInLevel: true, left: 40);
        Assert.False(_record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, _world.Now.Ticks));
        Pass(5, isInLevel: false, left: 40);
        Assert.False(_record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, _world.Now.Ticks));

        void Pass(int seconds, bool isInLevel, int left)
        {
            _record.isPlaying = isInLevel;
            _world.Now = _world.Now.AddSeconds(seconds);
            for (var asked = 0; asked < 2; asked++)
            {
                Assert.Equal(left * TimeSpan.TicksPerSecond, _record.GetTimeLeft(Heart));
                _record.FollowClock(_world.Now.Ticks);
            }
        }
    }

    /// <summary>Double time changes nothing after three wins, because main levels then count double anyway. There are no power-ups before level 9.
    /// Only the carnival takes tickets, and it takes no lives.</summary>
    [Theory]
    [InlineData(HotTime, 20, 2, 40)]
    [InlineData(HotTime, 20, 3, 60)]
    [InlineData(HotTime, 20, 3, 40, LevelCategory.GrandCarnival)]
    [InlineData(PrePlayBoosterArea, 8, 0, 60)]
    [InlineData(PrePlayBoosterArea, 9, 0, 40)]
    [InlineData(Heart, 20, 0, 40)]
    [InlineData(Heart, 20, 0, 60, LevelCategory.GrandCarnival)]
    [InlineData(Ticket, 20, 0, 60)]
    [InlineData(Ticket, 20, 0, 40, LevelCategory.GrandCarnival)]
    public void The_time_of_an_item_stands_still_in_levels_where_it_changes_nothing(TimeBasedItemType type, int level, int wins, int left,
        int category = LevelCategory.Main)
    {
        _world.With(new LevelCategoryData { ID = LevelCategory.Main, useWinningStreak = true },
                new() { ID = LevelCategory.GrandCarnival, consumeCurrencyType = CurrencyType.Ticket })
            .With(new WinStreakData { ID = 1, streak = 1, rewardRate = 1 }, new() { ID = 2, streak = 3, rewardRate = 2 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.PrePlayBooster, openLevel = 9 },
                new() { ID = 2, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 9 });
        _world.Constants.hotTimeRewardRate = 2;
        (_record.level, _record.isPlaying, _record.lastPlayedLevelCategoryID) = (level, true, category);
        _record.UpdateOpenContents(level);
        _record.GetUserPlayData(LevelCategory.Main).winStreakCount = wins;
        _record.FollowClock(_world.Now.Ticks);
        _record.AddTimeBasedItem(type, 60);
        _world.Now = _world.Now.AddSeconds(20);
        for (var asked = 0; asked < 2; asked++)
        {
            Assert.Equal(left * TimeSpan.TicksPerSecond, _record.GetTimeLeft(type));
            _record.FollowClock(_world.Now.Ticks);
        }
    }

    /// <summary>Boards of bingo are changed at the fair. Players without a board lose no time, and neither do players who are away.</summary>
    [Theory]
    [InlineData(39, 40)]
    [InlineData(38, 60)]
    public void The_time_of_free_bingo_boards_also_runs_at_the_fair(int level, int left)
    {
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.Bingo, openLevel = 39 });
        _record.level = level;
        _record.UpdateOpenContents(level);
        _record.FollowClock(_world.Now.Ticks);
        _record.AddTimeBasedItem(FreeBingoRefresh, 60);
        _world.Now = _world.Now.AddSeconds(20);
        for (var asked = 0; asked < 2; asked++)
        {
            Assert.Equal(left * TimeSpan.TicksPerSecond, _record.GetTimeLeft(FreeBingoRefresh));
            _record.FollowClock(_world.Now.Ticks);
        }
        _world.Now = _world.Now.AddHours(8);    // a night
        _record.FollowClock(_world.Now.Ticks);
        Assert.Equal(left * TimeSpan.TicksPerSecond, _record.GetTimeLeft(FreeBingoRefresh));
    }

    /// <summary>`held`: minutes that the player has. `minutes`, `energy`: what half an hour and a life without room bring.</summary>
    [Theory]
    [InlineData(59, 60, 0)]
    [InlineData(60, 0, 20)]
    public void Players_with_an_hour_of_unlimited_lives_get_energy_instead_of_more(int held, int minutes, int energy)
    {
        _world.With<VersionData>().With(new ContentsOpenData { contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        _record.surplusLifeDataList = [new()];
        _record.AddTimeBasedItem(Heart, held * 60);
        var reward = new GameRewardData { surplusHeart = 1, timeBasedItemTypes = [Heart], timeBasedItemDurationInSeconds = [1800] };

        var box = _record.WithRoom(reward);
        Assert.Equal((minutes * 60, energy), (box.timeBasedItemDurationInSeconds.Sum(), box.energy));
        _record.ApplyRewardData(reward, false);
        Assert.Equal((held + minutes, energy), (_record.GetTimeLeft(Heart) / TimeSpan.TicksPerMinute, _record.GetEnergy()));
    }

    [Fact]
    public void Setting_the_clock_back_does_not_change_the_time_left()
    {
        _record.isPlaying = true;
        _record.FollowClock(_world.Now.Ticks);
        _record.AddTimeBasedItem(Heart, 3600);
        var end = _record.GetTickOfTimeBasedItem(Heart);
        _record.FollowClock(_world.Now.AddSeconds(-59).Ticks);
        Assert.Equal(end, _record.GetTickOfTimeBasedItem(Heart));
        _record.FollowClock(_world.Now.Ticks);
        _record.FollowClock(_world.Now.AddMinutes(-30).Ticks);
        Assert.Equal(_world.Now.AddMinutes(30).Ticks, _record.GetTickOfTimeBasedItem(Heart));

        _record.FollowClock(_world.Now.AddYears(1).Ticks);
        _record.FollowClock(_world.Now.Ticks);
        Assert.Equal(_world.Now.AddMinutes(60).Ticks, _record.GetTickOfTimeBasedItem(Heart));
        _record.SetTimeBasedData(Heart, _world.Now.AddSeconds(40).Ticks);
        GameTimeManager.Watch(_world.Now.Ticks);
        _world.Now = _world.Now.AddMinutes(60);
        _record.FollowClock(_world.Now.Ticks);
        _record.FollowClock(_world.Now.AddMinutes(-30).Ticks);
        Assert.False(_record.IsActivatedTimeBasedItem(Heart, _world.Now.AddMinutes(-30).Ticks));
    }

    // ---- gifts of the customer support

    [Fact]
    public void Gifts_that_hold_only_energy_are_added_up()
    {
        var gift = new PlayerRecord.CSRewardData { UID = 4, energy = 5 };
        _record.csRewardData.Add(gift);
        _record.csRewardData.Add(gift);
        Assert.Equal((10, true), (_record.csRewardData.energy, _record.csRewardData.HasReward()));
        _record.csRewardData.Clear();
        Assert.False(_record.csRewardData.HasReward());
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Refills, rewards, videos, the shop, and missions that pay.</summary>
public sealed class RewardProtocolTests : IDisposable
{
    const int Main = LevelCategory.Main;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(MakePlayer());

    public void Dispose() => _world.Dispose();

    static PlayerRecord MakePlayer()
    {
        var record = new PlayerRecord { userID = "guest2", level = 15, surplusLifeDataList = [], nextMissionUID = 9,
            lastLifeFillTicks = RichRecord.Now.Ticks, lastEnergyFillTicks = RichRecord.Now.Ticks };
        (record.purchasedUserAssetData.coin, record.rewardedUserAssetData.coin) = (60, 40);
        return record;
    }

    static PlayerRecord Record => RuleWorld.Record;

    /// <summary>Gives the player exactly this many power-ups of one kind.</summary>
    static void OwnPowerUps(PrePlayBoosterType type, int count) =>
        Record.rewardedUserAssetData.AddPrePlayBoosterCount(type, count - Record.GetPrePlayBoosterCount(type));

    TResponse Ask<TResponse>(ProtocolID id, ARequestParam request) where TResponse : AResponseParam => _world.Ask<TResponse>(id, request);

    // ---- lives

    [Theory]
    [InlineData(3, 2, 70, ProtocolErrorCode.Success, 5, 30, 0)]
    [InlineData(3, 4, 70, ProtocolErrorCode.Success, 5, 30, 2)]
    [InlineData(3, 2, 101, ProtocolErrorCode.NotEnoughGold, 3, 100, 0)]
    [InlineData(5, 2, 70, ProtocolErrorCode.FullHeart, 5, 100, 0)]
    public void Lives_are_refilled_for_coins(int lives, int count, int price, ProtocolErrorCode code, int livesAfter, int coins, int surplus)
    {
        _world.With(new HeartRefillData { ID = 1, refillCount = count, price = price });
        Record.rewardedUserAssetData.life = lives;
        var response = Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillHeart, new ARefillProtocol.RequestParam { refillCount = count });
        Assert.Equal((code, livesAfter, coins, surplus),
            (response.errorCode, Record.GetLife(), Record.GetCoin(), Record.surplusLifeDataList!.Count));
    }

    [Theory]
    [InlineData(3, new long[] { 1, 1, 2 }, ProtocolErrorCode.FullHeart, 2, 1)]
    [InlineData(1, new long[] { 1, 2 }, ProtocolErrorCode.Success, 2, 1)]
    [InlineData(1, new long[] { 2, 7, 1 }, ProtocolErrorCode.NotFoundSurplusHeart, 1, 2)]
    public void Lives_from_the_inbox_are_used_as_long_as_there_is_room(int lives, long[] times, ProtocolErrorCode code, int used, int left)
    {
        Record.rewardedUserAssetData.life = lives;
        foreach (var ticks in new long[] { 1, 1, 2 }) Record.surplusLifeDataList!.Add(new() { addedTicks = ticks });
        var response = Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusHeart,
            new AConsumeSurplusProtocol.RequestParam { addedTicksList = [.. times] });
        Assert.Equal((code, used), (response.errorCode, response.addedCount));
        Assert.Equal((lives + used, left), (Record.GetLife(), Record.surplusLifeDataList!.Count));
        Assert.NotNull(response.record);
    }

    /// <summary>Full lives only begin to refill when one is spent. Time that is left over after a refill counts for the next one.</summary>
    [Fact]
    public void Lives_come_back_one_by_one()
    {
        _world.Constants.heartFillTimeMinute = 30;
        Record.rewardedUserAssetData.life = 5;
        Assert.Equal([5, 4, 4, 5, 5], new[] { 300, 0, 29, 1, 90 }.Select((minutes, i) => LivesAfter(minutes, i == 1)));
        Record.rewardedUserAssetData.life = 1;
        Record.lastLifeFillTicks = _world.Now.Ticks;
        Assert.Equal([2, 3, 3, 5], new[] { 45, 15, 29, 300 }.Select(minutes => LivesAfter(minutes, false)));

        int LivesAfter(int minutes, bool isSpent)
        {
            _world.Now = _world.Now.AddMinutes(minutes);
            if (isSpent)
                Ask<Protocol_StartInGame.ResponseParam>(ProtocolID.StartInGame,
                    new Protocol_StartInGame.RequestParam { levelCategoryID = Main, consumeCurrencyType = CurrencyType.Life });
            else Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
            return Record.GetLife();
        }
    }

    /// <summary>`waiting`: letters in the inbox before. `inInbox`, `asTime`: lives that went to the inbox, or became unlimited ones for a time. After
    /// the last level, lives become tickets.</summary>
    [Theory]
    [InlineData(15, 0, 3, 0)]
    [InlineData(15, 3, 1, 2)]
    [InlineData(15, 4, 0, 3)]
    [InlineData(9999, 2, 2, 1)]
    public void Lives_that_lose_their_room_go_to_the_inbox_which_is_reported_once(int level, int waiting, int inInbox, int asTime)
    {
        (_world.Constants.surplusHeartMax, _world.Constants.surplusTicketMax) = (4, 4);
        (Record.level, Record.useReleaseLevel, Record.surplusTicketDataList) = (level, true, []);
        Record.UpdateOpenContents(level);
        var letters = level == 9999 ? LevelFare.Ticket : LevelFare.Life;
        letters.Inbox(Record)!.AddRange(new PlayerRecord.SurplusData[waiting].Select(static _ => new PlayerRecord.SurplusData()));
        Record.AddTimeBasedItem(TimeBasedItemType.AddMaxLife3, 30);
        Record.lastLobbyUpdateTicks = _world.Now.Ticks;
        Record.rewardedUserAssetData.life = 8;
        Record.isPlaying = true;
        Assert.Equal((0, 0, 8), ComeIn());
        _world.Now = _world.Now.AddSeconds(40);
        Record.FollowClock(_world.Now.Ticks);
        Record.isPlaying = false;
        // A prize that comes before the player is at the fair must not move the lives to the inbox without a report.
        _world.Now = _world.Now.AddSeconds(2);
        Record.FollowClock(_world.Now.Ticks);
        Record.ApplyRewardData(new() { gold = 1 }, false);
        Assert.Equal((inInbox, asTime, 5), ComeIn());
        Assert.Equal(waiting + inInbox, letters.Inbox(Record)!.Count);
        Assert.Equal(asTime * letters.MinutesForSurplus * TimeSpan.TicksPerMinute, Record.GetTimeLeft(letters.Unlimited));
        Assert.Equal((0, 0, 5), ComeIn());

        (int, int, int) ComeIn()
        {
            var response = Ask<Protocol_SetLastLobbyUpdateTime.ResponseParam>(ProtocolID.SetLastLobbyUpdateTime,
                new Protocol_SetLastLobbyUpdateTime.RequestParam());
            return (response.livesInInbox, response.livesAsTime, Record.GetLife());
        }
    }

    /// <summary>A prize that is only a life stays a life, because the player has asked for it.</summary>
    [Theory]
    [InlineData(15, 1, 1, 900, 1, 1, 900, 0, 0)]
    [InlineData(9999, 1, 1, 900, 1, 0, 0, 3, 1)]
    [InlineData(9999, 1, 0, 0, 1, 0, 0, 0, 0)]
    public void After_the_last_level_prizes_bring_tickets_instead_of_lives(int level, int life, int letters, int seconds,
        int livesAfter, int lettersAfter, int secondsAfter, int tickets, int ticketLetters)
    {
        (Record.level, Record.useReleaseLevel, Record.lastTicketFillTicks, Record.surplusTicketDataList) = (level, true, _world.Now.Ticks, []);
        Record.UpdateOpenContents(level);
        var prize = new GameRewardData { ID = 1, heart = life, surplusHeart = letters, surplusSourceID = "league.title" };
        if (seconds > 0) (prize.timeBasedItemTypes, prize.timeBasedItemDurationInSeconds) = ([TimeBasedItemType.Heart], [seconds]);
        var shown = Record.WithoutUselessLives(prize);
        Assert.Equal((lettersAfter, tickets + ticketLetters), (shown.surplusHeart, LevelFare.Ticket.CountIn(shown)));
        Record.ApplyRewardData(prize, false);
        Assert.Equal((livesAfter, lettersAfter, tickets, ticketLetters),
            (Record.GetLife(), Record.surplusLifeDataList!.Count, Record.GetTicket(), Record.surplusTicketDataList?.Count ?? 0));
        Assert.Equal(secondsAfter > 0, Record.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, _world.Now.Ticks));
        Assert.All(Record.surplusTicketDataList ?? [], static letter => Assert.Equal("league.title", letter.source));
    }

    /// <summary>Reward 224: a firecracker and 20 coins. Reward 314: one of each power-up and 50 coins. Only firecrackers can be plenty here, and then
    /// become coins. The contents of reward 402 were not settled before, so it is paid unchanged.</summary>
    [Theory]
    [InlineData(224, 2, 9, 10, 20)]
    [InlineData(224, 3, 0, 0, 35)]
    [InlineData(314, 5, 5, 5, 65)]
    [InlineData(402, 5, 5, 6, 0)]
    public void A_prize_keeps_the_contents_that_it_had_when_it_was_first_shown(int reward, int owned, int ownedLater, int after, int coins)
    {
        Own(owned);
        if (reward != 402) Record.LayOutPrizes([reward]);
        Own(ownedLater);
        var coinsBefore = Record.GetCoin();
        Record.PayReward(reward);
        Assert.Equal((after, coins), (Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line), Record.GetCoin() - coinsBefore));

        static void Own(int count) => OwnPowerUps(PrePlayBoosterType.Line, count);
    }

    /// <summary>The prize of the last fair task, and two chests after level 100, for a player with nine darts and nine candy wheels, but no star
    /// bomb. Coins make up for the lower price of a star bomb.</summary>
    [Theory]
    [InlineData(902, 0, 0, 2, 30 + 10)]
    [InlineData(441, 0, 0, 1, 50 + 10)]
    [InlineData(442, 0, 0, 1, 60 + 25)]
    public void Prizes_that_took_long_bring_what_the_player_has_fewest_of(int reward, int darts, int wheels, int bombs, int coins)
    {
        Record.rewardedUserAssetData.AddBoosterCount(BoosterIDs.Dart, 9);
        Record.rewardedUserAssetData.AddPrePlayBoosterCount(PrePlayBoosterType.Color, 9);
        Record.LayOutPrizes([reward]);
        var before = Count();
        Record.PayReward(reward);
        var after = Count();
        Assert.Equal((darts, wheels, bombs, coins),
            (after.Darts - before.Darts, after.Wheels - before.Wheels, after.Bombs - before.Bombs, after.Coins - before.Coins));

        static (int Darts, int Wheels, int Bombs, int Coins) Count() => (Record.GetBoosterCount(BoosterIDs.Dart),
            Record.GetPrePlayBoosterCount(PrePlayBoosterType.Color), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Area), Record.GetCoin());
    }

    /// <summary>Reward 461 is only energy. Reward 405 is a daily bonus with a candy wheel. The player may also have plenty of wheels (`wheels`), but
    /// a daily bonus never brings only coins.</summary>
    [Theory]
    [InlineData(461, 199, 999, 0, 40, 0)]
    [InlineData(461, 200, 0, 0, 0, 50)]
    [InlineData(405, 200, 0, 0, 0, 25)]
    [InlineData(405, 200, 0, 3, 20, 40)]
    public void Prizes_bring_no_energy_to_players_who_have_plenty(int reward, int owned, int ownedLater, int wheels, int energy, int coins)
    {
        Own(owned);
        OwnPowerUps(PrePlayBoosterType.Color, wheels);
        Record.LayOutPrizes([reward]);
        Own(ownedLater);
        var coinsBefore = Record.GetCoin();
        Record.PayReward(reward);
        Assert.Equal((energy, coins), (Record.GetEnergy() - ownedLater, Record.GetCoin() - coinsBefore));

        static void Own(int count) => Refillable.Energy.Add(Record, count - Record.GetEnergy());
    }

    /// <summary>The player has plenty of double time and of free star bombs. Beside coins, a daily bonus always brings something else.</summary>
    [Theory]
    [InlineData(421, 199, 30, 0)]
    [InlineData(421, 200, 0, 40)]
    [InlineData(409, 200, 36, 0)]
    public void Time_that_the_player_has_plenty_of_becomes_energy_or_coins(int reward, int owned, int energy, int coins)
    {
        Refillable.Energy.Add(Record, owned - Record.GetEnergy());
        foreach (var type in (TimeBasedItemType[])[TimeBasedItemType.HotTime, TimeBasedItemType.PrePlayBoosterArea])
            Record.AddTimeBasedItem(type, 3600);
        var coinsBefore = Record.GetCoin();
        var player = new PlayerView();
        player.SetInfo(Record);
        var shown = player.ToGet(DataManager.I.GetRewardData(reward)!);
        Record.PayReward(reward);
        Assert.Equal((energy, coins), (Record.GetEnergy() - owned, Record.GetCoin() - coinsBefore));
        Assert.Equal((energy, coins), (shown.energy, shown.gold));
    }

    /// <summary>An event settles the contents of a prize when it first shows the prize. If the player then has an hour of unlimited lives or a full
    /// inbox, the prize brings energy, and otherwise a life by letter. Later changes don't matter.</summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(0, 4, true)]
    [InlineData(60, 0, true)]
    public void A_prize_with_a_letter_keeps_the_contents_that_it_had_when_it_was_first_shown(int minutes, int letters, bool bringsEnergy)
    {
        _world.With(new GameRewardData { ID = 1, surplusHeart = 1, surplusSourceID = "league.title" });
        Own(minutes, letters);
        Record.LayOutPrizes([1]);
        var shown = Look();
        Own(60 - minutes, 0);
        Assert.Equal(shown, Look());
        Record.PayReward(1);
        Assert.Equal((bringsEnergy, bringsEnergy ? 0 : 1), (shown.Energy > 0, Record.surplusLifeDataList!.Count));

        static void Own(int minutes, int letters)
        {
            Record.timeBasedDataList = [];
            Record.AddTimeBasedItem(TimeBasedItemType.Heart, minutes * 60);
            Record.surplusLifeDataList = [.. Enumerable.Range(0, letters).Select(static i => new PlayerRecord.SurplusData { addedTicks = i })];
        }

        static (int Letters, int Energy) Look()
        {
            var player = new PlayerView();
            player.SetInfo(Record);
            var prize = player.ToGet(DataManager.I.GetRewardData(1)!);
            return (prize.surplusHeart, prize.energy);
        }
    }

    /// <summary>There are 100 levels. The card shows what would be paid now, and the popup what was paid, even if the streak has changed since.
    /// `isLaidOut`: true if an event has settled the contents of the prize, which then stay the same whatever happens to the streak.</summary>
    [Theory]
    [InlineData(60, 2, 180, 0)]
    [InlineData(60, 3, 0, 1)]
    [InlineData(101, 3, 180, 0)]
    [InlineData(60, 2, 180, 0, true)]
    [InlineData(60, 3, 0, 1, true)]
    public void Double_time_becomes_a_candy_wheel_while_a_streak_already_doubles_progress(int level, int wins, int seconds, int wheels,
        bool isLaidOut = false)
    {
        _world.With(new LevelCategoryData { ID = Main, useWinningStreak = true })
            .With(new WinStreakData { ID = 1, streak = 1, rewardRate = 1 }, new() { ID = 2, streak = 3, rewardRate = 2 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 35 })
            .With(new VersionData { ID = GameBuild.ApplicationVersion, maxLevel = 100 })
            .With(new ReleaseLevelData { releaseGroup = LevelGroup.Default, releaseLevel = 100 })
            .With(new GameRewardData { ID = 1, timeBasedItemTypes = [TimeBasedItemType.HotTime], timeBasedItemDurationInSeconds = [180] });
        _world.Constants.hotTimeRewardRate = 2;
        (Record.level, Record.levelGroupID, Record.useReleaseLevel) = (level, LevelGroup.Default, true);
        Record.GetUserPlayData(Main).winStreakCount = wins;
        if (isLaidOut)
        {
            Record.LayOutPrizes([1]);
            Record.GetUserPlayData(Main).winStreakCount = wins < 3 ? 3 : 0;
        }
        var player = new PlayerView();
        player.SetInfo(Record);
        var card = player.ToGet(DataManager.I.GetRewardData(1)!);
        Record.PayReward(1);
        Record.GetUserPlayData(Main).winStreakCount = wins < 3 ? 3 : 0;
        player.SetInfo(Record);
        var box = player.AsPaid(DataManager.I.GetRewardData(1)!);
        Assert.Equal((seconds, wheels), (card.timeBasedItemDurationInSeconds.Sum(), card.prePlayBoosterCounts.Sum()));
        Assert.Equal((seconds, wheels), (box.timeBasedItemDurationInSeconds.Sum(), box.prePlayBoosterCounts.Sum()));
        Assert.Equal((seconds * TimeSpan.TicksPerSecond, wheels),
            (Record.GetTimeLeft(TimeBasedItemType.HotTime), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Color)));
    }

    /// <summary>The record may change again before the popup opens. `island`:
    /// 99 if the prize comes for the last building, when nothing needs energy any more.</summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(3, 1)]
    [InlineData(3, 99)]
    public void The_reward_popup_shows_what_was_paid(int owned, int island)
    {
        Refillable.Energy.Add(Record, -Record.GetEnergy());
        Record.lastEnergyFillTicks = _world.Now.Ticks;
        Record.mergeData.currentEpisodeID = 1;
        OwnPowerUps(PrePlayBoosterType.Color, owned);
        Record.LayOutPrizes([852]);
        var player = new PlayerView();
        player.SetInfo(Record);
        Record.mergeData.currentEpisodeID = island;
        var (coins, energy) = (Record.GetCoin(), Record.GetEnergy());
        Record.PayReward(852);
        (coins, energy) = (Record.GetCoin() - coins, Record.GetEnergy() - energy);
        player.SetInfo(Record);
        Record.PayReward(404);
        Record.heapsInPrizes.Clear();
        player.SetInfo(Record);
        var box = player.AsPaid(DataManager.I.GetRewardData(852)!);
        Assert.Equal((coins, energy, owned < 3), (box.gold, box.energy, box.prePlayBoosterTypes.Contains(PrePlayBoosterType.Color)));
    }

    /// <summary>The new letter keeps its sender, whether it brings a life or a ticket. `room`: free places in the inbox.</summary>
    [Theory]
    [InlineData(15, CurrencyType.Life, 1)]
    [InlineData(9999, CurrencyType.Ticket, 1)]
    [InlineData(9999, CurrencyType.Ticket, 0)]
    public void A_new_letter_always_lies_in_the_inbox(int level, CurrencyType brought, int room)
    {
        (Record.level, Record.useReleaseLevel, Record.surplusTicketDataList) = (level, true, []);
        Record.UpdateOpenContents(level);
        var fare = LevelFare.Of(brought)!;
        var inbox = fare.Inbox(Record)!;
        while (inbox.Count < fare.InboxMax - room) inbox.Add(new() { source = "old", addedTicks = inbox.Count });
        _world.With(new GameRewardData { ID = 1, surplusHeart = 1, surplusSourceID = "league.title" });
        Record.PayReward(1);
        Assert.Equal((fare.InboxMax, "league.title"), (inbox.Count, (room > 0 ? inbox : Record.openedLetters)[^1].source));
        Assert.Equal(fare.InboxMax, Record.surplusLifeDataList!.Count + Record.surplusTicketDataList.Count);
    }

    [Theory]
    [InlineData(15, 0, 3, 0)]
    [InlineData(9999, 0, 0, 3)]
    [InlineData(9999, 8, 1, 10)]
    public void After_the_last_level_lives_in_the_inbox_become_tickets_while_there_is_room(int level, int tickets, int livesAfter, int ticketsAfter)
    {
        (Record.level, Record.useReleaseLevel) = (level, true);
        Record.UpdateOpenContents(level);
        for (var i = 0; i < tickets; i++) LevelFare.Ticket.PutIntoInbox(Record);
        for (var i = 0; i < 3; i++) LevelFare.Life.PutIntoInbox(Record, "league.title");
        FairEvents.PassTime(Record, new(_world.Now, level));
        Assert.Equal((livesAfter, ticketsAfter), (Record.surplusLifeDataList!.Count, Record.surplusTicketDataList?.Count ?? 0));
    }

    // ---- videos

    [Theory]
    [InlineData(RewardVideoType.LivesMore, 5, 240, ProtocolErrorCode.Success, 5, 1)]
    [InlineData(RewardVideoType.PreBooster, 0, 240, ProtocolErrorCode.Success, 2, 0)]
    [InlineData(RewardVideoType.LobbyAdReward, 0, 240, ProtocolErrorCode.Success, 1, 0)]
    [InlineData(RewardVideoType.LobbyAdReward, 0, 239, ProtocolErrorCode.RefreshCooltime, 0, 0)]
    public void A_video_always_brings_something(RewardVideoType type, int lives, int minutes, ProtocolErrorCode code, int livesAfter, int surplus)
    {
        _world.With(new GameRewardData { ID = 1, heart = 1 })
            .With([.. Enum.GetValues<RewardVideoType>()
                .Select(static (kind, i) => new RewardVideoData { ID = i, rewardVideoType = kind, rewardID = 1, prob = 1 })])
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.LobbyAdReward });
        Record.rewardedUserAssetData.life = lives;
        Record.lastLifeFillTicks = _world.Now.Ticks;
        Record.lastObtainedLobbyAdRewardTicks = _world.Now.AddMinutes(-minutes).Ticks;
        _world.Constants.lobbyAdRewardCooltime = 240;
        var response = Ask<Protocol_RewardVideo.ResponseParam>(ProtocolID.RewardVideo, new Protocol_RewardVideo.RequestParam { rewardType = type });
        Assert.Equal((code, livesAfter, surplus), (response.errorCode, Record.GetLife(), Record.surplusLifeDataList!.Count));
        var again = Ask<Protocol_RewardVideo.ResponseParam>(ProtocolID.RewardVideo, new Protocol_RewardVideo.RequestParam { rewardType = type });
        Assert.Equal(type == RewardVideoType.LobbyAdReward ? ProtocolErrorCode.RefreshCooltime : ProtocolErrorCode.Success, again.errorCode);
    }

    [Fact]
    public void An_entry_with_weight_0_is_never_chosen()
    {
        var counts = new int[3];
        for (var i = 0; i < 4000; i++) counts[Numbers.DrawByWeight([1, 0, 3])]++;
        Assert.Equal(0, counts[1]);
        Assert.InRange(counts[0], 850, 1150);
    }

    // ---- gifts

    [Fact]
    public void Rewards_for_several_versions_come_as_one_and_once()
    {
        _world.With(new CustomRewardData { ID = 1, rewardIDs = [1] }, new() { ID = 2, rewardIDs = [1, 2] })
            .With(new GameRewardData { ID = 1, gold = 10, boosterIDs = [1], boosterCounts = [1] }, new() { ID = 2, gold = 5 });
        Record.customRewardData.unclaimedCustomRewardIDList = [1, 2];
        var reward = Ask<Protocol_GetCustomReward.ResponseParam>(ProtocolID.GetCustomReward,
            new Protocol_GetCustomReward.RequestParam()).currentGameRewardData;
        Assert.Equal((25, 2), (reward.gold, Assert.Single(reward.boosterCounts)));
        Ask<Protocol_GetCustomReward.ResponseParam>(ProtocolID.GetCustomReward, new Protocol_GetCustomReward.RequestParam());
        Assert.Equal((125, 2), (Record.GetCoin(), Record.GetBoosterCount(1)));
    }

    [Fact]
    public void Each_gift_of_the_support_is_taken_whole_and_once()
    {
        // The gifts have the form in which the server sends them. The second one comes before the first is unpacked.
        var gifts = new[] { 3L, 4L }.Select(static id => CloudForm.MakeFromDictionaryByAttribute<PlayerRecord.CSRewardData>(new()
        {
            ["99"] = id, ["0"] = 11L, ["1"] = 2L, ["5"] = 1L, ["6"] = 7L,
            ["3"] = new List<object?> { new Fields { ["0"] = 1L, ["1"] = 13L }, new Fields { ["0"] = 4L, ["1"] = 17L } },
            ["4"] = new List<object?> { new Fields { ["0"] = 2L, ["1"] = 19L } },
        })!);
        Record.lastTicketFillTicks = _world.Now.Ticks;
        // Another computer has already received the first gift.
        Record.GiveWhatIsMissing(new() { receivedGiftList = [gifts.First().Clone()] }, [.. gifts]);
        for (var time = 0; time < 2; time++)
        {
            Assert.Equal(time == 0 ? ProtocolErrorCode.Success : ProtocolErrorCode.NotFoundRewardData,
                Ask<Protocol_GetCSReward.ResponseParam>(ProtocolID.GetCSReward, new Protocol_GetCSReward.RequestParam()).errorCode);
            Assert.Equal((122, 4, 2, 14), (Record.GetCoin(), Record.GetLife(), Record.GetTicket(), Record.GetEnergy()));
            Assert.Equal([0, 26, 0, 0, 34], Enumerable.Range(0, 5).Select(Record.GetBoosterCount));
            Assert.Equal([0, 0, 38, 0], Enum.GetValues<PrePlayBoosterType>().Select(Record.GetPrePlayBoosterCount));
        }
    }

    // ---- the shop

    [Theory]
    [InlineData(CurrencyType.Coin, 100, ProtocolErrorCode.Success, 0)]
    [InlineData(CurrencyType.Coin, 101, ProtocolErrorCode.NotEnoughGold, 100)]
    [InlineData(CurrencyType.Star, 1, ProtocolErrorCode.NotEnoughStar, 100)]
    [InlineData(CurrencyType.Cash, 0, ProtocolErrorCode.Fail, 100)]
    public void Boosters_are_bought_with_what_the_player_has(CurrencyType currency, int price, ProtocolErrorCode code, int coins)
    {
        _world.With(new GameRewardData { ID = 1, boosterIDs = [1], boosterCounts = [3] })
            .With(new NonCashShopData { ID = 1, priceCurrencyType = currency, price = price, rewardID = 1 });
        var response = Ask<Protocol_PurchaseNonCashShopItem.ResponseParam>(ProtocolID.PurchaseNonCashShopItem,
            new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = 1 });
        Assert.Equal((code, coins, code == ProtocolErrorCode.Success ? 3 : 0), (response.errorCode, Record.GetCoin(), Record.GetBoosterCount(1)));
    }

    /// <summary>Time that passed while the lives were full brings no new ones.</summary>
    [Fact]
    public void Spent_lives_do_not_come_back_at_once()
    {
        _world.With(new GameRewardData { ID = 1, gold = 1 })
            .With(new NonCashShopData { ID = 1, priceCurrencyType = CurrencyType.Life, price = 2, rewardID = 1 });
        (Record.rewardedUserAssetData.life, Record.lastLifeFillTicks) = (5, _world.Now.AddDays(-1).Ticks);
        for (var life = 3; life > 0; life -= 2)
        {
            Ask<Protocol_PurchaseNonCashShopItem.ResponseParam>(ProtocolID.PurchaseNonCashShopItem,
                new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = 1 });
            Assert.Equal(life, Record.GetLife());
        }
    }

    /// <summary>The player buys boosters in the middle of a level, which goes on with the counts of the record.</summary>
    [Fact]
    public void A_purchase_of_boosters_also_removes_those_that_were_used()
    {
        _world.With(new GameRewardData { ID = 1, boosterIDs = [1], boosterCounts = [3] })
            .With(new NonCashShopData { ID = 1, priceCurrencyType = CurrencyType.Coin, price = 10, rewardID = 1 });
        Record.rewardedUserAssetData.AddBoosterCount(1, 5);
        Ask<Protocol_PurchaseNonCashShopItem.ResponseParam>(ProtocolID.PurchaseNonCashShopItem,
            new Protocol_PurchaseNonCashShopItem.RequestParam
            {
                nonCashShopDataID = 1, usedBoosterIDs = [1], usedBoosterCounts = [2], usedBoosterFrees = [false],
            });
        Assert.Equal(5 - 2 + 3, Record.GetBoosterCount(1));
    }

    [Theory]
    [InlineData(true, 2, 2)]
    [InlineData(false, 1, 1)]
    public void A_second_purchase_is_only_paid_out_if_the_product_allows_it(bool isConsumable, int times, int expected)
    {
        OfferPackage(isConsumable);
        Record.GetUserPlayData(Main).loseStreakCount = 1;
        Buy("package");
        var second = Buy("package");
        Assert.Equal(ProtocolErrorCode.Success, second.errorCode);
        Assert.Equal((100 + times * 500, expected), (Record.GetCoin(), Record.purchasedShopItemDataList!.Count));
        Assert.Equal((times * 4.99f, 1), (Record.ltvRevenueValue, Record.GetUserPlayData(Main).tryDifficultySignedIndex));
    }

    /// <summary>The package costs 4.99, the money of three weeks. Without enough money, a purchase costs and brings nothing.</summary>
    [Fact]
    public void Pocket_money_comes_each_week_and_buys_what_it_is_enough_for()
    {
        (_world.Constants.pocketMoneyPerWeek, _world.Constants.pocketMoneyMax) = (200, 700);
        OfferPackage(true);
        var given = new List<DayOfWeek>();
        for (var day = 0; day < 21; day++, _world.Now = _world.Now.AddDays(1))
        {
            var money = Ask<Protocol_GetPocketMoney.ResponseParam>(ProtocolID.GetPocketMoney, new Protocol_GetPocketMoney.RequestParam()).given;
            if (money > 0) given.Add(_world.Now.DayOfWeek);
            if (given.Count < 3) Assert.Equal((ProtocolErrorCode.Fail, 100), (Buy("package", true).errorCode, Record.GetCoin()));
        }
        Assert.InRange(given.Count, 3, 4);
        Assert.All(given[1..], static day => Assert.Equal(DayOfWeek.Monday, day));
        Assert.Equal(Math.Min(200 * given.Count, 700), Record.pocketMoney);
        _world.Now = _world.Now.AddDays(-14);
        Assert.Equal(0, PocketMoney.Give(Record, _world.Now));

        Record.pocketMoney = 499;
        Assert.Equal(ProtocolErrorCode.Success, Buy("package", true).errorCode);
        Assert.Equal(ProtocolErrorCode.Fail, Buy("package", true).errorCode);
        Assert.Equal((600, 0, 1, 0f), (Record.GetCoin(), Record.pocketMoney, Record.purchasedShopItemDataList!.Count, Record.ltvRevenueValue));
    }

    [Fact]
    public void A_purchase_without_an_item_stays_open_at_the_store()
    {
        OfferPackage(true);
        using (new Errors()) Assert.Equal(ProtocolErrorCode.Fail, Buy("unknown").errorCode);
        Assert.Equal(0, Record.lastPurchasedIAPTicks);
    }

    /// <summary>Any island can be built again, which needs energy.</summary>
    [Theory, InlineData(1), InlineData(2)]
    public void Energy_stays_energy_even_after_the_last_island(int islands)
    {
        _world.With(new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = islands });
        Record.mergeData.currentEpisodeID = 1;
        var (energy, coins) = (Record.GetEnergy(), Record.GetCoin());
        _world.With(new GameRewardData { ID = 1, energy = 31 });
        // The returned reward can be added to others.
        Assert.Equal(31, Record.PayReward(1)!.energy);
        Assert.Equal((31, 0), (Record.GetEnergy() - energy, Record.GetCoin() - coins));
    }

    [Fact]
    public void Buying_a_package_moves_the_parade_and_the_lucky_ladder_on()
    {
        OfferPackage(true);
        _world.Constants.stepUpPackageShopItemDataIDs = [9, 7];
        _world.With(new NeverEndingParadeData { ID = 1, goodsIDType = GoodsIDType.Reward, goodsID = 7 },
            new() { ID = 2, goodsIDType = GoodsIDType.Shop, goodsID = 7 }, new() { ID = 3, goodsIDType = GoodsIDType.Reward, goodsID = 1 });
        Record.paradeID = 2;
        Buy("package");
        Assert.Equal((3, 600), (Record.paradeID, Record.GetCoin()));
        Assert.Equal(1, Record.GetStepUpData(ContentsOpenType.StepUpPackage)!.currStepIndex);
        Buy("package");
        Assert.Equal(0, Record.GetStepUpData(ContentsOpenType.StepUpPackage)!.currStepIndex);
    }

    void OfferPackage(bool isConsumable) => _world
        .With(new GameRewardData { ID = 1, gold = 500 })
        .With(new InAppPurchaseData { ID = 5, productID = "package", priceInUSD = "4.99", isConsumable = isConsumable })
        .With(new ShopItemData { ID = 7, iapID = 5, rewardID = 1 })
        .With(new TryDifficultySequenceData { levelGroupID = 1, level = 15, difficultySequenceID = 1 })
        .With(new DifficultySequenceTemplateData { ID = 1, p1 = 1009, p2 = 1008, p3 = 1007 });

    Protocol_PurchaseShopItem.ResponseParam Buy(string productID, bool isPocketMoney = false) =>
        Ask<Protocol_PurchaseShopItem.ResponseParam>(ProtocolID.PurchaseShopItem,
            new Protocol_PurchaseShopItem.RequestParam
            {
                productID = productID, transactionID = isPocketMoney ? "" : $"{Guid.NewGuid()}", lastPurchasedTicks = _world.Now.Ticks,
            });

    [Fact]
    public void The_lucky_ladder_goes_back_a_step_if_nothing_is_bought()
    {
        var constants = _world.Constants;
        (constants.stepUpPackageCycle, constants.stepUpPackageStartTimeInMinutes, constants.stepUpPackageLengthInMinutes) = (1, [12 * 60], [60]);
        _world.Now = _world.Now.Date.AddHours(9);
        Look();
        Assert.Empty(Record.stepUpDataList);
        Record.SetStepUpData(ContentsOpenType.StepUpPackage, 1, 1, 3, 0, 0, 0);
        var steps = "";
        for (var day = 0; day < 4; day++)
        {
            _world.Now = _world.Now.Date.AddDays(1).AddHours(12.5);
            Look();
            Look();
            var offer = Record.GetStepUpData(ContentsOpenType.StepUpPackage)!;
            steps += $"{offer.currStepIndex}/{offer.currStepCycleCount}/{offer.currStyleID} ";
        }
        Assert.Equal("1/2/1 0/1/2 0/2/3 0/1/1 ", steps);

        void Look() =>
            Ask<AStepUpProtocol.ResponseParam>(ProtocolID.UpdateStepUpData,
                new Protocol_UpdateStepUpData.RequestParam { contentsType = ContentsOpenType.StepUpPackage, maxCycleAtSameIndex = 2,
                maxStyleCount = 3 });
    }

    // ---- missions

    [Theory]
    [InlineData(25, "1,2", 2, 5, false, 0)]
    [InlineData(60, "1,2", 2, 30, true, 30)]
    [InlineData(20, "1,2", 2, 0, false, 0)]
    [InlineData(19, "1", 1, 19, false, 0)]
    public void Left_over_progress_finishes_the_next_missions(int rest, string paid, int sequence, int progress, bool isAchieved,
        int restAfter)
    {
        OfferMissions();
        Record.basicMissionData = new() { ID = 1, currentSequence = 0, remainingProgress = rest,
            currentMissionData = new() { ID = 1, progress = 10, isAchieved = true } };
        var response = Claim();
        var chain = Record.basicMissionData;
        Assert.Equal(paid, string.Join(',', response.sequenceInfoList.Select(static info => info.sequence)));
        Assert.Equal((sequence, progress, isAchieved, restAfter),
            (chain.currentSequence, chain.currentMissionData!.progress, chain.currentMissionData.isAchieved, chain.remainingProgress));
        Assert.Equal(100 + response.sequenceInfoList.Count, Record.GetCoin());
    }

    [Fact]
    public void Left_over_progress_is_lost_if_the_next_mission_asks_for_something_else()
    {
        OfferMissions();
        _world.With(new MissionData { ID = 1, missionTypeID = 1, missionGoalCount = 10, rewardID = 1 },
            new() { ID = 2, missionTypeID = 1, missionGoalCount = 20, rewardID = 1 }, new() { ID = 3, missionTypeID = 2, missionGoalCount = 30 });
        Record.basicMissionData = new() { ID = 1, currentSequence = 0, remainingProgress = 60,
            currentMissionData = new() { ID = 1, progress = 10, isAchieved = true } };
        Assert.Equal(2, Claim().sequenceInfoList.Count);
        var chain = Record.basicMissionData;
        Assert.Equal((2, 0, false, 0),
            (chain.currentSequence, chain.currentMissionData!.progress, chain.currentMissionData.isAchieved, chain.remainingProgress));
    }

    [Fact]
    public void The_last_mission_pays_once()
    {
        OfferMissions();
        Record.basicMissionData = new() { ID = 1, currentSequence = 2, currentMissionData = new() { ID = 3, progress = 29 } };
        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, Claim().errorCode);
        Record.basicMissionData.currentMissionData!.progress = 30;
        Assert.True(Claim().isLast);
        Assert.False(Claim().isLast);
        Assert.Equal(101, Record.GetCoin());
    }

    [Fact]
    public void The_wish_of_the_day_pays_once()
    {
        OfferMissions();
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.SingleQuest });
        Record.wish = new() { ID = 1, UID = 4, progress = 9, addedTicks = _world.Now.Ticks };
        Assert.Equal(ProtocolErrorCode.NotFoundMission, ClaimWish(3));
        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, ClaimWish(4));
        Record.wish.progress = 10;
        Assert.Equal(ProtocolErrorCode.Success, ClaimWish(4));
        Assert.Equal(ProtocolErrorCode.AlreadyRewardedMission, ClaimWish(4));
        Assert.Equal(101, Record.GetCoin());

        ProtocolErrorCode ClaimWish(uint uid) =>
            Ask<Protocol_ClaimSingleQuest.ResponseParam>(ProtocolID.ClaimSingleQuest,
                new Protocol_ClaimSingleQuest.RequestParam { missionUID = uid }).errorCode;
    }

    void OfferMissions() => _world
        .With(new GameRewardData { ID = 1, gold = 1 })
        .With(new MissionTypeData { ID = 1 })
        .With([.. Enumerable.Range(1, 3).Select(static i => new MissionData { ID = i, missionTypeID = 1, missionGoalCount = 10 * i, rewardID = 1 })])
        .With(new BasicMissionData { ID = 1, sequenceID = 1 })
        .With([.. Enumerable.Range(1, 3).Select(static i => new BasicMissionSequenceData { ID = 1, sequence = i, missionID = i })]);

    Protocol_BasicMissionGetReward.ResponseParam Claim() =>
        Ask<Protocol_BasicMissionGetReward.ResponseParam>(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam());

    // ---- bonuses and the parade

    [Fact]
    public void Each_day_brings_the_next_bonus_and_the_last_is_followed_by_the_first()
    {
        _world.With(new GameRewardData { ID = 1, gold = 1 }, new() { ID = 2, gold = 2 })
            .With(new DailyBonusData { ID = 1, rewardID = 1 }, new() { ID = 2, rewardID = 2 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.DailyBonus });
        var bonuses = "";
        for (var i = 0; i < 6; i++)
        {
            _world.Now = _world.Now.AddHours(12);
            var response = Ask<Protocol_ClaimDailyBonusReward.ResponseParam>(ProtocolID.ClaimDailyBonusReward,
                new Protocol_ClaimDailyBonusReward.RequestParam());
            bonuses += response.rewardData?.gold ?? 0;
        }
        Assert.Equal("102010", bonuses);
    }

    /// <summary>The holidays are New Year's Eve and New Year's Day, by the player's clock.</summary>
    [Fact]
    public void The_daily_bonus_brings_more_on_a_holiday()
    {
        _world.With(new GameRewardData { ID = 1, gold = 1 }, new() { ID = 2, energy = 3 }).With(new DailyBonusData { ID = 1, rewardID = 1 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.DailyBonus });
        _world.Constants.feastRewardID = 2;
        _world.Now = new(2026, 12, 30, 12, 0, 0);
        List<(int, int)> bonuses = [];
        for (var day = 0; day < 4; day++, _world.Now = _world.Now.AddDays(1))
        {
            var reward = Ask<Protocol_ClaimDailyBonusReward.ResponseParam>(ProtocolID.ClaimDailyBonusReward,
                new Protocol_ClaimDailyBonusReward.RequestParam()).rewardData!;
            bonuses.Add((reward.gold, reward.energy));
        }
        Assert.Equal([(1, 0), (1, 3), (1, 3), (1, 0)], bonuses);
    }
}

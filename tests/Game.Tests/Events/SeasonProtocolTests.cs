using Fernwick;

namespace Game.Tests;

/// <summary>Rewards that the events of a season pay.</summary>
public sealed class SeasonProtocolTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld()
        .WithPlayer(new() { userID = "guest2", level = 50, levelGroupID = 1, useReleaseLevel = true, nextMissionUID = 1 })
        .With<ContentsOpenData>().With<TryDifficultySequenceData>()
        .With([.. Enumerable.Range(1, 9).Select(static i => new GameRewardData { ID = i, gold = i })]);

    /// <summary>These events last for a hundred years.</summary>
    static readonly ContentsEventData
        _decoration = new() { ID = 20, startYear = 2000, startMonth = 1, startDay = 1, endYear = 2100, endMonth = 1, endDay = 1,
            contentEventType = ContentEventType.Decoration, eventSequenceID = 1 },
        _picture = new() { ID = 20, startYear = 2000, startMonth = 1, startDay = 1, endYear = 2100, endMonth = 1, endDay = 1,
            contentEventType = ContentEventType.DealPackage, frameDealID = 4 };

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    [Fact]
    public void An_event_pays_mission_after_mission_and_then_its_grand_prize()
    {
        _world.With(_decoration)
            .With(new ContentsEventSequenceData { ID = 1, sequence = 2, missionID = 2, finalRewardID = 7 },
                new() { ID = 1, sequence = 1, missionID = 1 })
            .With(new MissionTypeData { ID = 1, missionAchieveMethod = MissionAchieveMethod.DestroyElement, elementIDs = [1] })
            .With(new MissionData { ID = 1, missionTypeID = 1, missionGoalCount = 5, rewardID = 1 },
                new() { ID = 2, missionTypeID = 1, missionGoalCount = 8, rewardID = 2 });
        Ask(ProtocolID.StartContentEvent);
        WinLevel();
        Assert.Equal(0, Record.GetContentEventData(20)!.GetCurrentMissionData()!.progress);

        Global.SeasonManager.RunningIDs.Add(20);
        WinLevel();
        var missions = Record.GetContentEventData(20)!.missionDataList;
        Assert.Equal("5 6", string.Join(' ', missions.Select(static mission => mission.progress)));
        var codes = Ask(ProtocolID.GetRewardContentEvent, ProtocolID.GetRewardContentEvent, ProtocolID.GetFinalRewardContentEvent);
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.NotEnoughMissionGoal, ProtocolErrorCode.NotEnoughMissionGoal], codes);
        WinLevel();
        Ask(ProtocolID.GetRewardContentEvent, ProtocolID.GetRewardContentEvent);
        codes = Ask(ProtocolID.GetFinalRewardContentEvent, ProtocolID.GetFinalRewardContentEvent);
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.AlreadyRewardedMission], codes);
        Assert.Equal(1 + 2 + 7, Record.GetCoin());

        void WinLevel() => _world.Ask<Protocol_EndInGame.ResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = 1, releaseLevelGroupID = 1, releaseLevel = Record.level, fileLevelGroupID = 1, fileLevel = Record.level, success = true,
            applyContents = true,
            destroyedElementIDs = [1], destroyedElementCounts = [6],
        });

        ProtocolErrorCode[] Ask(params ProtocolID[] ids) => Array.ConvertAll(ids, id => _world.Ask<ASeasonProtocol.ResponseParam>(id,
            new ASeasonProtocol.RequestParam { seasonID = 20, startTicks = _world.Now.Ticks }).errorCode);
    }

    /// <summary>At the start of the game, events choose their missions before the player comes into the fair.</summary>
    [Theory]
    [InlineData(2100, "1")]
    [InlineData(2001, "")]
    public void Other_events_avoid_what_a_running_decoration_asks_for(int endYear, string asked)
    {
        _world.With(new ContentsEventData { ID = 20, startYear = 2000, startMonth = 1, startDay = 1, endYear = endYear, endMonth = 1, endDay = 1,
                contentEventType = ContentEventType.Decoration, eventSequenceID = 1 })
            .With(new MissionTypeData { ID = 1 }, new() { ID = 2 }).With(new MissionData { ID = 8, missionTypeID = 1, missionGoalCount = 3 });
        Record.CreateContentEventData(20, ContentsOpenType.SeasonEvent1, _world.Now.Ticks).missionDataList = [new() { UID = 1, ID = 8 }];
        Assert.Equal(asked, string.Join(' ', MissionRules.GetKindsAskedFor(Record)));
    }

    [Fact]
    public void A_mission_keeps_its_progress_when_an_update_replaces_another_one()
    {
        _world.With(_decoration)
            .With(new ContentsEventSequenceData { ID = 1, sequence = 1, missionID = 1 }, new() { ID = 1, sequence = 2, missionID = 3 });
        var season = Record.CreateContentEventData(20, ContentsOpenType.SeasonEvent1, _world.Now.Ticks);
        season.missionDataList = [new() { UID = 1, ID = 1, progress = 4 }, new() { UID = 2, ID = 2, progress = 5 }];
        SeasonRules.MendMissions(Record, season, _world.Now);
        Assert.Equal([(1, 4), (3, 0)], season.missionDataList.Select(static mission => (mission.ID, mission.progress)));
    }

    [Theory]
    [InlineData(9, 50, 5)]
    [InlineData(10, 50, 1)]
    [InlineData(14, 780, 1)]
    [InlineData(14, 790, 5)]
    public void An_event_asks_for_less_from_slow_players_and_from_those_near_the_last_level(int wins, int level, int mission)
    {
        Record.level = level;
        _world.With(_decoration)
            .With(new ContentsEventSequenceData { ID = 1, sequence = 1, missionID = 5 }, new() { ID = 1, sequence = 2, missionID = 3 },
                new() { ID = 2, sequence = 1, missionID = 1, insteadOfID = 1, paceWinCount = 10 },
                new() { ID = 2, sequence = 2, missionID = 3, insteadOfID = 1, paceWinCount = 10 });
        Record.lastParadeWinCount = wins;
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 20, startTicks = 3 });
        var season = Record.GetContentEventData(20)!;
        season.missionDataList[0].progress = 4;
        Record.lastParadeWinCount = 19 - wins;
        SeasonRules.MendMissions(Record, season, _world.Now);
        Assert.Equal([(mission, 4), (3, 0)], season.missionDataList.Select(static mission => (mission.ID, mission.progress)));
    }

    /// <summary>A newcomer may have won all levels so far on one evening.</summary>
    [Theory]
    [InlineData(0, 3, 1)]
    [InlineData(0, 0, 5)]
    [InlineData(21, 3, 5)]
    public void A_late_decoration_only_asks_newcomers_for_less_on_the_last_day(int lastWins, int daysLeft, int mission)
    {
        var end = _world.Now.Date.AddDays(daysLeft);
        _world.With(new ContentsEventData { ID = 20, endYear = end.Year, endMonth = end.Month, endDay = end.Day,
                contentEventType = ContentEventType.Decoration, eventSequenceID = 1 })
            .With(new ContentsEventSequenceData { ID = 1, sequence = 1, missionID = 5 },
                new() { ID = 2, sequence = 1, missionID = 1, insteadOfID = 1, paceWinCount = 16 });
        (Record.lastParadeWinCount, Record.paradeWinCount) = (lastWins, 21);
        Assert.Equal(mission,
            SeasonRules.RefreshContentEventQuest(Record, _world.Now, DataManager.I.GetContentsEventData(20)!).Single().ID);
    }

    [Theory]
    [InlineData(12, 6)]
    [InlineData(5, 2)]
    public void A_picture_asks_for_less_when_few_days_are_left(int daysLeft, int wins)
    {
        var end = _world.Now.Date.AddDays(daysLeft + 1);
        _world.With(new ContentsEventData { ID = 20, startYear = 2000, startMonth = 1, startDay = 1, endYear = end.Year, endMonth = end.Month,
                endDay = end.Day, contentEventType = ContentEventType.DealPackage, frameDealID = 4 })
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, winCount = 2 },
                new() { ID = 5, order = 1, winCount = 6, insteadOfID = 4, paceWinCount = 10 });
        Record.lastParadeWinCount = 12;
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 20 });
        Assert.Equal(wins, SeasonRules.GetFrames(DataManager.I.GetContentsEventData(20)!, Record.GetContentEventData(20)).Single().winCount);
    }

    /// <summary>One unusually short or long parade doesn't change what a picture asks for in two weeks.</summary>
    [Theory]
    [InlineData(new[] { 20, 20, 1 }, 6)]
    [InlineData(new[] { 1, 1, 20 }, 2)]
    [InlineData(new[] { 20, 1, 1 }, 2)]
    public void A_picture_follows_the_middle_pace_of_the_last_three_parades(int[] wins, int asked)
    {
        _world.With(_picture)
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, winCount = 2 },
                new() { ID = 5, order = 1, winCount = 6, insteadOfID = 4, paceWinCount = 10 });
        Record.lastParadeWinCount = 0;
        foreach (var count in wins)
        {
            Record.paradeWinCount = count;
            Pace.BeginParade(Record);
        }
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 20 });
        Assert.Equal(asked, SeasonRules.GetFrames(DataManager.I.GetContentsEventData(20)!, Record.GetContentEventData(20)).Single().winCount);
    }

    /// <summary>If `frameDealID` is missing, or no longer in the tables, the picture asks for the levels in its first row.</summary>
    [Theory]
    [InlineData(9, 2)]
    [InlineData(10, 6)]
    public void A_picture_asks_for_more_levels_from_frequent_players_and_stays_so(int pace, int wins)
    {
        _world.With(_picture)
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, winCount = 2 },
                new() { ID = 5, order = 1, winCount = 6, insteadOfID = 4, paceWinCount = 10 }, new() { ID = 6, order = 1, winCount = 9 });
        Record.lastParadeWinCount = pace;
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 20 });
        Record.lastParadeWinCount = 19 - pace;
        Assert.Equal(wins, PartOf(Record.GetContentEventData(20)!.frameDealID));
        Assert.Equal([2, 2], new[] { 0, 99 }.Select(PartOf));

        static int PartOf(int chosen) =>
            SeasonRules.GetFrames(DataManager.I.GetContentsEventData(20)!, new() { frameDealID = chosen }).Single().winCount;
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 4)]
    public void A_part_of_a_picture_bought_on_another_computer_arrives_here(int parts, int insteadOf)
    {
        _world.With(_picture)
            .With(new ContentsEventFrameDealData { ID = parts, order = 2, insteadOfID = insteadOf, rewardID = 4, iapID = 8 })
            .With(new ShopItemData { ID = 9, iapID = 8, rewardID = 4 });
        Record.CreateContentEventData(20, ContentsOpenType.SeasonPackage, _world.Now.Ticks);
        Record.GiveWhatIsMissing(new() { purchasedShopItemDataList = [new() { id = 9, transactionID = "receipt" }] }, []);
        Assert.Equal([2], Record.GetContentEventData(20)?.frameOrderList);
        Assert.Equal(4, Record.GetCoin());
    }

    [Fact]
    public void A_free_frame_is_taken_once()
    {
        _world.With(_picture)
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, rewardID = 3 },
                new() { ID = 4, order = 2, rewardID = 4, iapID = 8 }, new() { ID = 4, order = 3, rewardID = 5, winCount = 1 });
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 20 });
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Fail, ProtocolErrorCode.Success, ProtocolErrorCode.Fail],
            new[] { 1, 1, 2, 4 }.Select(Take));
        // These coins count as won, not as bought.
        Assert.Equal((0, 3), (Record.purchasedUserAssetData.coin, Record.rewardedUserAssetData.coin));

        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, Take(3));
        Global.SeasonManager.RunningIDs.Add(20);
        new SeasonEvents().OnLevelEnd(Record,
            new(_world.Now, Record.level, new Protocol_EndInGame.RequestParam { success = true, applyContents = true }));
        Assert.Equal((ProtocolErrorCode.Success, 8), (Take(3), Record.GetCoin()));

        ProtocolErrorCode Take(int order) =>
            _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
                new Protocol_PurchaseContentEvent.RequestParam { seasonID = 20, order = order }).errorCode;
    }

    /// <summary>The parts are sold one after the other, even to players who never met that season.
    /// Parts won in one year count in all other years.</summary>
    [Fact]
    public void Missing_parts_of_a_past_picture_are_sold_for_coins()
    {
        _world.Constants.galleryPartCoinPrice = 30;
        ContentsEventData Year(int id, int end) => new() { ID = id, startYear = end - 1, startMonth = 1, startDay = 1,
            endYear = end, endMonth = 1, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Year(120, 2001), Year(220, 2002), Year(320, 2100))
            .With([.. Enumerable.Range(1, 3)
                .Select(static order => new ContentsEventFrameDealData { ID = 4, order = order, winCount = 9, rewardID = order })]);
        Record.AddCoin_Rewarded(60);
        Record.CreateContentEventData(220, ContentsOpenType.SeasonPackage, 1).currentObjectiveCount = 9;

        Assert.Equal(
            [ProtocolErrorCode.Fail, ProtocolErrorCode.Success, ProtocolErrorCode.Fail, ProtocolErrorCode.Success, ProtocolErrorCode.Success,
                ProtocolErrorCode.Fail],
            new[] { (120, 3), (120, 1), (220, 1), (220, 2), (120, 3), (320, 1) }.Select(Take));
        Assert.Equal(60 - 30 + 1 + 2 - 30 + 3, Record.GetCoin());

        _world.With(Year(121, 2001), Year(221, 2100));
        Assert.Equal(ProtocolErrorCode.NotEnoughGold, Take((121, 1)));
        // The picture comes back soon, and can be won then.
        _world.Now = new(2098, 12, 20);
        Assert.Equal(ProtocolErrorCode.Fail, Take((121, 1)));

        ProtocolErrorCode Take((int ID, int Order) part) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = part.ID, order = part.Order }).errorCode;
    }

    /// <summary>The picture from the gallery pauses while another event runs, and only then its parts are for sale. Nothing is paid twice.</summary>
    [Fact]
    public void After_the_season_the_player_goes_on_with_a_picture_of_the_gallery()
    {
        ContentsEventData Picture(int id, int year) => new() { ID = id, folder = $"{id}", startYear = year, startMonth = 1, startDay = 1,
            endYear = year, endMonth = 12, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(21, 2028), Picture(22, 2029), Picture(23, 2030))
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, rewardID = 1 }, new() { ID = 4, order = 2, winCount = 2, rewardID = 2 });
        Record.KeepInGallery(Row(21), 1);
        _world.Now = new(2029, 6, 1);
        Start(22);
        Assert.Equal((null, 1), (FindEncore(), CountForSale()));
        Win(2);
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Success], new[] { 1, 2 }.Select(order => Take(22, order)));

        Start(21);
        Win(1);
        Assert.Equal((21, 0, ProtocolErrorCode.NotEnoughMissionGoal), (FindEncore(), CountForSale(), Take(21, 2)));

        _world.Now = new(2030, 6, 1);
        Start(23);
        Win(2);
        Assert.Equal((null, 1), (FindEncore(), CountForSale()));
        foreach (var order in new[] { 1, 2 }) Take(23, order);
        Assert.Equal((21, ProtocolErrorCode.NotEnoughMissionGoal), (FindEncore(), Take(21, 2)));
        Win(1);
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Fail], new[] { 2, 2 }.Select(order => Take(21, order)));
        Assert.Equal(3 + 3 + 2, Record.GetCoin());

        // A player who has all pictures unwraps one of them again.
        Assert.Equal(22, FindEncore());
        Start(22);
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.NotEnoughMissionGoal], new[] { 1, 2 }.Select(order => Take(22, order)));

        ContentsEventData Row(int id) => DataManager.I.GetContentsEventData(id)!;
        int? FindEncore() => EncoreRules.Find(Record, _world.Now)?.ID;
        int CountForSale() => SeasonSales.CountForSale(Record, Row(21), _world.Now);
        void Start(int id) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent,
            new ASeasonProtocol.RequestParam { seasonID = id });

        void Win(int count)
        {
            Global.UpdatePlayer(Record);
            Global.SeasonManager.Refresh(_world.Now);
            for (; count > 0; count--)
                new SeasonEvents().OnLevelEnd(Record,
                    new(_world.Now, Record.level, new Protocol_EndInGame.RequestParam { success = true, applyContents = true }));
        }

        ProtocolErrorCode Take(int id, int order) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam
            {
                seasonID = id, order = order, startTicks = Record.encore?.ID == id ? Record.encore.startTicks : 0,
            }).errorCode;
    }

    [Fact]
    public void A_picture_of_the_gallery_goes_on_behind_the_parts_that_the_player_has()
    {
        ContentsEventData past = new() { ID = 21, startYear = 2020, startMonth = 1, startDay = 1, endYear = 2020, endMonth = 12, endDay = 1,
            contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(past).With([.. Enumerable.Range(1, 3)
            .Select(static order => new ContentsEventFrameDealData { ID = 4, order = order, winCount = 10 * order, rewardID = order })]);
        foreach (var order in new[] { 1, 2 }) Record.KeepInGallery(past, order);
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 21 });
        Assert.Equal(20, Record.encore!.currentObjectiveCount);
    }

    [Fact]
    public void Pictures_are_for_sale_once_they_are_over_and_never_before_they_begin()
    {
        _world.Constants.galleryPartCoinPrice = 30;
        _world.Now = new(2030, 1, 1);
        ContentsEventData Picture(int id, int year, int month) => new() { ID = id, folder = $"{id}", startYear = year, startMonth = month,
            startDay = 1, endYear = year, endMonth = month, endDay = 20, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(21, 2029, 6), Picture(22, 2030, 2), Picture(23, 2030, 4))
            .With([.. Enumerable.Range(1, 2)
                .Select(static order => new ContentsEventFrameDealData { ID = 4, order = order, winCount = 9, rewardID = 1 })]);
        Record.AddCoin_Rewarded(200);
        Assert.Equal([21, 21], new[] { (23, 1), (21, 1), (22, 1), (21, 2), (23, 1) }.Where(Take).Select(static part => part.Item1));
        Assert.Equal(200 - 2 * 30 + 2, Record.GetCoin());

        _world.Now = new(2030, 5, 2);
        Assert.Equal([22, 23], new[] { (22, 1), (23, 1) }.Where(Take).Select(static part => part.Item1));

        bool Take((int ID, int Order) part) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = part.ID, order = part.Order }).errorCode == ProtocolErrorCode.Success;
    }

    /// <summary>Each part brings its present and the last one the grand prize, whether won or bought.
    /// Setting the clock back never brings them again.</summary>
    [Fact]
    public void Missing_parts_of_a_past_decoration_are_sold_one_by_one()
    {
        _world.Constants.galleryPartCoinPrice = 30;
        ContentsEventData Year(int id, int end) => new() { ID = id, startYear = end - 1, startMonth = 1, startDay = 1,
            endYear = end, endMonth = 1, endDay = 1, contentEventType = ContentEventType.Decoration, eventSequenceID = 1 };
        _world.With(Year(120, 2031), Year(220, 2041))
            .With([.. Enumerable.Range(1, 3)
                .Select(static i => new ContentsEventSequenceData { ID = 1, sequence = i, missionID = i, finalRewardID = i == 3 ? 9 : 0 })])
            .With([.. Enumerable.Range(1, 3).Select(static i => new MissionData { ID = i, missionGoalCount = 5, rewardID = i })]);
        Record.AddCoin_Rewarded(60);
        _world.Now = new(2030, 6, 1);
        Ask(120, ProtocolID.StartContentEvent);
        Record.GetContentEventData(120)!.missionDataList[0].progress = 5;
        Assert.Equal(ProtocolErrorCode.Fail, Buy(120));

        _world.Now = new(2031, 6, 1);
        Assert.Equal(ProtocolErrorCode.Fail, Buy(120));
        Ask(120, ProtocolID.GetRewardContentEvent);
        for (var part = 2; part <= 3; part++)
        {
            Assert.Equal((ProtocolErrorCode.Success, ProtocolErrorCode.Fail), (Buy(120), Buy(120)));
            Ask(120, ProtocolID.GetRewardContentEvent);
        }
        Ask(120, ProtocolID.GetFinalRewardContentEvent);
        var coins = 60 + 1 - 30 + 2 - 30 + 3 + 9;
        _world.Now = new(2030, 6, 1);
        foreach (var id in new[] { ProtocolID.GetRewardContentEvent, ProtocolID.GetFinalRewardContentEvent }) Ask(120, id);
        Assert.Equal((coins, ProtocolErrorCode.Fail), (Record.GetCoin(), Buy(120)));

        // When the decoration comes back, its presents can be won again. Parts that the gallery has are not for sale.
        _world.Now = new(2040, 6, 1);
        Ask(220, ProtocolID.StartContentEvent);
        Record.GetContentEventData(220)!.missionDataList[0].progress = 5;
        Ask(220, ProtocolID.GetRewardContentEvent);
        _world.Now = new(2041, 6, 1);
        Assert.Equal((coins + 1, ProtocolErrorCode.Fail), (Record.GetCoin(), Buy(220)));

        ProtocolErrorCode Buy(int id) => Ask(id, ProtocolID.PurchaseContentEvent);

        ProtocolErrorCode Ask(int id, ProtocolID protocol) => _world.Ask<ASeasonProtocol.ResponseParam>(protocol,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = id, startTicks = 1 }).errorCode;
    }

    /// <summary>All pictures have the same prizes, and so have all decorations. `endOfOther`: year in which the other event ends; 2001 if it is over,
    /// and comes from the gallery. `changes`: true if the prize brings coins in place of things that the player has plenty of.</summary>
    [Theory]
    [InlineData(2100, false, true)]
    [InlineData(2100, true, false)]
    [InlineData(2001, false, false)]
    public void Prizes_that_can_still_be_won_stay_when_another_event_begins(int endOfOther, bool isEarned, bool changes)
    {
        _world.Constants.plentyOfBoosters = 3;
        _world.With(new GameRewardData { ID = 1, boosterIDs = [1], boosterCounts = [1] })
            .With(new ContentsEventFrameDealData { ID = 4, order = 1, winCount = 5, rewardID = 1 })
            .With(new ContentsEventSequenceData { ID = 1, sequence = 1, missionID = 1 })
            .With(new MissionData { ID = 1, missionGoalCount = 5, rewardID = 1 });
        foreach (var first in new[] { _picture, _decoration })
        {
            _world.With(first, new ContentsEventData { ID = 21, startYear = 2000, startMonth = 1, startDay = 1, endYear = endOfOther, endMonth = 1,
                endDay = 1, contentEventType = first.contentEventType, frameDealID = first.frameDealID, eventSequenceID = first.eventSequenceID });
            (Record.seasonDataList, Record.rewardedUserAssetData) = ([], new());
            Start(20);
            Assert.Empty(Record.heapsInPrizes);
            Record.rewardedUserAssetData.AddBoosterCount(1, 3);
            var season = Record.GetContentEventData(20)!;
            if (isEarned) season.currentObjectiveCount = 5;
            if (isEarned && first == _decoration) season.missionDataList[0].progress = 5;
            Start(21);
            Assert.Equal(changes, Record.heapsInPrizes.Count > 0);
        }

        void Start(int id) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent,
            new ASeasonProtocol.RequestParam { seasonID = id });
    }

    /// <summary>All parts of a present belong to one picture. If several pictures lack enough parts, it is the one that lacks the fewest. Pictures of
    /// coming events get no parts: the present then brings coins.</summary>
    [Fact]
    public void A_present_brings_missing_parts_of_a_past_picture()
    {
        _world.Constants.galleryPartCoinPrice = 40;
        ContentsEventData Picture(int id, int end, int start = 2000) => new() { ID = id, folder = $"{id}", startYear = start, startMonth = 1,
            startDay = 1, endYear = end, endMonth = 1, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(20, 2100), Picture(21, 2001), Picture(22, 2001), Picture(23, 2102, 2101))
            .With([.. Enumerable.Range(1, 3).Select(static order => new ContentsEventFrameDealData { ID = 4, order = order, winCount = order })])
            .With([.. Enumerable.Range(1, 3).Select(static parts => new GameRewardData { ID = parts, pictureParts = parts })]);
        var all = new[] { 1, 2, 3, 1, 3, 2, 1 }.Select(static parts => Record.PayReward(parts)!);
        Assert.Equal([(21, 1, 0), (21, 3, 0), (22, 3, 0), (0, 0, 10), (0, 0, 30), (0, 0, 20), (0, 0, 10)],
            all.Select(static given => (given.pictureID, given.picturePart, given.gold)));
        Assert.Equal([21, 22, null, null], FairPlaces.FindAtFair(Record, KeepsakeKind.Picture).Select(static row => row?.ID));
    }

    /// <summary>The second bonus completes the picture.</summary>
    [Fact]
    public void Bonuses_of_the_coming_days_count_the_parts_that_earlier_ones_bring()
    {
        ContentsEventData Picture(int id) => new() { ID = id, folder = $"{id}", startYear = 2000, startMonth = 1, startDay = 1, endYear = 2001,
            endMonth = 1, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(21), Picture(22)).With(new ContentsEventFrameDealData { ID = 4, order = 1 }, new() { ID = 4, order = 2 });
        var (ahead, bonus) = (Record.Clone(), new GameRewardData { gold = 5, pictureParts = 1 });
        var shown = Enumerable.Range(0, 3).Select(_ => Record.AsGiven(DailyBonusRules.WithPictureParts(bonus, ahead)!)).ToList();
        Assert.Equal([(21, 1, 5), (21, 2, 5), (22, 1, 5)], shown.Select(static given => (given.pictureID, given.picturePart, given.gold)));
    }

    /// <summary>The pictures also stay when one that was taken down comes back and is unwrapped again.
    /// Only a newly finished picture replaces the oldest.</summary>
    [Fact]
    public void Pictures_that_the_player_has_put_up_stay_until_the_player_changes_them()
    {
        ContentsEventData Picture(int id, int end = 2001) => new() { ID = id, folder = $"{id % 100}", startYear = 2000, startMonth = 1, startDay = 1,
            endYear = end, endMonth = 1, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(121), Picture(122), Picture(123), Picture(124), Picture(125), Picture(126), Picture(127), Picture(128),
            Picture(221, 2100))
            .With(new ContentsEventFrameDealData { ID = 4, order = 1 }, new() { ID = 4, order = 2 });
        Record.KeepInGallery(DataManager.I.GetContentsEventData(124)!, 1);
        foreach (var id in new[] { 121, 122, 123, 124 }) Finish(id);
        Assert.Equal("21 22 23 24", Shown());
        Finish(125);
        Assert.Equal("25 22 23 24", Shown());

        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.StartContentEvent, new ASeasonProtocol.RequestParam { seasonID = 221 });
        new SeasonEvents().OnTimePassed(Record, new(_world.Now, 50));
        Assert.Equal("25 22 23 24", Shown());
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = 221, order = 1 });
        Assert.Equal([1], Record.GetContentEventData(221)!.frameOrderList);
        Assert.Equal("25 22 23 24", Shown());

        // A new picture takes a place that the player has cleared.
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PutAwayContentEvent, new ASeasonProtocol.RequestParam { seasonID = 122 });
        Assert.Equal("25 - 23 24", Shown());
        Finish(126);
        Assert.Equal("25 26 23 24", Shown());
        PutUp(122, insteadOf: 123);
        Assert.Equal("25 26 22 24", Shown());
        Finish(127);
        Assert.Equal("25 26 22 27", Shown());

        // A picture that was put up by hand is never taken down by itself.
        PutUp(123, insteadOf: 125);
        PutUp(121, insteadOf: 126);
        PutUp(124, insteadOf: 127);
        Finish(128);
        Assert.Equal("23 21 22 24", Shown());
        PutUp(128, insteadOf: 122);
        Assert.Equal("23 21 28 24", Shown());

        static void Finish(int id)
        {
            foreach (var part in new[] { 1, 2 }) Record.KeepInGallery(DataManager.I.GetContentsEventData(id)!, part);
        }

        void PutUp(int id, int insteadOf) => _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PutUpContentEvent,
            new Protocol_PutUpContentEvent.RequestParam { seasonID = id, insteadOfID = insteadOf });

        static string Shown() => string.Join(' ', FairPlaces.FindAtFair(Record, KeepsakeKind.Picture).Select(static row => row?.folder ?? "-"));
    }

    [Fact]
    public void Later_decorations_replace_those_that_the_player_has_not_put_up()
    {
        ContentsEventData Decoration(int id, int month, SeasonType season) => new() { ID = id, folder = $"{id}", seasonType = season,
            startYear = 2001, startMonth = month, startDay = 1, endYear = 2001, endMonth = month, endDay = 20,
            contentEventType = ContentEventType.Decoration, eventSequenceID = 6 };
        _world.With(Decoration(121, 1, SeasonType.Christmas), Decoration(122, 3, SeasonType.Spring), Decoration(123, 6, SeasonType.Summer),
                Decoration(124, 2, SeasonType.Christmas))
            .With(new ContentsEventSequenceData { ID = 6, sequence = 1 });
        Assert.Equal("121 - -", FinishIn(2, 121));
        Assert.Equal("122 - -", FinishIn(4, 122));
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PutUpContentEvent, new Protocol_PutUpContentEvent.RequestParam { seasonID = 121 });
        Assert.Equal("123 121 -", FinishIn(7, 123));
        // A picture that is finished after its season is shown at the fair, too.
        Assert.Equal("123 121 124", FinishIn(7, 124));

        string FinishIn(int month, int id)
        {
            _world.Now = new(2001, month, 5);
            Record.KeepInGallery(DataManager.I.GetContentsEventData(id)!, 1);
            return string.Join(' ', FairPlaces.FindAtFair(Record, KeepsakeKind.Decoration).Select(static row => row?.folder ?? "-"));
        }
    }

    /// <summary>Buying a golden frame also puts the picture up at the fair.
    /// Each finished picture can have one frame, which stays when the picture comes back in another year.</summary>
    [Fact]
    public void A_golden_frame_is_paid_once_and_each_further_one_costs_more()
    {
        ContentsEventData Picture(int id, int end = 2001) => new() { ID = id, folder = $"{id % 100}", startYear = 2000, startMonth = 1, startDay = 1,
            endYear = end, endMonth = 1, endDay = 1, contentEventType = ContentEventType.DealPackage, frameDealID = 4 };
        _world.With(Picture(121), Picture(122), Picture(123), Picture(124), Picture(221, 2100))
            .With(new ContentsEventFrameDealData { ID = 4, order = 1 });
        _world.Constants.goldenFrameCoinPrices = [15, 20];
        foreach (var id in new[] { 121, 122, 123 }) Record.KeepInGallery(DataManager.I.GetContentsEventData(id)!, 1);
        _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PutAwayContentEvent, new ASeasonProtocol.RequestParam { seasonID = 121 });
        Record.AddCoin_Rewarded(14);
        Assert.Equal((ProtocolErrorCode.NotEnoughGold, 14), Frame(121));
        Record.AddCoin_Rewarded(46);
        Assert.Equal((ProtocolErrorCode.Success, 45), Frame(121));
        Assert.Contains(121, FairPlaces.FindAtFair(Record, KeepsakeKind.Picture).Select(static row => row?.ID ?? 0));
        Assert.Equal([(ProtocolErrorCode.Fail, 45), (ProtocolErrorCode.Fail, 45), (ProtocolErrorCode.Fail, 45)],
            new[] { 121, 221, 124 }.Select(Frame));
        Assert.Equal([(ProtocolErrorCode.Success, 25), (ProtocolErrorCode.Success, 5)], new[] { 122, 123 }.Select(Frame));

        (ProtocolErrorCode, int) Frame(int id) => (_world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseGoldenFrame,
            new ASeasonProtocol.RequestParam { seasonID = id }).errorCode, Record.GetCoin());
    }

    /// <summary>The fair has room for four pictures.</summary>
    [Fact]
    public void A_new_picture_never_replaces_one_with_a_golden_frame()
    {
        _world.With([.. Enumerable.Range(121, 5).Select(static id => new ContentsEventData
            { ID = id, folder = $"{id}", startYear = 2000, startMonth = 1, startDay = 1, endYear = 2001, endMonth = 1, endDay = 1,
                contentEventType = ContentEventType.DealPackage, frameDealID = 4 })]).With(new ContentsEventFrameDealData { ID = 4, order = 1 });
        _world.Constants.goldenFrameCoinPrices = [0];
        for (var id = 121; id <= 125; id++)
        {
            Record.KeepInGallery(DataManager.I.GetContentsEventData(id)!, 1);
            FairPlaces.PutUpFinished(Record, DataManager.I.GetContentsEventData(id)!);
            if (id == 121) _world.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseGoldenFrame,
                new ASeasonProtocol.RequestParam { seasonID = id });
        }
        Assert.Equal([121, 123, 124, 125], FairPlaces.FindAtFair(Record, KeepsakeKind.Picture).Select(static row => row!.ID).Order());
    }

    [Fact]
    public void An_older_record_brings_its_decorations_into_the_gallery()
    {
        _world.With(_decoration)
            .With(new ContentsEventSequenceData { ID = 1, sequence = 1, missionID = 1 }, new() { ID = 1, sequence = 2, missionID = 2 });
        Record.CreateContentEventData(20, ContentsOpenType.SeasonEvent1, 1).missionDataList = [new() { ID = 1, isRewarded = true }, new() { ID = 2 }];
        for (var time = 0; time < 2; time++) new SeasonEvents().OnTimePassed(Record, new(_world.Now, 50));
        Assert.Equal([1], Assert.Single(Record.seasonCollectionDataList).frameOrderList);
    }
}

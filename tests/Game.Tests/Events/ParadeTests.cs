using Fernwick;

namespace Game.Tests;

/// <summary>The parade passes for some days, and one wagon after another opens by playing.</summary>
public sealed class ParadeTests : IDisposable
{
    /// <summary>The player has main levels left.</summary>
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new()
        { userID = "guest2", level = 40, levelGroupID = 1, useReleaseLevel = true, nextMissionUID = 1, surplusLifeDataList = [] });

    public ParadeTests()
    {
        _world.Constants.neverEndingParadeDuration = 4 * 24 * 60;
        _world.Constants.neverEndingParadeCooltime = 3 * 24 * 60;
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.NeverEndingParade })
            .With(new GameRewardData { ID = 1, gold = 10 })
            .With(new MissionTypeData { ID = 1, missionAchieveMethod = MissionAchieveMethod.Misc, missionType = MissionType.ClearLevelNormal })
            .With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = 1 }, new() { ID = 6, missionTypeID = 1, missionGoalCount = 2 })
            .With(new NeverEndingParadeData { ID = 1, goodsIDType = GoodsIDType.Reward, goodsID = 1, missionID = 5 },
                new() { ID = 2, goodsIDType = GoodsIDType.Reward, goodsID = 1, missionID = 6 });
        PassDays(0);
    }

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    void PassDays(double days)
    {
        _world.Now = _world.Now.AddDays(days);
        new ParadeEvent().OnTimePassed(Record, new(_world.Now, Record.level));
    }

    void Win(PlayerRecord? record = null, int rate = 1) => new ParadeEvent().OnLevelEnd(record ?? Record,
        new(_world.Now, Record.level, new Protocol_EndInGame.RequestParam { success = true, applyContents = true }) { RewardRate = rate });

    ProtocolErrorCode Take(int wagon) => _world.Ask<AResponseParam>(ProtocolID.ObtainNeverEndingParade,
        new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = wagon }).errorCode;

    [Fact]
    public void A_wagon_opens_when_its_mission_is_done_and_then_levels_count_for_the_next_one()
    {
        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, Take(1));
        Win();
        // The first wagon's prize isn't taken yet, but this level already counts for the next wagon.
        Win();
        Assert.Equal((ProtocolErrorCode.Success, 10), (Take(1), Record.GetCoin()));
        Assert.Equal((6, 1), (Record.paradeMission!.ID, Record.paradeMission.progress));
        Assert.Equal(ProtocolErrorCode.NeverEndingParadeFinished, Take(1));
        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, Take(2));
        Win();
        Assert.Equal((ProtocolErrorCode.Success, 20, 0), (Take(2), Record.GetCoin(), Record.GetCurrNeverEndingParadeID()));
        Assert.Null(Record.paradeMission);
        // The next day the save is read again.
        using var errors = new Errors();
        Win(Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(Record)));
        Assert.Empty(errors.Messages);
    }

    [Fact]
    public void Levels_won_while_the_clock_is_set_back_do_not_count()
    {
        Record.lastClockTicks = _world.Now.AddHours(1).Ticks;
        Win();
        Assert.Equal(0, Record.paradeMission!.progress);
        Record.lastClockTicks = _world.Now.Ticks;
        Win();
        Assert.Equal(1, Record.paradeMission.progress);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 3)]
    public void A_purchase_moves_the_parade_only_if_the_wagon_for_sale_is_in_front(bool isInFront, int next)
    {
        _world.With(new NeverEndingParadeData { ID = 1, goodsIDType = GoodsIDType.Reward, goodsID = 1, missionID = 5 },
            new() { ID = 2, goodsIDType = GoodsIDType.Shop, goodsID = 7 }, new() { ID = 3, goodsIDType = GoodsIDType.Reward, goodsID = 1 });
        if (isInFront) Record.paradeID = 2;
        Assert.NotEqual(ProtocolErrorCode.Success, Take(2));
        Record.purchasedShopItemDataList = [new() { id = 7 }];
        new ParadeEvent().OnPurchase(Record, new() { ID = 7 }, new(_world.Now, Record.level));
        Assert.Equal(next, Record.GetCurrNeverEndingParadeID());
    }

    [Fact]
    public void The_next_parade_has_other_wagons()
    {
        _world.With([.. Enumerable.Range(1, 3).SelectMany(static parade => new NeverEndingParadeData[]
        {
            new() { ID = 10 * parade, parade = parade, goodsIDType = GoodsIDType.Reward, goodsID = 1 },
            new() { ID = 10 * parade + 1, parade = parade, goodsIDType = GoodsIDType.Shop, goodsID = 7 },
        })]);
        var seen = new HashSet<int>();
        for (var i = 0; i < 3; i++)
        {
            PassDays(7);
            var first = Record.paradeID;
            Assert.True(seen.Add(first));
            Assert.Equal(ProtocolErrorCode.NeverEndingParadeFinished, Take(first % 30 + 10));
            Assert.Equal(ProtocolErrorCode.Success, Take(first));
            Assert.Equal(first + 1, Record.GetCurrNeverEndingParadeID());
            (Record.purchasedShopItemDataList ??= []).Add(new() { id = 7 });
            new ParadeEvent().OnPurchase(Record, new() { ID = 7 }, new(_world.Now, Record.level));
            Assert.Equal(0, Record.paradeID);
        }
    }

    [Fact]
    public void A_new_parade_is_introduced_after_the_clock_was_ahead()
    {
        Global.ChangeNotes(notes => notes.lastOpenedParadeTicks = notes.lastShowAppearParadeTicks = _world.Now.AddYears(1).Ticks);
        Record.lastFutureTicks = _world.Now.AddYears(1).Ticks;
        for (var day = 0; day < 8; day++)
        {
            PassDays(1);
            _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        }
        var player = new PlayerView();
        player.SetInfo(Record);
        Assert.True(UIParadeIcon.IsParadeNew(player));
    }

    /// <summary>Wins after the last wagon count, too.</summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(4, 2)]
    public void The_next_parade_asks_for_more_if_the_player_has_won_more(int wins, int next)
    {
        _world.With(new NeverEndingParadeData { ID = 1, parade = 1, goodsIDType = GoodsIDType.Reward, goodsID = 1 },
            new() { ID = 2, parade = 2, winCount = 4, goodsIDType = GoodsIDType.Reward, goodsID = 1 });
        for (var i = 0; i < wins; i++) Win();
        Assert.Equal(1, Record.paradeID);
        Take(1);
        PassDays(7);
        Assert.Equal(next, Record.paradeID);
        Take(next);
        PassDays(7);
        Assert.Equal(1, Record.paradeID);
    }

    /// <summary>`rate`: how many times each level counts, for example in a winning streak. `wagon`: goal of the next wagon.</summary>
    [Theory]
    [InlineData(6, 1, 20)]
    [InlineData(30, 1, 30)]
    [InlineData(24, 2, 45)]
    [InlineData(200, 2, 80)]
    public void Missions_are_larger_for_players_whose_levels_count_more(int wins, int rate, int wagon)
    {
        _world.With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = 20, countInDescription = true })
            .With(new DisplayDifficultyData());
        for (var i = 0; i < wins; i++) Win(rate: rate);
        Record.paradeID = 0;
        PassDays(7);
        Assert.Equal(wagon, Record.paradeMission!.GetRow()!.missionGoalCount);
        Record.paradeMission.progress = wagon - 1;
        Assert.Equal(ProtocolErrorCode.NotEnoughMissionGoal, Take(1));
        Win();
        Assert.Equal(ProtocolErrorCode.Success, Take(1));
    }

    /// <summary>After three wins in a row a level counts twice, and a very hard one three times as much. The mission's row asks for what 2.9 usual
    /// levels bring, or 5.7 for players who have time (`hasTime`). `wish`: goal of the wish.</summary>
    [Theory]
    [InlineData(39, 0, false, 300)]
    [InlineData(42, 0, false, 600)]
    [InlineData(43, 0, false, 300)]
    [InlineData(39, 1, false, 400)]
    [InlineData(39, 3, false, 600)]
    [InlineData(40, 3, false, 1200)]
    [InlineData(39, 3, true, 800)]
    [InlineData(43, 3, true, 1200)]
    [InlineData(44, 3, true, 800)]
    public void A_wish_asks_for_what_the_next_levels_bring(int hardLevel, int streak, bool hasTime, int wish)
    {
        _world.With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = hasTime ? 570 : 290, countInDescription = true })
            .With(new WinStreakData { ID = 1, streak = 3, rewardRate = 2 })
            .With(new DisplayDifficultyData { ID = 3, displayDifficultyType = DisplayDifficultyType.VeryHard, rewardRate = 3 })
            .With(new TryDifficultySequenceData { levelGroupID = Record.levelGroupID, level = hardLevel,
                displayDifficultyType = DisplayDifficultyType.VeryHard });
        Record.GetUserPlayData(LevelCategory.Main).winStreakCount = streak;
        _world.Constants.singleQuestMissionList = _world.Constants.singleQuestLargeMissionList = [5];
        _world.Constants.singleQuestLargeWinCount = hasTime ? 0 : 1;
        Assert.Equal(wish, WishRules.RefreshSingleQuest(Record, _world.Now).GetRow()!.missionGoalCount);
    }

    /// <summary>`wish`, `next`: missions of today's and tomorrow's wish. Mission 11 of a wagon asks for the same kind of thing as wish 1, mission 12
    /// for that of wish 2, and so on.</summary>
    [Theory]
    [InlineData(1, 2, 13)]
    [InlineData(3, 2, 11)]
    [InlineData(2, 3, 11)]
    public void A_wagon_avoids_the_kinds_of_mission_that_the_wishes_have(int wish, int next, int mission)
    {
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.SingleQuest })
            .With([.. Enumerable.Range(1, 3).Select(static i => new MissionTypeData { ID = i })])
            .With([.. Enumerable.Range(1, 3).SelectMany(static i => new MissionData[]
                { new() { ID = i, missionTypeID = i, missionGoalCount = 1 }, new() { ID = 10 + i, missionTypeID = i, missionGoalCount = 1 } })])
            .With([.. Enumerable.Range(1, 3).Select(static i => new NeverEndingParadeData
                { ID = i, parade = i, goodsIDType = GoodsIDType.Reward, goodsID = 1, missionID = 10 + i })]);
        _world.Constants.singleQuestMissionList = [wish, next];
        WishRules.RefreshSingleQuest(Record, _world.Now);
        Record.paradeID = 1;
        PassDays(0);
        Assert.Equal(mission, Record.paradeMission!.ID);
        Record.wish!.ID = mission - 10;
        PassDays(0);
        Assert.Equal(mission, Record.paradeMission.ID);    // a running mission stays
        Record.paradeMission.progress = 1;
        Assert.Equal(ProtocolErrorCode.Success, Take(1));
    }

    /// <summary>Each parade here has already used the mission that the tables give to the next one in this place.</summary>
    [Fact]
    public void No_wagon_has_the_mission_that_it_had_in_the_last_parade()
    {
        _world.With([.. Enumerable.Range(1, 3).Select(static i => new MissionTypeData { ID = i })])
            .With([.. Enumerable.Range(1, 3).Select(static i => new MissionData { ID = i, missionTypeID = i, missionGoalCount = 1 })])
            .With([.. Enumerable.Range(1, 3).Select(static i => new NeverEndingParadeData
                { ID = i, parade = i, goodsIDType = GoodsIDType.Reward, goodsID = 1, missionID = i })]);
        Record.paradeMissionIDs = [];
        for (var i = 0; i < 6; i++)
        {
            var last = Record.paradeMissionIDs = [Record.paradeID % 3 + 1];
            PassDays(7);
            Assert.NotEqual(last, Record.paradeMissionIDs);
        }
    }

    [Theory]
    [InlineData(3.5, 9, true)]
    [InlineData(3.5, 5, false)]
    [InlineData(2, 9, false)]
    public void A_wagon_that_is_nearly_open_is_urgent_on_the_last_day(double days, int progress, bool isUrgent)
    {
        _world.With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = 10 });
        Record.paradeMission!.progress = progress;
        PassDays(days);
        var player = new PlayerView();
        player.SetInfo(Record);
        Assert.Equal(isUrgent, new ParadeProgress().FindGoal(player)!.Value.Urgency == Urgency.EndsToday);
    }

    /// <summary>`rateBefore`: how many times each level counted in the last parade.
    /// If levels count half as much now, the mission asks for half.</summary>
    [Theory]
    [InlineData(2, 1, 100)]
    [InlineData(3.5, 1, 50)]
    [InlineData(3.5, 2, 25)]
    public void The_last_wagon_keeps_its_announced_goal_but_asks_for_less_on_the_last_day(double days, int rateBefore, int goal)
    {
        _world.With(new MissionData { ID = 5, missionTypeID = 1, missionGoalCount = 1 },
            new() { ID = 6, missionTypeID = 1, missionGoalCount = 100, countInDescription = true });
        (Record.lastParadeWinCount, Record.lastParadeMissionCount) = (10, 10 * rateBefore);
        int Ahead() => ParadeRules.GetMissionAhead(Record, DataManager.I.GetNeverEndingParadeData(2)!)!.missionGoalCount;
        Assert.Equal(100, Ahead());
        Win();
        PassDays(days);
        Assert.InRange(goal, 1, Ahead());
        Assert.Equal(days > 3 ? 50 : 100, Ahead());
        Assert.Equal(ProtocolErrorCode.Success, Take(1));
        Assert.Equal(goal, Record.paradeMission!.GetRow()!.missionGoalCount);
    }

    [Fact]
    public void An_open_wagon_waits_until_its_prize_is_taken()
    {
        Win();
        PassDays(5);
        Assert.True(ParadeRules.HasEarnedWagon(Record));
        PassDays(5);
        Assert.Equal(ProtocolErrorCode.Success, Take(1));
        Win();
        Assert.Equal(0, Record.paradeMission!.progress);    // the parade has passed
        PassDays(0);
        Assert.Equal(1, Record.GetCurrNeverEndingParadeID());
    }
}

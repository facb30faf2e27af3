using Fernwick;
using Start = Fernwick.Protocol_StartInGame;
using End = Fernwick.Protocol_EndInGame;

namespace Game.Tests;

public sealed class LevelProtocolTests : IDisposable
{
    const int Main = LevelCategory.Main;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(MakePlayer());

    public void Dispose() => _world.Dispose();

    static PlayerRecord MakePlayer()
    {
        var record = new PlayerRecord { userID = "guest2", level = 15, useReleaseLevel = true, surplusLifeDataList = [],
            lastLifeFillTicks = RichRecord.Now.Ticks };
        record.rewardedUserAssetData.life = 5;
        record.rewardedUserAssetData.coin = 1000;
        return record;
    }

    static PlayerRecord Record => RuleWorld.Record;

    static UserPlayData Play => Record.GetUserPlayData(Main);

    Start.ResponseParam Begin(Action<Start.RequestParam>? change = null)
    {
        var request = new Start.RequestParam
        {
            popupOpenTicks = _world.Now.Ticks, levelCategoryID = Main, consumeCurrencyType = CurrencyType.Life,
            releaseLevelGroupID = 1, releaseLevel = 15, fileLevelGroupID = 1, fileLevel = 15,
        };
        change?.Invoke(request);
        return _world.Ask<Start.ResponseParam>(ProtocolID.StartInGame, request);
    }

    End.ResponseParam Finish(InGameFailType failType = InGameFailType.None, Action<End.RequestParam>? change = null)
    {
        var request = new End.RequestParam
        {
            levelCategoryID = Main, consumedCurrencyType = CurrencyType.Life, isConsumed = true, applyContents = true, useWinningStreak = true,
            releaseLevelGroupID = 1, releaseLevel = 15, fileLevelGroupID = 1, fileLevel = 15,
            success = failType == InGameFailType.None, failType = failType, remainingMoveCount = 5, remainingGoalCounts = [3],
        };
        change?.Invoke(request);
        return _world.Ask<End.ResponseParam>(ProtocolID.EndInGame, request);
    }

    // ---- the start

    [Theory]
    [InlineData(5, false, false, ProtocolErrorCode.Success, 4)]
    [InlineData(0, false, false, ProtocolErrorCode.NotEnoughHeart, 0)]
    [InlineData(0, true, false, ProtocolErrorCode.Success, 0)]
    [InlineData(5, false, true, ProtocolErrorCode.Success, 5)]
    public void A_level_costs_a_life_unless_lives_are_without_limit(int lives, bool isUnlimited, bool isAutomatic, ProtocolErrorCode code, int left)
    {
        Record.rewardedUserAssetData.life = lives;
        if (isUnlimited) Record.SetTimeBasedData(TimeBasedItemType.Heart, _world.Now.AddSeconds(1).Ticks);
        var (opened, seen) = (_world.Now.Ticks, new PlayerView());
        seen.SetInfo(Record);
        Assert.Equal(code != ProtocolErrorCode.Success, LevelFare.Life.NotEnoughNow(seen, opened));
        // The player looks at the level's card for a while.
        _world.Now = _world.Now.AddSeconds(10);
        var response = Begin(request => (request.popupOpenTicks, request.autoMode) = (opened, isAutomatic));
        Assert.Equal((code, lives - left == 1), (response.errorCode, response.isConsumed));
        Assert.Equal((left, code == ProtocolErrorCode.Success), (Record.GetLife(), Record.isPlaying));
    }

    [Theory]
    [InlineData(9, false, false)]
    [InlineData(15, false, true)]
    [InlineData(15, true, false)]
    public void A_free_lesson_does_not_mention_unlimited_lives(int level, bool isConsumed, bool isUnlimited) =>
        Assert.Equal(isUnlimited, new InGameStartInfo { releaseLevelGroupID = 1, releaseLevel = level, isConsumed = isConsumed }.IsUnlimited);

    /// <summary>Level 9 begins with a lesson.</summary>
    [Theory]
    [InlineData(9, true, ProtocolErrorCode.Success)]
    [InlineData(9, false, ProtocolErrorCode.Success)]
    [InlineData(15, true, ProtocolErrorCode.NotEnoughHeart)]
    public void Nobody_needs_a_life_for_a_lesson(int level, bool isTaught, ProtocolErrorCode code)
    {
        (Record.level, Record.levelGroupID, Record.rewardedUserAssetData.life) = (level, 1, 0);
        Global.ChangeNotes(notes => notes.isOnTutorial = isTaught);
        Global.UpdatePlayer(Record);
        Assert.Equal(level == 15 || !isTaught, Global.Player!.NotEnoughLifeForLevel(_world.Now.Ticks));
        Assert.Equal(code, Begin().errorCode);
    }

    [Theory]
    [InlineData(1, false, 0, 1, 2)]
    [InlineData(2, false, 0, 0, 2)]
    [InlineData(3, false, 0, 0, 1)]
    [InlineData(3, true, 1, 1, 2)]
    public void Given_boosters_are_used_before_those_of_a_video_and_the_players_own(int wanted, bool isUnlimited, int free, int fromVideo, int owned)
    {
        Record.freePrePlayBoosterDataList.SetCount(PrePlayBoosterType.Area, 1);
        Record.videoRewardedPrePlayBoosterDataList.SetCount(PrePlayBoosterType.Area, 1);
        Record.purchasedUserAssetData.SetPrePlayBoosterData(PrePlayBoosterType.Area, 2);
        var response = Begin(request =>
        {
            (request.consumePrePlayBoosterTypes, request.consumePrePlayBoosterCounts) = ([PrePlayBoosterType.Area], [wanted]);
            if (isUnlimited) request.timeBasedItemTypes = [TimeBasedItemType.PrePlayBoosterArea];
        });
        Assert.Equal([wanted], response.inGamePrePlayBoosterCounts!);
        Assert.Equal((free, fromVideo, owned),
            (Record.GetFreePrePlayBoosterCount(PrePlayBoosterType.Area), Record.GetVideoRewardedPrePlayBoosterCount(PrePlayBoosterType.Area),
            Record.GetPrePlayBoosterCount(PrePlayBoosterType.Area)));
    }

    // ---- the end

    [Theory]
    [InlineData(InGameFailType.None, 16, 5, 1, 0)]
    [InlineData(InGameFailType.NormalFail, 15, 4, 0, 1)]
    [InlineData(InGameFailType.GiveupFail, 15, 4, 0, 1)]
    [InlineData(InGameFailType.InvalidFail, 15, 5, 0, 0)]
    public void A_victory_gives_the_life_back_and_leads_on(InGameFailType failType, int level, int lives, int wins, int losses)
    {
        Begin();
        var response = Finish(failType, request => request.bonusCoin = failType == InGameFailType.None ? 30 : 0);
        // A level without a possible move starts again at once.
        Assert.Equal((level, lives, failType == InGameFailType.InvalidFail), (Record.level, Record.GetLife(), Record.isPlaying));
        Assert.Equal((wins, losses), (Play.winStreakCount, Play.loseStreakCount));
        Assert.Equal((response.addedEnergy, wins * 30 * response.difficultyBonusRate), (Record.remainObtainedEnergy, Record.remainObtainedCoin));
        Assert.Equal((1000, wins > 0), (Record.GetCoin(), response.addedEnergy > 0));
    }

    [Fact]
    public void A_level_that_cost_nothing_gives_no_life_back()
    {
        Record.rewardedUserAssetData.life = 3;
        Record.SetTimeBasedData(TimeBasedItemType.Heart, _world.Now.AddHours(1).Ticks);
        var isConsumed = Begin().isConsumed;
        Finish(change: request => request.isConsumed = isConsumed);
        Assert.Equal((16, 3), (Record.level, Record.GetLife()));
    }

    /// <summary>Any island can be built again, which needs energy.</summary>
    [Theory, InlineData(3), InlineData(4)]
    public void Levels_bring_energy_even_after_the_last_island(int island)
    {
        _world.With(new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = 4 }).Constants.successRewardEnergyBase = 15;
        Record.mergeData.currentEpisodeID = island;
        var response = Finish();
        Assert.Equal((30, 0), (response.addedEnergy, response.addedCoin));
    }

    [Fact]
    public void A_level_that_was_won_before_is_only_played_again()
    {
        Begin();
        Finish(change: static request => request.releaseLevel = 7);
        Assert.Equal((15, 5), (Record.level, Record.GetLife()));
    }

    [Fact]
    public void A_hard_level_in_a_streak_is_worth_more()
    {
        _world.With(new TryDifficultySequenceData { levelGroupID = 1, level = 15, displayDifficultyType = DisplayDifficultyType.Hard,
            difficultySequenceID = 1 })
            .With(new DisplayDifficultyData { ID = 1, displayDifficultyType = DisplayDifficultyType.Hard, starCount = 3, rewardRate = 2 })
            .With(new WinStreakData { ID = 1, streak = 2, rewardRate = 5 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 12 });
        Play.winStreakCount = 3;
        var response = Finish();
        Assert.Equal((2, 5, 3, 30, true),
            (response.difficultyBonusRate, response.rewardRate, response.addedStarOriginal, response.addedStar, response.hotTimeApplied));
        Assert.Equal(2 * _world.Constants.successRewardEnergyBase, response.addedEnergy);
        Assert.Equal(2 * 5 * _world.Constants.forestLeagueDisplayDifficultyPoint[1], response.addedForestLeagueScore);
    }

    /// <summary>`minutes`: since the level began. `left`: minutes until double time ends, negative if it has ended.
    /// Streaks only count in main levels.</summary>
    [Theory]
    [InlineData(2, 10, 0, 2)]
    [InlineData(2, -1, 0, 2)]
    [InlineData(2, -5, 0, 1)]
    [InlineData(2, 10, 5, 5)]
    [InlineData(2, 10, 5, 2, LevelCategory.GrandCarnival)]
    public void A_level_begun_in_double_time_counts_double_or_by_its_streak(int minutes, int left, int streakRate, int expected,
        int category = LevelCategory.Main)
    {
        _world.With(new WinStreakData { ID = 1, streak = 2, rewardRate = streakRate })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 12 });
        _world.Constants.hotTimeRewardRate = 2;
        Play.winStreakCount = 3;
        Record.SetTimeBasedData(TimeBasedItemType.HotTime, _world.Now.AddMinutes(left).Ticks);
        var response = Finish(change: request =>
            (request.applyContents, request.beganTicks, request.levelCategoryID, request.useWinningStreak) =
                (true, _world.Now.AddMinutes(-minutes).Ticks, category, category == LevelCategory.Main));
        Assert.Equal((expected, expected > 1), (response.rewardRate, response.hotTimeApplied));
    }

    /// <summary>If the level did not begin in double time, the player got and used the double time in other levels meanwhile.</summary>
    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void Double_time_only_counts_for_a_resting_level_that_began_in_it(bool beganInIt, int expected)
    {
        _world.Constants.hotTimeRewardRate = 2;
        Record.SetTimeBasedData(TimeBasedItemType.HotTime, _world.Now.AddMinutes(-1).Ticks);
        var resting = new RestingLevel { level = { startInfo = { activatedTimeBasedTypes = beganInIt ? [TimeBasedItemType.HotTime] : [] } } };
        _world.Ask<AResponseParam>(ProtocolID.GoOnInLevel, Protocol_GoOnInLevel.RequestParam.For(resting, isGone: false));
        Assert.True(Record.isPlaying);
        Assert.Equal(expected, Finish(change: request => request.beganTicks = _world.Now.AddHours(-12).Ticks).rewardRate);
    }

    [Fact]
    public void Boosters_that_were_used_are_paid_and_the_others_come_back()
    {
        Record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Dart, 3);
        Record.freeBoosterDataList.SetCount(BoosterIDs.Bowling, 2);
        Finish(InGameFailType.NormalFail, static request =>
        {
            (request.usedBoosterIDs, request.usedBoosterCounts, request.usedBoosterFrees) =
                ([BoosterIDs.Dart, BoosterIDs.Bowling], [2, 0], [false, true]);
            (request.unusedPrePlayBoosterTypes, request.unusedPrePlayBoosterCounts) = ([PrePlayBoosterType.Line], [1]);
        });
        Assert.Equal((1, 0, 1),
            (Record.GetBoosterCount(BoosterIDs.Dart), Record.GetFreeBoosterCount(BoosterIDs.Bowling),
            Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line)));
    }

    /// <summary>The game may have begun the level by itself, so the player must not pay for it.</summary>
    [Theory]
    [InlineData(false, 4, 1)]
    [InlineData(true, 5, 0)]
    public void A_level_that_nobody_has_touched_costs_nothing(bool isUntouched, int lives, int losses)
    {
        Begin();
        Finish(InGameFailType.GiveupFail, request => (request.isUntouched, request.paidCurrency) = (isUntouched, CurrencyType.Life));
        Assert.Equal((lives, losses), (Record.GetLife(), Play.loseStreakCount));
    }

    [Theory]
    [InlineData(11, 0)]
    [InlineData(13, 1)]
    [InlineData(15, 3)]
    [InlineData(40, 3)]
    public void A_streak_counts_from_the_level_that_opens_it(int level, int streak)
    {
        _world.With(new WinStreakData { ID = 1, streak = 1 }, new() { ID = 2, streak = 3 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.WinningStreak, openLevel = 12 });
        Assert.Equal(streak, PlayerRules.GetWinStreakCountForData(10, level));
    }

    // ---- the difficulty

    [Fact]
    public void Each_loss_takes_the_next_difficulty_and_the_last_ones_repeat_until_a_victory()
    {
        _world.With(new TryDifficultySequenceData { levelGroupID = 1, level = 15, difficultySequenceID = 1 })
            .With(new DifficultySequenceTemplateData { ID = 1, p1 = 1009, p2 = 1008, p3 = 1007, p4 = 1006, p5 = 1005 })
            .With<LoseStreakThresholdData>();
        _world.Constants.tryDifficultyIndexLoopFromLast = 2;
        var walk = new List<int>();
        for (var i = 0; i < 8; i++)
        {
            Finish(InGameFailType.GiveupFail);
            walk.Add(Play.tryDifficultySignedIndex);
        }
        Assert.Equal([1, 2, 3, 4, 2, 3, 4, 2], walk);
        Finish();
        Assert.Equal((0, false), (Play.tryDifficultySignedIndex, Play.arrivedTryDifficultySequenceEnd));
    }

    /// <summary>`tries`: usual number of tries for the level. Levels that take only one don't become easier,
    /// but still count as one of the next levels.</summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(1, 0)]
    public void After_a_long_absence_the_next_levels_are_easier_too(int tries, int step)
    {
        _world.With(new AccessTimeDiffData { ID = 7, decreaseDifficulty = 1, additiveLevelCondition_TargetTryCountMin = 2 })
            .With(new TryDifficultySequenceData { levelGroupID = 1, level = 16, difficultySequenceID = 1, targetTryCount = tries })
            .With(new DifficultySequenceTemplateData { ID = 1, p1 = 1009, p2 = 1005 })
            .With<WinStreakThresholdData>().With<HardWinStreakThresholdData>();
        (Record.accessTimeDiffDataID, Record.remainAccessTimeDiffDataApplyCount) = (7, 2);
        Finish();
        Assert.Equal((step, 1, 7), (Play.tryDifficultySignedIndex, Record.remainAccessTimeDiffDataApplyCount, Record.accessTimeDiffDataID));
    }

    [Theory]
    [InlineData(3, 1, 2)]
    [InlineData(3, 2, 1)]
    [InlineData(1, 1, -1)]
    [InlineData(0, 1, -1)]
    [InlineData(0, 2, -2)]
    [InlineData(3, -1, 3)]
    [InlineData(-1, -1, 0)]
    [InlineData(0, -5, 3)]
    public void Steps_of_a_sequence_with_the_same_difficulty_are_skipped(int from, int harder, int expected)
    {
        var template = new DifficultySequenceTemplateData { n2 = 1014, n1 = 1012, p1 = 1009, p2 = 1009, p3 = 1005, p4 = 1003 };
        Assert.Equal(expected, harder > 0
            ? DifficultyRules.FindUpTryDifficultyIndex(template, harder, from) : DifficultyRules.FindDownTryDifficultyIndex(template, -harder, from));
    }

    /// <summary>Uses the tables that the game ships. Streaks lead to harder tries, but after a loss no try is harder than usual.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Winning_streaks_make_levels_harder_and_losses_never_do(int sequence)
    {
        DataManager.Init();
        ConstDataManager.Init();
        _world.With(new TryDifficultySequenceData { levelGroupID = 1, level = 15, difficultySequenceID = sequence },
            new TryDifficultySequenceData { levelGroupID = 1, level = 40, difficultySequenceID = sequence });
        var designed = DifficultyRules.GetTemplate(DataManager.I.GetTryDifficultySequenceData(1, 15))!;
        for (var from = -designed.GetSequence_Backward().Length; from <= 0; from++)
        {
            var record = new PlayerRecord();
            record.GetUserPlayData(Main).tryDifficultySignedIndex = from;
            var walk = new List<int>();
            for (var losses = 0; losses < 6; losses++)
            {
                Protocol_EndInGame.UpdateDifficultiesForFail(new() { levelCategoryID = Main, fileLevelGroupID = 1, fileLevel = 15,
                    failType = InGameFailType.NormalFail, remainingGoalCounts = [20] }, record, record.GetUserPlayData(Main).loseStreakScore);
                walk.Add(record.GetUserPlayData(Main).tryDifficultySignedIndex);
            }
            Assert.True(walk[0] >= 0, $"After {from}: {string.Join(' ', walk)}");
            Assert.Equal(walk.Order(), walk);
            Assert.Equal(designed.GetSequence_Forward().Length - 1, walk[^1]);
        }
    }

    /// <summary>Uses the tables that the game ships. After wins with the last moves, the next level is as hard as designed.</summary>
    [Theory]
    [InlineData(10, -1)]
    [InlineData(4, 0)]
    public void Only_clear_victories_lead_to_a_harder_level(int movesLeft, int expected)
    {
        DataManager.Init();
        ConstDataManager.Init();
        var record = new PlayerRecord { useReleaseLevel = true, level = 8 };
        var play = record.GetUserPlayData(Main);
        for (var wins = 0; wins < 2; wins++)
        {
            Protocol_EndInGame.UpdateDifficultiesForSuccess(new() { levelCategoryID = Main, remainingMoveCount = movesLeft }, record, record.level++,
                play.winStreakScore);
        }
        Assert.Equal(expected, play.tryDifficultySignedIndex);
    }

    // ---- missions

    [Fact]
    public void Progress_beyond_the_goal_of_a_fair_task_is_kept_for_the_next()
    {
        _world.With<TryDifficultySequenceData>()
            .With(new MissionTypeData { ID = 1, missionAchieveMethod = MissionAchieveMethod.DestroyElement, elementIDs = [1, 2] })
            .With(new MissionData { ID = 1, missionTypeID = 1, missionGoalCount = 20 })
            .With(new BasicMissionData { ID = 1, sequenceID = 1, missionCountWeight = 2, moveCountWeight = 3 })
            .With(new BasicMissionSequenceData { ID = 1, missionID = 1 })
            .With([.. Enum.GetValues<ContentsOpenType>().Select((type, i) =>
                new ContentsOpenData { ID = i, contentsOpenType = type, openLevel = type == ContentsOpenType.BasicMission ? 1 : 999 })]);
        Record.basicMissionData = new() { ID = 1, UID = 1, currentSequence = 0, currentMissionData = new() { ID = 1, UID = 8 },
            basicMissionEndTicks = DateTime.MaxValue.Ticks };

        // The 4 destroyed pieces count twice. The 2 remaining moves count three times, also for a colour that the level didn't have.
        var response = Finish(change: static request => (request.destroyedElementIDs, request.destroyedElementCounts, request.remainingMoveCount) =
            ([1, 7], [4, 9], 2));
        var mission = Record.basicMissionData;
        Assert.Equal((20, true, 0), (mission.currentMissionData!.progress, mission.currentMissionData.isAchieved, mission.remainingProgress));
        Assert.Equal([(8u, 4)], response.missionOriginObtainedInfoList);
        Finish(InGameFailType.NormalFail, static request => (request.destroyedElementIDs, request.destroyedElementCounts) = ([1], [4]));
        Assert.Equal(0, Record.basicMissionData.remainingProgress);
        Finish(change: static request => (request.destroyedElementIDs, request.destroyedElementCounts, request.remainingMoveCount) = ([1], [4], 0));
        Assert.Equal((20, 8), (Record.basicMissionData.currentMissionData!.progress, Record.basicMissionData.remainingProgress));
    }

    [Theory]
    [InlineData(31, false)]
    [InlineData(32, true)]
    [InlineData(32, false, true)]
    public void The_parade_begins_when_the_player_reaches_its_level(int level, bool begins, bool isOpen = false)
    {
        Record.level = level;
        if (isOpen) Record.openContentsDataList.Add(new() { contentsOpenType = ContentsOpenType.NeverEndingParade });
        Record.paradeStartTicks = _world.Now.AddDays(-3).Ticks;
        Finish(change: request => (request.releaseLevel, request.fileLevel) = (level, level));
        Assert.Equal((level + 1, begins), (Record.level, Record.paradeStartTicks == _world.Now.Ticks));
    }

    // ---- items that are unlimited for a time

    /// <summary>`moves`: seconds by which the clock moves in the level.
    /// Setting the clock back changes nothing in the time of unlimited items.</summary>
    [Theory]
    [InlineData(270, 30)]
    [InlineData(240, 230)]
    [InlineData(260, 20, 20)]
    [InlineData(240, 40, 40, 8 * 3600)]
    [InlineData(250, 50, -3600)]
    [InlineData(250, -50, 50)]
    [InlineData(240, 50, -3600, 3600, -3600, 3600)]
    public void A_level_uses_up_a_minute_of_unlimited_items_at_most(int left, params int[] moves)
    {
        TimeBasedItemType[] all = [TimeBasedItemType.Heart, TimeBasedItemType.HotTime, TimeBasedItemType.PrePlayBoosterArea];
        Record.UpdateOpenContents(Record.level);
        foreach (var type in all) Record.AddTimeBasedItem(type, 300);
        Begin();
        foreach (var seconds in moves)
        {
            _world.Now = _world.Now.AddSeconds(seconds);
            var before = Left();
            _world.Ask<AResponseParam>(ProtocolID.ContinueInGame, new Protocol_ContinueInGame.RequestParam { isPaid = true });
            Assert.Equal(before, Left());
        }
        Assert.Equal([left, left, left], Left());
        Finish(InGameFailType.NormalFail);
        _world.Now = _world.Now.AddHours(1);
        Begin();
        _world.Now = _world.Now.AddSeconds(100);
        Assert.Equal([left - 60, left - 60, left - 60], Left());

        int[] Left() => [.. all.Select(static type => (int)(Record.GetTimeLeft(type) / TimeSpan.TicksPerSecond))];
    }

    /// <summary>`waitingLevel`: level that was kept on this computer. The player may have gone on to another one elsewhere.</summary>
    [Theory]
    [InlineData(15, 240)]
    [InlineData(14, 300)]
    public void The_time_of_unlimited_items_used_before_a_kill_only_counts_for_the_level_in_play(int waitingLevel, int left)
    {
        Record.AddTimeBasedItem(TimeBasedItemType.Heart, 300);
        Begin();
        _world.Ask<AResponseParam>(ProtocolID.GetPlayerRecord, new Protocol_GetPlayerRecord.RequestParam
        {
            useReleaseLevel = true, waitingLevel = new() { levelCategoryID = Main, releaseLevel = waitingLevel },
            waitingLevelTicks = TimeSpan.TicksPerMinute,
        });
        Assert.Equal(left * TimeSpan.TicksPerSecond, Record.GetTimeLeft(TimeBasedItemType.Heart));
    }

    [Fact]
    public void The_time_of_unlimited_items_stands_still_while_the_game_explains_something()
    {
        Record.AddTimeBasedItem(TimeBasedItemType.Heart, 300);
        Begin();
        Pass(10, left: 290);
        GameTimeManager.IsExplaining = true;
        Pass(40, left: 290);
        _world.Ask<AResponseParam>(ProtocolID.ContinueInGame, new Protocol_ContinueInGame.RequestParam { isPaid = true });
        Pass(40, left: 290);
        GameTimeManager.IsExplaining = false;
        Pass(20, left: 270);
        Finish();
        Pass(20, left: 270);

        void Pass(int seconds, int left)
        {
            _world.Now = _world.Now.AddSeconds(seconds);
            Assert.Equal(left * TimeSpan.TicksPerSecond, Record.GetTimeLeft(TimeBasedItemType.Heart));
        }
    }

    // ---- between levels

    [Fact]
    public void The_chest_behind_a_level_is_opened_once()
    {
        _world.With(new GameRewardData { ID = 1, gold = 50 })
            .With(new LevelMilestoneRewardData { ID = 20, rewardID = 1 }, new() { ID = 30, rewardID = 1 });
        Assert.Equal([1000, 1050, 1050, 1050, 1100], new[] { 20, 21, 21, 22, 31 }.Select(level =>
        {
            Record.level = level;
            _world.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward,
                new Protocol_GetLevelMilestoneReward.RequestParam());
            return Record.GetCoin();
        }));
    }

    [Theory]
    [InlineData(1000, 0, 0, 100, ProtocolErrorCode.Success)]
    [InlineData(1000, 7, 0, 420, ProtocolErrorCode.Success)]
    [InlineData(0, 7, 1, 0, ProtocolErrorCode.Success)]
    [InlineData(99, 0, 0, 0, ProtocolErrorCode.NotEnoughGold)]
    public void Each_further_continue_costs_more_but_a_video_pays_for_it(int coins, int continues, int videos, int price, ProtocolErrorCode code)
    {
        Record.rewardedUserAssetData.coin = coins;
        var response = _world.Ask<Protocol_ContinueInGame.ResponseParam>(ProtocolID.ContinueInGame,
            new Protocol_ContinueInGame.RequestParam { continueCount = continues, rewardVideoCount = videos });
        Assert.Equal((coins - price, price, code), (Record.GetCoin(), response.consumed, response.errorCode));
    }

    [Fact]
    public void Coins_that_levels_have_brought_are_credited_once()
    {
        Record.remainObtainedCoin = 30;
        var first = _world.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(ProtocolID.ProcessRemainingMainLevelCategoryReward,
            new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam());
        var second = _world.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(ProtocolID.ProcessRemainingMainLevelCategoryReward,
            new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam());
        Assert.Equal((30, 0, ProtocolErrorCode.Fail), (first.addedCoin, first.addedEnergy, second.errorCode));
        Assert.Equal(1030, Record.GetCoin());
    }

    [Fact]
    public void Coins_not_credited_yet_can_be_spent_and_are_there_in_the_next_level()
    {
        Record.ConsumeCoin(990);
        Record.remainObtainedCoin = 100;
        _world.Ask<Protocol_ContinueInGame.ResponseParam>(ProtocolID.ContinueInGame, new Protocol_ContinueInGame.RequestParam());
        Assert.Equal((10, 0), (Record.GetCoin(), Record.remainObtainedCoin));
        var energy = Record.GetEnergy();
        (Record.remainObtainedCoin, Record.remainObtainedEnergy) = (30, 5);
        for (var time = 0; time < 2; time++)
        {
            Begin();
            Assert.Equal((40, energy + 5), (Record.GetCoin(), Record.GetEnergy()));
        }
    }
}

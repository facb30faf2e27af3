using Fernwick;

namespace Game.Tests;

/// <summary>Courses of levels beside the main line: the carnival and the arena.</summary>
public sealed class CarnivalAndArenaTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 50, useReleaseLevel = true, nextMissionUID = 1,
        surplusLifeDataList = [] });

    public CarnivalAndArenaTests()
    {
        // Levels 1 to 100, where every third takes two tries.
        _world.With([.. Enum.GetValues<ContentsOpenType>().Select(static (type, i) => new ContentsOpenData { ID = i, contentsOpenType = type })])
            .With(new VersionData { ID = GameBuild.ApplicationVersion, maxLevel = 100 })
            .With([.. Enumerable.Range(1, 100).Select(static level =>
                new ReleaseLevelData { releaseGroup = 1, releaseLevel = level, fileGroup = 1, fileLevel = level })])
            .With([.. Enumerable.Range(1, 100).Select(static level => new TryDifficultySequenceData
            {
                levelGroupID = 1, level = level, targetTryCount = level % 3 == 0 ? 2 : 1, noAllStarArena = level == 2,
            })])
            .With([.. from category in new[] { 2, 3 } from stage in new[] { 2, 1 } from level in new[] { 3, 1, 2 }
                select new LevelCategoryStageLevelData
                {
                    levelCategoryID = category, stage = stage, level = level, targetTryCounts = [level == 3 ? 2 : 1], rewardID = stage,
                }])
            .With(new RandomLevelListData { ID = 1, randomLevelList = [.. Enumerable.Range(1, 60)] },
                new() { ID = 2, randomLevelList = [.. Enumerable.Range(61, 40)] })
            .With(new TutorialData
            {
                ID = 1, levelIDType = LevelIDType.Release, levelGroupID = 1, level = 36, conditionType = TutorialConditionType.InGamePlayStart,
            })
            .With(new GameRewardData { ID = 1, gold = 10 }, new() { ID = 2, gold = 100 })
            .With(new AllStarArenaRewardData { ID = 1, groupID = 7, rank = 3, rewardID = 1 },
                new() { ID = 2, groupID = 7, rank = 1, rewardID = 2 });
        var constants = _world.Constants;
        (constants.grandCarnivalRandomLevelNearCurrLevelThreshold, constants.grandCarnivalRandomLevelMinReleaseLevel) = (10, 1);
        constants.grandCarnivalRandomLevelKnownLevels = 0;
        (constants.allStarArenaRandomLevelNearCurrLevelThreshold, constants.allStarArenaRandomLevelMinReleaseLevel, constants.allStarArenaRoundMax) =
            (10, 1, 5);
    }

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    static string Describe(ALevelCategoryPlayData run) =>
        string.Join(" / ",
            run.stageDataList.Select(static stage => string.Join(' ', stage.levelDataList.Select(static level => level.releaseLevel))));

    [Fact]
    public void The_carnival_uses_levels_that_the_player_has_won()
    {
        using var errors = new Errors();
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Assert.Equal("38 37 39 / 35 34 33", Describe(Record.grandCarnivalPlayData!));
        for (var i = 0; i < 10; i++)
        {
            GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
            Assert.Distinct(Record.grandCarnivalPlayData!.GetReleaseLevelList());
        }
        Assert.All(Record.grandCarnivalPlayData!.GetReleaseLevelList(), static level => Assert.InRange(level, 1, 39));
        Assert.Empty(errors.Messages);
    }

    /// <summary>`known`: number of recently won levels that the carnival should leave out. It never leaves out more than half of all levels. `last`:
    /// the highest level that it may use.</summary>
    [Theory]
    [InlineData(20, 29)]
    [InlineData(100, 24)]
    public void The_carnival_leaves_out_the_levels_won_last(int known, int last)
    {
        _world.Constants.grandCarnivalRandomLevelKnownLevels = known;
        for (var i = 0; i < 5; i++)
        {
            GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
            Assert.All(Record.grandCarnivalPlayData!.GetReleaseLevelList(), level => Assert.InRange(level, 1, last));
        }
    }

    [Fact]
    public void A_carnival_is_complete_even_without_lists_of_levels()
    {
        using var errors = new Errors();
        _world.With<RandomLevelListData>();
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Assert.Equal(6, Record.grandCarnivalPlayData!.GetReleaseLevelList().Distinct().Count());
        Assert.Single(errors.Messages);
    }

    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(2, 0, true)]
    [InlineData(2, 1, false)]
    public void A_carnival_ends_on_monday_unless_stars_wait(int days, int stars, bool isNew)
    {
        _world.Now = new(2026, 3, 14, 9, 0, 0, DateTimeKind.Utc);
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Record.grandCarnivalPlayData!.remainObtainedStar = stars;
        Assert.Equal(isNew, GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now.AddDays(days)));
    }

    /// <summary>`days`: days until the player comes again. `stage`, `level`: wagon and level at which the player has stopped. `nextStage`,
    /// `nextLevel`: where the player begins in the new wagons.</summary>
    [Theory]
    [InlineData(7, 2, 2, 2, 2)]
    [InlineData(7, 1, 3, 1, 3)]
    [InlineData(18, 2, 2, 2, 2)]
    [InlineData(22, 2, 2, 1, 1)]
    [InlineData(7, 0, 0, 1, 1)]
    public void The_next_carnival_goes_on_where_the_last_one_was_left(int days, int stage, int level, int nextStage, int nextLevel)
    {
        _world.Now = new(2026, 3, 10, 9, 0, 0, DateTimeKind.Utc);
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        var run = Record.grandCarnivalPlayData!;
        var (won, open) = (run.stageDataList[0], run.stageDataList[1].levelDataList[1].releaseLevel);
        (run.currStage, run.currLevel) = (stage, level);
        Assert.True(GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now.AddDays(days)));
        Assert.Equal((nextStage, nextLevel), (run.currStage, run.currLevel));
        Assert.Equal([1, 2], run.stageDataList.Select(static wagon => wagon.stage));
        Assert.Equal(nextStage > 1, run.stageDataList[0] == won);
        Assert.NotEqual(open, run.stageDataList[1].levelDataList[1].releaseLevel);
    }

    /// <summary>A wagon has eight levels, or four for players who win less, with a present halfway and one at the end. `wins`: levels won in the days
    /// before the wagon came. `level`: the player's next level in it. `nextWins`, `nextLevel`: the same for the new wagon.</summary>
    [Theory]
    [InlineData(27, 4, 0, 2)]
    [InlineData(27, 5, 0, 3)]
    [InlineData(27, 8, 0, 4)]
    [InlineData(0, 2, 27, 2)]
    [InlineData(0, 3, 27, 5)]
    public void A_wagon_of_another_length_keeps_the_presents_not_won_yet(int wins, int level, int nextWins, int nextLevel)
    {
        _world.With([.. Enumerable.Range(1, 8).Select(static place => new LevelCategoryStageLevelData
        {
            levelCategoryID = 2, stage = 1, level = place, winCount = place % 4 is 1 or 2 ? 27 : 0, targetTryCounts = [1],
            rewardID = place switch { 4 => 1, 8 => 2, _ => 0 },
        })]);
        Record.paradeWinCount = wins;
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Record.grandCarnivalPlayData!.currLevel = level;
        Record.paradeWinCount = nextWins;
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Assert.Equal(nextLevel, Record.grandCarnivalPlayData.currLevel);
    }

    /// <summary>`stars`: won levels of the carnival that are not paid yet.</summary>
    [Theory]
    [InlineData(50, 0, true, false)]
    [InlineData(101, 0, true, true)]
    [InlineData(101, 1, true, false)]
    [InlineData(101, 0, false, false)]
    public void After_the_last_level_new_wagons_come_once_the_old_ones_are_paid(int level, int stars, bool isFinished, bool isNew)
    {
        _world.Now = new(2026, 3, 10, 9, 0, 0, DateTimeKind.Utc);
        Record.level = level;
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        var run = Record.grandCarnivalPlayData!;
        run.remainObtainedStar = stars;
        if (isFinished) (run.currStage, run.currLevel) = (0, 0);
        Assert.Equal(isNew, GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now.AddMinutes(1)));
    }

    /// <summary>Looks at the prize of the last wagon, first on a Tuesday at noon. `wins`, `hours`: levels won before each further look, and hours
    /// that pass after them. `coins`: the prize at each look. In the morning after small presents were won,
    /// new wagons with large presents are there.</summary>
    [Theory]
    [InlineData(new[] { 1, 1, 23, 1 }, new[] { 2, 2, 2, 2 }, new[] { 100, 10, 10, 100, 10 })]
    [InlineData(new[] { 1, 23 }, new[] { 2, 0 }, new[] { 100, 10, 100 })]
    [InlineData(new[] { 1, 23, 1, 1 }, new[] { 2, 1, 1, 1 }, new[] { 100, 10, 100, 100, 10 })]
    public void Large_presents_are_won_once_a_day_and_small_ones_after_them(int[] hours, int[] wins, int[] coins)
    {
        _world.With([.. from stage in new[] { 1, 2 } select new LevelCategoryStageLevelData
        {
            levelCategoryID = 2, stage = stage, level = 1, targetTryCounts = [1], rewardID = 2, rewardBoxLevel = RewardBoxLevel.Level3,
            smallRewardID = 1, smallRewardBoxLevel = RewardBoxLevel.Level1,
        }]);
        (Record.level, _world.Now) = (101, new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc));
        GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now);
        List<int> shown = [Look()];
        foreach (var (hour, won) in hours.Zip(wins))
        {
            for (var i = 0; i < won; i++)
            {
                Record.grandCarnivalPlayData!.remainObtainedStar = 1;
                _world.Ask<AResponseParam>(ProtocolID.ClearGrandCarnivalLevel, new Protocol_ClearGrandCarnivalLevel.RequestParam());
            }
            _world.Now = _world.Now.AddHours(hour);
            GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now);
            shown.Add(Look());
        }
        Assert.Equal(coins, shown);

        static int Look() => DataManager.I.GetRewardData(Record.grandCarnivalPlayData!.stageDataList[1].levelDataList[0].rewardID)!.gold;
    }

    /// <summary>A new day replaces small presents by large ones at the same levels. `levels`: each level with its reward.</summary>
    [Theory]
    [InlineData(26, "1:0 2:2")]
    [InlineData(27, "1:0 2:0 3:2")]
    public void Players_who_win_little_need_fewer_levels_for_the_same_presents(int wins, string levels)
    {
        _world.With([.. Enumerable.Range(1, 3).Select(static level => new LevelCategoryStageLevelData
        {
            levelCategoryID = 2, stage = 1, level = level, winCount = level == 2 ? 27 : 0, targetTryCounts = [1], rewardID = level == 3 ? 2 : 0,
        })]);
        Record.paradeWinCount = wins;
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Assert.Equal(levels, Look());
        Record.grandCarnivalPlayData!.hasSmallPresents = true;
        foreach (var level in Record.grandCarnivalPlayData.stageDataList[0].levelDataList) level.rewardID = 1;
        GrandCarnivalRules.CheckRefreshGrandCarnival(Record, _world.Now);
        Assert.Equal(levels, Look());

        static string Look() => string.Join(' ', Record.grandCarnivalPlayData!.stageDataList[0].levelDataList
            .Select(static level => $"{level.stageLevel}:{level.rewardID}"));
    }

    /// <summary>Logs name a level of the carnival by this number.</summary>
    [Theory]
    [InlineData(26, 4)]
    [InlineData(27, 6)]
    public void The_levels_of_a_carnival_are_counted_through_all_wagons(int wins, int count)
    {
        _world.With([.. from stage in new[] { 1, 2 } from level in new[] { 1, 2, 3 }
            select new LevelCategoryStageLevelData
                { levelCategoryID = 2, stage = stage, level = level, winCount = level == 2 ? 27 : 0, targetTryCounts = [1] }]);
        Record.paradeWinCount = wins;
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        var run = Record.grandCarnivalPlayData!;
        List<int> places = [];
        do places.Add(run.GetPlace(run.currStage, run.currLevel));
        while (run.GoNextLevel());
        Assert.Equal(Enumerable.Range(1, count), places);
    }

    /// <summary>After the end of the wagons, the player may try the lost level once more.</summary>
    [Theory]
    [InlineData(LevelCategory.GrandCarnival, 1)]
    [InlineData(LevelCategory.Main, 2)]
    public void Wagons_stay_after_their_end_if_the_player_has_just_lost_one_of_their_levels(int lostCategory, uint run)
    {
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        _world.Now = _world.Now.AddDays(8);
        new GrandCarnivalEvent().OnTimePassed(Record, new EndedLevel(_world.Now, Record.level,
            new Protocol_EndInGame.RequestParam { levelCategoryID = lostCategory, applyContents = true }));
        Assert.Equal(run, Record.grandCarnivalPlayData!.UID);
        new GrandCarnivalEvent().OnTimePassed(Record, new(_world.Now, Record.level));
        Assert.Equal(2u, Record.grandCarnivalPlayData.UID);
    }

    [Fact]
    public void Each_level_of_the_carnival_pays_once_and_the_last_brings_the_skills()
    {
        _world.With(new SkillGroupData { ID = 1, skillIDs = [8] });
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Record.grandCarnivalPlayData!.stageDataList[0].levelDataList[0].skillID = 8;
        (Record.remainObtainedCoin, Record.userSkillData) = (5, new());
        for (var i = 0; i < 6; i++)
        {
            Record.grandCarnivalPlayData!.remainObtainedStar = 1;
            Clear();
            Clear();
        }
        Assert.Equal(5 + 3 * 10 + 3 * 100, Record.GetCoin());
        Assert.Equal((1, true, true),
            (Record.contests.grandCarnivalClearCount, Record.grandCarnivalPlayData!.IsFinished(), Record.userSkillData!.HasSkill(8)));

        void Clear() =>
            _world.Ask<Protocol_ClearGrandCarnivalLevel.ResponseParam>(ProtocolID.ClearGrandCarnivalLevel,
                new Protocol_ClearGrandCarnivalLevel.RequestParam());
    }

    /// <summary>An update may bring shorter wagons.</summary>
    [Fact]
    public void Running_wagons_keep_their_length_and_their_presents()
    {
        using var errors = new Errors();
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        _world.With(new LevelCategoryStageLevelData { levelCategoryID = 2, stage = 1, level = 1, targetTryCounts = [1], rewardID = 2 });
        (Record.grandCarnivalPlayData!.currLevel, Record.grandCarnivalPlayData.remainObtainedStar) = (3, 1);
        _world.Ask<AResponseParam>(ProtocolID.ClearGrandCarnivalLevel, new Protocol_ClearGrandCarnivalLevel.RequestParam());
        Assert.Equal((10, 2, 1), (Record.GetCoin(), Record.grandCarnivalPlayData.currStage, Record.grandCarnivalPlayData.currLevel));
        Assert.Empty(errors.Messages);
    }

    [Fact]
    public void An_arena_has_a_level_for_each_round_and_new_ones_when_its_course_is_over()
    {
        _world.Connect();
        Assert.True(AllStarArenaRules.CheckRefreshAllStarArena(Record));
        var run = Record.allStarArenaPlayData!;
        Assert.Equal("1 4 3 / 5 7", Describe(run));
        Assert.False(AllStarArenaRules.CheckRefreshAllStarArena(Record));
        (run.currRound, run.currStage) = (4, 3);
        Assert.True(AllStarArenaRules.CheckRefreshAllStarArena(Record));
        Assert.Equal("8 10", Describe(run));
        var play = Record.GetUserPlayData(LevelCategory.AllStarArena);
        play.loseStreakCount = 2;
        _world.Now = _world.Now.AddHours(_world.Constants.allStarArenaLengthInHours);
        Assert.True(AllStarArenaRules.CheckRefreshAllStarArena(Record));
        Assert.Equal((1, 2u, 7, 0), (run.currRound, run.UID, run.rewardGroupID, play.loseStreakCount));
    }

    [Fact]
    public void An_arena_without_a_level_stays_closed()
    {
        _world.Connect();
        Record.level = 101;
        AllStarArenaRules.CheckRefreshAllStarArena(Record);
        Assert.True(IsOpen());
        Record.allStarArenaPlayData!.stageDataList.Clear();
        Assert.False(IsOpen());

        static bool IsOpen()
        {
            var view = new PlayerView();
            view.SetInfo(Record);
            return AllStarArenaStandings.IsAllStarArenaEnabled(view);
        }
    }

    /// <summary>The levels of the last carnival only come if there are no others.
    /// They are known even after the wagons have changed twice on one day.</summary>
    [Fact]
    public void The_arena_avoids_the_levels_of_the_last_carnival()
    {
        _world.Connect();
        var usual = DrawArena();
        Record.grandCarnivalPlayData = new()
        {
            stageDataList = [new() { stage = 1, levelDataList = usual.ConvertAll(static level =>
                new ALevelCategoryPlayData.LevelData { releaseLevel = level }) }],
        };
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        GrandCarnivalRules.RefreshGrandCarnival(Record, _world.Now);
        Assert.Empty(DrawArena().Intersect(usual));

        Record.grandCarnivalPlayData = new() { previousLevels = [.. Enumerable.Range(1, 100)] };
        Assert.Equal(usual, DrawArena());

        static List<int> DrawArena()
        {
            Record.allStarArenaPlayData = null;
            AllStarArenaRules.CheckRefreshAllStarArena(Record);
            return Record.allStarArenaPlayData!.GetReleaseLevelList();
        }
    }

    /// <summary>Players who joined the arena before the update can play until its old end.</summary>
    [Theory]
    [InlineData(AllStarArenaSequence.None, 10)]
    [InlineData(AllStarArenaSequence.IsPlaying, 20)]
    public void An_arena_keeps_its_rounds_when_an_update_shortens_arenas(AllStarArenaSequence sequence, int hoursLeft)
    {
        _world.Connect();
        (_world.Constants.allStarArenaLengthInHours, _world.Now) = (20, Crowd.FirstArena.AddHours(20_000));
        AllStarArenaRules.CheckRefreshAllStarArena(Record);
        var run = Record.allStarArenaPlayData!;
        (run.currRound, _world.Constants.allStarArenaLengthInHours, Record.contests.allStarData.sequence) = (2, 10, sequence);
        AllStarArenaRules.CheckRefreshAllStarArena(Record);
        Assert.Equal((1u, 2, _world.Now.AddHours(hoursLeft).Ticks), (run.UID, run.currRound, run.endTicks));
    }

    /// <summary>Earlier versions lent the skills to everybody.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(12, true)]
    public void Skills_lent_by_the_arena_are_kept_by_those_who_have_played_there(int trophies, bool keeps)
    {
        _world.With(new SkillGroupData { ID = 1, skillIDs = [8] })
            .With(new LevelCategoryStageLevelData { levelCategoryID = LevelCategory.AllStarArena, stage = 1, level = 1, skillID = 8 });
        Record.contests.allStarData.arenaAccumulatedTrophy = trophies;
        AllStarArenaRules.KeepLentSkills(Record);
        Record.contests.allStarData.arenaAccumulatedTrophy = 12;
        AllStarArenaRules.KeepLentSkills(Record);
        Assert.Equal(keeps, Record.userSkillData!.HasSkill(8));
    }

    [Fact]
    public void The_gift_for_joining_an_arena_and_each_round_count_once()
    {
        _world.Connect();
        _world.With(new AllStarArenaTryCountData { tryCount = 1, trophyCount = 3 });
        AllStarArenaRules.CheckRefreshAllStarArena(Record);
        var run = Record.allStarArenaPlayData!;
        run.joinRewardID = 1;
        Enter();
        Enter();
        Assert.Equal(10, Record.GetCoin());
        Assert.Equal([3, 3, 6], new[] { true, false, true }.Select(Play));
        _world.Now = new(run.endTicks);
        Assert.Equal(6, Play(true));

        void Enter() => _world.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = new(run.startTicks), arenaEnd = new(run.endTicks), arenaEntered = _world.Now,
        });

        int Play(bool isWon)
        {
            if (isWon)
                _world.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
                {
                    levelCategoryID = LevelCategory.AllStarArena, releaseLevelGroupID = 1, releaseLevel = 14, fileLevelGroupID = 1, fileLevel = 14,
                    success = true, applyContents = true,
                });
            _world.Ask<AResponseParam>(ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
            return Record.contests.allStarData.currentTrophy;
        }
    }

    /// <summary>`rivals`: trophies of each rival. An arena without rivals doesn't end before some have come.</summary>
    [Theory]
    [InlineData(new[] { 14 }, true)]
    [InlineData(new[] { 14, 15 }, false)]
    [InlineData(new int[0], false)]
    public void The_arena_ends_at_once_when_the_player_is_first_to_win_all_trophies(int[] rivals, bool ends)
    {
        _world.With(new AllStarArenaTryCountData { tryCount = 1, trophyCount = 3 });
        var arena = Record.contests.allStarData;
        (arena.sequence, arena.currentTrophy, arena.arenaEndTicks) = (AllStarArenaSequence.IsPlaying, 15, _world.Now.AddDays(1).Ticks);
        arena.competitorList = [.. rivals.Select(static trophies => new Competitor { currentTrophy = trophies })];
        _world.Ask<AResponseParam>(ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
        Assert.Equal(ends, Record.contests.allStarData.arenaEndTicks <= _world.Now.Ticks);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 1)]
    [InlineData(4, 0)]
    public void A_place_without_a_reward_of_its_own_gets_that_of_the_next_place(int rank, int rewardID) =>
        Assert.Equal(rewardID, AllStarArenaRules.GetAllStarArenaRewardData(7, rank)?.rewardID ?? 0);
}

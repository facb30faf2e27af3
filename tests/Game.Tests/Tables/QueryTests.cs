using Fernwick;
using Key = Fernwick.DataManager.Key;

namespace Game.Tests;

public sealed class QueryTests : IDisposable
{
    readonly RuleWorld _world = new();

    static DataManager Tables => DataManager.I;

    public void Dispose() => _world.Dispose();

    // ---- rows that stand for a range

    [Theory]
    [InlineData(0.5f, 0)]
    [InlineData(24, 24)]
    [InlineData(71.9f, 24)]
    [InlineData(100, 72)]
    public void An_absence_uses_the_row_with_the_most_hours_that_it_reaches(float hours, int expected)
    {
        _world.With(new AccessTimeDiffData { ID = 1, accessTimeDiff = 72 }, new() { ID = 2, accessTimeDiff = 24 });
        Assert.Equal(expected, Tables.FindAccessTimeDiffData(hours)?.accessTimeDiff ?? 0);
    }

    [Theory]
    [InlineData(10000, 5000, false)]
    [InlineData(2001, 2000, false)]
    [InlineData(2000, 0, false)]
    [InlineData(0, 0, true)]
    public void A_loss_gets_the_row_with_the_highest_minimum_below_its_score(int score, int expected, bool isError)
    {
        using var errors = new Errors();
        _world.With(new LoseDegreeWeightData { ID = 1 }, new() { ID = 2, blockerScorePermyriadMin = 5000 },
            new() { ID = 3, blockerScorePermyriadMin = 2000 });
        Assert.Equal(expected, Tables.GetLoseDegreeWeightDataByBlockerScorePermyriad(score)!.blockerScorePermyriadMin);
        Assert.Equal(isError ? [$"Invalid blockerScorePermyriad : {score}"] : [], errors.Messages);
    }

    [Theory]
    [InlineData(4, 22, 3, 25)]
    [InlineData(2, 25, 1, 25)]
    [InlineData(5, 35, 5, 30)]
    public void Extra_moves_go_by_the_nearest_number_of_tries_and_limit_of_moves(int tries, int moves, int expectedTries, int expectedMoves)
    {
        _world.With([.. from count in new[] { 1, 3, 5 } from max in new[] { 30, 20, 25 } select new LevelCategoryAddMovesData { ID = 1,
            targetTryCount = count, maxMoves = max }]);
        var row = Tables.GetLevelCategoryAddMovesData(1, tries, moves)!;
        Assert.Equal((expectedTries, expectedMoves), (row.targetTryCount, row.maxMoves));
        Assert.Null(Tables.GetLevelCategoryAddMovesData(2, tries, moves));
    }

    [Theory]
    [InlineData("", "unknown")]
    [InlineData("KR", "first")]
    [InlineData("xx", "rest")]
    public void Every_country_has_a_tier(string code, string expected)
    {
        _world.With(new CountryTierData { ID = 1, tier = 1, countries = ["us", "kr"] }, new() { ID = 2, tier = 2, isTierForUnknownUser = true },
            new() { ID = 3, tier = 3, isFallbackTier = true });
        Assert.Equal(expected, new[] { "first", "unknown", "rest" }[Tables.GetCountryTierData(code)!.tier - 1]);
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 10)]
    [InlineData(29, 10)]
    [InlineData(70, 30)]
    public void A_streak_counts_as_the_highest_threshold_it_reaches(int score, int expected)
    {
        _world.With(new WinStreakThresholdData { ID = 1, threshold = 30 }, new() { ID = 2, threshold = 10 });
        Assert.Equal(expected, Tables.FindWinStreakThresholdDataByWinStreakScore(score)?.threshold ?? 0);
    }

    [Fact]
    public void Colours_have_the_weights_of_their_columns_and_others_none()
    {
        var row = new PieceSpawnChanceData { spawnChance1 = 10, spawnChance6 = 60 };
        Assert.Equal([0, 10, 60, 0], new[] { 0, 1, 6, 7 }.Select(row.GetSpawnChance));
        Assert.Equal([0, 10, 60, 0], new[] { -1, 0, 5, 6 }.Select(row.GetSpawnChanceAt));
    }

    // ---- rewards

    static GameRewardData Lives(int count) =>
        new() { ID = 1, surplusHeart = count, timeBasedItemTypes = [TimeBasedItemType.HotTime, TimeBasedItemType.Heart],
            timeBasedItemDurationInSeconds = [60, 10] };

    [Theory]
    [InlineData(4, 3, 2, 3610)]
    [InlineData(2, 0, 2, 10)]
    [InlineData(1, 7, 0, 1810)]
    public void Lives_without_room_become_time(int given, int held, int kept, int seconds)
    {
        _world.Constants.surplusHeartMax = 5;
        _world.With(Lives(given)).With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        var record = new PlayerRecord { surplusLifeDataList = [.. new PlayerRecord.SurplusData[held]] };

        var reward = Tables.GetRewardDataConverted(1, record)!;
        Assert.Equal(kept, reward.surplusHeart);
        Assert.Equal([TimeBasedItemType.HotTime, TimeBasedItemType.Heart], reward.timeBasedItemTypes);
        Assert.Equal([60, seconds], reward.timeBasedItemDurationInSeconds);
        Assert.Equal((given, 10), (Tables.GetRewardData(1)!.surplusHeart, Tables.GetRewardData(1)!.timeBasedItemDurationInSeconds[1]));
    }

    /// <summary>`held`: letters that already wait in the inbox. They keep their lives.
    /// The new letter brings `minutes`, `energy` or `coins` instead.</summary>
    [Theory]
    [InlineData(false, 2, 0, 0, 7, 0, 0)]
    [InlineData(false, 2, 30, 0, 0, 10, 0)]
    [InlineData(true, 2, 0, 0, 0, 10, 0)]
    [InlineData(true, 0, 30, 299, 0, 10, 0)]
    [InlineData(true, 0, 30, 300, 0, 0, 15)]
    [InlineData(false, 2, 30, 300, 0, 0, 15)]
    public void A_letter_says_what_it_has_brought_in_place_of_a_life(bool isLaidOut, int held, int endlessMinutes, int heldEnergy, int minutes,
        int energy, int coins)
    {
        (_world.Constants.surplusHeartMax, _world.Constants.surplusHeartEquivalentTimeMinute, _world.Constants.plentyOfTimeMinute) = (2, 7, 30);
        _world.With(new GameRewardData { ID = 1, surplusHeart = 1, surplusSourceID = "new" }, new() { ID = 301, energy = 60 })
            .With(new ContentsOpenData { contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        var record = new PlayerRecord { surplusLifeDataList = [.. Enumerable.Range(1, held).Select(static i => new PlayerRecord.SurplusData
            { addedTicks = i })] };
        record.AddTimeBasedItem(TimeBasedItemType.Heart, endlessMinutes * 60);
        record.AddEnergy_Rewarded(heldEnergy);
        if (isLaidOut) record.LayOutPrizes([1]);
        var reward = record.PayReward(1)!;
        Assert.Equal((minutes > 0, energy, coins), (reward.timeBasedItemTypes.Length > 0, reward.energy, reward.gold));
        Assert.Equal((heldEnergy + energy, coins), (record.GetEnergy(), record.GetCoin()));
        Assert.Equal((endlessMinutes + minutes) * TimeSpan.TicksPerMinute, record.GetTimeLeft(TimeBasedItemType.Heart));
        Assert.Equal(held, record.surplusLifeDataList.Count);
        Assert.Equal([("new", minutes, energy, coins)],
            record.openedLetters.Select(static letter => (letter.source, letter.minutes, letter.energy, letter.coins)));
    }

    [Fact]
    public void Rewards_add_up_kind_by_kind()
    {
        var first = new GameRewardData { gold = 5, surplusHeart = 2, prePlayBoosterTypes = [PrePlayBoosterType.Line, PrePlayBoosterType.Color],
            prePlayBoosterCounts = [1, 2] };
        var second = new GameRewardData { gold = 7, prePlayBoosterTypes = [PrePlayBoosterType.Area, PrePlayBoosterType.Line],
            prePlayBoosterCounts = [3, 4] };
        var sum = first.CloneWithCombine(second);
        Assert.Equal([PrePlayBoosterType.Line, PrePlayBoosterType.Color, PrePlayBoosterType.Area], sum.prePlayBoosterTypes);
        Assert.Equal([5, 2, 3], sum.prePlayBoosterCounts);
        Assert.Equal([(CurrencyType.Coin, 12), (CurrencyType.Life, 2)], sum.GetCurrencyList());
        Assert.Equal([1, 2], first.prePlayBoosterCounts);
        Assert.Equal(5, first.gold);
    }

    // ---- levels

    [Theory]
    [InlineData(LevelIDType.Release, 1, 5, 1)]
    [InlineData(LevelIDType.File, 3, 50, 1)]
    [InlineData(LevelIDType.File, 3, 60, 2)]
    [InlineData(LevelIDType.Release, 1, 6, 2)]
    [InlineData(LevelIDType.Release, 1, 7, 0)]
    public void A_lesson_is_found_by_the_number_of_its_level_or_of_the_levels_file(LevelIDType type, int group, int level, int expected)
    {
        _world.With(new ReleaseLevelData { releaseGroup = 1, releaseLevel = 5, fileGroup = 3, fileLevel = 50 },
            new() { releaseGroup = 1, releaseLevel = 6, fileGroup = 3, fileLevel = 60 });
        const TutorialConditionType Start = TutorialConditionType.InGamePlayStart;
        _world.With(new TutorialData { ID = 1, conditionType = Start, levelIDType = LevelIDType.Release, levelGroupID = 1, level = 5 },
            new() { ID = 2, conditionType = Start, levelIDType = LevelIDType.File, levelGroupID = 3, level = 60 });
        Assert.Equal(expected, Tables.FindTutorialData(type, group, level, Start)?.ID ?? 0);
        Assert.Null(Tables.FindTutorialData(type, group, level, TutorialConditionType.Popup));
    }

    [Fact]
    public void A_sequence_of_difficulties_skips_gaps_and_goes_both_ways()
    {
        var sequence = new DifficultySequenceTemplateData { n2 = 9, p1 = 5, p2 = 4, p4 = 3, p5 = 9 };
        Assert.Equal([0, 9, 5, 4, 3, 9, 0], Enumerable.Range(-2, 7).Select(sequence.GetTryDifficultyIDAt));
        Assert.Equal([3, 2, 0], new[] { 9, 3, 77 }.Select(sequence.FindSignedIndex));
        Assert.Equal(-1, new DifficultySequenceTemplateData { n1 = 9, p1 = 5 }.FindSignedIndex(9));
    }

    // ---- events

    [Theory]
    [InlineData(1, 4, false, false)]
    [InlineData(1, 5, false, true)]
    [InlineData(1, 5, true, false)]
    [InlineData(2, 5, false, false)]
    public void A_mission_gives_its_prize_once_when_its_goal_is_reached(int id, int progress, bool isRewarded, bool expected)
    {
        _world.With(new MissionData { ID = 1, missionGoalCount = 5 });
        Assert.Equal(expected, Tables.IsReadyToRewardedMission(id, progress, isRewarded));
    }

    [Theory]
    [InlineData(1, 5, 5, 9, false)]
    [InlineData(1, 5, 4, 9, true)]
    [InlineData(1, 5, 1, 5, true)]
    [InlineData(6, 8, 1, 5, false)]
    public void Events_conflict_when_their_times_overlap(int start, int end, int otherStart, int otherEnd, bool expected)
    {
        static ContentsEventData Hours(int start, int end) =>
            new() { startYear = 2026, startMonth = 3, startDay = 2, startHour = start, endYear = 2026, endMonth = 3, endDay = 2, endHour = end };
        Assert.Equal(expected, Hours(start, end).IsConflictTime(Hours(otherStart, otherEnd)));
        Assert.True(Hours(start, end).IsInTime(new(2026, 3, 2, end, 0, 0)));
        Assert.False(Hours(start, end).IsInTime(new(2026, 3, 2, end, 0, 1)));
    }

    [Fact]
    public void A_content_without_a_row_is_open_and_reported()
    {
        using var errors = new Errors();
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.Bingo, openLevel = 14 });
        Assert.Equal((false, true, true),
            (Tables.IsOpenContentsLevel(13, ContentsOpenType.Bingo), Tables.IsOpenContentsLevel(14, ContentsOpenType.Bingo),
            Tables.IsOpenContentsLevel(1, ContentsOpenType.Quest)));
        Assert.Equal(["Not found ContentsOpenData : Quest"], errors.Messages);
    }

    // ---- the merge board

    [Fact]
    public void Merge_elements_and_spawners_form_chains_in_the_order_of_their_IDs()
    {
        _world.With(new MergeSpawnerData { ID = 2001 }, new() { ID = 1002 }, new() { ID = 1001 });
        _world.With(new MergeElementData { ID = 100001003 }, new() { ID = 100001001 }, new() { ID = 100001002 },
            new() { ID = 210001001 });
        Tables.OnCook += MergeStages.OnCook;
        Tables.Cook(StringDataManager.I, ConstDataManager.I);
        Assert.Equal([(1001, 1, 1002), (1002, 2, 0)],
            Tables.GetSortedMergeSpawnerDataList(1).Select(row => (row.ID, row.Stage_Cooked, row.NextSpawnerID_Cooked)));
        Assert.Equal([(1, 100001002), (2, 100001003), (3, 0)],
            Tables.GetSortedMergeElementDataList(100001).Select(row => (row.Stage_Cooked, row.MergeResultElementID_Cooked)));
        Assert.Equal([100001001, 100001002], Tables.GetSortedMergeElementDataList(100001, 2).Select(row => row.ID));
        Assert.Equal((0, 0),
            (Tables.GetMergeElementData(210001001)!.Stage_Cooked, Tables.GetMergeElementData(210001001)!.MergeResultElementID_Cooked));
    }

    [Fact]
    public void An_element_covers_each_cell_once()
    {
        using var errors = new Errors();
        var element = new MergeElementData { size_X = 2, additionalCoordOffsets_X = [0, 1], additionalCoordOffsets_Y = [1, 0] };
        Assert.Equal([new(0, 0), new(1, 0), new(0, 1)], element.GetCoordOffsetList());
        Assert.Single(errors.Messages);
    }

    // ---- test groups

    [Theory]
    [InlineData(1, 1, 0, 1)]
    [InlineData(1, 1, 1, 2)]
    [InlineData(50, 50, 49, 1)]
    [InlineData(50, 50, 50, 2)]
    [InlineData(0, 0, 12345, 2)]
    public void Each_test_group_gets_its_share(int first, int second, int number, int expected) =>
        Assert.Equal(expected, ABTestManager.Choose([new() { ID = 1, prob = first }, new() { ID = 2, prob = second }], number)!.ID);

    [Fact]
    public void A_device_stays_in_its_test_group()
    {
        _ = new LocalSaveManager(new());
        _world.With(new ABTestData { ID = 1, dataset = "A", prob = 1 },
            new() { ID = 2, dataset = "B", redirectFrom = [Key.SkillData], redirectTo = [Key.BoosterData] });
        _world.With(new SkillData { ID = 1 });
        Tables.SetTable(Key.BoosterData, new SkillData { ID = 1, gauge = 9 });
        new ABTestManager().Initialize();
        Assert.Equal(("A", 0), (ABTestManager.I.DataSet, Tables.GetSkillData(1)!.gauge));
        Assert.True(ABTestManager.I.ChangeDataSet("B"));
        Assert.False(ABTestManager.I.ChangeDataSet("C"));
        new ABTestManager().Initialize();
        Assert.Equal(("B", 9), (ABTestManager.I.DataSet, Tables.GetSkillData(1)!.gauge));
    }
}

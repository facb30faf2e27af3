using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

public class ContentTests
{
    /// <summary>Loads the game's assembly, because authored files name its types.</summary>
    static ContentTests() => RuntimeHelpers.RunModuleConstructor(typeof(GameBuild).Module.ModuleHandle);

    readonly StringDataManager _texts = new(StringDataManager.DefaultLanguageID);

    [Fact]
    public void All_templates_are_valid() => AssertNone(TemplateCheck.Run(Resources.In("ResourceTheme/1", ""), CheckName));

    string? CheckName(AuthoredName name) =>
        name.Owner == typeof(Text) && name.Member == nameof(Text.Key) && name.Value != "" && !_texts.ContainsID(name.Value)
            ? $"There is no text '{name.Value}'." : null;

    /// <summary>A sliced picture whose edges meet or overlap would have a hole.</summary>
    [Fact]
    public void Edges_of_sliced_pictures_leave_room_for_a_middle()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var faults = new List<string>();
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("UI"), "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(Content.FileOf(""), file), null);
            foreach (var image in Template.Get(path).Model.FindAll<Image>())
                if (image is { Slice: { } slice, Picture: { } picture }
                    && (slice.Left + slice.Right >= picture.Size.X || slice.Top + slice.Bottom >= picture.Size.Y))
                        faults.Add($"{path}: {image.Node.Path}: {picture.Path}");
        }
        AssertNone(faults);
    }

    [Fact]
    public void All_rows_of_all_tables_are_valid()
    {
        using var world = new World(1);
        var tables = DataManager.Init();
        tables.Cook(_texts, ConstDataManager.Init());

        var rules = new TableRules(tables, _texts);
        foreach (var key in Enum.GetValues<DataManager.Key>())
        {
            if (key == DataManager.Key.ConstData || DataManager.RowClassOf(key) is null) continue;
            var file = Content.FileOf($"Data/DataBuildObject/{key}.json");
            if (File.Exists(file)) rules.Check(file, tables.GetDatas<AData>(key));
            else rules.Faults.Add($"{key} has no file.");
        }
        foreach (var group in tables.GetABTestData())
        {
            var folder = ABTestManager.FolderOf(group.dataset);
            tables.ReadTablesOfGroup(folder);
            if (!Directory.Exists(folder)) continue;
            foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
                rules.Check(file, tables.GetDatas<AData>(Enum.Parse<DataManager.Key>(Path.GetFileNameWithoutExtension(file))));
        }
        rules.CheckRow(ConstDataManager.I.Data, (column, message) => rules.Faults.Add($"ConstData: {column}: {message}"));
        AssertNone(rules.Faults);
    }

    [Fact]
    public void Every_blocker_has_a_view_an_effect_and_a_tip()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var (tables, faults) = (DataManager.Init(), new List<string>());
        foreach (var path in Resources.Plain.List("Element"))
        {
            // Skip placeholders, which are never seen.
            if (!int.TryParse(path.Split('_')[^1], out var id) || id is ElementIDs.Dummy or ElementIDs.DummyPieceForAuto)
                continue;
            if (ElementResManager.GetElementResource(id) is not { } element || !element.IsReal() || !element.IsBlocker()) continue;
            if (!Resources.Plain.Exists($"ElementView/view_{id}")) faults.Add($"{element.ElementName}, {id}, has no view.");
            if (!Resources.Plain.Exists($"Effect/ElementDie/die_{id}")) faults.Add($"{element.ElementName}, {id}, does not burst.");
            if ((tables.GetElementGoalData(id) ?? tables.GetElementGoalData(element.GroupGoalID)) is not { } goal
                || !_texts.ContainsID(goal.descriptionID)) faults.Add($"{element.ElementName}, {id}, has no tip.");
            if (Brings(element, id, [])) faults.Add($"{element.ElementName}, {id}, brings forth itself again: no board would ever be rid of it.");
        }
        AssertNone(faults);

        static bool Brings(AElement element, int wanted, HashSet<int> seen) => element.GenerateElementInfoList.Exists(product =>
            product.ID == wanted
            || seen.Add(product.ID) && ElementResManager.GetElementResource(product.ID) is { } next && Brings(next, wanted, seen));
    }

    /// <summary>An event that settles the contents of its prizes anew must not change the prizes of another event.</summary>
    [Fact]
    public void No_two_events_share_a_prize()
    {
        using var world = new World(1);
        var (tables, constants) = (DataManager.Init(), ConstDataManager.Init().Data);
        var missions = tables.GetDatas<MissionData>().ToDictionary(static row => row.ID, static row => row.rewardID);
        IEnumerable<int>[] events =
        [
            tables.GetDatas<LevelCategoryStageLevelData>()
                .SelectMany(static row => (int[])[row.rewardID, row.smallRewardID]),
            tables.GetDatas<NeverEndingParadeData>()
                .Where(static row => row.goodsIDType == GoodsIDType.Reward).Select(static row => row.goodsID),
            tables.GetDatas<BasicMissionSequenceData>().Select(row => missions[row.missionID]),
            tables.GetDatas<ContentsEventSequenceData>().Select(row => missions[row.missionID]),
            constants.singleQuestMissionList.Concat(constants.singleQuestLargeMissionList).Select(id => missions[id]),
            tables.GetDatas<BingoMissionRewardData>().SelectMany(static row => row.rewardIDs)
                .Concat(constants.bingoLineRewardList),
            tables.GetDatas<ForestLeagueRewardData>().Select(static row => row.rewardID),
            tables.GetDatas<PonyRaceRewardData>().Select(static row => row.rewardID),
            tables.GetDatas<AllStarArenaRewardData>().Select(static row => row.rewardID),
            tables.GetDatas<DailyBonusData>().Select(static row => row.rewardID),
            tables.GetDatas<LevelMilestoneRewardData>().Select(static row => row.rewardID),
            tables.GetDatas<EpisodeData>().SelectMany(static row => (int[])[.. row.rewardIDs, row.readyRewardID]),
        ];
        Assert.Distinct(events.SelectMany(static prizes => prizes.Where(static id => id != 0).Distinct()));
    }

    /// <summary>Compares prizes by the prices of the shop. `partOfThings`: part of the price that counts for power-ups and boosters; less than 1 for
    /// players who own plenty of them, and get coins instead.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0.75)]
    public void A_prize_that_is_called_better_is_worth_more(decimal partOfThings)
    {
        using var world = new World(1);
        var (tables, constants) = (DataManager.Init(), ConstDataManager.Init().Data);
        var races = tables.GetDatas<PonyRaceRewardData>();
        var wagons = tables.GetDatas<LevelCategoryStageLevelData>();
        var missions = tables.GetDatas<MissionData>().ToDictionary(static row => row.ID);
        // Rows of prizes, each from the least to the best.
        IEnumerable<IEnumerable<int>>[] rows =
        [
            OneByOne(tables.GetForestLeagueRankRewardList().OrderByDescending(static row => row.rank).Select(static row => row.rewardID)),
            OneByOne(tables.GetDatas<ForestLeagueRewardData>().Where(static row => row.streak > 0)
                .OrderBy(static row => row.streak).Select(static row => row.rewardID)),
            OneByOne(tables.GetDatas<AllStarArenaRewardData>().OrderByDescending(static row => row.rank)
                .Select(static row => row.rewardID)),
            OneByOne(races.Where(static row => row.rewardType == PonyRaceRewardType.BaseReward).OrderByDescending(static row => row.value)
                .Select(static row => row.rewardID)),
            OneByOne(races.Where(static row => row.rewardType == PonyRaceRewardType.WinnersStreak).OrderBy(static row => row.value)
                .Select(static row => row.rewardID)),
            OneByOne(constants.bingoLineRewardList),
            .. tables.GetDatas<BasicMissionSequenceData>().GroupBy(static row => row.ID)
                .Select(week => OneByOne(week.OrderBy(static row => row.sequence).Select(row => missions[row.missionID].rewardID))),
            ByBox(wagons.Select(static row => (row.rewardBoxLevel, row.rewardID))),
            ByBox(wagons.Select(static row => (row.smallRewardBoxLevel, row.smallRewardID))),
        ];
        foreach (var row in rows)
            Assert.All(row.Zip(row.Skip(1)), pair => Assert.True(pair.First.Max(Worth) < pair.Second.Min(Worth),
                $"{string.Join(", ", pair.First)} < {string.Join(", ", pair.Second)}"));

        static IEnumerable<IEnumerable<int>> OneByOne(IEnumerable<int> prizes) => prizes.Select(static id => (int[])[id]);
        static IEnumerable<IEnumerable<int>> ByBox(IEnumerable<(RewardBoxLevel Box, int ID)> prizes) =>
            prizes.Where(static prize => prize.ID != 0).GroupBy(static prize => prize.Box, static prize => prize.ID).OrderBy(static box => box.Key);

        decimal Worth(int id)
        {
            var prize = tables.GetRewardData(id)!;
            return prize.gold + (tables.GetWorthInCoins(prize) - prize.gold) * partOfThings + tables.GetWorthOfEnergy(prize.energy);
        }
    }

    /// <summary>Moves alone don't help on a board that is stuck.</summary>
    [Fact]
    public void Moves_bought_for_coins_come_with_a_power_up()
    {
        using var world = new World(1);
        Assert.All(DataManager.Init().GetDatas<ContinueData>().Where(static offer => offer.needCoin > 0),
            static offer => Assert.NotEmpty(offer.rewardPrePlayBoosterTypes));
    }

    /// <summary>Leaves out first wagons that open at once for players who win little, and prizes with minutes of free power-ups,
    /// which have no price.</summary>
    [Fact]
    public void Each_wagon_but_the_first_is_worth_60_coins_at_least()
    {
        using var world = new World(1);
        var tables = DataManager.Init();
        ConstDataManager.Init();
        var wagons = tables.GetDatas<NeverEndingParadeData>().GroupBy(static row => row.parade)
            .SelectMany(static parade => parade.Skip(parade.First().winCount == 0 ? 1 : 0))
            .Where(static row => row.goodsIDType == GoodsIDType.Reward);
        Assert.All(wagons.Select(wagon => tables.GetRewardData(wagon.goodsID)!).Where(static prize => prize.timeBasedItemTypes.Length == 0),
            prize => Assert.True(tables.GetWorthInCoins(prize) + tables.GetWorthOfEnergy(prize.energy) >= 60, $"{prize.ID}"));
    }

    /// <summary>With a free power-up of each kind, a level nearly plays itself.</summary>
    [Fact]
    public void Power_ups_are_free_for_three_minutes_at_most_and_one_kind_at_a_time()
    {
        using var world = new World(1);
        Assert.All(DataManager.Init().GetDatas<GameRewardData>(), static prize =>
        {
            var free = prize.timeBasedItemTypes.Zip(prize.timeBasedItemDurationInSeconds)
                .Where(static item => item.First is >= TimeBasedItemType.PrePlayBoosterLine and <= TimeBasedItemType.PrePlayBoosterColor).ToArray();
            Assert.True(free is [] or [(_, <= 180)], $"{prize.ID}");
        });
    }

    /// <summary>Chests are compared by the prices of the shop. Those at levels 100, 200 and so on are richer, and left out.</summary>
    [Fact]
    public void From_level_100_on_chests_after_more_levels_are_worth_more()
    {
        // Coins by which chests may differ after equally many levels, because their prizes alternate.
        const int Step = 5;
        using var world = new World(1);
        var tables = DataManager.Init();
        ConstDataManager.Init();
        var chests = tables.GetDatas<LevelMilestoneRewardData>();
        var ways = chests.Zip(chests.Skip(1), (last, chest) => (Way: chest.ID - last.ID, chest.ID, Prize: tables.GetRewardData(chest.rewardID)!))
            .Where(static chest => chest.ID > 100 && chest.ID % 100 != 0).OrderBy(static chest => chest.Way).ToArray();
        Assert.All(ways.Zip(ways.Skip(1)),
            pair => Assert.True(Worth(pair.First.Prize) <= Worth(pair.Second.Prize) + Step, $"{pair.First.ID}, {pair.Second.ID}"));
        Assert.All(chests.Zip(chests.Skip(1)).Where(static pair => pair.First.ID >= 100),
            static pair => Assert.NotEqual(pair.First.rewardID, pair.Second.rewardID));
        Assert.All(ways, static chest => Assert.True(chest.Prize.keepsThings && chest.Prize.boosterIDs.Length * chest.Prize.energy > 0));

        decimal Worth(GameRewardData prize) => tables.GetWorthInCoins(prize) + tables.GetWorthOfEnergy(prize.energy);
    }

    /// <summary>Important prizes are the first prizes of contests, daily bonuses, and chests from level 100 on. For players who have plenty of
    /// power-ups, boosters or energy, these become coins.</summary>
    [Fact]
    public void Important_prizes_bring_more_than_coins_even_to_players_with_plenty()
    {
        using var world = new World(1);
        var tables = DataManager.Init();
        int[] prizes =
        [
            tables.GetDatas<ForestLeagueRewardData>()[0].rewardID,
            tables.GetDatas<PonyRaceRewardData>()[0].rewardID,
            tables.GetDatas<AllStarArenaRewardData>()[0].rewardID,
            .. tables.GetDatas<LevelMilestoneRewardData>()
                .Where(static row => row.ID >= 100).Select(static row => row.rewardID).Distinct(),
            .. tables.GetDatas<DailyBonusData>().Select(static row => row.rewardID).Distinct(),
        ];
        Assert.All(prizes.Select(id => tables.GetRewardData(id)!),
            static prize => Assert.True(prize.neverCoinsAlone && prize.energy + prize.surplusHeart + prize.timeBasedItemTypes.Length > 0,
                $"{prize.ID}"));
    }

    /// <summary>Newcomers learn one event at a time, and nothing else in the same level. The picture and the decoration of a season may open at the
    /// same level, because they take turns.</summary>
    [Fact]
    public void Events_open_some_levels_apart_and_never_together_with_a_new_blocker()
    {
        using var world = new World(1);
        var tables = DataManager.Init();
        var contents = tables.GetDatas<ContentsOpenData>();
        var levels = contents
            .Where(static row => row is { isAttraction: true } or { contentsOpenType: ContentsOpenType.SeasonPackage or ContentsOpenType.SeasonEvent1 })
            .Select(static row => row.openLevel).Distinct().Order().ToArray();
        Assert.All(levels.Zip(levels.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 3, $"{pair}"));

        var tools = contents.Where(IsTool).Select(static row => row.openLevel);
        var others = contents.Where(static row => row.nameID != "" && !IsTool(row)).Select(static row => row.openLevel);
        var lessons = tables.GetDatas<TutorialData>()
            .Where(static lesson => lesson.conditionType == TutorialConditionType.InGamePlayStart).Select(static lesson => lesson.level);
        var opened = others.Concat(levels).Distinct().Where(static level => level > 7);
        Assert.Empty(opened.Intersect(lessons.Concat(tools)));

        static bool IsTool(ContentsOpenData row) =>
            row.contentsOpenType is >= ContentsOpenType.InGameBooster_Dart and <= ContentsOpenType.InGameBooster_Fortune;
    }

    [Fact]
    public void Every_step_of_a_difficulty_sequence_changes_the_difficulty()
    {
        using var world = new World(1);
        foreach (var sequence in DataManager.Init().GetDatas<DifficultySequenceTemplateData>())
        {
            for (var step = 1; step < sequence.GetSequence_Forward().Length; step++)
                Assert.Equal(step, DifficultyRules.FindDownTryDifficultyIndex(sequence, step, 0));
        }
    }

    /// <summary>Fails with all faults, each on a line of its own.</summary>
    static void AssertNone<T>(IReadOnlyCollection<T> faults) => Assert.True(faults.Count == 0, string.Join('\n', faults));
}

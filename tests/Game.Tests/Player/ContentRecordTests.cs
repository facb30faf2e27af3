using Fernwick;

namespace Game.Tests;

public sealed class ContentRecordTests : IDisposable
{
    const ContentsOpenType Bingo = ContentsOpenType.Bingo, Arena = ContentsOpenType.AllStarArena;

    readonly RuleWorld _world = new RuleWorld()
        .With(new ContentsOpenData { ID = 1, contentsOpenType = Bingo, openLevel = 20, tutorialID = 3 },
            new() { ID = 2, contentsOpenType = Arena, openLevel = 50 })
        .With(new ContentsEventData { ID = 10, use = true, contentEventType = ContentEventType.DealPackage },
            new() { ID = 11, use = true, contentEventType = ContentEventType.Decoration, eventSequenceID = 7 })
        .With(new ContentsEventSequenceData { ID = 7, sequence = 2 }, new() { ID = 7, sequence = 1 })
        .With(new EpisodeData { ID = 1, puzzleWidth = 2, puzzleHeight = 2, puzzleSequence = [3, 0, 1, 2] },
            new() { ID = 2, puzzleWidth = 5, puzzleHeight = 5, puzzleSequence = new int[25] })
        .With(new MissionData { ID = 1, missionGoalCount = 5 });

    readonly Errors _errors = new();
    readonly PlayerRecord _record = new();

    public void Dispose()
    {
        _errors.Dispose();
        _world.Dispose();
    }

    // ---- open contents

    [Theory]
    [InlineData(1, 19, Bingo, false)]
    [InlineData(1, 20, Bingo, true)]
    [InlineData(2, 1, Bingo, true)]
    [InlineData(2, 99, Arena, false)]
    [InlineData(2, 99, ContentsOpenType.GrandCarnival, false)]
    public void Contents_open_at_their_level_and_most_are_open_in_test_levels(int levelGroup, int level, ContentsOpenType type, bool isOpen)
    {
        (_record.levelGroupID, _record.level) = (levelGroup, level);
        Assert.Equal(isOpen, _record.IsOpenContents(type));
    }

    [Fact]
    public void Contents_are_open_once_their_lesson_has_ended_or_their_opening_is_noted()
    {
        _record.AddEndedTutorialID(3);
        Assert.True(_record.IsOpenContents(Bingo));
        _record.openContentsDataList.Add(new() { contentsOpenType = Arena });
        Assert.True(_record.IsOpenContents(Arena));
        Assert.False(_record.AddEndedTutorialID(3));
        Assert.Single(_record.endedTutorialIDList);
    }

    [Fact]
    public void The_opening_time_of_contents_is_noted_once_and_repaired_if_unreadable()
    {
        _record.UpdateOpenContents(20);
        var bingo = Assert.Single(_record.openContentsDataList);
        _world.Now = _world.Now.AddDays(1);
        _record.UpdateOpenContents(20);
        Assert.Equal(Formats.GetGeneralFormat(RichRecord.Now), bingo.openDateTime);
        bingo.openDateTime = "soon";
        _record.UpdateOpenContents(20);
        Assert.Equal(Formats.GetGeneralFormat(_world.Now), Assert.Single(_record.openContentsDataList).openDateTime);
    }

    // ---- events

    [Fact]
    public void An_event_without_an_ID_in_an_old_record_is_found_by_its_type()
    {
        _record.seasonDataList.Add(new() { contentsOpenType = ContentsOpenType.SummerEvent1, frameOrderList = [4] });
        Assert.NotNull(_record.GetContentEventData(11));
        Assert.False(_record.HasFrameDeal(11, ContentsOpenType.SummerEvent1, 4));
        Assert.True(_record.HasFrameDeal(0, ContentsOpenType.SummerEvent1, 4));
    }

    [Fact]
    public void An_event_that_begins_anew_keeps_its_missions()
    {
        _record.CreateContentEventData(11, ContentsOpenType.SeasonEvent1, 5).missionDataList.Add(new() { ID = 1, progress = 5 });
        var seasonData = _record.CreateContentEventData(11, ContentsOpenType.SeasonEvent1, 6);
        Assert.Same(seasonData, Assert.Single(_record.seasonDataList));
        Assert.Equal((6, 1), (seasonData.startTicks, seasonData.currentSequence));
        Assert.True(seasonData.IsAchieved());
    }

    [Fact]
    public void An_event_without_missions_has_no_current_one()
    {
        var seasonData = new PlayerRecord.SeasonData { ID = 11 };
        Assert.Null(seasonData.GetCurrentMissionData());
        Assert.False(seasonData.IsLastMission());
        Assert.False(seasonData.IsEnded());
        Assert.True(seasonData.IsReadyToStart());
    }

    // ---- puzzles

    [Fact]
    public void A_packed_puzzle_comes_back_unchanged()
    {
        Assert.Equal([570], PackedPuzzles.EncryptPuzzleData([2, -1, 0, 1], 1));
        Assert.Equal([-1, -1, -1, (1 << 29) - 1], PackedPuzzles.EncryptPuzzleData([.. Enumerable.Repeat(-1, 25)], 2));
        List<int> cells = [.. Enumerable.Range(0, 25).Select(i => (i * 7 + 3) % 26 - 1)];
        Assert.Equal(cells, PackedPuzzles.DecryptPuzzleData(PackedPuzzles.EncryptPuzzleData(cells, 2), 2));
    }

    [Fact]
    public void Only_a_finished_puzzle_whose_rewards_are_taken_leaves_the_record()
    {
        var finished = new EpisodePuzzleData();
        finished.SetDataCleared(1);
        _record.episodePuzzleDataList = [finished, new() { episodeID = 2 }, new() { episodeID = 1, PuzzlePieceIndexListInCell = [0, 1, 2, 3] }];
        _record.CheckRemoveEpisodePuzzleData();
        Assert.Equal([2, 1], _record.episodePuzzleDataList.Select(puzzle => puzzle.episodeID));
    }

    // ---- rewards

    [Fact]
    public void A_reward_can_be_paid_several_times_at_once()
    {
        _world.With<VersionData>().With<LevelCategoryData>()
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.GrandCarnival, openLevel = 50 });
        var reward = new GameRewardData
        {
            gold = 10,
            heart = 4,
            energy = 1,
            surplusHeart = 1,
            boosterIDs = [2],
            boosterCounts = [3],
            timeBasedItemTypes = [TimeBasedItemType.HotTime],
            timeBasedItemDurationInSeconds = [60],
            videoRewardedPrePlayBoosterTypes = [PrePlayBoosterType.Line],
            videoRewardedPrePlayBoosterCounts = [1],
        };
        _record.surplusLifeDataList = [];
        _record.videoRewardedPrePlayBoosterDataList.AddCount(PrePlayBoosterType.Color, 5);
        _record.ApplyRewardData(reward, 2, true);
        Assert.Equal((20, 5, 2, 6), (_record.GetCoin(), _record.GetLife(), _record.GetEnergy(), _record.purchasedUserAssetData.GetBoosterCount(2)));
        Assert.Equal(_world.Now.AddSeconds(120).Ticks, _record.GetTickOfTimeBasedItem(TimeBasedItemType.HotTime));
        Assert.Equal(_world.Now.AddMinutes(4 * 30).Ticks, _record.GetTickOfTimeBasedItem(TimeBasedItemType.Heart));
        Assert.Equal((2, 0),
            (_record.GetVideoRewardedPrePlayBoosterCount(PrePlayBoosterType.Line),
            _record.GetVideoRewardedPrePlayBoosterCount(PrePlayBoosterType.Color)));
        _record.ApplyRewardData(null, false);
        Assert.Equal(["ApplyRewardData error. RewardData is null"], _errors.Messages.Where(message => !message.Contains("strID")));
    }
}

using Fernwick;

namespace Game.Tests;

public sealed class PlayerCopyTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld()
        .With<ContentsEventData>()
        .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.Bingo, openLevel = 20 })
        .With(new MissionData { ID = 1, missionGoalCount = 5 })
        .With([.. Enumerable.Range(1, 3).Select(static id =>
            new EpisodeData { ID = id, puzzleWidth = 2, puzzleHeight = 2, puzzleSequence = [0, 1, 2, 3] })]);

    readonly PlayerView _player = new();

    public PlayerCopyTests()
    {
        var constants = _world.Constants;
        (constants.forestLeagueAttendUserCount, constants.ponyRaceParticipationMax, constants.allStarArenaParticipationMax) = (100, 100, 100);
        constants.heartFillTimeMinute = 30;
    }

    public void Dispose() => _world.Dispose();

    static PlayerRecord Rich(int episode = 3)
    {
        var record = RichRecord.Make();
        (record.mergeData.currentEpisodeID, record.builtEpisodeID) = (episode, 0);
        record.episodePuzzleDataList = [new() { episodeID = 2, PuzzlePieceIndexListInCell = [3, -1, 0, -1] }];
        return record;
    }

    [Fact]
    public void The_copy_for_screens_shares_no_objects_with_the_record_or_with_other_copies()
    {
        var record = Rich();
        _player.SetInfo(record);
        var earlier = _player.Clone();
        var before = Json.ObjectToJson(_player.ToRecord());
        record.rewardedUserAssetData.boosterDataList[0].count++;
        record.contests.ponyRaceData.competitorList[0].currentLevel++;
        record.seasonDataList[0].missionDataList[0].progress++;
        Assert.Equal(before, Json.ObjectToJson(_player.ToRecord()));
        _player.SetInfo(record);
        Assert.NotEqual(before, Json.ObjectToJson(_player.ToRecord()));
        Assert.Equal(before, Json.ObjectToJson(earlier.ToRecord()));
    }

    [Fact]
    public void A_puzzle_of_an_earlier_island_that_the_record_lacks_is_finished()
    {
        _player.SetInfo(Rich());
        Assert.Equal([1, 2, 3], _player.EpisodePuzzleDataList.Select(puzzle => puzzle.episodeID));
        Assert.Equal(2, _player.GetCompletedPuzzleCount());
        PuzzleStatus[] expected = [PuzzleStatus.Invalid, PuzzleStatus.Clear, PuzzleStatus.InProgress, PuzzleStatus.Clear, PuzzleStatus.Lock,
            PuzzleStatus.Lock, PuzzleStatus.ComingSoon, PuzzleStatus.Invalid];
        Assert.Equal(expected, Enumerable.Range(0, 8).Select(id => _player.GetPuzzleStatus(id, 5)));
        Assert.False(_player.IsPuzzlePieceAllCollected(2));
        _player.SetInfo(Rich(episode: 0));
        Assert.Empty(_player.EpisodePuzzleDataList);
    }

    [Theory]
    [InlineData(0, 29, 0)]
    [InlineData(0, 95, 3)]
    [InlineData(0, 9999, 5)]
    [InlineData(7, 9999, 7)]
    public void Lives_come_back_with_time_up_to_their_maximum(int lives, int minutes, int expected)
    {
        var record = new PlayerRecord { lastLifeFillTicks = _world.Now.AddMinutes(-minutes).Ticks };
        record.rewardedUserAssetData.life = lives;
        _player.SetInfo(record);
        Assert.Equal(expected, LevelFare.Life.CountNow(_player));
        Assert.Equal(expected == 0, LevelFare.Life.NotEnoughNow(_player, _world.Now.Ticks));
    }

    // ---- the race

    [Fact]
    public void Levels_of_the_arena_count_in_the_race()
    {
        (_world.Constants.ponyRaceObjectiveCount, _world.Constants.ponyRaceTargetRanking) = (5, 2);
        var record = new PlayerRecord();
        var (contests, race) = (record.contests, record.contests.ponyRaceData);
        (race.startLevel, race.currentLevel, race.startedArenaPlayCount, contests.totalAllStarArenaPlayCount) = (10, 13, 4, 6);
        race.competitorList = [new() { deviceID = "A", startLevel = 1, currentLevel = 9 },
            new() { deviceID = "B", startLevel = 1, currentLevel = 2, lastUpdateTicks = 1 }];
        _player.SetInfo(record);
        Assert.True(_player.Contests.IsOverLevelPonyRace());
        Assert.True(_player.Contests.IsRunningLevelPonyRace());
        Assert.False(_player.Contests.DidNotReachTargetRankingPonyRace());
        Assert.Equal(1, _player.Contests.CalculatePonyRaceRanking());
    }
}

using Fernwick;
using Arrive = Fernwick.Protocol_GetPlayerRecord;

namespace Game.Tests;

/// <summary>Changes of the record when the player comes in.</summary>
public sealed class ArrivalTests : IDisposable
{
    const int Main = LevelCategory.Main;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(null);

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    Arrive.ResponseParam Come(Action<Arrive.RequestParam>? change = null)
    {
        var request = new Arrive.RequestParam { useReleaseLevel = true };
        change?.Invoke(request);
        return _world.Ask<Arrive.ResponseParam>(ProtocolID.GetPlayerRecord, request);
    }

    [Fact]
    public void A_new_player_begins_with_the_constants_of_the_game()
    {
        using var errors = new Errors();
        var (response, constants) = (Come(), _world.Constants);
        Assert.Null(response.oldRecord);
        Assert.True(response.changedMaxLevel);
        Assert.Equal((1, 1, constants.initLifeCount, constants.initCoinCount),
            (Record.levelGroupID, Record.level, Record.GetLife(), Record.GetCoin()));
        Assert.Equal((constants.initBoosterCount_4, constants.initPrePlayBoosterCount_Area),
            (Record.GetBoosterCount(4), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Area)));
        Assert.Equal(GameBuild.ApplicationVersion, Record.currentVersion);
        Assert.NotNull(Record.surplusLifeDataList);
        Assert.Equal(0, Record.GetEpisodePuzzleData(1)?.GetPuzzlePieceCount());
        Assert.Empty(errors.Messages);

        Assert.False(Come().changedMaxLevel);
    }

    /// <summary>The player closes the game at the welcome, and the next start shows a wrong date.</summary>
    [Fact]
    public void A_clock_that_was_only_ahead_at_the_second_start_does_not_count_as_set_back()
    {
        var begin = _world.Now;
        foreach (var days in (ReadOnlySpan<int>)[0, 7, 0])
        {
            GameTimeManager.Watch(0);
            _world.Now = begin.AddDays(days).AddMinutes(days);
            Come();
        }
        Assert.False(Record.IsAbusingState());
    }

    [Theory]
    [InlineData(true, 1, 0)]
    [InlineData(false, 0, 2)]
    public void A_level_that_broke_off_counts_as_lost(bool isChecked, int losses, int wins)
    {
        Come();
        Record.isPlaying = true;
        Record.GetUserPlayData(Main).winStreakCount = 2;
        Come(request => request.checkIsPlaying = isChecked);
        var play = Record.GetUserPlayData(Main);
        Assert.Equal((losses, wins, false), (play.loseStreakCount, play.winStreakCount, Record.isPlaying));
    }

    /// <summary>`main`, `carnival`, `arena`: winning streaks after the level. All of them were 2 before.</summary>
    [Theory]
    [InlineData(LevelCategory.Main, 0, 2, 2)]
    [InlineData(LevelCategory.GrandCarnival, 2, 0, 2)]
    [InlineData(LevelCategory.AllStarArena, 2, 2, 0)]
    public void A_level_that_broke_off_ends_the_streak_of_its_own_kind(int category, int main, int carnival, int arena)
    {
        Come();
        Record.allStarArenaPlayData = new() { startTicks = _world.Now.Ticks, endTicks = _world.Now.AddDays(1).Ticks };
        foreach (var each in (int[])[Main, LevelCategory.GrandCarnival, LevelCategory.AllStarArena]) Record.GetUserPlayData(each).winStreakCount = 2;
        _world.Ask<Protocol_StartInGame.ResponseParam>(ProtocolID.StartInGame,
            new Protocol_StartInGame.RequestParam { popupOpenTicks = _world.Now.Ticks, levelCategoryID = category, autoMode = true });
        Come();
        Assert.Equal((main, carnival, arena), (Streak(Main), Streak(LevelCategory.GrandCarnival), Streak(LevelCategory.AllStarArena)));

        static int Streak(int category) => Record.GetUserPlayData(category).winStreakCount;
    }

    /// <summary>Only main levels have streaks.</summary>
    [Theory]
    [InlineData(LevelCategory.Main, 7, 2)]
    [InlineData(LevelCategory.GrandCarnival, 3, 0)]
    [InlineData(LevelCategory.AllStarArena, 4, 0)]
    public void The_player_is_told_which_level_broke_off_and_what_that_cost(int category, int level, int streak)
    {
        _world.With(new LevelCategoryData { ID = Main, useWinningStreak = true }, new() { ID = LevelCategory.GrandCarnival },
            new() { ID = LevelCategory.AllStarArena }).With(new WinStreakData { streak = 9 })
            .With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.WinningStreak });
        Come();
        (Record.level, Record.isPlaying, Record.lastPlayedLevelCategoryID) = (7, true, category);
        (Record.grandCarnivalPlayData, Record.allStarArenaPlayData) = (new() { currLevel = 3 }, new() { currRound = 4 });
        Record.GetUserPlayData(category).winStreakCount = 2;
        var response = Come();
        Assert.Equal((level, streak), (response.brokenOffLevel, response.lostStreak));
    }

    [Fact]
    public void Boosters_of_a_level_that_broke_off_are_settled()
    {
        Come();
        foreach (var id in (int[])[1, 2]) Record.rewardedUserAssetData.AddBoosterCount(id, 1);
        var (darts, blowers, unused) = (Record.GetBoosterCount(1), Record.GetBoosterCount(2), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
        Record.freeBoosterDataList.SetCount(2, 1);
        Come(static request =>
        {
            (request.usedBoosterIDs, request.usedBoosterCounts, request.usedBoosterFrees) = ([1, 2], [1, 0], [false, true]);
            (request.unusedPrePlayBoosterTypes, request.unusedPrePlayBoosterCounts) = ([PrePlayBoosterType.Line], [1]);
        });
        Assert.Equal((darts - 1, unused + 1), (Record.GetBoosterCount(1), Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line)));
        // The free party blower was used, and none of the player's own.
        Assert.Equal((blowers, 0), (Record.GetBoosterCount(2), Record.GetFreeBoosterCount(2)));
    }

    [Fact]
    public void Notes_about_things_missing_in_the_record_are_deleted()
    {
        Come();
        (Record.mergeData.currentEpisodeID, Record.lastGeneratedPuzzleID) = (1, 1);
        Record.episodePuzzleDataList = [new() { episodeID = 1, PuzzlePieceIndexListInCell = [3, .. Enumerable.Repeat(Numbers.InvalidIndex, 15)] }];
        Record.seasonDataList = [new() { ID = 7, startTicks = _world.Now.Ticks }];
        _world.With(new ContentsEventData { ID = 7 });
        var notes = Global.Notes!;
        notes.notShownDirection_EpisodePuzzlePieceList = [2, 3];
        foreach (var id in new[] { 6, 7, 8 }) notes.GetOrCreateContentEventHistory(id, 1);

        ProtocolErrorCode? answer = null;
        PlayerCalls.CallProtocol_GetPlayerRecord(false, code => answer = code);
        _world.Until(() => answer is not null);
        Assert.Equal([3], notes.notShownDirection_EpisodePuzzlePieceList);
        Assert.Equal(7, Assert.Single(notes.seasonHistory).seasonID);

        // The game was killed after the last reward was given, but before the player saw the pieces come.
        Record.episodePuzzleDataList = [];
        answer = null;
        PlayerCalls.CallProtocol_GetPlayerRecord(false, code => answer = code);
        _world.Until(() => answer is not null);
        Assert.Empty(notes.notShownDirection_EpisodePuzzlePieceList);
    }

    [Theory]
    [InlineData(1, 23, 0)]
    [InlineData(1, 25, 1)]
    [InlineData(0, 25, 0)]
    public void Levels_are_easier_after_a_loss_and_a_day_away(int losses, int hours, int expected)
    {
        _world.With(new AccessTimeDiffData { ID = 1, accessTimeDiff = 24, decreaseDifficulty = 1, applyAdditiveLevel = 3 })
            .With(new TryDifficultySequenceData { levelGroupID = 1, level = 1, difficultySequenceID = 1 })
            .With(new DifficultySequenceTemplateData { ID = 1, p1 = 1009, p2 = 1005 });
        Come();
        Record.GetUserPlayData(Main).loseStreakCount = losses;
        _world.Now = _world.Now.AddHours(hours);
        Come();
        Assert.Equal((expected, 3 * expected), (Record.GetUserPlayData(Main).tryDifficultySignedIndex, Record.remainAccessTimeDiffDataApplyCount));
    }

    [Fact]
    public void Frames_of_past_seasons_are_kept_and_their_events_are_not()
    {
        Come();
        Record.seasonDataList = [new() { ID = 4, frameOrderList = [2, 5] }, new() { ID = 5, frameOrderList = [1] }];
        Come();
        var collection = Assert.Single(Record.seasonCollectionDataList);
        Assert.Equal((4, 2, SeasonType.Christmas), (collection.ID, collection.pictureID, collection.seasonType));
        Assert.Equal([2, 5], collection.frameOrderList);
        Assert.Empty(Record.seasonDataList);
    }

    // ---- rewards for new versions

    [Theory]
    [InlineData("1.0.0", 35, "12,13")]
    [InlineData("1.0.0", 20, "11,13")]
    [InlineData("", 5, "10,13")]
    [InlineData("1.2.0", 35, "")]
    public void Each_version_brings_one_reward_for_the_level_of_the_player(string last, int level, string expected)
    {
        _world.With(new CustomRewardData { ID = 10, version = "1.0.0" }, new() { ID = 11, version = "1.1.0", level = 10 },
            new() { ID = 12, version = "1.1.0", level = 30 },
            new() { ID = 13, version = "1.2.0" }, new() { ID = 14, version = "1.10.0" });
        var record = new PlayerRecord { level = level, currentVersion = "1.2.0" };
        record.customRewardData.lastClaimedCustomRewardVersion = last;
        CustomRewardRules.CheckGetCustomReward(record);
        Assert.Equal(expected, string.Join(',', record.customRewardData.unclaimedCustomRewardIDList));
    }

    // ---- missions of the day and of the week

    [Theory]
    [InlineData(0, 5, false, false)]
    [InlineData(1, 5, false, true)]
    [InlineData(1, 120, false, false)]
    [InlineData(1, 120, true, true)]
    public void A_wish_stays_for_its_day_and_until_its_reward_is_taken(int days, int progress, bool isRewarded, bool isNew)
    {
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.SingleQuest });
        var record = new PlayerRecord { nextMissionUID = 9,
            wish = new() { UID = 1, ID = 1, progress = progress, isRewarded = isRewarded, addedTicks = _world.Now.Ticks } };
        Assert.Equal(isNew, WishRules.CheckRefreshSingleQuest(record, _world.Now.AddDays(days)) is not null);
    }

    [Theory]
    [InlineData(15, DayType.Monday, 9, 9)]
    [InlineData(9, DayType.Sunday, 23, 15)]
    [InlineData(11, DayType.Tuesday, 0, 10)]
    public void Sunday_is_the_last_day_of_a_week(int today, DayType day, int hour, int expected)
    {
        _world.Now = new(2026, 3, today, 12, 0, 0, DateTimeKind.Utc);
        Assert.Equal(new DateTime(2026, 3, expected, hour, 0, 0), BasicMissionRules.GetTargetDateTime(day, hour));
    }
}

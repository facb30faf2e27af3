using Fernwick;

namespace Game.Tests;

/// <summary>The rules of league and race.</summary>
public sealed class ContestProtocolTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 50, useReleaseLevel = true, nextMissionUID = 1,
        forestLeagueScore = 900, surplusLifeDataList = [] });

    public ContestProtocolTests()
    {
        _world.With([.. Enum.GetValues<ContentsOpenType>()
            .Select(static (type, i) =>
            new ContentsOpenData { ID = i, contentsOpenType = type, openLevel = type is ContentsOpenType.ForestLeague or ContentsOpenType.PonyRace
                ? 1 : 999 })])
            .With<TryDifficultySequenceData>()
            .With([.. Enumerable.Range(1, 9).Select(static i => new GameRewardData { ID = i, gold = i })]);
        _world.Constants.forestLeagueStartRewardID = 9;
        Record.contests.nickName = "Wren";
    }

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    void WinLevel(Action<Protocol_EndInGame.RequestParam>? change = null)
    {
        var request = new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = 1, releaseLevelGroupID = 1, releaseLevel = Record.level, fileLevelGroupID = 1, fileLevel = Record.level, success = true,
            applyContents = true,
        };
        change?.Invoke(request);
        _world.Ask<Protocol_EndInGame.ResponseParam>(ProtocolID.EndInGame, request);
    }

    void OfferScore(int points) => _world
        .With([.. Enumerable.Range(1, 100).Select(static level => new TryDifficultySequenceData { levelGroupID = 1, level = level })])
        .Constants.forestLeagueDisplayDifficultyPoint = [points];

    // ---- the league

    [Fact]
    public void Levels_count_for_the_league_while_it_runs()
    {
        OfferScore(3);
        WinLevel();
        EnterLeague(false);
        WinLevel();
        WinLevel();
        var league = Record.contests.forestLeagueData;
        Assert.Equal((900, 906, 51, 53), (league.startScore, league.currentScore, league.startLevel, league.currentLevel));
        _world.Now = _world.Now.AddDays(3);
        WinLevel();
        Assert.Equal((906, 9), (Record.forestLeagueScore, Record.GetCoin()));
    }

    /// <summary>All wins until the player comes into the fair count, even with a lost level in between.</summary>
    [Fact]
    public void Wins_before_joining_a_league_again_count_for_it()
    {
        OfferScore(3);
        Record.contests.forestLeagueData.attendedCount = 1;
        WinLevel(static request => request.canEnterNewLeague = true);
        WinLevel(static request => (request.canEnterNewLeague, request.success) = (true, false));
        WinLevel(static request => request.canEnterNewLeague = true);
        Assert.True(Record.contests.IsRequestedLeagueForAutoAttend());
        EnterLeague(true);
        var league = Record.contests.forestLeagueData;
        Assert.Equal((900, 906, 50, 52), (league.startScore, league.currentScore, league.startLevel, league.currentLevel));
    }

    /// <summary>The player doesn't visit the fair between the two weeks.</summary>
    [Fact]
    public void Wins_of_the_week_before_count_for_no_league()
    {
        OfferScore(3);
        Record.contests.forestLeagueData.attendedCount = 1;
        WinLevel(static request => request.canEnterNewLeague = true);
        _world.Now = _world.Now.AddDays(7);
        Assert.False(Record.contests.IsRequestedLeagueForAutoAttend());
        WinLevel(static request => request.canEnterNewLeague = true);
        EnterLeague(true);
        Assert.Equal((903, 906), (Record.contests.forestLeagueData.startScore, Record.contests.forestLeagueData.currentScore));
    }

    [Theory]
    [InlineData(1, 2, 1)]
    [InlineData(5, 3, 0)]
    [InlineData(11, 0, 0)]
    public void Gift_and_prize_of_a_league_are_paid_once(int rank, int rewardID, int wins)
    {
        _world.With(new ForestLeagueRewardData { ID = 1, rank = 1, rewardID = 2 },
            new() { ID = 2, rank = 10, rewardID = 3 });
        EnterLeague(false);
        EnterLeague(false);
        var first = Claim();
        var second = Claim();
        Assert.Equal((rewardID, 0, ProtocolErrorCode.AlreadyRewardedMission), (first.rewardID, second.rewardID, second.errorCode));
        Assert.Equal((9 + rewardID, wins), (Record.GetCoin(), Record.contests.forestLeagueData.leagueWinCount));

        Protocol_ForestLeagueGetReward.ResponseParam Claim() =>
            _world.Ask<Protocol_ForestLeagueGetReward.ResponseParam>(ProtocolID.ForestLeagueGetReward,
                new Protocol_ForestLeagueGetReward.RequestParam { rank = rank });
    }

    /// <summary>Each number is the player's place in one league; 0 if the player won nothing there.</summary>
    [Fact]
    public void Leagues_in_a_row_among_the_first_three_bring_extra_rewards()
    {
        _world.With(new ForestLeagueRewardData { ID = 1, rank = 3, rewardID = 1, topTierFlag = 1 }, new() { ID = 2, rank = 10, rewardID = 2 },
            new() { ID = 3, streak = 1, rewardID = 5 }, new() { ID = 4, streak = 2, rewardID = 6 });
        Assert.Equal(["2+0", "1+0", "1+5", "", "1+6", "1+6", "2+0", "1+0"], new[] { 7, 2, 3, 0, 2, 2, 4, 3 }.Select(Play));
        Assert.Equal((1, 2), (Record.contests.forestLeagueData.streak, Record.contests.forestLeagueData.GetBestRank()));

        string Play(int rank)
        {
            EnterLeague(false);
            if (rank == 0)
            {
                LeaveLeague();
                return "";
            }
            var reward = _world.Ask<Protocol_ForestLeagueGetReward.ResponseParam>(ProtocolID.ForestLeagueGetReward,
                new Protocol_ForestLeagueGetReward.RequestParam { rank = rank });
            return $"{reward.baseReward?.ID ?? 0}+{reward.additionalReward?.ID ?? 0}";
        }
    }

    /// <summary>The rivals of the next league depend on these stars. Leaving a league twice must not change them.</summary>
    [Fact]
    public void The_stars_of_the_last_league_are_remembered()
    {
        OfferScore(3);
        EnterLeague(false);
        WinLevel();
        LeaveLeague();
        LeaveLeague();
        Assert.Equal(3, Record.contests.forestLeagueData.lastLeagueStars);
    }

    void EnterLeague(bool isAutoAttended) => _world.Ask<Protocol_ForestLeagueProgressSequence.ResponseParam>(ProtocolID.ForestLeagueProgressSequence,
        new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = _world.Now.AddHours(-1),
        leagueEnd = _world.Now.AddDays(2), isAutoAttended = isAutoAttended });

    void LeaveLeague() => _world.Ask<Protocol_ForestLeagueProgressSequence.ResponseParam>(ProtocolID.ForestLeagueProgressSequence,
        new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.None });

    // ---- the race

    [Fact]
    public void Races_won_in_a_row_bring_extra_rewards()
    {
        _world.With(new PonyRaceRewardData { ID = 1, value = 1, rewardID = 1 }, new() { ID = 2, value = 2, rewardID = 2 },
            new() { ID = 3, rewardType = PonyRaceRewardType.WinnersStreak, value = 1, rewardID = 5 },
            new() { ID = 4, rewardType = PonyRaceRewardType.WinnersStreak, value = 2, rewardID = 6 });
        Assert.Equal(["1+0", "1+5", "1+6", "1+6", "2+0", "1+0"], new[] { 1, 1, 1, 1, 2, 1 }.Select(Race));
        Assert.Equal((6, 6), (Record.contests.ponyRaceData.cycleAttendedCount, Record.contests.ponyRaceData.rewardedDateList.Count));

        string Race(int rank)
        {
            _world.Ask<Protocol_PonyRaceProgressSequence.ResponseParam>(ProtocolID.PonyRaceProgressSequence,
                new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = 7 });
            WinLevel();
            Assert.Equal(1, Record.contests.ponyRaceData.currentLevel - Record.contests.ponyRaceData.startLevel);
            var reward = _world.Ask<Protocol_PonyRaceGetReward.ResponseParam>(ProtocolID.PonyRaceGetReward,
                new Protocol_PonyRaceGetReward.RequestParam { rank = rank });
            return $"{reward.baseRewardID}+{reward.additionalRewardID}";
        }
    }

    /// <summary>`owned`: the player's firecrackers before the first race, which pays one. `givenNext`: firecrackers that the second race pays; 0 if
    /// the player has plenty and gets coins instead.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0)]
    public void The_chest_of_a_race_shows_what_was_paid(int owned, int givenNext)
    {
        _world.With(new PonyRaceRewardData { ID = 1, value = 1, rewardID = 1 })
            .With(new GameRewardData { ID = 1, prePlayBoosterTypes = [PrePlayBoosterType.Line], prePlayBoosterCounts = [1] });
        Record.rewardedUserAssetData.AddPrePlayBoosterCount(PrePlayBoosterType.Line, owned - Count());
        foreach (var given in (int[])[1, givenNext])
        {
            var before = Count();
            _world.Ask<Protocol_PonyRaceProgressSequence.ResponseParam>(ProtocolID.PonyRaceProgressSequence,
                new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = 7 });
            var reward = _world.Ask<Protocol_PonyRaceGetReward.ResponseParam>(ProtocolID.PonyRaceGetReward,
                new Protocol_PonyRaceGetReward.RequestParam { rank = 1 }).baseReward!;
            Assert.Equal((given, given), (reward.prePlayBoosterCounts.Sum(), Count() - before));
        }

        static int Count() => Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line);
    }

    /// <summary>Of two racers with the same number of levels, the earlier one is ahead. Carnival levels and levels after the finish must not make the
    /// player's time later.</summary>
    [Fact]
    public void Only_levels_of_the_race_change_the_players_time()
    {
        _world.Ask<Protocol_PonyRaceProgressSequence.ResponseParam>(ProtocolID.PonyRaceProgressSequence,
            new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = 7 });
        int[] categories = [LevelCategory.Main, LevelCategory.GrandCarnival, LevelCategory.Main, LevelCategory.Main];
        Assert.Equal([1, 1, 3, 3], categories.Select((category, i) =>
        {
            _world.Now = _world.Now.AddHours(1);
            // Rounds of the arena have brought the player so far that the next level is the last one.
            if (i == 2) Record.contests.totalAllStarArenaPlayCount = ConstDataManager.I.Data.ponyRaceObjectiveCount - 2;
            var steps = Record.contests.GetPonyRaceTotalClearCount();
            WinLevel(request => request.levelCategoryID = category);
            // The race is only shown around levels that count for it.
            Assert.Equal(Record.contests.GetPonyRaceTotalClearCount() > steps, new PonyRaceProgress().IsFor(category));
            return i + 1 - (int)(_world.Now - new DateTime(Record.contests.ponyRaceData.lastUpdateTicks, DateTimeKind.Utc)).TotalHours;
        }));
        Assert.True(Record.contests.IsOverLevelPonyRace());
    }

    // ---- several computers

    /// <summary>With the notes of an old contest, the game would not ask for the rivals' results,
    /// and would compare the first place with that of the old contest.</summary>
    [Fact]
    public void A_contest_begun_on_another_computer_resets_the_notes()
    {
        var contests = Record.contests;
        (contests.forestLeagueData.leagueStartTicks, contests.allStarData.arenaStartTicks) = (7, 7);
        contests.ponyRaceData.accumulatedAttendedCount = 7;
        Assert.Equal((false, -1, false, -1, false, -1), ComeBack());
        Assert.Equal((true, 2, true, 2, true, 2), ComeBack());

        (bool, int, bool, int, bool, int) ComeBack()
        {
            Global.ChangeNotes(static notes =>
            {
                notes.afterForestLeagueEndedFetch = notes.afterPonyRaceEndedFetch = notes.afterAllStarArenaEndedFetch = true;
                notes.forestLeagueLastPopupShownRanking = notes.ponyRaceLastShownRanking = notes.allStarArenaLastPopupShownRanking = 2;
            });
            var moment = new FairMoment(_world.Now, Record.level);
            foreach (var contest in (AFairEvent[])[new ForestLeagueEvent(), new PonyRaceEvent(), new AllStarArenaEvent()])
                contest.OnTimePassed(Record, moment);
            moment.Keep();
            var notes = Global.Notes!;
            return (notes.afterForestLeagueEndedFetch, notes.forestLeagueLastPopupShownRanking, notes.afterPonyRaceEndedFetch,
                notes.ponyRaceLastShownRanking, notes.afterAllStarArenaEndedFetch, notes.allStarArenaLastPopupShownRanking);
        }
    }

    // ---- competitors

    [Fact]
    public void Competitors_join_while_there_is_room()
    {
        _world.Constants.forestLeagueAttendUserCount = 4;
        Fetch("abcde", static request => request.isFirstSet = true);
        Assert.Equal("abc", Names());
        Fetch("fg", static request => request.isFirstSet = true);
        Fetch("ghi", static request => request.isAdditionalProcess = true);
        Assert.Equal("fgh", Names());
        using (new Errors()) Fetch("hx", static request => (request.userPlayDataList[0].currentScore, request.userPlayDataList[0].face) = (12, 5));
        var heard = Record.contests.forestLeagueData.competitorList[2];
        Assert.Equal(("fgh", 12, 5), (Names(), heard.currentScore, heard.face));

        // A real player takes the place of the last invented one.
        for (var i = 0; i < 3; i++)
        {
            var invented = Record.contests.forestLeagueData.competitorList[i];
            (invented.userUID, invented.currentScore) = ($"{ContestManager.MultiPlayFakeDeviceID}{i}", 30 - i);
        }
        Fetch("r", static request => request.isAdditionalProcess = true);
        Assert.Equal([30, 29, 0], Record.contests.forestLeagueData.competitorList.Select(static competitor => competitor.currentScore));

        static string Names() => string.Concat(Record.contests.forestLeagueData.competitorList.Select(static competitor => competitor.userUID));

        void Fetch(string names, Action<AFetchCompetitorsProtocol.RequestParam> change)
        {
            var request = new AFetchCompetitorsProtocol.RequestParam
            {
                userPlayDataList = [.. names.Select(static name => new Competitor { userUID = $"{name}" })],
            };
            change(request);
            _world.Ask<AFetchCompetitorsProtocol.ResponseParam>(ProtocolID.ForestLeagueFetchScore, request);
        }
    }
}

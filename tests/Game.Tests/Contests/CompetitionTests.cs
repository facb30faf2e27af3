using Fernwick;
using Competitor = Fernwick.Competitor;

namespace Game.Tests;

public sealed class CompetitionTests : IDisposable
{
    readonly RuleWorld _world = new();
    readonly PlayerRecord.ContestData _contests = new() { nickName = "Ann" };

    public void Dispose() => _world.Dispose();

    static List<Competitor> Devices(string names) =>
        [.. names.Select((name, i) => new Competitor { deviceID = name.ToString(), currentScore = names.Length - i })];
    static string Names(List<Competitor>? list) => string.Concat(list!.Select(competitor => competitor.deviceID));

    /// <summary>Each letter is a competitor, and M the player. The competitor x is only in the standings after the level.</summary>
    [Theory]
    [InlineData("abMcd", "aMbcd", "b")]
    [InlineData("abcdM", "Mabcd", "abcd")]
    [InlineData("Mabcd", "bMacd", "b")]
    [InlineData("aMbcd", "cdaMb", "dc")]
    [InlineData("aMbcd", "aMdcb", "")]
    [InlineData("Mabcd", "xMabc", "")]
    [InlineData("aMbcd", "Mxbcd", "")]
    public void The_result_of_a_level_finds_rivals_who_were_passed_or_have_passed(string before, string after, string rivals)
    {
        Assert.Equal(rivals, string.Concat(UIContestNews.FindRivals(Standings(before), Standings(after)).Select(static row => row.ID)));

        static List<RankingRow> Standings(string order) => [.. order.Select(static who => new RankingRow($"{who}", "", 0, who == 'M'))];
    }

    /// <summary>The player is M. The numbers are stars.</summary>
    [Theory]
    [InlineData("M9 a8", "a")]
    [InlineData("M9 a7 b7", "a")]
    [InlineData("M9 a6", null)]
    [InlineData("M9 a9", null)]
    [InlineData("b12 M9 a8", "a")]
    [InlineData("b9 M9 a8", null)]
    [InlineData("b12 M9", null)]
    public void A_rival_close_behind_is_named(string standings, string? follower)
    {
        var rows = standings.Split(' ').Select(static (who, i) => new RankingRow(who[..1], "", int.Parse(who[1..]), who[0] == 'M') { Rank = i + 1 });
        Assert.Equal(follower, UIContestNews.FindFollower([.. rows], told: null, hasRoom: true)?.ID);
    }

    [Theory]
    [InlineData("ABAC", 10, "ABC")]
    [InlineData("AA", 10, "A")]
    [InlineData("FEDCBA", 5, "FEDC")]
    [InlineData("", 10, "")]
    public void The_league_drops_duplicates_and_competitors_without_room(string names, int room, string left)
    {
        _world.Constants.forestLeagueAttendUserCount = room;
        _contests.forestLeagueData.competitorList = Devices(names);
        Assert.Equal(left, Names(_contests.forestLeagueData.GetCompetitorList()));
    }

    /// <summary>F is an invented rival, r a real one. In the first leagues a few invented rivals always take part,
    /// and come first in the list.</summary>
    [Theory]
    [InlineData(1, 3, "FFrrrFFFF")]
    [InlineData(4, 3, "rrrFFFFFF")]
    [InlineData(1, 8, "FFrrrrrrr")]
    public void A_league_is_filled_up_with_invented_rivals(int times, int real, string field)
    {
        _world.With([.. Enumerable.Range(1, 9).Select(id => new MultiPlayFakeUserData { ID = id })]).Constants.forestLeagueAttendUserCount = 10;
        (_world.Constants.forestLeagueEarlyMatchingThreshold, _world.Constants.forestLeagueEarlyMatchingFakeUserCount) = (3, 2);
        (_world.Constants.multiPlayFakeUserLevelPermyriadMin, _world.Constants.multiPlayFakeUserLevelPermyriadMax) = (5000, 5001);
        var filled = ForestLeagueMatching.FillForestLeagueUserData(40, Devices("ABCDEFGH"[..real]), times);
        Assert.Equal(field, string.Concat(filled.Select(one => one.IsFakeUser() ? 'F' : 'r')));
        Assert.All(filled.FindAll(one => one.IsFakeUser()), one => Assert.Equal((20, 40), (one.currentLevel, one.fakeTargetLevel)));
        Assert.Equal(9, filled.Select(one => one.GetID()).Distinct().Count());
    }

    /// <summary>An invented rival may have a quarter of the player's 120 points, that is 30.
    /// From 22, one level for 5 points leads to 27; a second one would lead past 30.</summary>
    [Fact]
    public void Invented_rivals_win_a_share_of_the_players_points()
    {
        _world.With<ReleaseLevelData>().Constants.forestLeagueDisplayDifficultyPoint = [5];
        (_world.Constants.multiPlayFakeUserScorePermyriadMin, _world.Constants.multiPlayFakeUserScorePermyriadMax) = (2500, 2501);
        var (made, real) = (AMatching.MakeFakeUser(new() { ID = 1 }, 40, 1), new Competitor { deviceID = "A", currentScore = 22 });
        made.currentScore = 22;
        ForestLeagueMatching.UpdateForestLeagueFakeUserData(50, 120, [made, real]);
        ForestLeagueMatching.UpdateForestLeagueFakeUserData(50, 400, [made, real]);
        Assert.Equal((27, 41, 22), (made.currentScore, made.currentLevel, real.currentScore));
        ForestLeagueMatching.UpdateForestLeagueFakeUserData(51, 140, [made, real]);
        Assert.Equal((32, 42), (made.currentScore, made.currentLevel));
    }

    [Theory]
    [InlineData("AA", "AA")]
    [InlineData("ABAA", "ABA")]
    public void The_race_keeps_duplicates_if_it_would_get_too_small(string names, string left)
    {
        (_world.Constants.ponyRaceParticipationMin, _world.Constants.ponyRaceParticipationMax) = (4, 10);
        _contests.ponyRaceData.competitorList = Devices(names);
        Assert.Equal(left, Names(_contests.ponyRaceData.GetCompetitorList()));
    }

    [Theory]
    [InlineData(19, 59, 0, true)]
    [InlineData(20, 0, 0, false)]
    [InlineData(9, 0, 0, false)]
    [InlineData(12, 0, 10, false)]
    public void A_league_is_entered_once_and_not_shortly_before_its_end(int hour, int minute, int attendedHour, bool canEnter)
    {
        var constants = _world.Constants;
        (constants.forestLeagueContentsCycle, constants.forestLeagueContentsStartTimeInMinutes, constants.forestLeagueContentsLengthInMinutes) =
            (1, [600], [720]);
        constants.forestLeagueMinDurationSingleInMinutes = 120;
        _world.Now = _world.Now.Date.AddHours(hour).AddMinutes(minute);
        _world.Connect();
        _contests.forestLeagueData.lastAttendedLeagueStartTicks = attendedHour == 0 ? 0 : _world.Now.Date.AddHours(attendedHour).Ticks;
        Assert.Equal(canEnter, _contests.CanEnterNewForestLeague());
        Assert.True(PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(_world.Now.Date.AddHours(22), out _, out _));
        CloudLink.I = null;
        Assert.False(_contests.CanEnterNewForestLeague());
    }

    [Fact]
    public void At_its_end_time_a_league_still_runs_and_an_arena_is_over()
    {
        _contests.forestLeagueData.leagueEndTicks = _contests.allStarData.arenaEndTicks = _world.Now.Ticks;
        Assert.True(_contests.IsRunningTimeForestLeague(_world.Now));
        Assert.False(_contests.IsRunningTimeAllStarArena(_world.Now));
        Assert.True(_contests.IsEndedAllStarArena());
    }

    [Fact]
    public void A_new_arena_remembers_the_last_rivals_and_resets_its_notes()
    {
        _world.Constants.allStarArenaParticipationMax = 10;
        var notes = new NotesKeeper(new(new())).LoadNotesOrAdd("");
        (notes.allStarArenaLastPopupShownRanking, notes.allStarArenaOnceAnimation) = (3, true);
        _contests.allStarData.currentTrophy = 12;
        _contests.allStarData.sequence = AllStarArenaSequence.IsPlaying;
        _contests.allStarData.competitorList = Devices("ABA");
        _contests.allStarData.ResetArena();
        Assert.Equal((12, 0), (_contests.allStarData.prevTrophy, _contests.allStarData.currentTrophy));
        Assert.Equal(["A", "B"], _contests.allStarData.prevArenaCompetitorIDList);
        Assert.Empty(_contests.allStarData.competitorList);
        Assert.False(_contests.IsPlayingAllStarArena());
        Assert.Equal(-1, notes.allStarArenaLastPopupShownRanking);
    }

    /// <summary>A rival who wins a level that doesn't count for this contest keeps the time of the last gain, and so the place.</summary>
    [Theory]
    [InlineData(ContentsOpenType.ForestLeague)]
    [InlineData(ContentsOpenType.AllStarArena)]
    public async Task Between_equals_the_earlier_one_stays_ahead(ContentsOpenType contest)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 12, new(3));
        var isLeague = contest == ContentsOpenType.ForestLeague;
        if (isLeague) player.EnterLeague();
        else player.EnterArena();
        var before = Rival();
        var read = CloudLink.I.Cloud.Read("league", [before.GetID()]);
        player.Until(() => read.IsCompleted);
        var document = (await read)[0];
        player.Now = player.Now.AddMinutes(10);
        (document["3"], document["6"]) = (before.currentLevel + 1L, player.Now.Ticks);
        await CloudLink.I.Cloud.Write("league", before.GetID(), document);
        Assert.True(player.Fetch(isLeague ? Global.ContestManager.ForestLeague : Global.ContestManager.AllStarArena));
        Assert.Equal((before.currentLevel + 1, before.lastUpdateTicks), (Rival().currentLevel, Rival().lastUpdateTicks));

        // Returns a rival who has already won something.
        Competitor Rival() => isLeague ? Contestant.Contests.forestLeagueData.competitorList.MaxBy(static rival => rival.GetLeagueStars())!
            : Contestant.Contests.allStarData.competitorList[^2];
    }

    /// <summary>The server may still have an older document of a rival, for example after it has lost its data.</summary>
    [Theory]
    [InlineData(30L, 50)]
    [InlineData(60L, 60)]
    public async Task The_stars_of_a_rival_never_fall(long told, int stars)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 12, new(3));
        player.EnterLeague();
        RuleWorld.Record.contests.forestLeagueData.competitorList[0] = new() { userUID = "ben_1", currentScore = 50, currentLevel = 60 };
        Global.UpdatePlayer(RuleWorld.Record);
        await CloudLink.I.Cloud.Write("league", "ben_1", new() { ["999"] = "ben_1", ["0"] = "ben_1", ["3"] = 60L, ["4"] = told });
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        Assert.Equal(stars, Contestant.Contests.forestLeagueData.competitorList.Find(static rival => rival.userUID == "ben_1")!.currentScore);
    }

    /// <summary>Ben lives further east, so the same league ends earlier for him. He has 50 stars when he is met, and 90 in the end. `hasLeft`: 30 of
    /// these belong to his next league.</summary>
    [Theory]
    [InlineData(false, 90)]
    [InlineData(true, 60)]
    public async Task Stars_of_a_rivals_next_league_do_not_count_in_this_one(bool hasLeft, int stars)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 12, new(3));
        player.EnterLeague();
        var league = RuleWorld.Record.contests.forestLeagueData;
        league.competitorList[0] = new() { userUID = "ben_1", nickName = "Ben", currentScore = 50, currentLevel = 60 };
        Global.UpdatePlayer(RuleWorld.Record);
        var end = new DateTime(league.forestLeagueLastCycleEndUtcTicks).AddHours(-17);
        await CloudLink.I.Cloud.Write("league", "ben_1", new()
        {
            ["999"] = "ben_1", ["0"] = "ben_1", ["7"] = "Benny", ["3"] = 80L, ["4"] = 90L, ["6"] = end.AddHours(1).Ticks,
            ["31"] = end.AddDays(hasLeft ? 7 : 0).Ticks, ["32"] = end.AddDays(hasLeft ? 0 : -7).Ticks, ["33"] = hasLeft ? 60L : 20L,
        });
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        var ben = Contestant.Contests.forestLeagueData.competitorList.Find(static rival => rival.userUID == "ben_1")!;
        Assert.Equal((stars, "Benny"), (ben.currentScore, ben.nickName));
        Assert.Equal(end.AddHours(hasLeft ? 0 : 1).Ticks, ben.lastUpdateTicks);
    }

    /// <summary>Four real rivals have won all levels of the race before the player has won one.</summary>
    [Fact]
    public async Task Real_rivals_in_a_race_leave_a_prize_for_the_player()
    {
        using var player = new Contestant(new(2027, 3, 5, 18, 0, 0, DateTimeKind.Utc), 5, 12, new(3));
        player.EnterRace();
        var racers = RuleWorld.Record.contests.ponyRaceData.competitorList;
        for (var i = 0; i < racers.Count; i++)
        {
            racers[i] = new() { userUID = $"ben_{i}", startLevel = 60, currentLevel = 60 };
            await CloudLink.I.Cloud.Write("league", $"ben_{i}", new() { ["999"] = $"ben_{i}", ["3"] = 70L + i, ["6"] = player.Now.Ticks + i });
        }
        Global.UpdatePlayer(RuleWorld.Record);
        Assert.True(player.Fetch(Global.ContestManager.PonyRace));
        Assert.False(Contestant.Contests.IsEndedPonyRace());
        Assert.Equal([6, 6, 5, 5], Contestant.Contests.ponyRaceData.competitorList.Select(static racer => racer.GetPonyRacePlayLevel()));
    }

    [Theory]
    [InlineData("2022-12-12 07:59", 0)]
    [InlineData("2022-12-12 08:00", 1)]
    [InlineData("2022-12-19 07:59", 1)]
    [InlineData("2022-12-19 08:00", 2)]
    public void Arenas_are_numbered(string time, int number)
    {
        _world.Constants.allStarArenaLengthInHours = 168;
        Assert.Equal(number, AllStarArenaRules.GetCycleIDInAllStarArena(DateTime.Parse(time, System.Globalization.CultureInfo.InvariantCulture)));
    }

    [Fact]
    public void A_contest_needs_a_nickname()
    {
        _contests.forestLeagueData.sequence = ForestLeagueSequence.IsPlaying;
        Assert.True(_contests.IsPlayingForestLeague());
        _contests.nickName = "";
        Assert.False(_contests.IsPlayingForestLeague());
        Assert.True(_contests.IsReadyToStartForestLeague());
    }
}

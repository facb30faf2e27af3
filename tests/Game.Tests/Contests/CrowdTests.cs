using Fernwick;

namespace Game.Tests;

/// <summary>Rivals whom the cloud finds, invented and real ones: they fit the game's calendar, its tables and its contests.</summary>
public sealed class CrowdTests : IDisposable
{
    readonly RuleWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>A server drops fields that it doesn't know. The fields excluded here need not be stored there.</summary>
    [Fact]
    public void The_server_knows_each_field_of_a_players_document()
    {
        var rules = new Fernwick.CloudServer.LeagueRules(null);
        var fields = typeof(PlayerDocument).GetFields().Where(static field => field.Name
            is not (nameof(PlayerDocument.userUID) or nameof(PlayerDocument.gainToCome) or nameof(PlayerDocument.gainComesTicks)
                or nameof(PlayerDocument.scoreAtWin)));
        Assert.All(fields, field => Assert.True(rules.Knows(CloudForm.GetCloudFieldID<PlayerDocument>(field.Name)), field.Name));
    }

    [Fact]
    public void Invented_rivals_are_in_the_current_arena_and_have_valid_names()
    {
        var constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
        _world.Constants.allStarArenaLengthInHours = constants.allStarArenaLengthInHours;
        DataManager.Init();
        var crowd = new Crowd([.. DataManager.I.GetMultiPlayFakeUserDataList().Select(static row => row.nickName)], 120);

        for (var i = 0; i < 4; i++)
        {
            _world.Now = _world.Now.AddHours(61);
            Assert.True(AllStarArenaRules.GetAllStarArenaContentsCycleTime(_world.Now, out var start, out _));
            var rivals = crowd.Find(new("me", 50, 300, 300, 600) { Cycle = start.Ticks }, 600, _world.Now);
            Assert.Equal(600, rivals.Count);
            Assert.All(rivals, rival => Assert.InRange(((string)rival["7"]!).Length, constants.nickNameMinLength, constants.nickNameMaxLength));
        }
    }

    /// <summary>Trophies decide the order of players who have won all levels.</summary>
    [Fact]
    public void Some_of_the_best_have_trophies_in_each_arena_and_some_have_none()
    {
        DataManager.Init();
        var crowd = new Crowd([.. DataManager.I.GetMultiPlayFakeUserDataList().Select(static row => row.nickName)], 120);
        for (var arena = 440; arena < 444; arena++)
        {
            var ranked = crowd.FindRanked(RankingPlaces.World, (Crowd.FirstArena + arena * Crowd.ArenaLength).AddDays(1.7));
            Assert.InRange(ranked.Count(static player => (long)player["12"]! > 0), 15, 40);
        }
    }

    /// <summary>The cloud may answer with fewer stars than before, if the rival's game went on from an older save.</summary>
    [Fact]
    public void A_rival_in_the_league_never_loses_stars()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var league = Global.ContestManager.ForestLeague;
        Assert.True(player.Prepare(league));
        player.Ask(ProtocolID.ForestLeagueProgressSequence, new Protocol_ForestLeagueProgressSequence.RequestParam
        {
            nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = player.Now.AddDays(-1), leagueEnd = player.Now.AddDays(5),
        });
        player.Now = player.Now.AddDays(1);
        var rival = RuleWorld.Record.contests.forestLeagueData.competitorList[0];
        rival.currentScore += 100_000;
        Global.UpdatePlayer(RuleWorld.Record);
        Assert.True(player.Fetch(league));
        Assert.Equal(rival.currentScore,
            RuleWorld.Record.contests.forestLeagueData.competitorList.Find(other => other.GetID() == rival.GetID())!.currentScore);
    }

    [Fact]
    public void An_invented_racer_never_falls_back()
    {
        using var player = new Contestant(new(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var race = Global.ContestManager.PonyRace;
        Assert.True(player.Prepare(race));
        player.Ask(ProtocolID.PonyRaceProgressSequence,
            new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = player.Now.Ticks });
        var ahead = RuleWorld.Record.contests.ponyRaceData.competitorList!.Find(static racer => racer.IsFakeUser())!;
        ahead.currentLevel += 4;
        player.WinLevels(1);
        Assert.True(player.Fetch(race));
        Assert.InRange(Contestant.Contests.ponyRaceData.competitorList!.Find(racer => racer.GetID() == ahead.GetID())!.currentLevel,
            ahead.currentLevel, ahead.currentLevel + 1);
    }

    [Fact]
    public void A_rival_who_wins_a_level_at_the_same_time_is_placed_behind_the_player()
    {
        using var player = new Contestant(new(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1))
        {
            NeverLoses = true, MinutesForLevel = 0.01,
        };
        var race = Global.ContestManager.PonyRace;
        Assert.True(player.Prepare(race));
        player.Ask(ProtocolID.PonyRaceProgressSequence,
            new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = player.Now.Ticks });
        List<int> steps = [0, 0, 0, 0], before;
        var wins = 0;
        do
        {
            before = steps;
            player.WinLevels(1);
            Assert.True(player.Fetch(race));
            steps = Contestant.Contests.ponyRaceData.competitorList!.ConvertAll(static racer => racer.GetPonyRacePlayLevel());
            Assert.InRange(++wins, 1, 9);
        }
        while (!steps.Where((run, i) => run == wins && before[i] < wins).Any());
        Assert.Equal(1 + steps.Where((run, i) => run > wins || before[i] == wins).Count(), Contestant.Contests.CalculatePonyRaceRanking());
    }

    /// <summary>`found`: races won in a row by each player that was found. The player has won two.</summary>
    [Theory]
    [InlineData(new[] { 9, 0, 3, 2, 8, 1 }, new[] { 2, 3, 8, 9 })]
    [InlineData(new[] { 9, 0, 3, 1 }, new[] { 3, 1, 0, 9 })]
    public void Racers_with_about_as_many_victories_as_the_player_come_first(int[] found, int[] sorted)
    {
        using var player = new Contestant(new(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        RuleWorld.Record.contests.ponyRaceData.winnersStreak = 2;
        Global.UpdatePlayer(RuleWorld.Record);
        Assert.Equal(sorted, PonyRaceMatching.Sort([.. found.Select(static streak => new PlayerDocument { ponyRaceWinnersStreak = streak })])
            .Select(static other => other.ponyRaceWinnersStreak));
    }

    /// <summary>Two racers have finished. `isLate`: the second one finished earlier, but the cloud has learnt of this later.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Racers_keep_the_order_in_which_they_have_finished(bool isLate)
    {
        using var player = new Contestant(new(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        player.EnterRace();
        var racers = RuleWorld.Record.contests.ponyRaceData.competitorList!;
        foreach (var (racer, name) in racers.Zip(["second", "first"])) (racer.userUID, racer.deviceID) = (name, name);
        Global.UpdatePlayer(RuleWorld.Record);
        player.Now = player.Now.AddHours(1);
        Tell(1, 20);
        if (isLate) Assert.True(player.Fetch(Global.ContestManager.PonyRace));
        Tell(0, isLate ? 30 : 10);
        Assert.True(player.Fetch(Global.ContestManager.PonyRace));
        var finished = Contestant.Contests.ponyRaceData.competitorList!.FindAll(static racer => racer.IsOverLevelPonyRace());
        Assert.Equal(["first", "second"], finished.OrderBy(static racer => racer.lastUpdateTicks).Select(static racer => racer.GetID()));

        void Tell(int racer, int minutesAgo) => CloudLink.I.Cloud.Write("league", racers[racer].GetID(), new PlayerDocument
        {
            documentID = racers[racer].GetID(), deviceID = racers[racer].GetID(), nickName = "Fern", currentLevel = racers[racer].startLevel + 6,
            lastUpdateTicks = player.Now.AddMinutes(-minutesAgo).Ticks,
        }.Write());
    }

    [Fact]
    public void Filling_up_a_race_adds_no_racer_twice()
    {
        using var player = new Contestant(new(2027, 3, 5, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var race = Global.ContestManager.PonyRace;
        player.Disconnect(chance: 1);
        Assert.True(player.Prepare(race));
        Keep(0);
        player.Prepare(race, moreUser: true);
        Keep(2);
        // The same players are found again.
        player.Disconnect(chance: 1);
        player.Prepare(race, moreUser: true);
        Assert.Equal(4, Racers().Distinct().Count());

        static void Keep(int count)
        {
            RuleWorld.Record.contests.ponyRaceData.competitorList!.RemoveRange(count, 4 - count);
            Global.UpdatePlayer(RuleWorld.Record);
        }

        static List<string> Racers() => RuleWorld.Record.contests.ponyRaceData.competitorList!.ConvertAll(static racer => racer.GetID());
    }

    /// <summary>The champion is an exception: this rival only plays against this player.</summary>
    [Fact]
    public void Rivals_in_the_arena_have_the_same_trophies_for_all_players()
    {
        using var player = Contestant.ComeToArena(440, 10, new(1));
        player.Now = player.Now.AddDays(1);
        Assert.True(player.Fetch(Global.ContestManager.AllStarArena));
        var (crowd, rivals) = (new Crowd(["Ann"], 120), Contestant.Contests.allStarData.competitorList.ToList());
        Assert.True(rivals.Remove(AllStarArenaChampion.Find(Contestant.Contests.allStarData)!));
        Assert.True(rivals.Count > 5);
        Assert.All(rivals, rival => Assert.Equal(crowd.Find(rival.GetID(), player.Now)!["12"], (long)rival.currentTrophy));
    }

    [Fact]
    public void An_arena_can_be_entered_before_its_rivals_are_found()
    {
        using var player = new Contestant(new(2027, 3, 1, 8, 0, 0), 5, 20, new(1));
        var arena = Global.ContestManager.AllStarArena;
        player.Ask(ProtocolID.AllStarArenaProgressSequence,
            new Protocol_AllStarArenaProgressSequence.RequestParam { nextSeq = AllStarArenaSequence.None });
        Assert.True(player.Prepare(arena));
        Assert.False(Contestant.Contests.HasAllStarArenaCompetitors());
        var run = Global.Player!.AllStarArenaPlayData!;
        player.Ask(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = new(run.startTicks), arenaEnd = new(run.endTicks),
            arenaEntered = player.Now,
        });
        player.Now = player.Now.AddDays(1);
        Assert.True(player.Prepare(arena, moreUser: true));
        Assert.True(Contestant.Contests.HasAllStarArenaCompetitors());

        // The arena also goes on while the cloud is away.
        player.Disconnect();
        Assert.Equal(AllStarArenaStage.Running, AllStarArenaStandings.GetAllStarArenaStage(Global.Player!));
    }
}

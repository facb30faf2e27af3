using Fernwick;

namespace Game.Tests;

/// The invented players keep to the calendar and the names of the game, though they know nothing of it.
public sealed class CrowdTests : IDisposable
{
    readonly RuleWorld world = new();

    public void Dispose() => world.Dispose();

    /// What a server doesn't know of a player's document is lost. Only invented players have a gain to come.
    [Fact]
    public void The_server_knows_each_field_that_players_tell_each_other()
    {
        var rules = new Fernwick.CloudServer.LeagueRules(null);
        var fields = typeof(PlayerDocument).GetFields().Where(static field => field.Name
            is not (nameof(PlayerDocument.userUID) or nameof(PlayerDocument.gainToCome) or nameof(PlayerDocument.gainComesTicks)
                or nameof(PlayerDocument.scoreAtWin)));
        Assert.All(fields, field => Assert.True(rules.Knows(CloudForm.GetCloudFieldID<PlayerDocument>(field.Name)), field.Name));
    }

    [Fact]
    public void Rivals_are_in_the_arena_of_the_game_and_bear_names_that_a_player_could_have()
    {
        var constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
        world.Constants.allStarArenaLengthInHours = constants.allStarArenaLengthInHours;
        DataManager.Init();
        var crowd = new Crowd([.. DataManager.I.GetMultiPlayFakeUserDataList().Select(static row => row.nickName)], 120);

        for (var i = 0; i < 4; i++)
        {
            world.Now = world.Now.AddHours(61);
            Assert.True(ArenaRules.GetAllStarArenaContentsCycleTime(world.Now, out var start, out _));
            var rivals = crowd.Find(new("me", 50, 300, 300, 600) { Cycle = start.Ticks }, 600, world.Now);
            Assert.Equal(600, rivals.Count);
            Assert.All(rivals, rival => Assert.InRange(((string)rival["7"]!).Length, constants.nickNameMinLength, constants.nickNameMaxLength));
        }
    }

    /// What tells those apart who have won all levels.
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

    /// Not even when their game goes on from an older save.
    [Fact]
    public void What_a_rival_has_won_in_the_league_stays()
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
    public void Who_gets_as_far_as_the_player_at_the_same_time_stands_behind()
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

    [Fact]
    public void A_race_that_is_filled_up_takes_nobody_twice()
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

    /// But the champion, who plays beside the player.
    [Fact]
    public void Rivals_in_the_arena_have_as_many_trophies_here_as_for_everybody_else()
    {
        using var player = Contestant.ComeToArena(440, 10, new(1));
        player.Now = player.Now.AddDays(1);
        Assert.True(player.Fetch(Global.ContestManager.AllStarArena));
        var (crowd, rivals) = (new Crowd(["Ann"], 120), Contestant.Contests.allStarData.competitorList.ToList());
        Assert.True(rivals.Remove(ArenaChampion.Find(Contestant.Contests.allStarData)!));
        Assert.True(rivals.Count > 5);
        Assert.All(rivals, rival => Assert.Equal(crowd.Find(rival.GetID(), player.Now)!["12"], (long)rival.currentTrophy));
    }

    [Fact]
    public void Who_enters_an_arena_first_is_joined_by_others_later()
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

        // Nor does it vanish while the cloud is away.
        player.Disconnect();
        Assert.Equal(AllStarArenaStage.Running, AllStarArenaStandings.GetAllStarArenaStage(Global.Player!));
    }
}

using Fernwick;

namespace Game.Tests;

/// The invented players keep to the calendar and the names of the game, though they know nothing of it.
public sealed class CrowdTests : IDisposable
{
    readonly RuleWorld world = new();

    public void Dispose() => world.Dispose();

    /// What a server doesn't know of a player's document is lost.
    [Fact]
    public void The_server_knows_each_field_that_players_tell_each_other()
    {
        var rules = new Fernwick.CloudServer.LeagueRules(null);
        var fields = typeof(LeagueCollectionFieldData).GetFields().Where(static field => field.Name != nameof(LeagueCollectionFieldData.userUID));
        Assert.All(fields, field => Assert.True(rules.Knows(CloudForm.GetCloudFieldID<LeagueCollectionFieldData>(field.Name)), field.Name));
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

    [Fact]
    public void Who_enters_an_arena_first_is_joined_by_others_later()
    {
        using var player = new Contestant(new(2027, 3, 1, 8, 0, 0), 5, 20, new(1));
        var arena = Global.MultiPlayManager.AllStarArena;
        player.Ask(ProtocolID.AllStarArenaProgressSequence,
            new Protocol_AllStarArenaProgressSequence.RequestParam { nextSeq = AllStarArenaSequence.None });
        Assert.True(player.Prepare(arena));
        Assert.False(Contestant.Contests.HasAllStarArenaCompetitors());
        var run = Global.Player!.AllStarArenaPlayInfo!;
        player.Ask(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = new(run.startTimeTicks), arenaEnd = new(run.endTimeTicks),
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

using System.Globalization;
using Fernwick;

namespace Game.Tests;

public sealed class GlobalTests : IDisposable
{
    readonly RuleWorld _world = new();

    public void Dispose() => _world.Dispose();

    static Global Start()
    {
        GameApp.Prepare(World.Current);
        return new Node(World.Current, "game").Add<Global>();
    }

    [Theory]
    [InlineData("pt", LanguageID.Portuguese)]
    [InlineData("de", LanguageID.German)]
    [InlineData("sv", LanguageID.English)]
    public void The_game_speaks_the_language_of_the_device(string language, LanguageID expected)
    {
        CultureInfo.CurrentUICulture = new(language);
        using var device = new World(1);
        Start();
        Assert.Equal(expected, StringDataManager.I.LanguageID);
    }

    [Fact]
    public void Large_caches_can_be_read_from_the_start_on()
    {
        Start();
        Assert.Null(CustomLocalSaveManager.I.GetObject<PlayerNotes>(CustomLocalSaveManager.Path.WorldRankingDataPath));
    }

    [Fact]
    public void The_first_start_is_remembered()
    {
        var (game, first) = (Start(), _world.Now);
        game.LoadLocalData();
        _world.Now = first.AddDays(3);
        game.LoadLocalData();
        Assert.True(Global.Notes!.GetInstalledTime(out var installed));
        Assert.Equal((first, 1), (installed, Global.Notes.sessionCount));
    }

    /// <summary>When another player signs in, the game must not reuse notes such as the results last sent to rivals.</summary>
    [Fact]
    public void Notes_about_contests_are_not_reused_for_another_player()
    {
        var game = Start();
        game.LoadLocalData();
        var contests = Global.ContestManager;
        game.LoadLocalData();
        Assert.Same(contests, Global.ContestManager);
        NotesKeeper.I.AddNotes(new() { ID = "other" });
        NotesKeeper.I.MarkAsSelected("other");
        game.LoadLocalData();
        Assert.NotSame(contests, Global.ContestManager);
    }

    [Fact]
    public void Without_a_server_the_game_finds_invented_players_and_uses_its_own_clock()
    {
        var game = Start();
        _world.With(new MultiPlayFakeUserData { nickName = "Bramble" })
            .With(new VersionData { ID = GameBuild.ApplicationVersion, maxLevel = 120 });
        game.Connect();
        var cloud = CloudLink.I;
        List<Fields>? found = null;
        cloud.Cloud.FindPlayers(new($"me_{_world.Now.Ticks}", 20, 4, 5, 9)).HandleTask("Find", (isDone, players) => found = isDone ? players : null);
        Patience.Until(() => found is not null, static () => World.Current.Step(0));
        Assert.Equal(9, found!.Count);
        Assert.Equal((true, _world.Now.AddHours(1)), (cloud.Time.IsKnown, cloud.Time.UtcNow.AddHours(1)));
        game.Connect();
        Assert.Same(cloud, CloudLink.I);
    }
}

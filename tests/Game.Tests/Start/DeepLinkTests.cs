using Fernwick;

namespace Game.Tests;

public sealed class DeepLinkTests
{
    [Theory]
    [InlineData("fernwickfair://open?season_event", true, null)]
    [InlineData("fernwickfair://open?episode_12?more", false, 12)]
    [InlineData("fernwickfair://open?episode_x7", false, null)]
    [InlineData("fernwickfair://episode_3", false, null)]
    [InlineData("", false, null)]
    public void A_link_says_where_it_leads(string link, bool isSeasonEvent, int? episode)
    {
        using var world = new World(1);
        var manager = new DeepLinkManager(link);
        Assert.Equal((isSeasonEvent, episode), (manager.IsSeasonEvent, manager.EpisodeID));
    }

    [Fact]
    public void A_link_leads_to_the_map_once()
    {
        using var visitor = new Visitor();
        visitor.World.Set(new DeepLinkManager("fernwickfair://open?episode_2"));
        visitor.Enter();
        visitor.GoTo(8);
        visitor.Until(static () => Panel == PanelID.LobbyMap);
        visitor.GoTo(8);
        visitor.LookAround();
        Assert.Equal(PanelID.LobbyMain, Panel);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_link_to_an_island_that_does_not_exist_shows_the_first()
    {
        using var visitor = new Visitor();
        visitor.World.Set(new DeepLinkManager("fernwickfair://open?episode_999"));
        visitor.Enter();
        visitor.GoTo(8);
        visitor.Until(static () => Panel == PanelID.LobbyMap);
        visitor.Wait(1);
        Assert.Equal(0, visitor.World.Root.Find<UILobbyMapPanel>()!.Node.Find<ScrollView>()!.NormalizedPosition.Y);
        Assert.Contains("MaxEpisodeID", Assert.Single(visitor.Errors));
    }

    [Fact]
    public void A_running_game_follows_a_link()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(8);
        visitor.LookAround();
        visitor.World.App.Receive("/home/ann/picture.png?episode_2");
        visitor.Wait(3);
        Assert.Equal(PanelID.LobbyMain, Panel);
        visitor.World.App.Receive("fernwickfair://open?episode_2");
        visitor.Until(static () => Panel == PanelID.LobbyMap);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The counter usually shows these coins together with the prize, but the prize still waits at the fair.</summary>
    [Fact]
    public void A_link_from_a_level_to_the_map_still_credits_all_coins_of_the_level()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.BasicMission);
        visitor.LookAround();
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        visitor.World.App.Receive("fernwickfair://open?episode_2");
        visitor.Tap(new Vector2(20, 20));
        visitor.Tap("next");
        visitor.Until(static () => Panel == PanelID.LobbyMap);
        visitor.Wait(3);
        Assert.Equal(Visitor.Player.GetCoin(), Visitor.Counted(CurrencyType.Coin));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_link_leads_away_from_the_island()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(8);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => Global.MergePlay.IsMergeMode?.Invoke() is true);
        visitor.Wait(2);
        visitor.World.App.Receive("fernwickfair://open?episode_2");
        visitor.Until(static () => Panel == PanelID.LobbyMap);
        Assert.Equal("PanelID.LobbyMap", LobbyState.I.Mode);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>No event of a season begins while the clock is wrong.</summary>
    [Fact]
    public void A_link_to_an_event_that_has_not_begun_leads_nowhere()
    {
        var clock = new MovedClock(new(2028, 12, 22, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.World.Set(new DeepLinkManager("fernwickfair://open?season_event"));
        visitor.Enter();
        clock.Now = clock.Now.AddYears(-1);
        visitor.GoTo(40, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3);
        visitor.LookAround();
        Assert.NotEmpty(Global.SeasonManager.Activated);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_link_to_an_event_begins_it_on_its_first_day()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2028, 12, 22, 12, 0, 0)));
        visitor.World.Set(new DeepLinkManager("fernwickfair://open?season_event"));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3);
        visitor.Until(static () => Global.SeasonManager.Activated.Any(static season => PopupManager.I.Contains(season.EventData.mainPopupID)));
        Assert.Empty(visitor.Errors);
    }

    static PanelID? Panel => (PageManager.I.GetCurrPageData()?.Page as UINewLobby)?.GetFocusedPanelID();
}

using Fernwick;

namespace Game.Tests;

/// <summary>Three panels side by side: Map, Main in the middle, which has the focus at first, and Rank.</summary>
public sealed class PanelTests : IDisposable
{
    readonly Stage _stage = new();
    readonly TalkingPanels _page;

    public PanelTests()
    {
        _stage.Write("UI/Screens/Page/LoadingOutGame", """
            <Node rect="stretch"><TalkingPanels units="@map, @main, @rank" scrollRect="@scroll" panelDimmer="@dimmer" />
              <Node name="scroll" rect="stretch"><ScrollView content="@content" horizontal="true" vertical="false" />
                <Node name="content" rect="stretch">
                  <Node name="map" rect="stretch"><TalkingPanel which="LobbyMap" /><Image /></Node>
                  <Node name="main" rect="stretch"><TalkingPanel which="LobbyMain" /><Image />
                    <Node name="button" template="UI/Common/Button" rect="center 400 400" click="OnBtn" />
                    <Node name="list" rect="bottom 0 300 1000 300"><ScrollView content="@rows" /><Image />
                      <Node name="rows" rect="top 0 0 1000 900" /></Node></Node>
                  <Node name="rank" rect="stretch"><TalkingPanel which="LobbyRank" /><Image /></Node>
                </Node>
                <Node name="dimmer" rect="stretch" active="false"><Image color="FFFFFF00" /></Node></Node>
              <Node name="menu" template="UI/Common/PanelMenu"><Node name="places">
                <Node name="first" template="UI/Common/PanelMenuPlace" icon="map" />
                <Node name="second" template="UI/Common/PanelMenuPlace" icon="home" />
                <Node name="third" template="UI/Common/PanelMenuPlace" icon="ranking" /></Node></Node></Node>
            """);
        _stage.Do("push LoadingOutGame, wait 0.1");
        _page = (TalkingPanels)_stage.Pages.GetCurrPageData()!.Page!;
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>Moves the finger to the right by `way`, in parts of the screen's width.</summary>
    string Swipe(float way, float seconds, Vector2 from)
    {
        _stage.Story.Clear();
        _stage.Drag(from, new(way * 1080, 0), (int)(seconds * 60));
        _stage.Wait(1);
        return string.Join(", ", _stage.Story);
    }

    [Theory]
    [InlineData(0.3f, 0.2f, PanelID.LobbyMap)]
    [InlineData(-0.3f, 0.2f, PanelID.LobbyRank)]
    [InlineData(0.3f, 1, PanelID.LobbyMain)]
    [InlineData(0.6f, 2, PanelID.LobbyMap)]
    public void A_quick_swipe_turns_to_the_next_panel_and_a_slow_one_to_the_nearest(float way, float seconds, PanelID focused)
    {
        Swipe(way, seconds, new(540, 1600));
        Assert.Equal(focused, _page.GetFocusedPanelID());
        Assert.Equal(_page.GetPanelIndex(focused) / 2f, _page.ScrollPosition, 0.0001f);
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void The_arrow_keys_lead_to_the_neighbours()
    {
        _stage.Press(Key.Left);
        _stage.Wait(1);
        Assert.Equal((PanelID.LobbyMap, 0f), (_page.GetFocusedPanelID(), _page.ScrollPosition));
    }

    [Fact]
    public void A_swipe_beyond_the_outer_panel_changes_nothing()
    {
        _page.MovePanel_Directly(PanelID.LobbyMap);
        Swipe(0.5f, 0.2f, new(300, 900));
        Assert.Equal(PanelID.LobbyMap, _page.GetFocusedPanelID());
    }

    [Fact]
    public void Every_panel_is_told_which_panel_loses_and_which_gets_the_focus()
    {
        Assert.Equal("LobbyMap lost by LobbyMain, LobbyMain lost, LobbyRank lost by LobbyMain, "
            + "LobbyMap got by LobbyRank, LobbyMain got by LobbyRank, LobbyRank after LobbyMain, LobbyRank got, LobbyRank rests",
            _stage.Do("tap third, wait"));
    }

    [Fact]
    public void The_cursor_of_the_menu_follows_the_panels()
    {
        _stage.Do("tap first, wait");
        Assert.Empty(_stage.Errors);
        Assert.Equal(_stage.PlaceOf("first").X, _stage.PlaceOf("cursor").X, 0.5f);
    }

    [Theory]
    [InlineData("button")]
    [InlineData("list")]
    [InlineData("menu")]
    public void A_swipe_may_begin_on_a_button_or_a_list(string name)
    {
        Assert.DoesNotContain("clicked", Swipe(0.3f, 0.2f, _stage.PlaceOf(name)));
        Assert.Equal(PanelID.LobbyMap, _page.GetFocusedPanelID());
    }

    [Fact]
    public void A_panel_can_keep_the_player_from_leaving_it()
    {
        _page.Units[1].PanelMovable = false;
        _page.MovePanel_Directly(PanelID.LobbyMain);
        Assert.Equal("", Swipe(0.5f, 0.2f, new(540, 1600)));
        Assert.Equal("", _stage.Do("tap third, wait"));
        Assert.Equal(0.5f, _page.ScrollPosition);
    }

    /// <summary>If the button opened something, the player couldn't go back from it.</summary>
    [Fact]
    public void Nothing_can_be_pressed_on_a_panel_that_slides_away()
    {
        Assert.DoesNotContain("clicked", _stage.Do("tap third, tap button, wait"));
        Assert.Equal(PanelID.LobbyRank, _page.GetFocusedPanelID());
    }

    [Fact]
    public void A_page_that_comes_back_shows_the_panel_that_was_left()
    {
        _page.MovePanel_Directly(PanelID.LobbyRank);
        _page.Units[2].SetUnitData("what it shows");
        _stage.Do("push Intro, free, pop, wait");
        var again = (TalkingPanels)_stage.Pages.GetCurrPageData()!.Page!;
        Assert.NotSame(_page, again);
        Assert.Equal((1f, "what it shows"), (again.ScrollPosition, again.Units[2].GetUnitData()));
    }
}

public sealed class TalkingPanels : APanelController
{
    public override PageID PageID => PageID.LoadingOutGame;
    public override PanelID DefaultFocusedPanelID => PanelID.LobbyMain;
}

public sealed class TalkingPanel : APanelUnit
{
    PanelID _which = PanelID.None;

    public override PanelID PanelID => _which;
    void Tell(string what) => World.Get<Action<string>>()($"{_which} {what}");

    void OnBtn() => Tell("clicked");
    protected override void OnUIPanelGainFocus() => Tell("got");
    protected override void OnUIPanelLoseFocus() => Tell("lost");
    protected override void OnUIOtherPanelGainFocus(PanelID focusedPanelID) => Tell($"got by {focusedPanelID}");
    protected override void OnUIOtherPanelLoseFocus(PanelID focusedPanelID) => Tell($"lost by {focusedPanelID}");
    protected override void OnUIPanelMovedFromOtherPanel(PanelID prevPanelID) => Tell($"after {prevPanelID}");
    protected override void OnUIPanelEndMove() => Tell("rests");
}

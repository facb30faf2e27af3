using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>The ways between the fair, the map and the island, and what the fair shows of the island.</summary>
public class WayToIslandVisitTests
{
    [Fact]
    public void Before_its_level_the_board_says_when_it_opens()
    {
        using var visitor = new IslandVisitor(4);
        visitor.Tap("build");
        visitor.Wait(0.3f);
        Assert.NotNull(visitor.World.Root.Find<UIMsgModeless>());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_player_can_go_to_the_island_use_a_spawner_and_come_home()
    {
        using var visitor = new IslandVisitor(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var (energy, things) = (Visitor.Player.GetEnergy(), Island.mergeBaseElementDataList.Count);
        for (var i = 0; i < 3; i++) visitor.Tap("spawner");
        visitor.Until(static () => !MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        Assert.Equal((energy - 3, things + 3), (Visitor.Player.GetEnergy(), Island.mergeBaseElementDataList.Count));

        // The box about a thing closes at the first tap beside it.
        visitor.TapThing(static row => MergeIDs.IsSite(row.ID));
        Assert.NotNull(visitor.Find("info"));
        visitor.Tap(visitor.World.Screen.Size * new Vector2(0.93f, 0.27f));
        visitor.Wait(0.1f);
        Assert.Null(visitor.Find("info"));

        // Messages of the island disappear when the player opens the album or goes home.
        MergePlay.ShowToast(MergePlay.FullBoard);
        visitor.Tap("album");
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeAlbum);
        Assert.Null(ToastManager.I.Node.Find<TweeningToastMessage>());
        visitor.Wait(1);
        visitor.World.Input.PressKey(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        MergePlay.ShowToast(MergePlay.FullBoard);
        visitor.Tap("home");
        visitor.Wait(0.1f);
        Assert.Null(ToastManager.I.Node.Find<TweeningToastMessage>());
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        // Messages of the inbox disappear, too.
        visitor.Tap("inbox");
        visitor.Wait(1);
        ToastManager.I.ShowAtTouch("Your lives are full.");
        visitor.Tap("map");
        visitor.Wait(0.1f);
        Assert.Null(ToastManager.I.Node.Find<TweeningToastMessage>());
        visitor.Wait(1);
        visitor.Tap("toFair");
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The record of another computer has come, so the game begins anew with it.</summary>
    [Fact]
    public void The_board_takes_no_touches_while_the_game_begins_anew()
    {
        using var visitor = new IslandVisitor(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        CloudLink.ShowRefreshLoading();
        visitor.Wait(0.5f);
        Assert.Equal((PageID.LoadingRefresh, false), (Visitor.Page, MergeManager.I!.MergeInputController.Enabled));
    }

    [Theory]
    [InlineData("touch")]
    [InlineData("ship")]
    public void The_island_that_is_being_built_leads_to_its_board(string touched)
    {
        using var visitor = new IslandVisitor(21);
        visitor.GoToMap();
        visitor.Wait(1);
        visitor.Tap(visitor.World.Root.FindAll<UIMapIsland>(false)[0].Node.Find(touched)!);
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Players_without_lives_can_go_to_the_island(bool isInLevel)
    {
        using var visitor = new IslandVisitor(12);
        visitor.LookAround();
        // End the time with unlimited lives, which the daily bonus has brought.
        Visitor.ChangeRecord(static record => record.SetTimeBasedData(TimeBasedItemType.Heart, 0));
        if (isInLevel)
        {
            visitor.StartLevel();
            visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        }
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setlife 0" });
        if (isInLevel) visitor.Tap("retry");
        else
        {
            visitor.Tap("play");
            visitor.Tap("play");
        }
        visitor.Until(static () => Visitor.Popup == PopupID.LivesMore);
        visitor.Wait(1);
        visitor.Tap("build");
        if (isInLevel) visitor.LookAround();
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Two buttons lead from the first island to the player's own and on to the last, and back the same way.
    /// They disappear after a while.</summary>
    [Fact]
    public void Buttons_lead_to_the_players_island_and_then_to_the_end_of_the_map()
    {
        using var visitor = new IslandVisitor(21);
        EpisodeRules.RefreshEpisode(OwnRecord, 1, 5, true);
        Global.UpdatePlayer(OwnRecord);
        visitor.GoToMap();
        visitor.Wait(4);
        Assert.Null(visitor.Find("toLast"));
        var map = visitor.World.Root.Find<UILobbyMapPanel>()!.Node.Find<ScrollView>()!;
        var own = map.NormalizedPosition.Y;
        map.NormalizedPosition = default;
        foreach (var (button, place) in new[] { ("toLast", own), ("toLast", 1), ("toFirst", own), ("toFirst", 0) })
        {
            visitor.Tap(button);
            visitor.Wait(1);
            Assert.Equal(place, map.NormalizedPosition.Y, 0.01f);
        }
        visitor.Wait(4);
        Assert.Null(visitor.Find("toLast"));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Leaving_the_island_waits_until_flying_things_have_landed()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        visitor.Tap("spawner");
        visitor.Until(static () => MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        visitor.Tap("home");
        visitor.Until(() => visitor.Find("build") is not null && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_building_keeps_its_place_at_the_fair_until_a_later_one_needs_it()
    {
        using var visitor = new IslandVisitor(7);
        visitor.LookAround();
        Assert.Equal("- - - - -", Shown());
        Build(210101001);
        visitor.Until(() => Shown() == "- honey_mill_done - - -");
        Build(210103001);
        visitor.Until(() => Shown() == "- honey_mill_done - hive_house_done -");
        Build(210102001);
        visitor.Until(() => Shown() == "- honey_mill_done swing_tree_done hive_house_done -");
        Build(210105001);
        visitor.Until(() => Shown() == "- honey_shop_done swing_tree_done hive_house_done honey_mill_done");
        visitor.Wait(1);
        Assert.False(IsTold());
        // The next island has no building yet.
        Visitor.ChangeRecord(static record => record.mergeData = Global.MergeHost.MergeRules.GetNewMergeData(record.mergeData, 2, isLight: false));
        visitor.Until(() => Shown() == "island_meadow honey_shop_done picnic_pavilion_done hive_house_done honey_fountain_done");
        visitor.Until(IsTold);
        Assert.Empty(visitor.Errors);

        static void Build(int id) => Visitor.ChangeRecord(record => MergeRules.SetElementOnBoard(record.mergeData, id,
            record.mergeData.mergeBaseElementDataList.Find(site => Global.MergeHost.MergeChains.GetGoalElementID(site.ID) == id)!.coord));

        // Returns true if a message says where the replaced buildings are.
        static bool IsTold() => ToastManager.I.Node.FindAll<TweeningToastMessage>()
            .Exists(static toast => toast.Message == StringDataManager.I.GetString("lobby.buildings_on_map"));

        static string Shown() => string.Join(' ', new[] { "built", "lawnLeft", "lawnRight", "skyLeft", "skyRight" }
            .Select(static name => OutGameManager.I.Node.Find(name)!)
            .Select(static place => place.Active ? (place.Get<Image>() ?? place.Find("building")!.Get<Image>())!.Picture!.Path.Split('/')[^1] : "-"));
    }

    [Fact]
    public void A_finished_island_is_seen_from_the_fair()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        FinishIsland();
        visitor.Tap("home");
        visitor.Until(() => visitor.Find("build") is not null && !UIManager.IsDimmerEnabled());
        Assert.True(visitor.Find("build")!.Find<UIAlertBadge>()!.Node.Child("mark")!.Active);
        Assert.Empty(visitor.Errors);
    }
}

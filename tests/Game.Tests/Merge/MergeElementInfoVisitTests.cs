using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>The box about an element: what it says, and what its buttons do.</summary>
public class MergeElementInfoVisitTests
{
    [Theory]
    [InlineData(100003007, false, "Sweets: left over when you merge “Honey dipper”.")]
    [InlineData(100001003, false, "Still needed: ")]
    [InlineData(100001003, true, "Ready: tap “")]
    public void The_box_about_a_site_says_where_its_things_come_from_or_that_they_are_there(int wish, bool isThere, string words)
    {
        const int Mill = 310101001;
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        foreach (var thing in OwnRecord.mergeData.mergeBaseElementDataList.ToArray())
            if (!MergeIDs.IsSite(thing.ID)) MergeRules.SetElementOnBoard(OwnRecord.mergeData, 0, thing.coord);
        var site = OwnRecord.mergeData.GetMergeBaseElementData(Mill)!;
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [wish] });
        if (isThere) MergeRules.SetElementOnBoard(OwnRecord.mergeData, wish, new(3, 1));
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.World.Root.Find<UIMergeElementInfo>()!.SetInfo(site.UID, -1, null);
        Assert.Contains(visitor.Find("info")!.FindAll<Text>(false), text => text.Value.Contains(words));
        Assert.Equal(isThere, visitor.Find("info")!.FindAll<Text>(false).Exists(static text => text.Value == "100%"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The building is the castle of books, which is built with three spawners.</summary>
    [Fact]
    public void A_building_names_all_spawners_that_bring_what_it_lacks()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        EpisodeRules.RefreshEpisode(OwnRecord, 1, 11, true);
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        var box = visitor.World.Root.Find<UIMergeElementInfo>()!;
        box.SetInfo(Island.GetMergeBaseElementData(311106001)!.UID, -1, null);
        Assert.Equal(3, box.NamedSlots.Count);
    }

    /// <summary>The next building is the one that needs the least energy.</summary>
    [Fact]
    public void The_island_shows_once_a_day_which_building_is_next()
    {
        using var visitor = new IslandVisitor(21);
        Visitor.ChangeRecord(static record => EpisodeRules.RefreshEpisode(record, 1, 2, true));
        visitor.ComeIn();
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(() => visitor.Find("info") is not null);
        var next = Island.GetMergeBaseElementData(IslandProgress.FindNext(Visitor.Player)!.Value.SiteID)!;
        Assert.Contains(visitor.Find("info")!.FindAll<Text>(false), text => text.Value == MergeTitles.GetMergeElementName(2,
            Global.MergeHost.MergeChains.GetGoalElementID(next.ID)));
        visitor.Tap(visitor.World.Screen.Size * new Vector2(0.93f, 0.27f));
        visitor.Wait(5);
        Assert.Null(visitor.Find("info"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The thing in fog can't be moved, and a tap on it merges nothing.</summary>
    [Fact]
    public void A_tap_on_a_thing_in_thin_fog_says_to_tap_its_free_twin()
    {
        const int Drop = 100001001;
        using var visitor = IslandVisitor.AtBoard(21);
        var covered = Island.mergeBaseElementDataList.First(static thing => MergeRules.IsUnderThinCover(Island, thing));
        MergeRules.TakeOffBoard(OwnRecord.mergeData, OwnRecord.mergeData.GetMergeBaseElementData(covered.UID)!);
        MergeRules.SetElementOnBoard(OwnRecord.mergeData, Drop, covered.coord);
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap(On(covered.coord.x, covered.coord.y));
        visitor.Wait(0.3f);
        Assert.Contains(StringDataManager.I.GetString("merge_board.tap_other"),
            visitor.Find("info")!.FindAll<Text>(false).Select(static text => text.Value));
        visitor.Tap(On(3, 1));
        visitor.Wait(0.3f);
        Assert.Equal(Drop + 1, Island.GetMergeBaseElementData(covered.coord)!.ID);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_back_key_closes_the_box_about_a_thing_before_it_leads_home()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => MergeIDs.IsSite(row.ID));
        visitor.Wait(0.3f);
        Assert.NotNull(visitor.Find("info"));
        visitor.Press(Key.Escape);
        visitor.Wait(2);
        Assert.Equal((null, LobbyState.Merge), (visitor.Find("info"), LobbyState.I.Mode));
        visitor.Press(Key.Escape);
        visitor.Until(static () => LobbyState.I.Mode == LobbyState.Main);
    }

    /// <summary>The first tap only asks, as some things are valuable. Things that a building needs are kept.</summary>
    [Fact]
    public void One_button_sells_all_things_that_no_building_needs()
    {
        const int Mill = 310101001, Drop = 100001001, Seed = 100002001, Pot = 100002004, Tree = 100002007;
        using var visitor = IslandVisitor.AtBoard(21);
        foreach (var element in OwnRecord.mergeData.mergeBaseElementDataList.ToArray())
        {
            if (MergeIDs.IsSite(element.ID) && element.ID != Mill) element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
            else if (!MergeIDs.IsLandmarkOrSite(element.ID)) MergeRules.TakeOffBoard(OwnRecord.mergeData, element);
        }
        visitor.Bring([]);
        Coord[] coords = [new(3, 1), new(3, 3), new(2, 3), new(1, 3)];
        foreach (var (id, coord) in new[] { Seed, Tree, Pot, Drop }.Zip(coords)) MergeRules.SetElementOnBoard(OwnRecord.mergeData, id, coord);
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap(On(3, 1));
        visitor.Wait(0.5f);
        var coins = OwnRecord.GetCoin();
        foreach (var left in new[] { [Drop, Seed, Pot, Tree], new[] { Drop } })
        {
            visitor.Tap("cost");
            visitor.Wait(1);
            Assert.Equal(left,
                coords.Select(static coord => OwnRecord.mergeData.GetMergeBaseElementData(coord)?.ID ?? 0).Where(static id => id != 0).Order());
        }
        Assert.Equal(coins + 11, OwnRecord.GetCoin());
        Assert.Null(visitor.Find("info"));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void When_a_building_is_finished_its_leftovers_can_be_sold_at_once()
    {
        const int Mill = 310101001, Cell = 100001003, Accordion = 100005005;
        using var visitor = IslandVisitor.AtBoard(21);
        var site = OwnRecord.mergeData.mergeBaseElementDataList.Find(static element => element.ID == Mill)!;
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [Cell] });
        MergeRules.SetElementOnBoard(OwnRecord.mergeData, Cell, new(3, 1));
        MergeRules.SetElementOnBoard(OwnRecord.mergeData, Accordion, new(3, 3));
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap(On(3, 1));
        visitor.Until(() =>
        {
            if (Visitor.Popup != PopupID.None) visitor.Press(Key.Escape);
            return visitor.Find("info") is not null;
        });
        visitor.Tap("cost");
        visitor.Wait(1);
        Assert.Null(OwnRecord.mergeData.GetMergeBaseElementData(new Coord(3, 3)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The box stays open if the player only watches it.</summary>
    [Fact]
    public void The_box_about_a_resting_spawner_changes_when_the_rest_is_over()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        OwnRecord.mergeData.spawnerUserDataList[0].spawnCooltimeEndTicks = GameTimeManager.UtcNow.AddSeconds(2).Ticks;
        Global.UpdatePlayer(OwnRecord);
        visitor.World.Root.Find<UIMergeElementInfo>()!.SetInfo(0, 0, null);
        var rests = StringDataManager.I.GetString(MergePlay.SpawnerRests);
        Assert.Contains(rests, Texts());
        ((MovedClock)visitor.World.Get<TimeProvider>()).Now += TimeSpan.FromSeconds(3);
        visitor.Wait(0.1f);
        Assert.DoesNotContain(rests, Texts());
        Assert.Null(visitor.Find("cost"));
        Assert.Empty(visitor.Errors);

        IEnumerable<string> Texts() => visitor.Find("info")!.FindAll<Text>(false).Select(static text => text.Value);
    }
}

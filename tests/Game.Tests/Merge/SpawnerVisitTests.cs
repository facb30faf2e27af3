using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>Spawners that are tapped or held: what they make, when they merge it, and what they say.</summary>
public class SpawnerVisitTests
{
    [Theory, InlineData(false, "merge_board.stall_lies"), InlineData(true, "merge_board.stall_is_back")]
    public void A_spawner_is_only_called_new_if_no_earlier_island_had_it(bool isKnown, string text)
    {
        using var visitor = IslandVisitor.AtBoard(21);
        var spawner = Global.MergePlay.FindSpawner()!.MergeBaseElement!.TableData!.obtainSpawnerID;
        if (isKnown) OwnRecord.mergeData.mergeCollectionData.discoverSpawnerIDList = [spawner];
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Until(() => visitor.Told.Contains(StringDataManager.I.GetString(text, MergeTitles.GetMergeSpawnerName(spawner))));
    }

    /// <summary>The message comes even if the player taps on quickly.</summary>
    [Theory]
    [InlineData(1001, " now ")]
    [InlineData(1002, "Fully grown!")]
    public void A_spawner_says_when_it_has_grown(int spawnerID, string words)
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var spawner = OwnRecord.mergeData.spawnerUserDataList[0];
        (spawner.ID, spawner.curExp) = (spawnerID, DataManager.I.GetMergeSpawnerData(spawnerID)!.demandExp - 1);
        Global.UpdatePlayer(OwnRecord);
        visitor.Tap(On(3, 1));
        visitor.Wait(0.3f);
        visitor.Tap(On(3, 2));
        var gauge = visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.Find("exp")!;
        for (var i = 0; i < 8; i++, visitor.Wait(0.05f)) Assert.True(gauge.Active);
        visitor.Until(() => ToastManager.I.Node.Find<TweeningToastMessage>()?.Message.Contains(words) is true);
        Assert.Equal(spawnerID + 1, Island.spawnerUserDataList[0].ID);
        visitor.Tap(visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.Find("landmarks")!);
        visitor.Wait(0.3f);
        Assert.Equal(spawnerID == 1002, visitor.Find("info")!.FindAll<Text>(false).Exists(text => text.Value.Contains(words)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The explanation waits while the player holds something down, because they wouldn't look at the gauge.</summary>
    [Fact]
    public void The_gauge_over_a_spawner_is_explained()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var beside = visitor.World.Screen.Size * new Vector2(0.93f, 0.27f);
        visitor.World.Input.PressPointer(beside);
        OwnRecord.mergeData.spawnerUserDataList[0].curExp = DataManager.I.GetMergeSpawnerData(1001)!.demandExp * 9 / 10;
        Global.UpdatePlayer(OwnRecord);
        visitor.Wait(1);
        Assert.False(ToastManager.I.IsShowing);
        visitor.World.Input.ReleasePointer(beside);
        var words = StringDataManager.I.GetString("merge_board.stall_learns", MergeTitles.GetMergeSpawnerName(1001));
        visitor.Until(() => ToastManager.I.Node.Find<TweeningToastMessage>()?.Message == words);
        visitor.Wait(1);
        foreach (var touched in new[] { "landmarks", "aboutBar" })
        {
            visitor.Tap(visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.Find(touched)!);
            visitor.Wait(0.3f);
            Assert.Contains(visitor.Find("info")!.FindAll<Text>(false),
                static text => text.Value.Contains(StringDataManager.I.GetString("merge_board.stall_grows")));
            visitor.Press(Key.Escape);
            visitor.Wait(0.3f);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The second touch takes energy. After a pause the message comes again.</summary>
    [Fact]
    public void A_spawner_that_nobody_needs_says_so_before_it_takes_energy()
    {
        const int OfAnotherIsland = 4001;
        using var visitor = IslandVisitor.AtBoard(21);
        OwnRecord.mergeData.spawnerUserDataList.Add(new() { ID = OfAnotherIsland });
        Global.UpdatePlayer(OwnRecord);
        visitor.World.Root.Find<UIMergeSpawnerInfo>(false)!.SetInfo();
        Assert.Equal([0, 1, 0], [Spend(10), Spend(2), Spend(10)]);
        Assert.Empty(visitor.Errors);

        int Spend(float pause)
        {
            var energy = Visitor.Player.GetEnergy();
            visitor.Wait(pause);
            visitor.Tap("spawner");
            visitor.Wait(0.1f);
            return energy - Visitor.Player.GetEnergy();
        }
    }

    /// <summary>The first building needs little, but nothing has merged yet.</summary>
    [Fact]
    public void A_message_says_once_that_enough_things_are_there_for_a_building()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var site = Global.MergeHost.MergeChains.GetGoals(1)[0].lockedGoalElementID;
        var building = MergeTitles.GetMergeElementTitle(1, Global.MergeHost.MergeChains.GetGoalElementID(site));
        var told = new List<int>();
        for (var taps = 1; taps <= 8; taps++)
        {
            visitor.Tap("spawner");
            visitor.Wait(0.3f);
            if (ToastManager.I.Node.Find<TweeningToastMessage>()?.Message == StringDataManager.I.GetString("merge_board.merge_first", building))
                told.Add(taps);
            visitor.Wait(6);
        }
        Assert.Single(told);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_spawner_that_is_held_stops_once_when_a_building_has_enough_of_it()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var place = visitor.Find("spawner")!.WorldPosition;
        visitor.World.Input.PressPointer(place);
        visitor.Until(static () => ToastManager.I.IsShowing);
        var (energy, reason) = (Visitor.Player.GetEnergy(), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        visitor.Wait(20);
        Assert.Equal((energy, reason), (Visitor.Player.GetEnergy(), ToastManager.I.Node.Find<TweeningToastMessage>()?.Message));
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(0.1f);
        visitor.World.Input.PressPointer(place);
        visitor.Wait(1);
        Assert.True(Visitor.Player.GetEnergy() < energy - 1);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player can merge with the other hand.</summary>
    [Fact]
    public void Holding_a_spawner_fills_the_board_and_leaves_the_merging_to_the_player()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        var place = visitor.Find("spawner")!.WorldPosition;
        while (Island.mergeBoardData.GetEmptyCellDataCount() > 0)
        {
            var (energy, room) = (Visitor.Player.GetEnergy(), Island.mergeBoardData.GetEmptyCellDataCount());
            visitor.World.Input.PressPointer(place);
            visitor.Wait(4);
            Assert.InRange(energy - Visitor.Player.GetEnergy(), 1, room);
            Assert.Equal(energy - Visitor.Player.GetEnergy(), room - Island.mergeBoardData.GetEmptyCellDataCount());
            visitor.World.Input.ReleasePointer(place);
            visitor.Wait(0.2f);
        }
        Assert.True(IsTold());
        Assert.True(MergeManager.I.Board.Node.FindAll<Sprite>(false).Count(static sprite => sprite.Node.Name == "glow") > 2);
        visitor.TapThing(static row => row.ID == 100001001);
        visitor.Wait(0.5f);
        Assert.False(IsTold());
        Assert.Empty(visitor.Errors);

        static bool IsTold() => ToastManager.I.Node.FindAll<TweeningToastMessage>(false)
            .Exists(static toast => toast.Message == StringDataManager.I.GetString(MergePlay.FullBoard));
    }

    /// <summary>New things can't merge on a crowded board, and the player needs room to move others.</summary>
    [Fact]
    public void Holding_a_spawner_on_a_crowded_board_leaves_two_cells_free()
    {
        const int Bud = 100002001;
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        OwnRecord.mergeData.mergeCoverElementDataList.Clear();
        foreach (var cell in OwnRecord.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
        foreach (var element in OwnRecord.mergeData.mergeBaseElementDataList.ToArray())
            if (!MergeIDs.IsLandmarkOrSite(element.ID)) MergeRules.TakeOffBoard(OwnRecord.mergeData, element);
        while (OwnRecord.mergeData.mergeBoardData.GetEmptyCellDataCount() > 3)
            MergeRules.SetElementOnBoard(OwnRecord.mergeData, Bud, OwnRecord.mergeData.mergeBoardData.FindEmptyCellData()!.coord);
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.World.Input.PressPointer(visitor.Find("spawner")!.WorldPosition);
        visitor.Wait(3);
        visitor.World.Input.ReleasePointer(visitor.Find("spawner")!.WorldPosition);
        Assert.Equal(2, Island.mergeBoardData.GetEmptyCellDataCount());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The spawner is fully grown, or a small one while there is plenty of energy. Things that the mill wants stay for the mill. The spawner
    /// makes far more things than the board has room for.</summary>
    [Theory]
    [InlineData(1003, false)]
    [InlineData(1001, true)]
    public void Holding_a_grown_spawner_also_merges_what_it_brings(int spawnerID, bool hasPlenty)
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        OwnRecord.mergeData.spawnerUserDataList[0].ID = spawnerID;
        if (hasPlenty) Refillable.Energy.Add(OwnRecord, ConstDataManager.I.Data.plentyOfEnergy);
        Global.UpdatePlayer(OwnRecord);
        visitor.Wait(0.1f);
        var place = visitor.Find("spawner")!.WorldPosition;
        visitor.World.Input.PressPointer(place);

        // No finger rests quite still.
        visitor.World.Input.MovePointer(place + new Vector2(0, visitor.World.Screen.Size.Y / 80));
        visitor.Until(static () => ToastManager.I.IsShowing);
        Assert.Equal(StringDataManager.I.GetString("merge_board.all_there", "Honey mill"), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(0.1f);
        var (energy, room) = (Visitor.Player.GetEnergy(), Island.mergeBoardData.GetEmptyCellDataCount());
        visitor.World.Input.PressPointer(place);
        visitor.Until(() => Visitor.Player.GetEnergy() < energy - room * 2);
        visitor.Wait(31);
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(2);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.True(Island.GetMergeBaseElementCount(100001002) >= 2 && Island.GetMergeBaseElementCount(100001003) >= 2);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A fully grown spawner brings four things, or sixteen with plenty of energy. The next touch stops them.</summary>
    [Theory]
    [InlineData(1003, 0, false, 4, 4)]
    [InlineData(1001, 1, false, 16, 16)]
    [InlineData(1001, 1, true, 1, 15)]
    public void One_tap_brings_many_things_that_merge(int spawnerID, int plenty, bool isTouchedAgain, int least, int most)
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        OwnRecord.mergeData.spawnerUserDataList[0].ID = spawnerID;
        OwnRecord.mergeData.GetMergeBaseElementData(310101001)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [100001008] });
        Refillable.Energy.Add(OwnRecord, ConstDataManager.I.Data.plentyOfEnergy * plenty);
        Global.UpdatePlayer(OwnRecord);
        var (energy, room) = (Visitor.Player.GetEnergy(), Island.mergeBoardData.GetEmptyCellDataCount());
        visitor.Tap("spawner");
        if (isTouchedAgain)
        {
            visitor.Wait(0.1f);
            visitor.Tap("bag");
        }
        visitor.Wait(10);
        var spent = energy - Visitor.Player.GetEnergy();
        Assert.InRange(spent, least, most);
        if (!isTouchedAgain) Assert.True(room - Island.mergeBoardData.GetEmptyCellDataCount() < spent);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The tap that announces plenty of energy spends some of it. The announcement must still be true at the next tap.</summary>
    [Fact]
    public void After_the_message_about_plenty_of_energy_each_tap_spends_more()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        OwnRecord.mergeData.GetMergeBaseElementData(310101001)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [100001008] });
        Refillable.Energy.Add(OwnRecord, ConstDataManager.I.Data.plentyOfEnergy - Visitor.Player.GetEnergy());
        Global.UpdatePlayer(OwnRecord);
        // Otherwise the message about the gauge would come first.
        Global.ChangeNotes(static notes => notes.hasSeenStallLearn = true);
        visitor.Wait(0.1f);
        visitor.Tap("spawner");
        var told = StringDataManager.I.GetString("merge_board.stall_plenty");
        visitor.Until(() => ToastManager.I.Node.Find<TweeningToastMessage>()?.Message == told);
        var energy = Visitor.Player.GetEnergy();
        Assert.True(energy < ConstDataManager.I.Data.plentyOfEnergy);
        visitor.Tap("spawner");
        visitor.Wait(5);
        Assert.True(Visitor.Player.GetEnergy() < energy - 1);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Energy_that_lies_on_the_board_is_shown_before_any_is_sold()
    {
        const int Bolt = 400001003;
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        MergeRules.SetElementOnBoard(OwnRecord.mergeData, Bolt, OwnRecord.mergeData.mergeBoardData.FindEmptyCellData()!.coord);
        (OwnRecord.rewardedUserAssetData.energy, OwnRecord.purchasedUserAssetData.energy) = (0, 0);
        OwnRecord.lastEnergyFillTicks = GameTimeManager.UtcNow.Ticks;
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap("spawner");
        visitor.Wait(0.3f);
        Assert.Equal(PopupID.None, Visitor.Popup);
        var words = StringDataManager.I.GetString("merge_board.energy_lies");
        Assert.Contains(words, visitor.Told);
        visitor.TapThing(static row => row.ID == Bolt);
        visitor.Wait(0.5f);
        Assert.DoesNotContain(words, visitor.Told);
        Assert.True(Visitor.Player.GetEnergy() > 0);
        Assert.Empty(visitor.Errors);
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Tests the board as players see and touch it, with the real tables.</summary>
public class MergeBoardTests
{
    const int Drop = 100001001, Cell = 100001002, Comb = 100001003, Mill = 310101001, Pot = 100001006, Bud = 100002001;

    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void Every_island_is_shown_as_it_is_saved(int episodeID)
    {
        using var visit = new Visit(episodeID);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.All(Visit.Board.Cells, static cell => Assert.Equal(cell, Visit.Board.GetCell(cell.Coord)));
        visit.Rest();
    }

    [Fact]
    public void A_drag_moves_merges_and_changes_places()
    {
        using var visit = new Visit();
        visit.Drag(3, 1, 3, 3);
        Assert.Equal((0, Drop), (Visit.Shown(3, 1), Visit.Shown(3, 3)));
        visit.Drag(3, 3, 3, 2);
        Assert.Equal((0, Cell), (Visit.Shown(3, 3), Visit.Shown(3, 2)));
        Visit.Put((3, 3, Comb));
        visit.Drag(3, 2, 3, 3);
        Assert.Equal((Comb, Cell), (Visit.Shown(3, 2), Visit.Shown(3, 3)));

        // A thing can't be dropped beside the board, or on another one that is held by fog.
        visit.Drag(3, 3, 4, 4);
        Assert.Equal(Cell, Visit.Shown(3, 3));
    }

    /// <summary>The player touches a parcel, thick fog and the ship. Things in thin fog open a box about them instead.</summary>
    [Fact]
    public void A_touch_on_something_that_cannot_be_used_yet_says_when_it_can()
    {
        using var visit = new Visit();
        foreach (var (place, text) in new[] { (Visit.On(4, 4), "merge_board.covered"), (Visit.On(5, 3), "merge_board.covered"),
            (Ship(), "merge_board.ship"), (Visit.On(1, 5), "") })
        {
            ToastManager.I.Clear();
            visit.Tap(place);
            visit.Wait(0.6f);
            Assert.Equal(text == "" ? [] : [StringDataManager.I.GetString(text)],
                ToastManager.I.Node.FindAll<TweeningToastMessage>().Select(static toast => toast.Message));
        }
        visit.Rest();

        static Vector2 Ship() => MergeManager.I.CameraManager.Camera_Merge.ToScreen(Visit.Board.ShipDeck.WorldPosition);
    }

    [Fact]
    public void A_spawner_is_taken_and_brings_things()
    {
        using var visit = new Visit();
        visit.Tap(2, 2);
        Assert.Equal(0, Visit.Shown(2, 2));
        Assert.Single(Visit.Record.spawnerUserDataList);
        var before = Visit.Record.mergeBaseElementDataList.Count;
        Global.MergePlay.SpawnElementByProtocol(0, null);
        visit.Rest();
        Assert.Equal(before + 1, Visit.Record.mergeBaseElementDataList.Count);
    }

    /// <summary>The thing merges once it has landed.</summary>
    [Fact]
    public void A_thing_can_be_tapped_before_it_has_landed()
    {
        using var visit = new Visit();
        visit.Tap(2, 2);
        var (coord, before) = (Visit.Record.mergeBoardData.FindEmptyCellData()!.coord, Visit.Record.GetMergeBaseElementCount(Cell));
        Global.MergePlay.SpawnElementByProtocol(0, null);
        visit.Wait(0.1f);
        Assert.Equal(0, Visit.Shown(coord.x, coord.y));
        visit.Tap(coord.x, coord.y);
        Assert.Equal((0, before + 1), (Visit.Shown(coord.x, coord.y), Visit.Record.GetMergeBaseElementCount(Cell)));
    }

    /// <summary>Merging stops at the things that the mill wants, as the player brings them there. A short hold is only a tap.</summary>
    [Fact]
    public void Holding_a_thing_merges_all_of_its_kind()
    {
        using var visit = new Visit();
        Visit.Put((3, 1, Drop), (3, 2, Drop), (1, 3, Drop), (3, 3, Drop), (2, 3, Cell), (2, 2, Comb));
        visit.Hold(3, 1, 0.2f);
        Assert.Equal([Drop, Drop, Drop, Cell, Cell, Comb], Free());
        visit.Hold(3, 3, 4);
        Assert.Equal([Drop, Cell, Cell, Cell, Comb], Free());
        Assert.Equal(Mill, Visit.Shown(7, 7));
        foreach (var thing in Visit.Board.Cells.FindAll(static cell => cell is { MergeCoverElement: null, MergeBaseElement.ID: Cell }))
            visit.Tap(thing.Coord.x, thing.Coord.y);
        Assert.DoesNotContain(Visit.Record.GetMergeBaseElementData(new Coord(7, 7))!.GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList,
            static id => id == Cell);

        static IEnumerable<int> Free() => Visit.Board.Cells.Where(static cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element }
            && MergeIDs.GetGroupID(element.ID) == MergeIDs.GetGroupID(Drop)).Select(static cell => cell.MergeBaseElement!.ID).Order();
    }

    static void LeaveOnly(Visit visit, int siteID, int wish)
    {
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        record.mergeData!.mergeCoverElementDataList.Clear();
        foreach (var cell in record.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
        foreach (var thing in record.mergeData.mergeBaseElementDataList.FindAll(thing => thing.ID != siteID))
            MergeRules.SetElementOnBoard(record.mergeData, 0, thing.coord);
        record.mergeData.GetMergeBaseElementData(siteID)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [wish] });
        Global.UpdatePlayer(record);
        Global.MergePlay.RestartMergeSystem();
        visit.Wait(0.2f);
    }

    /// <summary>There is only one message at a time.</summary>
    [Theory]
    [InlineData(false, 1, "learns")]
    [InlineData(false, 2, "grew")]
    [InlineData(true, 2, "grew")]
    public void The_gauge_of_a_spawner_is_explained_unless_the_spawner_has_just_grown(bool isHeld, int merges, string told)
    {
        using var visit = new Visit();
        visit.Tap(2, 2);
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        var spawner = record.mergeData!.spawnerUserDataList[0];
        spawner.curExp = DataManager.I.GetMergeSpawnerData(spawner.ID)!.demandExp - 2 * DataManager.I.GetMergeElementData(Drop)!.mergeExp;
        Global.UpdatePlayer(record);
        Visit.Put((3, 1, Drop), (3, 2, Drop), (1, 3, Drop), (3, 3, Drop));
        if (isHeld) visit.Hold(3, 1, 2);
        else for (var i = 0; i < merges; i++) visit.Tap(i == 0 ? 3 : 1, i == 0 ? 1 : 3);
        visit.Wait(1);
        Assert.Equal([told], ToastManager.I.Node.FindAll<TweeningToastMessage>().Where(static toast => !toast.Message.StartsWith("New: "))
            .Select(static toast => toast.Message.Contains("now brings more") ? "grew" : "learns"));
    }

    [Fact]
    public void Holding_a_puzzle_piece_picks_up_all_others()
    {
        using var visit = new Visit();
        var piece = MergeRules.PuzzleElementID;
        Visit.Put((3, 1, piece), (3, 2, piece), (1, 3, piece), (3, 3, Drop));
        visit.Hold(3, 2, 3);
        Assert.Equal((0, 3),
            (Visit.Record.GetMergeBaseElementCount(piece), Global.Player!.ToRecord().GetEpisodePuzzleData(1)!.GetPuzzlePieceCount()));
        Assert.Equal(Drop, Visit.Shown(3, 3));
    }

    /// <summary>One comb lies in thick fog, which may open later.</summary>
    [Fact]
    public void Holding_a_thing_stops_merging_when_the_result_is_wanted()
    {
        using var visit = new Visit();
        Visit.Put([.. Visit.Board.Cells.Select(static cell => (cell.Coord.x, cell.Coord.y, 0))]);
        Visit.Put((5, 3, Comb), (3, 1, Drop), (3, 2, Drop), (1, 3, Cell), (2, 2, Comb));
        visit.Hold(3, 1, 4);
        Assert.Equal([Comb, Comb], Visit.Board.Cells.Where(static cell => cell is { MergeCoverElement: null, MergeBaseElement: not null })
            .Select(static cell => cell.MergeBaseElement!.ID));
    }

    /// <summary>A building waits for the sweets that these merges leave behind, and none for honey any more.</summary>
    [Fact]
    public void Holding_a_thing_merges_all_of_its_kind_if_a_building_wants_only_the_leftovers()
    {
        const int Dipper = 100001004, Sweet = 100003007, Shop = 310105001;
        using var visit = new Visit();
        LeaveOnly(visit, Shop, Sweet);
        Visit.Put((3, 1, Dipper), (3, 2, Dipper), (1, 3, Dipper), (2, 2, Dipper), (2, 3, Dipper), (3, 3, Dipper), (2, 4, Dipper), (4, 2, Dipper));
        visit.Hold(3, 1, 4);
        Assert.Equal((0, 1), (Visit.Record.GetMergeBaseElementCount(Dipper), Visit.Record.GetMergeBaseElementCount(Dipper + 3)));
    }

    /// <summary>One comb lies in thick fog: one stays for it, and all others merge.</summary>
    [Fact]
    public void Holding_a_thing_leaves_one_that_can_merge_with_its_twin_in_the_fog()
    {
        using var visit = new Visit();
        Visit.Put([.. Visit.Board.Cells.Select(static cell => (cell.Coord.x, cell.Coord.y, 0))]);
        Visit.Put((5, 3, Comb), (3, 1, Comb), (3, 2, Comb), (1, 3, Comb), (2, 2, Comb), (2, 3, Comb));
        visit.Hold(3, 1, 4);
        Assert.Equal([Comb, Comb + 2], Visit.Board.Cells.Where(static cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element }
            && MergeIDs.GetGroupID(element.ID) == MergeIDs.GetGroupID(Comb)).Select(static cell => cell.MergeBaseElement!.ID).Order());
    }

    /// <summary>After two merges the player can lift the finger. The next touch ends the merging.</summary>
    [Theory]
    [InlineData(0.6f, false, 7)]
    [InlineData(0.9f, false, 1)]
    [InlineData(0.9f, true, 4)]
    public void Things_go_on_merging_when_the_finger_is_lifted_after_two_merges(float seconds, bool isTouched, int least)
    {
        using var visit = new Visit();
        Visit.Put([.. Visit.Board.Cells.Select(static cell => (cell.Coord.x, cell.Coord.y, 0))]);
        Visit.Put((3, 1, Drop), (3, 2, Drop), (1, 3, Drop), (2, 2, Drop), (2, 3, Drop), (3, 3, Drop), (2, 4, Drop), (4, 2, Drop));
        var place = Visit.On(3, 1);
        visit.World.Input.PressPointer(place);
        visit.Wait(seconds);
        visit.World.Input.ReleasePointer(place);
        visit.Wait(0.05f);
        if (isTouched) visit.Tap(Vector2.One);
        visit.Rest();
        var left = Visit.Record.mergeBaseElementDataList.Count(static thing => MergeIDs.GetGroupID(thing.ID) == MergeIDs.GetGroupID(Drop));
        Assert.True(least == 1 ? left == 1 : left >= least, $"{left}");
    }

    [Fact]
    public void Holding_a_thing_merges_more_slowly_the_first_time()
    {
        using var visit = new Visit();
        int[] left = [CountAfterHold(), CountAfterHold()];
        Assert.True(left[0] > left[1] + 1, $"{left[0]}, {left[1]}");

        int CountAfterHold()
        {
            Visit.Put([.. Visit.Board.Cells.Select(static cell => (cell.Coord.x, cell.Coord.y, 0))]);
            Visit.Put((3, 1, Drop), (3, 2, Drop), (1, 3, Drop), (2, 2, Drop), (2, 3, Drop), (3, 3, Drop), (2, 4, Drop), (4, 2, Drop));
            visit.World.Input.PressPointer(Visit.On(3, 1));
            visit.Wait(1.3f);
            var count = Visit.Record.mergeBaseElementDataList.Count(static thing => MergeIDs.GetGroupID(thing.ID) == MergeIDs.GetGroupID(Drop));
            visit.World.Input.ReleasePointer(Visit.On(3, 1));
            visit.Rest();
            return count;
        }
    }

    /// <summary>While the things merge, puzzle pieces come, covers open, and the board fills up.</summary>
    [Fact]
    public void Each_thing_is_shown_once_however_fast_things_merge()
    {
        var random = new Random(1);
        for (ulong seed = 1; seed <= 6; seed++)
        {
            using var visit = new Visit(1, seed);
            Global.MergeHost.LockPieceGenerate = false;
            visit.Tap(2, 2);
            for (var round = 0; round < 25; round++)
            {
                for (var i = random.Next(4, 14); i > 0; i--) Global.MergePlay.SpawnElementByProtocol(0, null);
                visit.Wait(random.NextSingle());
                var things = Visit.Board.Cells.FindAll(static cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element }
                    && !MergeIDs.IsLandmarkOrSite(element.ID));
                var held = things[random.Next(things.Count)].Coord;
                var place = Visit.On(held.x, held.y);
                visit.World.Input.PressPointer(place);
                visit.Wait(random.NextSingle() * 4);
                visit.World.Input.ReleasePointer(place);
                visit.Wait(random.NextSingle());
            }
            visit.Wait(4);
            var seen = Visit.Board.Node.FindAll<MergeBaseElement>().Select(static element => element.UID).Order().ToArray();
            Assert.Equal(seen.Distinct(), seen);
            Assert.Equal(
                Visit.Board.Cells.Select(static cell => cell.MergeBaseElement?.UID ?? 0).Where(static uid => uid != 0).Distinct().Order(), seen);
        }
    }

    /// <summary>The mill wants two wax cups (`Cell`) and two honeycombs (`Comb`). Each thing that is brought replaces its icon. Only when the mill is
    /// finished, the next building shows its icons: the hive house with three.</summary>
    [Fact]
    public void A_building_is_finished_when_it_has_everything()
    {
        using var visit = new Visit();
        Assert.Equal(4, CountSigns());
        Visit.Put((3, 3, Comb), (2, 3, Cell), (2, 4, Cell), (3, 2, Comb));
        visit.Tap(3, 3);
        visit.Tap(2, 3);
        visit.Drag(2, 4, 7, 7);
        Assert.Equal(Mill, Visit.Shown(7, 7));
        visit.Tap(3, 2);
        Assert.Equal(210101001, Visit.Shown(7, 7));
        Assert.Equal(210101001, Visit.Shown(8, 8));
        Assert.Equal(3, CountSigns());

        static int CountSigns() => Visit.Board.Node.FindAll<MergeLandmarkIcon>(false).Count(static icon => icon.Node.Child("sign")!.Active);
    }

    /// <summary>The mill wants two combs: two drags bring them there, and after that, combs merge. Hints follow the same rule.</summary>
    [Fact]
    public void Two_equal_things_only_merge_when_no_building_wants_them()
    {
        using var visit = new Visit();
        Visit.Put((3, 1, 0), (3, 2, 0), (1, 3, 0), (2, 2, 0));
        for (var wanted = 2; wanted >= 0; wanted--)
        {
            Visit.Put((3, 3, Comb), (2, 3, Comb));
            Assert.Equal((wanted, wanted == 0), (Wanted(), Global.MergePlay.FindPair().Item1 != Coord.none));
            visit.Drag(3, 3, 2, 3);
            Assert.Equal((0, wanted == 0 ? Comb + 1 : Comb), (Visit.Shown(3, 3), Visit.Shown(2, 3)));
        }

        static int Wanted() => Visit.Record.GetMergeBaseElementData(new Coord(7, 7))!.GetSpecialProperty<MEP_ConsumeElementID>()!
            .consumeElementIDList.Count(static id => id == Comb);
    }

    /// <summary>The icons hang beside the cells of the building, some of them over other buildings.</summary>
    [Fact]
    public void A_thing_dropped_on_any_icon_of_a_building_goes_there()
    {
        using var visit = new Visit();
        var signs = Visit.Board.GetCell(new(7, 7))!.MergeBaseElement!.Node.FindAll<MergeLandmarkIcon>(false);
        Assert.Equal(4, signs.Count);
        foreach (var sign in signs)
        {
            Visit.Put((3, 3, sign.ID));
            var place = MergeManager.I.CameraManager.Camera_Merge.ToScreen(sign.Node.WorldPosition);
            visit.Drag(Visit.On(3, 3), place - Visit.On(3, 3), 6);
            visit.Rest();
            Assert.Equal(0, Visit.Shown(3, 3));
        }
        Assert.Equal(210101001, Visit.Shown(7, 7));
    }

    [Fact]
    public void A_thing_can_pay_a_reward_and_become_another_one()
    {
        const int Box = 510099001, Energy = 362;
        using var visit = new Visit();
        DataManager.I.SetTable(DataManager.Key.MergeElementData, [.. DataManager.I.GetDatas<MergeElementData>(),
            new()
            {
                ID = Box, size_X = 1, size_Y = 1, canMove = true, rewardID = Energy, randomChangeElementIDs = [Comb], imageName = "reward_box_1",
            }]);
        Visit.Put((3, 3, Box));
        var before = Global.Player!.GetEnergy();
        visit.Tap(3, 3);
        Assert.Equal((Comb, before + DataManager.I.GetRewardData(Energy)!.energy), (Visit.Shown(3, 3), Global.Player.GetEnergy()));
    }

    /// <summary>The fog over the merge disappears. The fog around the merge gets thinner, or disappears, too.</summary>
    [Fact]
    public void Fog_gets_thinner_or_disappears_around_a_merge()
    {
        using var visit = new Visit();
        visit.Drag(3, 1, 1, 5);
        Assert.Equal((Cell, 0, 0), (Visit.Shown(1, 5), Visit.Cover(1, 5), Visit.Cover(2, 5)));
        Assert.Equal((201, 201, 202), (Visit.Cover(3, 5), Visit.Cover(2, 6), Visit.Cover(4, 5)));
    }

    [Fact]
    public void A_merge_under_a_cover_that_is_just_opening_is_shown()
    {
        using var visit = new Visit();
        Visit.Put((3, 3, Drop), (2, 5, Drop));
        visit.Drag(Visit.On(3, 1), Visit.On(1, 5) - Visit.On(3, 1), 6);
        while (Visit.Record.GetMergeCoverElementData(new Coord(2, 5)) is not null) visit.Wait(0.02f);
        visit.Drag(Visit.On(3, 3), Visit.On(2, 5) - Visit.On(3, 3), 2);
        Assert.NotEqual(0, Visit.Cover(2, 5));
        visit.Rest();
        Assert.Equal((Cell, 0), (Visit.Shown(2, 5), Visit.Cover(2, 5)));
    }

    /// <summary>The thing moves within a frame or two, so that the player sees the touch.</summary>
    [Fact]
    public void A_lifted_thing_follows_the_pointer_at_once_and_can_go_back()
    {
        using var visit = new Visit();
        var (from, node) = (Visit.On(3, 1), Visit.Board.GetCell(new(3, 1))!.MergeBaseElement!.Node);
        visit.World.Input.PressPointer(from);
        visit.Wait(0.02f);
        visit.World.Input.MovePointer(from + new Vector2(60, 40));
        visit.Wait(0.01f);
        Assert.InRange(Vector2.Distance(visit.World.Input.PointerPosition, MergeManager.I.CameraManager.Camera_Merge.ToScreen(node.WorldPosition)), 0,
            20);

        // The window loses the pointer.
        visit.World.Input.LosePointer();
        visit.Rest();
        Assert.Equal(Vector2.Zero, node.Position);
        Assert.Equal(Drop, Visit.Shown(3, 1));
    }

    [Theory, InlineData(0.02f), InlineData(0.1f), InlineData(0.2f), InlineData(0.4f)]
    public void Merges_in_progress_are_completed_when_the_player_leaves_the_island(float seconds)
    {
        using var visit = new Visit();
        Visit.Put((3, 3, Comb), (2, 3, Cell), (2, 4, Cell), (3, 2, Comb));
        foreach (var cell in (ReadOnlySpan<Coord>)[new(3, 3), new(2, 3), new(2, 4), new(3, 2)])
        {
            Global.MergePlay.CheckTouchArea(cell);
            visit.Wait(seconds);
            MergeManager.I.CameraManager.SetCameraSizeWithoutTween(false);
            visit.Wait(0.1f);
            Assert.False(MergeManager.I.MergeAnimationManager.IsPlayingMergeAnimation());
            MergeManager.I.CameraManager.SetCameraSizeWithoutTween(true);
        }
        visit.Rest();
        Assert.Equal(210101001, Visit.Shown(7, 7));
        Assert.Equal("", Global.MergePlay.MatchRecord());
    }

    /// <summary>The player taps, drags and uses spawners, often while earlier things are still on their way.</summary>
    [Theory, InlineData(1, 1), InlineData(2, 2), InlineData(3, 3)]
    public void The_board_shows_the_record_however_fast_the_player_is(int episodeID, int seed)
    {
        using var visit = new Visit(episodeID);
        Global.MergeHost.LockPieceGenerate = false;
        var random = new Random(seed);
        for (var i = 0; i < 600; i++)
        {
            if (PopupManager.I.GetStackCount() > 0) PopupManager.I.Pop();
            var cells = Visit.Board.Cells.FindAll(static cell => cell.MergeBaseElement is not null || cell.MergeCoverElement is null);
            var (from, to) = (cells[random.Next(cells.Count)].Coord, cells[random.Next(cells.Count)].Coord);
            switch (random.Next(4))
            {
                case 0: visit.Tap(Visit.On(from.x, from.y)); break;
                case 1: visit.Drag(Visit.On(from.x, from.y), Visit.On(to.x, to.y) - Visit.On(from.x, from.y), 3); break;
                case 2 when Visit.Record.spawnerUserDataList.Count is > 0 and var spawners:
                    Global.MergePlay.SpawnElementByProtocol(random.Next(spawners), null);
                    break;
                default: Global.MergePlay.CheckTouchArea(from); break;
            }
            visit.Wait(random.Next(3) == 0 ? 0.5f : 0.04f);
            if (i % 60 == 59) visit.Rest();
        }
        Assert.NotEmpty(Visit.Record.spawnerUserDataList);
    }

    static List<int> Glowing() => [.. Visit.Board.Cells.Where(static cell => cell.Node.FindAll<TweenAnimation>(false)
        .Exists(static motion => motion.Node.Name == "glow")).Select(static cell => cell.MergeBaseElement!.ID)];

    /// <summary>If there is room, the hint shows the beehive, which can be taken.
    /// If board and bag are full, it shows a thing that can make room.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Without_a_pair_the_hint_shows_another_useful_tap(bool isFull)
    {
        // Toys and music belong to other islands: nothing here merges with them.
        const int Beehive = 400011001, Toy = 100004001;
        using var visit = new Visit();
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        var (board, others) = (record.mergeData, new Stack<int>([.. Enumerable.Range(100005002, 5), .. Enumerable.Range(Toy, 8)]));
        for (var bag = board.mergeElementInventoryData; isFull && !bag.IsFullList();)
        {
            var kept = MergeRules.SetElementOnBoard(board, Toy, new(3, 3))!;
            MergeRules.TakeOffBoard(board, kept);
            bag.AddMergeElementDataUIDList(kept.UID);
        }
        foreach (var cell in board.mergeBoardData.mergeBoardCellDataList.Where(static cell => cell.coverElementUID == 0))
            if (board.GetMergeBaseElementData(cell.coord) is not { } element || !MergeIDs.IsLandmarkOrSite(element.ID))
                MergeRules.SetElementOnBoard(board, isFull ? others.Pop() : cell.coord == new Coord(2, 2) ? Beehive : 0, cell.coord);
        Global.UpdatePlayer(record);
        Global.MergePlay.MatchRecord();
        MergeManager.I.MergeInputController.StartCheckInputRecommend();
        visit.Wait(8);
        Assert.Equal([isFull ? Toy : Beehive], Glowing());
    }

    [Fact]
    public void After_a_pause_a_hint_shows_a_pair_that_can_be_tapped()
    {
        using var visit = new Visit();
        Visit.Put((3, 1, 0), (1, 3, 0), (2, 2, 100002001), (3, 3, 100002001));
        MergeManager.I.MergeInputController.StartCheckInputRecommend();
        visit.Wait(6);
        var hinted = Visit.Board.Cells.FindAll(static cell => cell.Node.FindAll<TweenAnimation>(false)
            .Exists(static motion => motion.Node.Name == "glow"));
        Assert.Equal(2, hinted.Count);
        var free = hinted.Find(static cell => cell.MergeCoverElement is null)!;
        visit.Tap(free.Coord.x, free.Coord.y);
        Assert.Null(free.MergeBaseElement);
    }

    /// <summary>The spawner looks like one more thing to merge.</summary>
    [Fact]
    public void A_spawner_on_the_board_is_pointed_at_in_each_pause_until_it_is_taken()
    {
        const int Greenhouse = 400012001;
        using var visit = new Visit();
        Visit.Put((1, 3, 0), (3, 1, Greenhouse), (2, 2, Bud), (3, 3, Bud));
        for (var rests = 0; rests < 2; rests++)
        {
            visit.Tap(Visit.On(2, 2) + new Vector2(0, -2000));
            Assert.False(IsPointedAt());
            visit.Wait(4);
            Assert.True(IsPointedAt());
            Assert.Equal([Greenhouse], Glowing());
        }
        visit.Tap(3, 1);
        Assert.Single(Visit.Record.spawnerUserDataList);
        visit.Wait(6);
        Assert.Equal(2, Glowing().Count);

        static bool IsPointedAt() => Visit.Board.Node.FindAll<Sprite>(false).Exists(static sprite => sprite.Node.Name == "hand");
    }

    /// <summary>The thing hops however it came there, and however many others could merge.</summary>
    [Fact]
    public void A_thing_that_is_ready_for_a_building_hops_and_no_pair_is_shown()
    {
        using var visit = new Visit();
        Visit.Put((3, 1, 0), (1, 3, 0), (2, 2, 100002001), (3, 3, 100002001), (2, 3, Comb));
        MergeManager.I.MergeInputController.StartCheckInputRecommend();
        visit.Wait(6);
        Assert.Empty(Glowing());
        Assert.True(Visit.Board.GetCell(new(2, 3))!.IsRecommendArrowEnabled());
        var picture = Visit.Board.GetCell(new(2, 3))!.MergeBaseElement!.Node.FindAll<Sprite>(false)
            .Find(static sprite => sprite.Node.Name == "icon")!;
        var heights = Enumerable.Range(0, 20).Select(_ =>
        {
            visit.Wait(0.05f);
            return picture.Node.Position.Y;
        }).ToList();
        Assert.True(heights.Max() - heights.Min() > 25);
        visit.Tap(2, 3);
        visit.Wait(6);
        Assert.Equal(2, Glowing().Count);
    }

    /// <summary>The arrow moves with the thing.</summary>
    [Fact]
    public void An_arrow_shows_which_thing_a_building_wants()
    {
        using var visit = new Visit();
        Visit.Put((3, 3, Comb));
        Global.MergePlay.RecommendConsume(true);
        visit.Wait(3);
        Assert.True(Visit.Board.GetCell(new(3, 3))!.IsRecommendArrowEnabled());
        visit.Drag(3, 3, 2, 3);
        Assert.Equal((false, true),
            (Visit.Board.GetCell(new(3, 3))!.IsRecommendArrowEnabled(), Visit.Board.GetCell(new(2, 3))!.IsRecommendArrowEnabled()));
        var arrow = Visit.Board.GetCell(new(2, 3))!.Node.FindAll<Sprite>(false).Find(static mark => mark.Node.Name == "arrow")!.Node;
        visit.Tap(MergeManager.I.CameraManager.Camera_Merge.ToScreen(arrow.WorldPosition));
        visit.Rest();
        Assert.Equal((false, 0), (arrow.Active, Visit.Shown(2, 3)));
    }

    /// <summary>The light and the arrow of the wanted thing reach over the thing behind it.</summary>
    [Theory, InlineData(0), InlineData(30), InlineData(-25)]
    public void A_tap_on_a_thing_does_not_take_the_wanted_one_in_front_of_it(float height)
    {
        using var visit = new Visit();
        Visit.Put((2, 2, Comb), (3, 3, Bud));
        Global.MergePlay.RecommendConsume(true);
        visit.Wait(3);
        Assert.True(Visit.Board.GetCell(new(2, 2))!.IsRecommendArrowEnabled());
        var bud = Visit.Board.GetCell(new(3, 3))!.MergeBaseElement!.Node.FindAll<Sprite>(false).Find(static sprite => sprite.Node.Name == "icon")!;
        visit.Tap(MergeManager.I.CameraManager.Camera_Merge.ToScreen(bud.Node.WorldPosition + new Vector2(0, height)));
        visit.Rest();
        Assert.Equal(Comb, Visit.Shown(2, 2));
    }

    /// <summary>A tap brings the thing to the site that lacks the least.</summary>
    [Fact]
    public void Of_two_sites_that_want_a_thing_the_hint_shows_the_one_that_gets_it()
    {
        using var visit = new Visit();
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        foreach (var (siteID, combs) in new[] { (310103001, 3), (Mill, 1) })
            record.mergeData.GetMergeBaseElementData(siteID)!.SetSpecialProperty(
                new MEP_ConsumeElementID { consumeElementIDList = [.. Enumerable.Repeat(Comb, combs)] });
        Visit.Put((3, 3, Comb));
        Assert.Equal(new Coord(7, 7), Global.MergePlay.FindConsumable()!.Value.Item2.Coord);
        visit.Tap(3, 3);
        Assert.Equal(210101001, Visit.Shown(7, 7));
    }

    /// <summary>A pot is made of many combs, so the other building needs them, too.</summary>
    [Theory]
    [InlineData(Pot, false)]
    [InlineData(Bud, true)]
    public void The_arrow_comes_later_if_two_buildings_want_the_same_thing(int wishOfTheOther, bool isObvious)
    {
        using var visit = new Visit();
        var things = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!.mergeData.mergeBaseElementDataList;
        things.RemoveAll(static thing => thing.ID is Mill or 310106001);
        foreach (var site in things.Where(static thing => MergeIDs.IsSite(thing.ID)))
            site.SetSpecialProperty(new MEP_ConsumeElementID
                { consumeElementIDList = site.ID == 310103001 ? [Comb] : site.ID == 310102001 ? [wishOfTheOther] : [] });
        Visit.Put((3, 1, Comb));
        Global.MergePlay.RecommendConsume(true);
        visit.Wait(3);
        Assert.Equal(isObvious, Visit.Board.Cells.Exists(static cell => cell.IsRecommendArrowEnabled()));
        visit.Wait(12);
        Assert.True(Visit.Board.Cells.Exists(static cell => cell.IsRecommendArrowEnabled()));
    }

    [Fact]
    public void A_touch_on_a_building_brings_its_things_as_soon_as_all_are_there()
    {
        using var visit = new Visit();
        RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!.mergeData.GetMergeBaseElementData(Mill)!
            .SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [Comb, Comb] });
        Visit.Put((3, 1, Comb), (3, 3, 0), (2, 3, 0));
        visit.Tap(8, 8);
        Assert.Equal((Mill, Comb), (Visit.Shown(7, 7), Visit.Shown(3, 1)));
        Visit.Put((3, 3, Comb));
        var combs = Visit.Record.GetMergeBaseElementCount(Comb);
        visit.Tap(8, 8);
        Assert.Equal((210101001, combs - 2), (Visit.Shown(7, 7), Visit.Record.GetMergeBaseElementCount(Comb)));
    }

    /// <summary>Pictures of things reach up over the cells behind them.</summary>
    [Fact]
    public void The_icons_of_a_site_are_not_hidden_by_things_in_front_of_them()
    {
        using var visit = new Visit();
        var board = Visit.Board.Node;
        var signs = board.FindAll<MergeLandmarkIcon>(false).SelectMany(static icon => icon.Node.FindAll<Sprite>(false)).ToHashSet();
        var things = board.FindAll<AMergeElementView>(false).SelectMany(static view => view.Node.FindAll<Sprite>(false)).Except(signs);
        Assert.True(signs.Min(static sign => sign.SortingOrder) > things.Max(static thing => thing.SortingOrder));
    }

    /// <summary>A new building is in front of all others for a while.</summary>
    [Fact]
    public void The_fireworks_of_a_building_stay_behind_the_board()
    {
        using var visit = new Visit();
        var view = Template.Get("Merge/ElementView/Base/Episode_10/mergeElementView_211006001").Instantiate(World.Current)
            .Require<MergeElementView>();
        var sky = view.Node.FindAll<Emitter>().FindAll(static emitter => emitter.SortingLayer < SortingLayers.BE);
        Assert.NotEmpty(sky);
        view.SetSortingLayer(SortingLayers.BEAction);
        view.SetSortingLayer(SortingLayers.BE);
        Assert.All(sky, static emitter => Assert.True(emitter.SortingLayer < SortingLayers.BE));
    }
}

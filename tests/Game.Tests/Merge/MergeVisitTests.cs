using Fernwick;

namespace Game.Tests;

/// The merge board as a player meets it: from the fair, by touching what is there.
public sealed class MergeVisitTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("merge").FullName;

    public void Dispose() => Patience.Delete(_folder);

    static MergeData Board => Visitor.Player.MergeData!;

    Visitor VisitAt(int level)
    {
        var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(level);
        visitor.Wait(1);
        return visitor;
    }

    static void GoToMap(Visitor visitor)
    {
        visitor.LookAround();
        visitor.Tap("map");
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
    }

    /// A thing shines when the player makes it for the first time.
    [Fact]
    public void A_thing_that_one_player_has_made_is_still_new_to_the_next()
    {
        const int Thing = 99_999;
        using var visitor = VisitAt(7);
        Board.mergeCollectionData.AddUnlockedElementID(Thing);
        Global.MergePlay.RestartMergeSystem();
        Assert.True(Global.MergePlay.HasShown(Thing));
        NotesKeeper.I.AddNotes(new() { ID = "other", startLevelGroup = 1, startLevel = 1, isOnReleaseLevel = true });
        NotesKeeper.I.MarkAsSelected("other");
        Global.I.RestartApplication();
        visitor.Until(static () => Visitor.Page == PageID.Intro);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        Assert.Equal(("other", false), (Global.Notes!.ID, Global.MergePlay.HasShown(Thing)));
    }

    [Fact]
    public void A_building_keeps_its_place_at_the_fair_until_a_later_one_needs_it()
    {
        using var visitor = VisitAt(7);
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
    public void A_player_goes_to_the_board_lets_things_grow_and_comes_home()
    {
        using var visitor = VisitAt(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        var (energy, things) = (Visitor.Player.GetEnergy(), Board.mergeBaseElementDataList.Count);
        for (var i = 0; i < 3; i++) visitor.Tap("spawner");
        visitor.Until(static () => !MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        Assert.Equal((energy - 3, things + 3), (Visitor.Player.GetEnergy(), Board.mergeBaseElementDataList.Count));

        // The box about a thing closes at the first tap beside it.
        TapThing(visitor, static row => MergeIDs.IsSite(row.ID));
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

    [Theory]
    [InlineData("touch")]
    [InlineData("ship")]
    public void The_island_that_is_being_built_leads_to_its_board(string touched)
    {
        using var visitor = VisitAt(21);
        GoToMap(visitor);
        visitor.Wait(1);
        visitor.Tap(visitor.World.Root.FindAll<UIMapIsland>(false)[0].Node.Find(touched)!);
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    /// The button of the map also shows the number of new pieces, until the player has looked at the map.
    [Fact]
    public void The_album_counts_new_pieces_until_they_are_in_place()
    {
        using var visitor = VisitAt(21);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(["1", "1"], Counts());
        GoToMap(visitor);
        Assert.Equal(["1"], Counts());
        PopupManager.I.Push(PopupID.EpisodePuzzle, 1);
        visitor.Wait(3);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Equal(["1"], Counts());
        Visitor.ChangeRecord(static record =>
        {
            var puzzle = record.GetEpisodePuzzleData(1)!;
            puzzle.PuzzlePieceIndexListInCell = [0, .. Enumerable.Repeat(Numbers.InvalidIndex, puzzle.PuzzlePieceIndexListInCell.Count - 1)];
        });
        PopupManager.I.Push(PopupID.EpisodeAlbum);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Empty(Counts());
        Assert.Empty(visitor.Errors);

        IEnumerable<string> Counts() => visitor.World.Root.FindAll<UIPuzzleBadge>(false)
            .SelectMany(static badge => badge.Node.FindAll<Text>(false)).Select(static text => text.Value);
    }

    [Fact]
    public void The_number_of_pieces_beside_the_board_fits_the_screen()
    {
        using var visitor = VisitTheBoardAt(21);
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.World.Root.Find<UIMergeSystem>()!.UpdateInfo();
        visitor.Wait(0.1f);
        var number = visitor.World.Root.Find<UIMergeSystem>()!.Node.Find<UIPuzzleBadge>()!.Node.FindAll<Text>(false).Single();
        Assert.InRange(number.Node.Rect!.WorldBox.Right, 0, visitor.World.Screen.Size.X);
        Assert.Empty(visitor.Errors);
    }

    /// Two buttons lead from the first island to the player's own and on to the last, and back the same way. They disappear after a while.
    [Fact]
    public void The_map_leads_past_the_players_island_to_its_ends()
    {
        using var visitor = VisitAt(21);
        EpisodeRules.RefreshEpisode(Record, 1, 5, true);
        Global.UpdatePlayer(Record);
        GoToMap(visitor);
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

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Players_without_lives_can_go_to_the_island(bool isInLevel)
    {
        using var visitor = VisitAt(12);
        visitor.LookAround();
        // The daily bonus has brought unlimited lives.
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

    /// Touches the first free thing of this kind.
    static void TapThing(Visitor visitor, Predicate<MergeElementData> isMeant)
    {
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var cell = MergeManager.I!.Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement.TableData: { } row }
            && isMeant(row))!;
        visitor.Tap(MergeManager.I.CameraManager.Camera_Merge.ToScreen(cell.Node.WorldPosition));
        visitor.Wait(1);
    }

    [Fact]
    public void Before_its_level_the_board_says_when_it_opens()
    {
        using var visitor = VisitAt(4);
        visitor.Tap("build");
        visitor.Wait(0.3f);
        Assert.NotNull(visitor.World.Root.Find<UIMsgModeless>());
        Assert.Empty(visitor.Errors);
    }

    /// The first tap only asks, as some things are valuable. Things that a building needs are kept.
    [Fact]
    public void One_button_sells_all_things_that_no_building_needs()
    {
        const int Mill = 310101001, Drop = 100001001, Seed = 100002001, Pot = 100002004, Tree = 100002007;
        using var visitor = VisitTheBoardAt(21);
        foreach (var element in Record.mergeData.mergeBaseElementDataList.ToArray())
        {
            if (MergeIDs.IsSite(element.ID) && element.ID != Mill) element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
            else if (!MergeIDs.IsLandmarkOrSite(element.ID)) MergeRules.TakeOffBoard(Record.mergeData, element);
        }
        Bring(visitor, []);
        Coord[] coords = [new(3, 1), new(3, 3), new(2, 3), new(1, 3)];
        foreach (var (id, coord) in new[] { Seed, Tree, Pot, Drop }.Zip(coords)) MergeRules.SetElementOnBoard(Record.mergeData, id, coord);
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap(On(3, 1));
        visitor.Wait(0.5f);
        var coins = Record.GetCoin();
        foreach (var left in new[] { [Drop, Seed, Pot, Tree], new[] { Drop } })
        {
            visitor.Tap("cost");
            visitor.Wait(1);
            Assert.Equal(left, coords.Select(static coord => Record.mergeData.GetMergeBaseElementData(coord)?.ID ?? 0).Where(static id => id != 0).Order());
        }
        Assert.Equal(coins + 11, Record.GetCoin());
        Assert.Null(visitor.Find("info"));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void When_a_building_is_finished_its_leftovers_can_be_sold_at_once()
    {
        const int Mill = 310101001, Cell = 100001003, Accordion = 100005005;
        using var visitor = VisitTheBoardAt(21);
        var site = Record.mergeData.mergeBaseElementDataList.Find(static element => element.ID == Mill)!;
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [Cell] });
        MergeRules.SetElementOnBoard(Record.mergeData, Cell, new(3, 1));
        MergeRules.SetElementOnBoard(Record.mergeData, Accordion, new(3, 3));
        Global.UpdatePlayer(Record);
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
        Assert.Null(Record.mergeData.GetMergeBaseElementData(new Coord(3, 3)));
        Assert.Empty(visitor.Errors);
    }

    static PlayerRecord Record => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;
    static Vector2 On(int x, int y) =>
        MergeManager.I.CameraManager.Camera_Merge.ToScreen(MergeManager.I.Board.GetCell(new(x, y))!.Node.WorldPosition);

    /// Everything that the player could lose or get twice.
    static string Belongings =>
        $"{Json.ObjectToJson(Record.mergeData)} {Json.ObjectToJson(Record.episodePuzzleDataList)} {Record.GetCoin()} {Record.GetEnergy()}";

    /// Leaves only the last touch of the last building to do.
    static void AlmostFinishTheIsland()
    {
        foreach (var site in Record.mergeData.mergeBaseElementDataList.Where(static element => MergeIDs.IsSite(element.ID)))
            site.ID = Global.MergeHost.MergeChains.GetGoalElementID(site.ID);
        foreach (var group in DataManager.I.GetEpisodeData(Record.mergeData.currentEpisodeID)!.spawnerGroupIDs)
        {
            var spawners = DataManager.I.GetSortedMergeSpawnerDataList(group);
            Record.mergeData.spawnerUserDataList.Add(new() { ID = spawners[^1].ID });
            foreach (var spawner in spawners) Record.mergeData.mergeCollectionData.AddUnlockedSpawnerID(spawner.ID);
        }
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
    }

    Visitor VisitTheBoardAt(int level)
    {
        var visitor = VisitAt(level);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        visitor.LookAround();
        return visitor;
    }

    [Fact]
    public void After_the_last_island_the_player_can_look_at_all_of_them()
    {
        using var visitor = VisitTheBoardAt(300);
        EpisodeRules.RefreshEpisode(Record, 1, Episodes.GetLastEpisodeID(), true);
        AlmostFinishTheIsland();
        visitor.Wait(0.5f);
        Assert.True(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.IsActive);
        Assert.False(visitor.World.Root.Find<UIMergeSpawnerInfo>(true)!.Node.Active);
        visitor.Tap("away");
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        // The arrow back from the first island leads to the last one.
        visitor.Tap("previous");
        Assert.Equal("Rainbow Heights", visitor.Find("ribbon")!.Find<Text>()!.Value);
        visitor.Tap("offer2");
        Assert.Equal("Toy Harbour", visitor.Find("ribbon")!.Find<Text>()!.Value);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Tap(visitor.World.Root.Find<UIBuiltIsland>()!.Node.WorldPosition);
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void An_island_can_be_built_again_from_the_map()
    {
        using var visitor = VisitTheBoardAt(300);
        EpisodeRules.RefreshEpisode(Record, 1, Episodes.GetLastEpisodeID(), true);
        AlmostFinishTheIsland();
        visitor.Wait(0.5f);
        visitor.Tap("home");
        GoToMap(visitor);
        visitor.World.Root.Find<UILobbyMapPanel>()!.LookAt(1);
        visitor.Wait(0.5f);
        visitor.Tap(visitor.World.Root.FindAll<UIMapIsland>(false)[0].Node);
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        visitor.Tap("again");
        visitor.Until(static () => LobbyState.I.Mode == LobbyState.Merge && !UIManager.IsDimmerEnabled() && Board.currentEpisodeID == 1);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }

    /// The building is the castle of books, which is built with three stalls.
    [Fact]
    public void A_building_names_all_stalls_that_bring_what_it_lacks()
    {
        using var visitor = VisitTheBoardAt(21);
        EpisodeRules.RefreshEpisode(Record, 1, 11, true);
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        var box = visitor.World.Root.Find<UIMergeElementInfo>()!;
        box.SetInfo(Board.GetMergeBaseElementData(311106001)!.UID, -1, null);
        Assert.Equal(3, box.NamedSlots.Count);
    }

    /// The thing under the cloud can't be moved, and a tap on it merges nothing.
    [Fact]
    public void A_tap_on_a_thing_under_a_cloud_says_to_tap_its_free_twin()
    {
        const int Drop = 100001001;
        using var visitor = VisitTheBoardAt(21);
        var covered = Board.mergeBaseElementDataList.First(static thing => MergeRules.IsUnderThinCover(Board, thing));
        MergeRules.TakeOffBoard(Record.mergeData, Record.mergeData.GetMergeBaseElementData(covered.UID)!);
        MergeRules.SetElementOnBoard(Record.mergeData, Drop, covered.coord);
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap(On(covered.coord.x, covered.coord.y));
        visitor.Wait(0.3f);
        Assert.Contains(StringDataManager.I.GetString("merge_board.tap_other"),
            visitor.Find("info")!.FindAll<Text>(false).Select(static text => text.Value));
        visitor.Tap(On(3, 1));
        visitor.Wait(0.3f);
        Assert.Equal(Drop + 1, Board.GetMergeBaseElementData(covered.coord)!.ID);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_back_key_closes_the_box_about_a_thing_before_it_leads_home()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => MergeIDs.IsSite(row.ID));
        visitor.Wait(0.3f);
        Assert.NotNull(visitor.Find("info"));
        visitor.Press(Key.Escape);
        visitor.Wait(2);
        Assert.Equal((null, LobbyState.Merge), (visitor.Find("info"), LobbyState.I.Mode));
        visitor.Press(Key.Escape);
        visitor.Until(static () => LobbyState.I.Mode == LobbyState.Main);
    }

    [Fact]
    public void Gifts_of_the_night_come_onto_the_lawn()
    {
        using var visitor = VisitAt(21);
        Visitor.ChangeRecord(static record => IslandGift.CheckBring(record, GameTimeManager.UtcNow.AddDays(1)));
        Assert.Equal(2, Board.mergeElementRewardInventoryData.mergeElementRewardDataList.Count);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        Assert.Empty(Board.mergeElementRewardInventoryData.mergeElementRewardDataList);
        Assert.True(MergeRules.HasFreePuzzlePiece(Board));

        // The message covers no cell, and no box that opens there.
        visitor.Wait(0.5f);
        var words = ToastManager.I.Node.Find<TweeningToastMessage>()!.Node.Rect!;
        Assert.DoesNotContain(MergeManager.I.Board.Cells,
            cell => words.WorldBox.Contains(MergeAnimationManager.ToScreens(cell.Node.WorldPosition)));
        TapThing(visitor, static row => MergeIDs.IsSite(row.ID));
        visitor.Wait(0.3f);
        Assert.False(words.WorldBox.Overlaps(visitor.Find("info")!.Rect!.WorldBox));
    }

    /// Players who have little time begin with this building.
    [Fact]
    public void The_island_shows_once_a_day_which_building_is_next()
    {
        using var visitor = VisitAt(21);
        Visitor.ChangeRecord(static record => EpisodeRules.RefreshEpisode(record, 1, 2, true));
        visitor.ComeIn();
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(() => visitor.Find("info") is not null);
        var next = Board.GetMergeBaseElementData(IslandProgress.FindNext(Visitor.Player)!.Value.SiteID)!;
        Assert.Contains(visitor.Find("info")!.FindAll<Text>(false), text => text.Value == MergeTitles.GetMergeElementName(2,
            Global.MergeHost.MergeChains.GetGoalElementID(next.ID)));
        visitor.Tap(visitor.World.Screen.Size * new Vector2(0.93f, 0.27f));
        visitor.Wait(5);
        Assert.Null(visitor.Find("info"));
        Assert.Empty(visitor.Errors);
    }

    /// Once the player has seen the new pieces, the button opens the album.
    [Fact]
    public void The_album_button_opens_the_puzzle_while_new_pieces_wait()
    {
        using var visitor = VisitTheBoardAt(21);
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.Tap("album");
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodePuzzle);
        visitor.Wait(3);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Tap("album");
        visitor.Wait(1);
        Assert.Equal(PopupID.EpisodeAlbum, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_piece_of_the_puzzle_goes_to_the_album_when_the_lawn_is_full()
    {
        using var visitor = VisitAt(21);
        Visitor.ChangeRecord(static record =>
        {
            IslandGift.CheckBring(record, GameTimeManager.UtcNow.AddDays(1));
            while (record.mergeData.mergeBoardData.FindEmptyCellData() is { } cell)
                MergeRules.SetElementOnBoard(record.mergeData, 100001001, cell.coord);
        });
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => Visitor.Player.GetWaitingIslandGift() == 0);
        Assert.Equal(1, Record.GetEpisodePuzzleData(1)!.GetPuzzlePieceCount());
        visitor.Wait(2);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }

    /// The player closes the game after beginning the island again.
    [Fact]
    public void Players_who_have_built_all_islands_can_build_one_again()
    {
        using (var visitor = VisitTheBoardAt(300))
        {
            EpisodeRules.RefreshEpisode(Record, 1, Episodes.GetLastEpisodeID(), true);
            AlmostFinishTheIsland();
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Root.Find<UIBuiltIsland>()!.Node.WorldPosition);
            visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
            visitor.Tap("again");
            visitor.Until(static () => !UIManager.IsDimmerEnabled() && Board.currentEpisodeID == 1);
            Assert.Equal("", Global.MergePlay.MatchRecord());
            Assert.True(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.IsActive);
        }
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.LookAround();
            visitor.Tap("build");
            visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
            var site = Board.mergeBaseElementDataList.First(static element => MergeIDs.IsSite(element.ID)).ID;
            var wish = DataManager.I.GetEpisodeMergeGoalData(1, site)!.consumeElementIDs;
            foreach (var element in Record.mergeData.mergeBaseElementDataList.Where(element => MergeIDs.IsSite(element.ID) && element.ID != site))
                element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
            var coins = Bring(visitor, wish);
            // First the building's own present, then the island's.
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Wait(1);
            visitor.Tap("claim");
            visitor.Until(static () => Visitor.Popup == PopupID.NoneReward);
            var present = DataManager.I.GetRewardData(DataManager.I.GetMergeGoalRewardData(1, site)!.randomRewardIDs[0])!;
            Assert.Equal(coins + present.gold, Visitor.Counted(CurrencyType.Coin));
            visitor.Tap("ok");
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Wait(2);
            visitor.Tap("claim");
            visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled()
                && Visitor.Counted(CurrencyType.Coin) == Record.GetCoin());
            Assert.True(visitor.World.Root.Find<UIBuiltIslands>()!.Node.IsActive);
            Assert.Empty(visitor.Errors);
        }
    }

    [Fact]
    public void The_ship_takes_a_player_to_the_next_island()
    {
        using var visitor = VisitTheBoardAt(21);
        AlmostFinishTheIsland();
        visitor.Tap("ready");
        visitor.Tap("go");
        visitor.Until(static () => !UIManager.IsDimmerEnabled() && Board.currentEpisodeID == 2);
        visitor.Wait(3);
        Assert.Equal("", Global.MergePlay.MatchRecord());

        // The spawners begin at their first stage again, but the book still marks the higher stages as seen.
        PopupManager.I.Push(PopupID.MergeCollection, new UIMergeCollection.Param(Board.spawnerUserDataList[0].ID, true));
        visitor.Wait(0.5f);
        Assert.Equal([UIMergeCollectionUnit.State.Made, UIMergeCollectionUnit.State.Seen, UIMergeCollectionUnit.State.Seen],
            visitor.World.Root.Find<UIMergeCollectionSection>()!.Node.FindAll<UIMergeCollectionUnit>().Select(static unit => unit.Shown.state));
        Assert.Empty(visitor.Errors);
    }

    /// The player can go to a level while the last building is still cheered.
    [Fact]
    public void The_ship_is_ready_even_if_the_player_left_the_last_building_for_a_level()
    {
        using var visitor = VisitTheBoardAt(21);
        var site = Board.mergeBaseElementDataList.First(static element => MergeIDs.IsSite(element.ID)).ID;
        foreach (var element in Record.mergeData.mergeBaseElementDataList.Where(element => MergeIDs.IsSite(element.ID) && element.ID != site))
            element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
        Bring(visitor, DataManager.I.GetEpisodeMergeGoalData(1, site)!.consumeElementIDs);
        Assert.True(Episodes.CheckComplete(Board));
        visitor.Tap(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.WorldPosition);
        visitor.Until(static () => Visitor.Popup == PopupID.NotEnoughEnergy);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.PlayThrough(ResultID.Fail);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        Assert.True(visitor.Find("ready")?.IsActive);
        Assert.Empty(visitor.Errors);
    }

    /// Some buildings are made of several kinds of things.
    [Fact]
    public void On_a_finished_island_no_two_pages_of_the_book_look_alike()
    {
        using var visitor = VisitAt(7);
        var alike = new List<string>();
        foreach (var episode in DataManager.I.GetEpisodeDataList())
        {
            var board = Global.MergePlay.MergeInfo;
            board.currentEpisodeID = episode.ID;
            foreach (var goal in Global.MergeHost.MergeChains.GetGoals(episode.ID))
                board.mergeCollectionData.AddUnlockedElementID(Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID));
            PopupManager.I.Push(PopupID.MergeCollection);
            visitor.Wait(0.5f);
            alike.AddRange(visitor.World.Root.FindAll<UIMergeCollectionMenuIcon>(false)
                .GroupBy(static tab => tab.Node.Find("icon")!.Require<Image>().Picture).Where(static tabs => tabs.Count() > 1)
                .Select(tabs => $"{episode.ID}: {string.Join(", ", tabs.Select(static tab => tab.GroupID))}"));
            visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
        }
        Assert.Empty(alike);
    }

    [Fact]
    public void The_cloud_is_told_of_a_new_island_at_once()
    {
        using var visitor = VisitTheBoardAt(45);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        AlmostFinishTheIsland();
        visitor.Tap("ready");
        visitor.Tap("go");
        visitor.Wait(1);
        List<Fields>? told = null;
        CloudLink.I.Cloud.Read(CloudNames.LeagueCollectionID, [Visitor.Player.UserUID!])
            .HandleTask("Test.ReadDoc", (_, documents) => told = documents);
        visitor.Until(() => told is not null);
        Assert.Equal([2], PlayerDocument.ReadAll(told!).Select(static document => document.currentEpisode));
    }

    /// The player is paid for the things on the lawn, in the bag and beside the board.
    [Fact]
    public void The_counters_only_rise_while_the_leftovers_of_an_island_are_paid()
    {
        const int Energy = 400001003, Dipper = 100001004;
        using var visitor = VisitTheBoardAt(21);
        var board = Record.mergeData;
        for (var i = 0; i < 2; i++)
        {
            var stored = MergeRules.SetElementOnBoard(board, Dipper, board.mergeBoardData.FindEmptyCellData()!.coord)!;
            board.mergeElementInventoryData.AddMergeElementDataUIDList(stored.UID);
            MergeRules.TakeOffBoard(board, stored);
            MergeRules.SetElementOnBoard(board, Energy, board.mergeBoardData.FindEmptyCellData()!.coord);
            board.mergeElementRewardInventoryData.AddMergeElementRewardData(Energy);
        }
        AlmostFinishTheIsland();
        visitor.Wait(0.5f);
        var (first, last, mostThings) = (Read(), Read(), 0);
        visitor.Tap("ready");
        visitor.Tap("go");
        while (Board.currentEpisodeID == 1 || UIManager.IsDimmerEnabled())
        {
            visitor.Wait(0.02f);
            if (!MergeManager.I!.MergeAnimationManager.HasThingsLeft)
                mostThings = Math.Max(mostThings,
                    MergeManager.I.Board.Cells.Count(static cell => cell.MergeBaseElement is { UID: 0, ID: Dipper or Energy }));
            var now = Read();
            Assert.True(now[0] >= last[0] && now[1] >= last[1], $"{string.Join(" ", last)} became {string.Join(" ", now)}");
            last = now;
        }
        Assert.Equal(4, mostThings);
        Assert.Equal([Visitor.Player.GetCoin(), Visitor.Player.GetEnergy()], last);
        Assert.True(last[0] > first[0] && last[1] > first[1]);
        Assert.Empty(visitor.Errors);

        static int[] Read() => [Visitor.Counted(CurrencyType.Coin), Visitor.Counted(CurrencyType.Energy)];
    }

    /// The finger and the bubble at the satchel don't hide the message.
    [Fact]
    public void Without_room_and_without_a_pair_a_message_and_a_finger_show_the_satchel()
    {
        using var visitor = VisitTheBoardAt(21);
        var (board, last) = (Record.mergeData, 100001004);
        while (DataManager.I.GetMergeElementData(last)!.MergeResultElementID_Cooked is > 0 and var next) last = next;
        foreach (var thing in board.mergeBaseElementDataList.Where(static thing => !MergeIDs.IsSite(thing.ID)).ToArray())
            MergeRules.TakeOffBoard(board, thing);
        while (board.mergeBoardData.FindEmptyCellData() is { } empty) MergeRules.SetElementOnBoard(board, last, empty.coord);
        Global.UpdatePlayer(Record.Clone());
        Global.MergePlay.MatchRecord();
        Global.MergePlay.TellFullBoard();
        visitor.Wait(0.3f);
        Assert.NotNull(ToastManager.I.Node.Find<TweeningToastMessage>());
        Assert.NotNull(visitor.World.Root.Find<FingerForRecommendElementInsertToInventory>());
        Assert.NotEqual(Vector2.One, visitor.Find("bag")!.Scale);
        Assert.Empty(visitor.Errors);
    }

    /// Players with fewer coins are only told that the satchel is full.
    [Theory]
    [InlineData(20, 0)]
    [InlineData(4800, 1)]
    public void A_full_satchel_offers_its_next_place_to_players_with_enough_coins(int coins, int places)
    {
        const int Dipper = 100001004;
        using var visitor = VisitTheBoardAt(21);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = $"setgold {coins}" });
        visitor.Wait(0.3f);
        var board = Record.mergeData;
        var bag = board.mergeElementInventoryData;
        while (!bag.IsFullList())
        {
            var stored = MergeRules.SetElementOnBoard(board, Dipper, board.mergeBoardData.FindEmptyCellData()!.coord)!;
            bag.AddMergeElementDataUIDList(stored.UID);
            MergeRules.TakeOffBoard(board, stored);
        }
        var (cell, before) = (board.mergeBoardData.FindEmptyCellData()!.coord, bag.GetListCount());
        MergeRules.SetElementOnBoard(board, Dipper, cell);
        Global.UpdatePlayer(Record.Clone());
        Global.MergePlay.MatchRecord();
        Store();
        Assert.Equal(places > 0 ? PopupID.ElementInventory : PopupID.None, Visitor.Popup);
        if (places > 0)
        {
            visitor.Tap("more");
            visitor.Tap("close");
            visitor.Until(static () => Visitor.Popup == PopupID.None);
            Store();
        }
        var after = Board.mergeElementInventoryData;
        Assert.Equal((before + places, true), (after.GetListCount(), after.IsFullList()));
        Assert.Equal(places == 0, Board.GetMergeBaseElementData(cell) is not null);
        Assert.Empty(visitor.Errors);

        void Store()
        {
            Global.MergePlay.InsertToElementInventory(cell, MergeManager.I!.Board.GetCell(cell)!.MergeBaseElement!);
            visitor.Wait(1);
        }
    }

    [Fact]
    public void A_finished_island_is_seen_from_the_fair()
    {
        using var visitor = VisitTheBoardAt(21);
        AlmostFinishTheIsland();
        visitor.Tap("home");
        visitor.Until(() => visitor.Find("build") is not null && !UIManager.IsDimmerEnabled());
        Assert.True(visitor.Find("build")!.Find<UIAlertBadge>()!.Node.Child("mark")!.Active);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Leaving_the_island_waits_until_flying_things_have_landed()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        visitor.Tap("spawner");
        visitor.Until(static () => MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        visitor.Tap("home");
        visitor.Until(() => visitor.Find("build") is not null && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    /// The second touch takes energy. After a pause the message comes again.
    [Fact]
    public void A_spawner_that_nobody_needs_says_so_before_it_takes_energy()
    {
        const int OfAnotherIsland = 4001;
        using var visitor = VisitTheBoardAt(21);
        Record.mergeData.spawnerUserDataList.Add(new() { ID = OfAnotherIsland });
        Global.UpdatePlayer(Record);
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

    [Fact]
    public void Energy_that_lies_on_the_lawn_is_shown_before_any_is_sold()
    {
        const int Bolt = 400001003;
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        MergeRules.SetElementOnBoard(Record.mergeData, Bolt, Record.mergeData.mergeBoardData.FindEmptyCellData()!.coord);
        (Record.rewardedUserAssetData.energy, Record.purchasedUserAssetData.energy) = (0, 0);
        Record.lastEnergyFillTicks = GameTimeManager.UtcNow.Ticks;
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.Tap("spawner");
        visitor.Wait(0.3f);
        Assert.Equal(PopupID.None, Visitor.Popup);
        var words = StringDataManager.I.GetString("merge_board.energy_lies");
        Assert.Contains(words, Told(visitor));
        TapThing(visitor, static row => row.ID == Bolt);
        visitor.Wait(0.5f);
        Assert.DoesNotContain(words, Told(visitor));
        Assert.True(Visitor.Player.GetEnergy() > 0);
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(false, "merge_board.stall_lies"), InlineData(true, "merge_board.stall_is_back")]
    public void A_stall_is_only_called_new_if_no_earlier_island_had_it(bool isKnown, string text)
    {
        using var visitor = VisitTheBoardAt(21);
        var stall = Global.MergePlay.FindSpawner()!.MergeBaseElement!.TableData!.obtainSpawnerID;
        if (isKnown) Record.mergeData.mergeCollectionData.discoverSpawnerIDList = [stall];
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Until(() => Told(visitor).Contains(StringDataManager.I.GetString(text, MergeTitles.GetMergeSpawnerName(stall))));
    }

    static IEnumerable<string> Told(Visitor visitor) =>
        visitor.World.Root.FindAll<TweeningToastMessage>(false).Select(static toast => toast.Message);

    /// The first building needs little, but nothing has merged yet.
    [Fact]
    public void A_message_says_once_that_enough_things_are_there_for_a_building()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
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
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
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

    [Fact]
    public void The_book_opens_even_if_something_new_appears_during_the_touch()
    {
        using var visitor = VisitTheBoardAt(21);
        visitor.Tap("book");
        Global.MergePlay.OnNewThing!();
        visitor.Until(static () => Visitor.Popup == PopupID.MergeCollection && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    /// The player can merge with the other hand.
    [Fact]
    public void Holding_a_spawner_fills_the_lawn_and_leaves_the_merging_to_the_player()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        var place = visitor.Find("spawner")!.WorldPosition;
        while (Board.mergeBoardData.GetEmptyCellDataCount() > 0)
        {
            var (energy, room) = (Visitor.Player.GetEnergy(), Board.mergeBoardData.GetEmptyCellDataCount());
            visitor.World.Input.PressPointer(place);
            visitor.Wait(4);
            Assert.InRange(energy - Visitor.Player.GetEnergy(), 1, room);
            Assert.Equal(energy - Visitor.Player.GetEnergy(), room - Board.mergeBoardData.GetEmptyCellDataCount());
            visitor.World.Input.ReleasePointer(place);
            visitor.Wait(0.2f);
        }
        Assert.True(IsTold());
        Assert.True(MergeManager.I.Board.Node.FindAll<Sprite>(false).Count(static sprite => sprite.Node.Name == "glow") > 2);
        TapThing(visitor, static row => row.ID == 100001001);
        visitor.Wait(0.5f);
        Assert.False(IsTold());
        Assert.Empty(visitor.Errors);

        static bool IsTold() => ToastManager.I.Node.FindAll<TweeningToastMessage>(false)
            .Exists(static toast => toast.Message == StringDataManager.I.GetString(MergePlay.FullBoard));
    }

    /// The spawner is fully grown, or a small one while there is plenty of energy. Things that the mill wants stay for the mill. The other things are
    /// far more than the lawn has room for.
    [Theory]
    [InlineData(1003, false)]
    [InlineData(1001, true)]
    public void Holding_a_grown_spawner_also_merges_what_it_brings(int spawnerID, bool hasPlenty)
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        Record.mergeData.spawnerUserDataList[0].ID = spawnerID;
        if (hasPlenty) Refillable.Energy.Add(Record, ConstDataManager.I.Data.plentyOfEnergy);
        Global.UpdatePlayer(Record);
        visitor.Wait(0.1f);
        var place = visitor.Find("spawner")!.WorldPosition;
        visitor.World.Input.PressPointer(place);

        // No finger rests quite still.
        visitor.World.Input.MovePointer(place + new Vector2(0, visitor.World.Screen.Size.Y / 80));
        visitor.Until(static () => ToastManager.I.IsShowing);
        Assert.Equal(StringDataManager.I.GetString("merge_board.all_there", "Honey mill"), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(0.1f);
        var (energy, room) = (Visitor.Player.GetEnergy(), Board.mergeBoardData.GetEmptyCellDataCount());
        visitor.World.Input.PressPointer(place);
        visitor.Until(() => Visitor.Player.GetEnergy() < energy - room * 2);
        visitor.Wait(31);
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(2);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.True(Board.GetMergeBaseElementCount(100001002) >= 2 && Board.GetMergeBaseElementCount(100001003) >= 2);
        Assert.Empty(visitor.Errors);
    }

    /// A fully grown spawner brings four things, or sixteen with plenty of energy. The next touch stops them.
    [Theory]
    [InlineData(1003, 0, false, 4, 4)]
    [InlineData(1001, 1, false, 16, 16)]
    [InlineData(1001, 1, true, 1, 15)]
    public void One_tap_brings_many_things_that_merge(int spawnerID, int plenty, bool isTouchedAgain, int least, int most)
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        Record.mergeData.spawnerUserDataList[0].ID = spawnerID;
        Record.mergeData.GetMergeBaseElementData(310101001)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [100001008] });
        Refillable.Energy.Add(Record, ConstDataManager.I.Data.plentyOfEnergy * plenty);
        Global.UpdatePlayer(Record);
        var (energy, room) = (Visitor.Player.GetEnergy(), Board.mergeBoardData.GetEmptyCellDataCount());
        visitor.Tap("spawner");
        if (isTouchedAgain)
        {
            visitor.Wait(0.1f);
            visitor.Tap("bag");
        }
        visitor.Wait(10);
        var spent = energy - Visitor.Player.GetEnergy();
        Assert.InRange(spent, least, most);
        if (!isTouchedAgain) Assert.True(room - Board.mergeBoardData.GetEmptyCellDataCount() < spent);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }

    /// The tap that announces plenty of energy spends some of it. The announcement must still be true at the next tap.
    [Fact]
    public void Plenty_of_energy_lasts_until_it_is_spent()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        Record.mergeData.GetMergeBaseElementData(310101001)!.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [100001008] });
        Refillable.Energy.Add(Record, ConstDataManager.I.Data.plentyOfEnergy - Visitor.Player.GetEnergy());
        Global.UpdatePlayer(Record);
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
    public void A_full_lawn_says_so_and_shows_what_makes_room()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        for (var taps = 0; CountFree() > 0 && taps < 60; taps++) visitor.Tap("spawner");
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is null);
        visitor.Tap("spawner");
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is not null);
        Assert.Equal(0, CountFree());

        // A later tap shows the message again, and at the same time marks things that make room.
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is null);
        visitor.Tap("spawner");
        visitor.Wait(0.1f);
        Assert.NotNull(ToastManager.I.Node.Find<TweeningToastMessage>());
        Assert.True(IsRoomShown());
        Assert.Empty(visitor.Errors);

        static int CountFree() => Board.mergeBoardData.mergeBoardCellDataList.Count(static cell => cell.IsEmpty);

        // Returns true if the board marks two things that merge, or one that a building waits for.
        static bool IsRoomShown() => MergeManager.I.Board.Node.FindAll<Sprite>(false).Exists(static sprite => sprite.Node.Name is "glow" or "ready");
    }

    [Theory]
    [InlineData(100003007, false, "Sweets: left over when you merge “Honey dipper”.")]
    [InlineData(100001003, false, "Still needed: ")]
    [InlineData(100001003, true, "Ready: tap “")]
    public void The_box_about_a_site_says_where_its_things_come_from_or_that_they_are_there(int wish, bool isThere, string words)
    {
        const int Mill = 310101001;
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        foreach (var thing in Record.mergeData.mergeBaseElementDataList.ToArray())
            if (!MergeIDs.IsSite(thing.ID)) MergeRules.SetElementOnBoard(Record.mergeData, 0, thing.coord);
        var site = Record.mergeData.GetMergeBaseElementData(Mill)!;
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [wish] });
        if (isThere) MergeRules.SetElementOnBoard(Record.mergeData, wish, new(3, 1));
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.World.Root.Find<UIMergeElementInfo>()!.SetInfo(site.UID, -1, null);
        Assert.Contains(visitor.Find("info")!.FindAll<Text>(false), text => text.Value.Contains(words));
        Assert.Equal(isThere, visitor.Find("info")!.FindAll<Text>(false).Exists(static text => text.Value == "100%"));
        Assert.Empty(visitor.Errors);
    }

    /// New things can't merge on a crowded lawn, and the player needs room to move others.
    [Fact]
    public void Holding_a_spawner_on_a_crowded_lawn_leaves_two_cells_free()
    {
        const int Bud = 100002001;
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        Record.mergeData.mergeCoverElementDataList.Clear();
        foreach (var cell in Record.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
        foreach (var element in Record.mergeData.mergeBaseElementDataList.ToArray())
            if (!MergeIDs.IsLandmarkOrSite(element.ID)) MergeRules.TakeOffBoard(Record.mergeData, element);
        while (Record.mergeData.mergeBoardData.GetEmptyCellDataCount() > 3)
            MergeRules.SetElementOnBoard(Record.mergeData, Bud, Record.mergeData.mergeBoardData.FindEmptyCellData()!.coord);
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);
        visitor.World.Input.PressPointer(visitor.Find("spawner")!.WorldPosition);
        visitor.Wait(3);
        visitor.World.Input.ReleasePointer(visitor.Find("spawner")!.WorldPosition);
        Assert.Equal(2, Board.mergeBoardData.GetEmptyCellDataCount());
        Assert.Empty(visitor.Errors);
    }

    /// The next island didn't exist yet when the player finished this one. The finished island is cleared when the player comes back to it.
    [Fact]
    public void Players_who_wait_on_the_last_island_go_on_when_an_update_adds_one()
    {
        int last;
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            last = Episodes.GetLastEpisodeID();
            DataManager.I.SetTable(DataManager.Key.VersionData, [new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = last - 1 }]);
            EpisodeRules.RefreshEpisode(Record, 1, last - 1, true);
            visitor.GoTo(DataManager.I.GetEpisodeData(last)!.releaseLevel);
            visitor.LookAround();
            visitor.Tap("build");
            visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
            AlmostFinishTheIsland();
            visitor.Wait(1);
            Assert.Null(visitor.Find("ready"));
            Assert.Contains(Board.mergeBaseElementDataList, static element => !MergeIDs.IsLandmark(element.ID));
            visitor.Tap("home");
            visitor.Until(static () => LobbyState.I.Mode == LobbyState.Main);
            visitor.LookAround();
            visitor.Tap("build");
            visitor.Until(static () => Board.mergeBaseElementDataList.TrueForAll(static element => MergeIDs.IsLandmark(element.ID)));
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.Equal("", Global.MergePlay.MatchRecord());
            visitor.SkipLevel();
        }
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.LookAround();
            Assert.True(visitor.Find("build")!.Find<UIAlertBadge>()!.Node.Child("mark")!.Active);
            visitor.Tap("build");
            visitor.Tap("ready");
            visitor.Tap("go");
            visitor.Until(() => !UIManager.IsDimmerEnabled() && Board.currentEpisodeID == last);
            Assert.Empty(Board.spawnerUserDataList.Select(static spawner => spawner.GroupID)
                .Except(DataManager.I.GetEpisodeData(last)!.spawnerGroupIDs));
            Assert.Empty(visitor.Errors);
        }
    }

    /// The message comes even if the player taps on quickly.
    [Theory]
    [InlineData(1001, " now ")]
    [InlineData(1002, "Fully grown!")]
    public void A_spawner_says_when_it_has_grown(int spawnerID, string words)
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        var spawner = Record.mergeData.spawnerUserDataList[0];
        (spawner.ID, spawner.curExp) = (spawnerID, DataManager.I.GetMergeSpawnerData(spawnerID)!.demandExp - 1);
        Global.UpdatePlayer(Record);
        visitor.Tap(On(3, 1));
        visitor.Wait(0.3f);
        visitor.Tap(On(3, 2));
        var gauge = visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.Find("exp")!;
        for (var i = 0; i < 8; i++, visitor.Wait(0.05f)) Assert.True(gauge.Active);
        visitor.Until(() => ToastManager.I.Node.Find<TweeningToastMessage>()?.Message.Contains(words) is true);
        Assert.Equal(spawnerID + 1, Board.spawnerUserDataList[0].ID);
        visitor.Tap(visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.Find("landmarks")!);
        visitor.Wait(0.3f);
        Assert.Equal(spawnerID == 1002, visitor.Find("info")!.FindAll<Text>(false).Exists(text => text.Value.Contains(words)));
        Assert.Empty(visitor.Errors);
    }

    /// The explanation doesn't come while the player holds something down, and so doesn't look at the bar.
    [Fact]
    public void The_bar_over_a_spawner_is_explained()
    {
        using var visitor = VisitTheBoardAt(21);
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        var beside = visitor.World.Screen.Size * new Vector2(0.93f, 0.27f);
        visitor.World.Input.PressPointer(beside);
        Record.mergeData.spawnerUserDataList[0].curExp = DataManager.I.GetMergeSpawnerData(1001)!.demandExp * 9 / 10;
        Global.UpdatePlayer(Record);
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

    /// The coins only count from the moment in which the reward is taken.
    [Fact]
    public void Some_buildings_bring_a_reward_of_their_own()
    {
        using var visitor = VisitTheBoardAt(21);
        var row = DataManager.I.GetDatas<MergeGoalRewardData>()
            .First(static row => row.randomRewardIDs.Length > 0);
        EpisodeRules.RefreshEpisode(Record, 1, row.episodeID, true);
        var site = DataManager.I.GetEpisodeMergeGoalData(row.episodeID, row.lockedGoalElementID)!;
        var coins = Bring(visitor, site.consumeElementIDs);
        visitor.Until(() =>
        {
            Assert.Equal(coins, Visitor.Counted(CurrencyType.Coin));
            return Visitor.Popup == PopupID.Reward;
        });
        Assert.Equal(coins + DataManager.I.GetRewardData(row.randomRewardIDs[0])!.gold, Record.GetCoin());
        visitor.Wait(1);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup != PopupID.Reward && Visitor.Counted(CurrencyType.Coin) == Record.GetCoin());
        Assert.Empty(visitor.Errors);
    }

    /// The game is killed in the middle of each deed. The player finds again what was on the disk then.
    [Theory, InlineData("drag"), InlineData("merge"), InlineData("sail")]
    public void A_killed_game_loses_nothing_on_the_island_and_pays_nothing_twice(string deed)
    {
        string belongings, remains;
        using (var visitor = VisitTheBoardAt(21))
        {
            if (deed == "sail")
            {
                AlmostFinishTheIsland();
                visitor.Tap("ready");
                visitor.Tap("go");
                visitor.Wait(1.5f);
            }
            else
            {
                visitor.World.Input.PressPointer(On(3, 1));
                visitor.Wait(0.05f);
                visitor.World.Input.MovePointer(On(3, 2));
                visitor.Wait(0.05f);
                if (deed == "merge") visitor.World.Input.ReleasePointer(On(3, 2));
                visitor.Wait(0.05f);
            }
            belongings = Belongings;
            Assert.Equal(deed == "sail" ? 2 : 1, Board.currentEpisodeID);
            Assert.Equal(deed == "merge", Board.GetMergeBaseElementData(new Coord(3, 2))?.ID == 100001002);
            remains = Visitor.CopySave(_folder, Directory.CreateTempSubdirectory("merge").FullName);
        }
        using (var visitor = new Visitor(remains))
        {
            visitor.Enter();
            Assert.Equal(belongings, Belongings);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(remains);
    }

    /// Lays these things on the lawn, without any fog, and taps them one after the other. Returns the coins that the player had before.
    static int Bring(Visitor visitor, int[] elementIDs)
    {
        Record.mergeData.mergeCoverElementDataList.Clear();
        foreach (var cell in Record.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
        var coords = Array.ConvertAll(elementIDs, static id => MergeRules.SetElementOnBoard(
            Record.mergeData, id, Record.mergeData.mergeBoardData.FindEmptyCellData()!.coord)!.coord);
        Global.UpdatePlayer(Record);
        Global.MergePlay.RestartMergeSystem();
        visitor.Wait(1);

        var coins = Record.GetCoin();
        foreach (var coord in coords)
        {
            visitor.Tap(On(coord.x, coord.y));
            visitor.Wait(1);
        }
        return coins;
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Lessons outside the levels.</summary>
public sealed class FairLessonTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("lesson").FullName;

    public void Dispose() => Patience.Delete(_folder);

    Visitor Come()
    {
        var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        return visitor;
    }

    /// <summary>A thing of the first stage.</summary>
    const int Thing = 100005001;

    static bool IsOver(int lesson) => Visitor.Player.IsEndedTutorialID(lesson);

    /// <summary>Does what the lessons show, while the window changes its shape again and again.</summary>
    static void FollowFinger(Visitor visitor, Func<bool> isDone)
    {
        Vector2[] shapes = [new(540, 960), new(540, 1200), new(1200, 675)];
        for (var taps = 0; !isDone(); taps++)
        {
            Assert.True(taps < 20);
            visitor.Until(() => isDone() || !UIManager.IsDimmerEnabled()
                && (Visitor.Popup == PopupID.Reward || visitor.World.FindTag(TutorialTags.Finger) is not null));
            visitor.World.Screen.Size = shapes[taps % shapes.Length];
            visitor.Wait(0.1f);
            if (Visitor.Popup == PopupID.Reward) visitor.Press(Key.Escape);
            else if (visitor.World.FindTag(TutorialTags.Finger) is { } finger) visitor.Tap(finger.WorldPosition);
            visitor.Wait(0.5f);
        }
    }

    [Fact]
    public void Following_the_finger_leads_to_the_first_building_on_the_island()
    {
        using var visitor = Come();
        visitor.GoTo(6);
        FollowFinger(visitor, static () => IsOver(3004));
        Assert.True(IsOver(3001) && IsOver(3002) && IsOver(3003));
        var sites = Visitor.Player.MergeData!.mergeBaseElementDataList.FindAll(static element => MergeIDs.IsSite(element.ID));
        Assert.Contains(sites, static site => site.GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList.Count
            < DataManager.I.GetEpisodeMergeGoalData(1, site.ID)!.consumeElementIDs.Length);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Repeated_taps_on_a_spawner_start_the_lesson_about_holding_it()
    {
        const int Hold = 3014;
        using var visitor = ComeToIslandKnowingAllBut(Hold);
        var spawner = visitor.World.FindTag("FirstSpawner")!.WorldPosition;
        for (var taps = 0; visitor.World.FindTag(TutorialTags.Finger) is null; taps++)
        {
            Assert.True(taps < 12);
            visitor.Tap(spawner);
            visitor.Wait(0.2f);
        }
        var things = Count();
        visitor.World.Input.PressPointer(spawner);
        visitor.Wait(1.5f);
        Assert.Null(visitor.World.FindTag(TutorialTags.Finger));
        Assert.InRange(Count() - things, 4, 8);
        visitor.World.Input.ReleasePointer(spawner);
        visitor.Until(static () => IsOver(Hold));
        Assert.Empty(visitor.Errors);

        static int Count() => Visitor.Player.MergeData!.mergeBaseElementDataList.Count;
    }

    /// <summary>On a full board, a held spawner would stop at once. If the player taps on through the lesson until the board is full,
    /// the lesson comes another time.</summary>
    [Theory, InlineData(9, false), InlineData(11, true)]
    public void The_lesson_about_holding_a_spawner_needs_a_free_board(int room, bool begins)
    {
        using var visitor = ComeToIslandKnowingAllBut(3014);
        var spawner = visitor.World.FindTag("FirstSpawner")!.WorldPosition;
        Visitor.ChangeRecord(record =>
        {
            var board = record.mergeData.mergeBoardData;
            while (board.GetEmptyCellDataCount() > room) MergeRules.SetElementOnBoard(record.mergeData, 100002001, board.FindEmptyCellData()!.coord);
        });
        Global.MergePlay.MatchRecord();
        var hasBegun = false;
        for (var taps = 0; taps < room; taps++)
        {
            visitor.Tap(spawner);
            visitor.Wait(0.2f);
            hasBegun |= visitor.World.FindTag(TutorialTags.Finger) is not null;
        }
        Assert.Equal((begins, false, false), (hasBegun, visitor.World.FindTag(TutorialTags.Finger) is not null, IsOver(3014)));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Repeated_taps_on_things_start_the_lesson_about_holding_one()
    {
        const int Hold = 3016;
        using var visitor = ComeToIslandKnowingAllBut(Hold);
        for (var taps = 0; visitor.World.FindTag(TutorialTags.Finger) is null; taps++)
        {
            Assert.True(taps < 8);
            var free = Lay(visitor, 12);
            visitor.Tap(On(free[0]));
            visitor.Wait(1);
        }

        // The answer to a touch on a building can still be read.
        visitor.Tap(On(MergeManager.I!.Board.Cells.Find(static cell => MergeIDs.IsSite(cell.MergeBaseElement?.ID ?? 0))!));
        visitor.Wait(0.5f);
        var answer = visitor.World.Root.Find<UIMergeElementInfo>(false)!.Node.Rect!.WorldBox;
        Assert.DoesNotContain(visitor.World.Root.Find<UITextBox>(false)!.Parts, part => part.Cut(answer) is not null);

        var thing = visitor.World.FindTag(TutorialTags.Finger)!.WorldPosition;
        var before = Visitor.Player.MergeData!.mergeBaseElementDataList.Count;
        visitor.World.Input.PressPointer(thing);
        visitor.Wait(2);
        Assert.InRange(before - Visitor.Player.MergeData!.mergeBaseElementDataList.Count, 4, 12);
        Assert.Null(visitor.World.FindTag(TutorialTags.Finger));
        visitor.World.Input.ReleasePointer(thing);
        visitor.Until(static () => IsOver(Hold));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The thing at which the finger points is still there.</summary>
    [Fact]
    public void The_lesson_about_holding_a_thing_ends_when_nothing_can_merge_with_it()
    {
        using var visitor = ComeToIslandKnowingAllBut(3016);
        for (var taps = 0; visitor.World.FindTag(TutorialTags.Finger) is null; taps++)
        {
            Assert.True(taps < 8);
            visitor.Tap(On(Lay(visitor, 12)[0]));
            visitor.Wait(1);
        }
        var things = Visitor.Player.MergeData!.mergeBaseElementDataList.FindAll(static thing => thing.ID == Thing);
        Remove(things.Skip(3));
        Assert.NotNull(visitor.World.FindTag(TutorialTags.Finger));
        Remove(things.Skip(2));
        Assert.Null(visitor.World.FindTag(TutorialTags.Finger));
        Assert.Empty(visitor.Errors);

        void Remove(IEnumerable<MergeBaseElementData> gone)
        {
            Visitor.ChangeRecord(record =>
            {
                foreach (var thing in gone) MergeRules.SetElementOnBoard(record.mergeData, 0, thing.coord);
            });
            Global.MergePlay.MatchRecord();
            visitor.Wait(0.5f);
        }
    }

    /// <summary>After the lesson, quick taps all count.</summary>
    [Fact]
    public void Repeated_drags_of_pairs_start_the_lesson_about_tapping()
    {
        const int Tap = 3015;
        using var visitor = ComeToIslandKnowingAllBut(Tap);
        for (var merges = 0; visitor.World.FindTag(TutorialTags.Finger) is null; merges++)
        {
            Assert.True(merges < 9);
            var free = Lay(visitor, 4);
            visitor.Drag(On(free[0]), On(free[1]) - On(free[0]), 6);
            visitor.Wait(1);
        }
        visitor.Wait(1);
        visitor.Tap(On(MergeManager.I.Board.GetCell(MergeManager.I.MergeInputController.CellsOfLesson[0])!));
        visitor.Until(static () => IsOver(Tap));

        var things = Lay(visitor, 8);
        var before = Visitor.Player.MergeData!.mergeBaseElementDataList.Count;
        foreach (var cell in things.Take(8).Where(static (_, i) => i % 2 == 0).ToList())
        {
            visitor.Tap(On(cell));
            visitor.Wait(0.1f);
        }
        Assert.Equal(before - 4, Visitor.Player.MergeData!.mergeBaseElementDataList.Count);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Saving a lesson takes a few frames.</summary>
    [Theory, InlineData("hold press lift free"), InlineData("press hold lift free"), InlineData("hold press free lift")]
    public void A_tap_on_a_thing_while_a_lesson_is_saved_counts(string steps)
    {
        using var visitor = ComeToIslandKnowingAllBut(0);
        var (place, hold) = (On(Lay(visitor, 4)[0]), default(IDisposable));
        var before = Visitor.Player.MergeData!.mergeBaseElementDataList.Count;
        foreach (var step in steps.Split(' '))
        {
            if (step == "hold") hold = TopDimmer.I.Hold("");
            else if (step == "free") hold!.Dispose();
            else if (step == "press") visitor.World.Input.PressPointer(place);
            else visitor.World.Input.ReleasePointer(place);
            visitor.Wait(0.03f);
        }
        visitor.Wait(0.3f);
        Assert.Equal(before - 1, Visitor.Player.MergeData!.mergeBaseElementDataList.Count);
    }

    /// <summary>Puts this many things of one kind on the board, and nothing else that could merge.
    /// Returns the free cells, beginning with those of the things.</summary>
    static List<MergeBoardCell> Lay(Visitor visitor, int count)
    {
        List<MergeBoardCell> free = [];
        visitor.Until(static () => !MergeManager.I.MergeAnimationManager.IsPlayingMergeAnimation());
        Visitor.ChangeRecord(record =>
        {
            foreach (var thing in record.mergeData.mergeBaseElementDataList.FindAll(static thing => MergeIDs.CanMergeElementID(thing.ID)))
                if (record.mergeData.GetMergeCoverElementData(thing.coord) is null) MergeRules.SetElementOnBoard(record.mergeData, 0, thing.coord);
            free = MergeManager.I.Board.Cells.FindAll(cell => record.mergeData.mergeBoardData.GetCellData(cell.Coord) is { IsEmpty: true });
            foreach (var cell in free.Take(count)) MergeRules.SetElementOnBoard(record.mergeData, Thing, cell.Coord);
        });
        Global.MergePlay.MatchRecord();
        return free;
    }

    static Vector2 On(MergeBoardCell cell) => MergeManager.I.CameraManager.Camera_Merge.ToScreen(cell.Node.WorldPosition);

    /// <summary>Returns a player on a later island who has had all lessons but this one.</summary>
    Visitor ComeToIslandKnowingAllBut(int lesson)
    {
        var visitor = Come();
        Visitor.ChangeRecord(record =>
        {
            record.endedTutorialIDList = [.. DataManager.I.GetDatas<TutorialData>()
                .Select(static lesson => lesson.ID).Where(id => id != lesson)];
            EpisodeRules.RefreshEpisode(record, 1, 9, true);
            MergeRepair.FixMerge(record);
        });
        visitor.GoTo(21);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        return visitor;
    }

    /// <summary>Two drops on the board could merge, but the lesson is about the beehive, and so is the hint if the beehive was left there.</summary>
    [Fact]
    public void A_hint_glows_after_each_rest_but_not_beside_a_lesson_of_the_island()
    {
        using var visitor = Come();
        visitor.GoTo(6);
        FollowFinger(visitor, static () => LobbyState.I.Mode == LobbyState.Merge);
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null);
        visitor.Wait(8);
        Assert.Equal(0, CountGlows());
        for (var seconds = 0; seconds < 10; seconds++)
        {
            if (BehaviorTreeManager.I.IsShowing) visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
        Assert.Equal(1, CountGlows());
        visitor.Tap(visitor.World.Root.Find<UIMergeSpawnerInfoUnit>()!.Node.WorldPosition);
        Assert.Equal(0, CountGlows());
        visitor.Wait(7);
        Assert.Equal(1, CountGlows());

        static int CountGlows() => MergeManager.I.Board.Node.FindAll<Sprite>(false).Count(static sprite => sprite.Node.Name == "glow");
    }

    [Fact]
    public void An_interrupted_lesson_of_the_island_goes_on_at_the_next_visit()
    {
        using (var visitor = Come())
        {
            visitor.GoTo(6);
            FollowFinger(visitor, () => visitor.World.FindTag("FirstSpawner") is not null);
        }
        foreach (var lesson in new[] { 3003, 3004 })
        {
            using var next = new Visitor(_folder) { HasLessons = true };
            next.Enter();
            next.Tap("build");
            FollowFinger(next, () => IsOver(lesson));
            Assert.Empty(next.Errors);
        }
    }

    /// <summary>Returns a player at the fair to whom a finger shows the button of the island.</summary>
    Visitor ComeToTheCallOfTheIsland()
    {
        var visitor = Come();
        visitor.GoTo(6);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
        return visitor;
    }

    [Theory, InlineData("map"), InlineData("play")]
    public void The_call_to_the_island_ends_when_the_player_touches_something_else(string touched)
    {
        using var visitor = ComeToTheCallOfTheIsland();
        visitor.Wait(1);
        visitor.Tap(touched);
        visitor.Until(static () => LobbyState.I.Mode == "PanelID.LobbyMap" || Visitor.Popup == PopupID.PrePlay);
        visitor.Until(static () => IsOver(3001));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The lesson is over after the first piece, whichever that is.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_jigsaw_is_taught_with_its_first_piece(bool takesAnother)
    {
        using var visitor = Come();
        visitor.GoTo(7, ContentsOpenType.Merge);
        for (var pieces = 0; pieces < 2; pieces++)
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EpisodePuzzleMakePiece, new APuzzleProtocol.RequestParam { episodePuzzleID = 1 });
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
        visitor.Wait(0.5f);
        PopupManager.I.Push(PopupID.EpisodeAlbum);
        visitor.Wait(1);
        visitor.Tap(visitor.World.Root.Find<UIEpisodeAlbumBoardListUnitCell>()!.Node);
        if (takesAnother)
        {
            visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
            visitor.Tap(visitor.World.Root.FindAll<UIEpisodePuzzlePiece>(false)[^1].Node);
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Root.Find<UIEpisodePuzzle>()!.Node.Find<UIEpisodePuzzleBoard>()!.HomeOfSelected!.Value);
            visitor.Until(static () => IsOver(3012));
        }
        else FollowFinger(visitor, static () => IsOver(3012));
        visitor.Wait(1);
        Assert.InRange(Visitor.Player.GetEpisodePuzzleData(1)!.GetPuzzlePieceInPlaceCount(), 1, 2);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_lesson_of_the_island_outlasts_taps_on_a_spawner_and_returns_after_escape()
    {
        using var visitor = Come();
        visitor.GoTo(6);
        FollowFinger(visitor, static () => IsOver(3002));
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
        var energy = Visitor.Player.GetEnergy();
        for (var taps = 0; taps < 4; taps++)
        {
            visitor.Wait(0.2f);
            visitor.Tap(visitor.World.FindTag("FirstSpawner")!.WorldPosition);
        }
        visitor.Wait(1);
        Assert.Equal(energy - 4, Visitor.Player.GetEnergy());
        Assert.Equal((3003, true), (TutorialManager.I.CurrentID, BehaviorTreeManager.I.IsShowing));
        visitor.Press(Key.Escape);
        visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
        Assert.False(IsOver(3003));
        visitor.Press(Key.Escape);
        visitor.Wait(2);
        visitor.Tap("build");
        FollowFinger(visitor, static () => IsOver(3003));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Other things lie in the corners of the lesson's light, and the dark begins right beside the light.</summary>
    [Theory]
    [InlineData(0.42f, false)]
    [InlineData(0.42f, true)]
    [InlineData(0.6f, false)]
    public void A_tap_right_beside_the_light_does_not_end_a_lesson_of_the_island(float partOfLight, bool slips)
    {
        using var visitor = Come();
        visitor.GoTo(6);
        FollowFinger(visitor, static () => IsOver(3001));
        visitor.World.Screen.Size = new(540, 960);
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        var light = visitor.World.Root.Find<UIHighlightShape>(false)!.Node.Rect!.WorldBox;
        var aside = light.Center + new Vector2(0.6f, 0.8f) * light.Width * partOfLight;
        for (var taps = 0; taps < 3; taps++)
        {
            Assert.Equal(3002, TutorialManager.I.CurrentID);
            Assert.Empty(Visitor.Player.MergeData!.spawnerUserDataList);
            if (slips) visitor.Drag(aside, new(30, 10), 4);
            else visitor.Tap(aside);
            visitor.Wait(1);
            if (partOfLight < 0.5f) break;
        }
        if (partOfLight > 0.5f) visitor.Tap(light.Center);
        FollowFinger(visitor, static () => IsOver(3002));
        Assert.Single(Visitor.Player.MergeData!.spawnerUserDataList);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Going_to_the_island_before_the_call_starts_its_lessons_there()
    {
        using var visitor = Come();
        visitor.GoTo(6);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        for (var taps = 0; LobbyState.I.Mode != LobbyState.Merge && taps < 50; taps++)
        {
            if (Visitor.Popup == PopupID.None) visitor.Tap(visitor.Find("build")!);
            visitor.Wait(0.1f);
        }
        FollowFinger(visitor, static () => IsOver(3002));
        Assert.False(IsOver(3001));
        while (LobbyState.I.Mode == LobbyState.Merge)
        {
            visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
        visitor.Until(static () => IsOver(3001));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Players_who_have_built_on_their_own_get_no_lessons_at_the_next_visit()
    {
        using var visitor = Come();
        visitor.GoTo(6);
        FollowFinger(visitor, static () => Visitor.Player.MergeData!.spawnerUserDataList.Count > 0);
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
        for (var taps = 0; taps < 7; taps++) visitor.Tap("spawner");
        do
        {
            Rest();
            Global.MergePlay.CheckTouchArea(Global.MergePlay.FindPair().Item1);
            Rest();
        }
        while (Global.MergePlay.FindConsumable() is null);
        Global.MergePlay.CheckTouchArea(Global.MergePlay.FindConsumable()!.Value.Item1.Coord);
        Rest();
        Assert.False(IsOver(3002));

        visitor.Press(Key.Escape);
        visitor.Wait(2);
        visitor.Tap("build");
        visitor.Until(static () => IsOver(3002) && IsOver(3003) && IsOver(3004) || BehaviorTreeManager.I.IsShowing);
        Assert.False(BehaviorTreeManager.I.IsShowing, $"{TutorialManager.I.CurrentID}");
        Assert.Empty(visitor.Errors);

        void Rest()
        {
            visitor.Wait(0.5f);
            visitor.Until(static () => !MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        }
    }

    [Fact]
    public void A_new_booster_comes_as_a_present_once()
    {
        using var visitor = Come();
        visitor.StartLevel(14);
        var before = Visitor.Player.GetBoosterCount(1);
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward);
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Until(static () => IsOver(1012));
        Assert.Equal((before + 3, before + 3), (Visitor.Player.GetBoosterCount(1), visitor.Level.BoosterManager.GetBoosterCount(1)));
        // Only the first throw is free.
        visitor.Level.Logic.Boosters.ConsumeBooster(1);
        Assert.Equal(before + 3, visitor.Level.BoosterManager.GetBoosterCount(1));
        visitor.Level.Logic.Boosters.ConsumeBooster(1);
        Assert.Equal(before + 2, visitor.Level.BoosterManager.GetBoosterCount(1));

        // The finger points at the first target.
        visitor.Tap("slot1");
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is { } finger && visitor.Level.Board.GetBaseElementInView(
            visitor.Level.Board.GetCoord(visitor.Level.CameraManager.Camera_Board.ToWorld(finger.WorldPosition))) is { ID: 10001 });
        Assert.True(visitor.Level.Logic.Boosters.PutBack());

        // The lesson about the next booster points at its button, until any booster is taken.
        visitor.StartLevel(19);
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward);
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Until(() => visitor.World.FindTag(TutorialTags.Finger) is not null && !UIManager.IsDimmerEnabled());
        // Meanwhile a tap on ice still explains it.
        var ice = visitor.Level.Board.CellsInView.Find(cell => cell.CoverElement is not null && !visitor.Level.Logic.IsValidInputTouch(cell.Coord))!;
        visitor.Tap(visitor.Level.CameraManager.Camera_Board.ToScreen(ice.Pos));
        visitor.Until(static () => Visitor.Popup == PopupID.InGameGoalInfoUnitTooltip);
        Assert.NotNull(visitor.World.FindTag(TutorialTags.Finger));
        visitor.Tap("slot1");
        visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData is not null);
        visitor.Wait(0.1f);
        Assert.True(visitor.Level.Logic.Boosters.PutBack());
        visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
        Assert.Null(visitor.World.FindTag(TutorialTags.Finger));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_present_comes_once_even_if_its_lesson_has_ended_before_it_is_taken()
    {
        using var visitor = Come();
        visitor.StartLevel(14);
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward);
        visitor.Wait(0.5f);
        BehaviorTreeManager.I.Stop();
        visitor.Wait(0.1f);
        Assert.False(IsOver(1012));
        visitor.Press(Key.Escape);
        visitor.Until(static () => IsOver(1012));
    }

    /// <summary>This lesson is only a remark on the popup before a level, which has a button to go on.</summary>
    [Fact]
    public void The_lesson_about_a_popup_is_over_if_the_player_goes_on_at_once()
    {
        using var visitor = Come();
        visitor.StartLevel(17);
        Assert.Equal(17, visitor.Level.StartInfo.releaseLevel);
        Assert.True(IsOver(2001));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>After many lessons in one visit, the player gets the remaining ones of earlier levels at the next visit,
    /// and may know their content by then.</summary>
    [Fact]
    public void Lessons_about_things_that_the_player_has_long_done_are_skipped()
    {
        using var visitor = Come();
        visitor.GoTo(14, ContentsOpenType.Merge);
        Global.TemporaryInfoManager.lobbyTutorialPlayCount = int.MaxValue / 2;
        Offer();
        visitor.Tap(visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().First(static unit => unit.Node.IsActive).Node);
        Assert.False(IsOver(2001) || IsOver(2004));
        visitor.Press(Key.Escape);

        visitor.GoTo(29, ContentsOpenType.Merge);
        Global.TemporaryInfoManager.lobbyTutorialPlayCount = 0;
        foreach (var lesson in new[] { 2001, 2004 })
        {
            Offer();
            visitor.Until(() => IsOver(lesson) || BehaviorTreeManager.I.IsShowing);
            Assert.False(BehaviorTreeManager.I.IsShowing);
            visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
            visitor.Press(Key.Escape);
        }
        Assert.Empty(visitor.Errors);

        void Offer()
        {
            visitor.Wait(1);
            if (BehaviorTreeManager.I.IsShowing) visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.None && !TutorialManager.I.IsRunning && !UIManager.IsDimmerEnabled());
            visitor.Tap("play");
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            visitor.Wait(0.5f);
        }
    }

    [Fact]
    public void A_touch_beside_a_popup_first_ends_the_lesson_about_it()
    {
        using var visitor = Come();
        visitor.GoTo(10, ContentsOpenType.Merge);
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing);
        visitor.Press(Key.Escape);
        visitor.Until(static () => !TutorialManager.IsBehaviorTreeRunning);
        visitor.Tap("play");
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing);
        visitor.Wait(1);
        visitor.Tap(new Vector2(20, 20));
        visitor.Until(static () => IsOver(2001) && !TutorialManager.IsBehaviorTreeRunning);
        Assert.Equal(PopupID.PrePlay, Visitor.Popup);
        visitor.Wait(0.5f);
        visitor.Tap(new Vector2(20, 20));
        visitor.Until(static () => Visitor.Popup == PopupID.None);
    }

    [Fact]
    public void An_early_back_key_postpones_a_lesson_and_a_second_one_skips_it()
    {
        using var visitor = Come();
        visitor.GoTo(10, ContentsOpenType.Merge);
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing);
        visitor.Press(Key.Escape);
        foreach (var isOver in new[] { false, true })
        {
            visitor.Until(static () => !TutorialManager.I.IsRunning && !UIManager.IsDimmerEnabled());
            visitor.Tap("play");
            visitor.Until(static () => BehaviorTreeManager.I.IsShowing && !TopDimmer.I.IsEnabled());
            visitor.Press(Key.Escape);
            visitor.Until(static () => !TutorialManager.I.IsRunning);
            Assert.Equal((PopupID.PrePlay, isOver), (Visitor.Popup, IsOver(2001)));
            visitor.Press(Key.Escape);
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_newcomer_reaches_level_30_by_doing_what_the_lessons_show()
    {
        const int Patience = 4000;
        using var visitor = Come();
        for (var steps = 0; Visitor.Player.Level < 30; steps++)
        {
            Assert.True(steps < Patience,
                $"Stuck in level {Visitor.Player.Level} on {Visitor.Page} with {Visitor.Popup}: {TopDimmer.I.GetDimmerListFormattedString()}");
            visitor.Wait(0.25f);
            if (!UIManager.IsDimmerEnabled()) DoWhatIsShown(visitor);
        }
        Assert.All([1001, 1002, 1003, 1004, 1005, 1012, 1013, 1019, 2001, 3001, 3002, 3003, 3004],
            static lesson => Assert.True(IsOver(lesson), $"{lesson}"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Follows the finger, answers what has opened, or plays on.</summary>
    static void DoWhatIsShown(Visitor visitor)
    {
        var level = visitor.Level;
        if (visitor.World.FindTag(TutorialTags.Finger) is { } finger) visitor.Tap(finger.WorldPosition);
        else if (BehaviorTreeManager.I.IsShowing && Visitor.Popup != PopupID.None) visitor.Tap(Vector2.Zero);
        else if (Visitor.Popup == PopupID.NeverEndingParade) visitor.Tap("close");
        else if (Visitor.Popup == PopupID.NickName)
        {
            visitor.World.Input.Type("Clover");
            visitor.Wait(0.25f);
            visitor.Tap("ok");
        }
        else if (Visitor.Page != PageID.InGame || Visitor.Popup != PopupID.None || level.State != InGameState.Play)
            visitor.World.Input.PressKey(LobbyState.I.Mode == LobbyState.Merge && !ComesFinger(visitor)
                ? Key.Escape : Key.Return);
        else if (level.InputController.InputMode == InGameInputMode.Booster)
        {
            if (level.Logic.Boosters.ReadyBoosterData is { highlightBoard: true })
                visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(new(4, 4))));
            else visitor.Tap("use");
        }
        else if (!level.Logic.IsPlayingOrWaiting())
        {
            level.ResultEvaluator.ForceClear = level.GoalManager.ElapsedMoveCount > 2;
            visitor.TapBoard();
        }
    }

    /// <summary>Returns true if a finger appears. On the island it waits until nothing moves.</summary>
    static bool ComesFinger(Visitor visitor)
    {
        visitor.Wait(4);
        return visitor.World.FindTag(TutorialTags.Finger) is not null;
    }
}

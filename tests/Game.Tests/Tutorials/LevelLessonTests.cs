using Fernwick;

namespace Game.Tests;

/// <summary>Lessons in levels, for a new player who does what is shown, or something else.</summary>
public sealed class LevelLessonTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("lesson").FullName;

    public void Dispose() => Patience.Delete(_folder);

    static bool IsLessonRunning => TutorialManager.IsBehaviorTreeRunning;

    static bool IsOver(int lesson) => Visitor.Player.IsEndedTutorialID(lesson);

    Visitor Come(int level)
    {
        var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        if (level > 1) visitor.StartLevel(level);
        WaitForFinger(visitor);
        return visitor;
    }

    static Node? Finger(Visitor visitor) => visitor.World.FindTag(TutorialTags.Finger);

    static Vector2 At(Visitor visitor, Coord coord) =>
        visitor.Level.CameraManager.Camera_Board.ToScreen(visitor.Level.Board.GetWorldPos(coord));

    static void WaitForFinger(Visitor visitor) => visitor.Until(() => Finger(visitor) is not null && !UIManager.IsDimmerEnabled());

    [Theory]
    [InlineData(1, 1001, 1)]
    [InlineData(2, 1002, 2)]
    [InlineData(3, 1003, 1)]
    [InlineData(4, 1004, 2)]
    [InlineData(5, 1005, 1)]
    public void Following_the_finger_completes_the_lesson(int level, int lesson, int taps)
    {
        using var visitor = Come(level);
        for (var tap = 0; tap < taps; tap++)
        {
            WaitForFinger(visitor);
            var moves = visitor.Level.GoalManager.ElapsedMoveCount;
            visitor.Tap(Finger(visitor)!.WorldPosition);
            Assert.Equal(moves + 1, visitor.Level.GoalManager.ElapsedMoveCount);
        }
        if (level == 1)
        {
            // The goal of the level is explained beside the board, which can be played on.
            visitor.Until(() => visitor.World.FindTag(NodeTags.TextBox) is not null && !UIManager.IsDimmerEnabled());
            var group = visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.IsValidInputTouch(cell.Coord))!;
            visitor.Tap(At(visitor, group.Coord));
            Assert.Equal(2, visitor.Level.GoalManager.ElapsedMoveCount);
            // The lesson doesn't end before the player has set off a star bomb.
            WaitForFinger(visitor);
            visitor.Tap(Finger(visitor)!.WorldPosition);
            visitor.Until(static () => Global.Notes!.litPowerUps.Contains(PowerUpType.Area));
        }
        visitor.Until(() => IsOver(lesson) && !IsLessonRunning);
        AssertFree(visitor);
    }

    /// <summary>If the light moved a piece, a tap on the edge of the piece would go to the cell beside it.</summary>
    [Fact]
    public void Pieces_in_the_light_of_a_lesson_stay_in_their_cells()
    {
        using var visitor = Come(1);
        var place = visitor.Level.Board.GetWorldPos(new(2, 5));
        Assert.Equal(At(visitor, new(2, 5)), visitor.Level.CameraManager.Camera_OverUI.ToScreen(place));
    }

    /// <summary>Impatient players tap "Play" twice.</summary>
    [Theory, InlineData(2), InlineData(8)]
    public void A_tap_while_the_board_comes_down_makes_no_move(int level)
    {
        using var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        visitor.SeeBoardComeDown(level);
        for (var taps = 0; visitor.Level.State == InGameState.Ready; taps++)
        {
            var group = visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.IsValidInputTouch(cell.Coord))!;
            visitor.Tap(At(visitor, group.Coord));
            Assert.True(taps < 100);
        }
        visitor.Wait(2);
        Assert.Equal(0, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>Saving takes a few frames.</summary>
    [Fact]
    public void A_tap_while_a_lesson_is_saved_is_made_right_afterwards()
    {
        using var visitor = Come(2);
        visitor.Tap(Finger(visitor)!.WorldPosition);
        WaitForFinger(visitor);
        visitor.LackInAll(99);
        visitor.Tap(Finger(visitor)!.WorldPosition);
        visitor.Until(static () => TopDimmer.I.Contains($"{ProtocolID.SaveTutorial}"));
        TapGroup(visitor);
        Assert.Equal(2, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Wait(0.2f);
        Assert.Equal((3, true), (visitor.Level.GoalManager.ElapsedMoveCount, IsOver(1002)));
    }

    static void TapGroup(Visitor visitor) =>
        visitor.Tap(At(visitor, visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.IsValidInputTouch(cell.Coord))!.Coord));

    /// <summary>The player couldn't read the booster's text in the dark.</summary>
    [Fact]
    public void A_locked_booster_says_nothing_in_the_dark_of_a_lesson()
    {
        using var visitor = Come(1);
        visitor.Tap(visitor.Find("slot1")!);
        visitor.Wait(0.3f);
        Assert.Null(PopupManager.I.GetCurrPopupData());
        visitor.Tap(Finger(visitor)!.WorldPosition);
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>The bubble covers nothing even after the window has changed its shape.</summary>
    [Theory, InlineData(3), InlineData(5), InlineData(17), InlineData(21), InlineData(24), InlineData(112)]
    public void The_bubble_covers_nothing_that_can_be_tapped(int level)
    {
        using var visitor = Come(level);
        foreach (var shape in new[] { visitor.World.Screen.Size, new(1200, 675), new(540, 1200) })
        {
            visitor.World.Screen.Size = shape;
            visitor.Wait(1);
            var bubble = visitor.World.FindTag(NodeTags.TextBox)!.Find("bubble")!.Rect!.WorldBox;
            Assert.DoesNotContain(visitor.Level.Board.CellsInView, cell => cell.BaseElement is not null && bubble.Contains(At(visitor, cell.Coord)));
            Assert.DoesNotContain(visitor.World.Root.FindAll<UIInGameBoosterButton>(false), button => bubble.Contains(button.Node.WorldPosition));
            Assert.False(bubble.Contains(Finger(visitor)!.WorldPosition));
        }
    }

    /// <summary>Bubbles with a button are for sentences that the player has to read before the next move.</summary>
    [Fact]
    public void The_touch_that_closes_a_bubble_with_a_button_makes_no_move()
    {
        File.WriteAllText(Path.Combine(_folder, "say.xml"),
            "<Node><BehaviorTree><ShowButtonTextBox contentsID='tutorial.goal' /></BehaviorTree></Node>");
        using var visitor = Visitor.InLevel(new() { fileLevelGroupID = 1, fileLevelID = 1 });
        visitor.World.Resources = visitor.World.Resources.With(_folder);
        BehaviorTreeManager.I.Run("say", "", null, null);
        visitor.Wait(0.2f);
        visitor.Tap(At(visitor, new(2, 5)));
        Assert.True(IsLessonRunning);
        visitor.Wait(1);
        visitor.Tap(At(visitor, new(2, 5)));
        visitor.Until(static () => !IsLessonRunning);
        Assert.Equal(0, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>A second tap buys nothing either. Only the third one buys the moves.</summary>
    [Fact]
    public void A_touch_that_closes_the_words_of_the_host_buys_nothing()
    {
        File.WriteAllText(Path.Combine(_folder, "say.xml"),
            "<Node><BehaviorTree><ShowTextBox contentsID='tutorial.goal' /><WaitTouch /></BehaviorTree></Node>");
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(8);
        visitor.StartLevel();
        visitor.World.Resources = visitor.World.Resources.With(_folder);
        visitor.LackInAll(2);
        visitor.Level.GoalManager.SetMoveCount(0);
        visitor.Until(static () => PopupManager.I.GetCurrPopupData()?.Popup is UIContinue { TakesTouches: true });
        var (playOn, coins) = (visitor.Find("playOn")!, Visitor.Player.GetCoin());
        BehaviorTreeManager.I.Run("say", "", null, null);
        visitor.Wait(1.5f);
        Assert.True(IsLessonRunning);
        visitor.Tap(playOn);
        visitor.Until(static () => !IsLessonRunning);
        visitor.Tap(playOn);
        visitor.Wait(0.6f);
        Assert.Equal((PopupID.Continue, coins), (Visitor.Popup, Visitor.Player.GetCoin()));
        visitor.Wait(0.3f);
        visitor.Tap(playOn);
        visitor.Until(() => visitor.Level.State == InGameState.Play);
    }

    [Fact]
    public void Taking_a_booster_instead_of_the_hint_ends_the_lesson()
    {
        using var visitor = Come(3);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setbooster 1 1" });
        visitor.StartLevel(27);
        WaitForFinger(visitor);
        visitor.Tap("slot1");
        visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData is not null);
        visitor.Until(static () => IsOver(1016) && !IsLessonRunning);
        Assert.Null(Finger(visitor));
        Assert.Null(visitor.World.FindTag(NodeTags.TextBox));
    }

    [Fact]
    public void The_star_bomb_is_not_explained_to_players_who_have_made_one()
    {
        using var visitor = Come(3);
        Global.ChangeNotes(static notes => notes.madePowerUps.Add(PowerUpType.Area));
        visitor.StartLevel(4);
        WaitForFinger(visitor);
        Assert.Null(visitor.World.FindTag(NodeTags.TextBox));
        visitor.Tap(Finger(visitor)!.WorldPosition);
        visitor.Until(() => visitor.World.FindTag(NodeTags.TextBox) is not null);
        Assert.False(IsOver(1004));
    }

    /// <summary>On a busy machine the wheel is there before the lesson is saved.
    /// The red wheel stands for one that the player has taken along.</summary>
    [Fact]
    public void A_candy_wheel_made_in_a_lesson_is_explained_after_the_lesson()
    {
        using var visitor = Come(3);
        visitor.Level.Board.ChangeBaseElement(ElementIDs.GetPowerUpID_Color(PieceColorType.Red), new(0, 0));
        visitor.Level.Logic.PowerUps.GeneratePowerUp(new(3, 3), PieceColorType.Green, 9);
        visitor.Wait(0.5f);
        Assert.Null(visitor.World.Root.Find<TweeningToastMessage>(false));
        BehaviorTreeManager.I.Stop();
        visitor.Wait(0.5f);
        Assert.Equal("Tap it: it takes every clover leaf!", visitor.World.Root.Find<TweeningToastMessage>(false)?.Message);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_first_candy_wheel_made_by_luck_is_explained_once()
    {
        using var visitor = Come(3);
        BehaviorTreeManager.I.Stop();
        List<int> told = [];
        for (var wheel = 0; wheel < 2; wheel++)
        {
            visitor.Wait(3);
            visitor.Until(() => visitor.World.Root.Find<TweeningToastMessage>(false) is null);
            for (var i = 0; i < 9; i++) visitor.Level.Board.ChangeBaseElement(ElementIDs.PieceRed, new(1 + i % 3, 1 + i / 3));
            visitor.Tap(At(visitor, new(2, 2)));
            visitor.Wait(0.3f);
            var captions = visitor.World.Root.FindAll<TweeningToastMessage>(false);
            told.Add(captions.Count);
            Assert.All(captions, caption => Assert.DoesNotContain(visitor.Level.Board.CellsInView,
                cell => caption.Node.Rect!.WorldBox.Contains(At(visitor, cell.Coord))));
        }
        Assert.Equal([1, 0], told);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The end of the level sets off such a power-up by itself.</summary>
    [Fact]
    public void A_power_up_made_by_the_winning_move_is_not_explained()
    {
        using var visitor = Come(1);
        BehaviorTreeManager.I.Stop();
        visitor.Wait(0.5f);
        var level = visitor.Level;
        level.GoalManager.SetGoalCount(level.GoalManager.GoalInfos[0].ID, 9);
        for (var i = 0; i < 9; i++) level.Board.ChangeBaseElement(ElementIDs.PieceRed, new(2 + i % 3, 3 + i / 3));
        visitor.Tap(At(visitor, new(3, 4)));
        visitor.Until(() => level.Board.CellsInView.Exists(static cell => cell.BaseElement is BE_PowerUp_Color));
        visitor.Until(() => level.State != InGameState.Play);
        Assert.Empty(Global.Notes!.madePowerUps);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_first_crate_with_a_strap_is_explained_once()
    {
        using var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        visitor.StartLevel(25);
        visitor.Until(static () => Visitor.Popup == PopupID.BoosterReward && !UIManager.IsDimmerEnabled());
        visitor.Tap("claim");
        WaitForFinger(visitor);
        BehaviorTreeManager.I.Stop();
        var words = StringDataManager.I.GetString("tutorial.crate_strong");
        visitor.Until(() => visitor.World.Root.Find<TweeningToastMessage>(false)?.Message == words);
        Assert.Equal(["tutorial.crate_strong"], Global.Notes!.strongBlockers);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The first power-up is explained before the pair, with enough time to read.</summary>
    [Fact]
    public void Two_power_ups_side_by_side_are_explained_once_if_their_lesson_was_missed()
    {
        using var visitor = Come(4);
        visitor.Tap(At(visitor, visitor.Level.Board.CellsInView.FindLast(cell => SizeOfGroup(visitor.Level, cell) == 2)!.Coord));
        visitor.Until(static () => !IsLessonRunning);
        visitor.Wait(1);
        visitor.Tap(At(visitor, new(5, 6)));
        List<string> told = [""];
        Listen();
        var sideBySide = StringDataManager.I.GetString("tutorial.side_by_side");
        Assert.Equal([StringDataManager.I.GetString("tutorial.star_bomb_made"), sideBySide], told.Where(static words => words != ""));

        visitor.Until(() => visitor.World.Root.Find<TweeningToastMessage>(false) is null);
        var (level, moves) = (visitor.Level, visitor.Level.GoalManager.MoveCount);
        var powerUps = level.Board.CellsInView.FindAll(static cell => cell.BaseElement is ABE_PowerUp);
        visitor.Tap(At(visitor, level.Board.CellsInView.Find(cell =>
            SizeOfGroup(level, cell) == 2 && powerUps.TrueForAll(powerUp => Math.Abs(powerUp.Coord.x - cell.Coord.x) > 1))!.Coord));
        told = [""];
        Listen();
        Assert.Equal(moves - 1, level.GoalManager.MoveCount);
        Assert.DoesNotContain(sideBySide, told);
        Assert.Contains(powerUps, cell => level.Logic.PowerUps.IsBesidePowerUp(cell.Coord));
        Assert.Empty(visitor.Errors);

        void Listen()
        {
            for (var i = 0; i < 100; i++)
            {
                visitor.Wait(0.1f);
                var words = visitor.World.Root.Find<TweeningToastMessage>(false)?.Message ?? "";
                if (words != told[^1]) told.Add(words);
            }
        }
    }

    /// <summary>Nearly the whole board is cleared, twice. The sentences take turns.</summary>
    [Fact]
    public void A_very_large_bang_is_praised_once_a_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        Global.ChangeNotes(static notes => notes.cheersForBangs = 2);
        visitor.StartLevel(2);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.LackInAll(999);
        List<string> told = [];
        for (var bang = 0; bang < 2; bang++)
        {
            for (var x = 4; x <= 5; x++) visitor.Level.Board.ChangeBaseElement(ElementIDs.GetPowerUpID_Color(PieceColorType.Red), new(x, 4));
            visitor.Tap(At(visitor, new(4, 4)));
            for (var i = 0; i < 100; i++)
            {
                visitor.Wait(0.1f);
                told.AddRange(visitor.World.Root.FindAll<TweeningToastMessage>(false).Select(static caption => caption.Message));
            }
            Assert.Equal(bang == 0 ? [StringDataManager.I.GetString("level.big_bang.2")] : [], told.Distinct());
            told.Clear();
        }
        Assert.Equal((2, 3), (visitor.Level.GoalManager.ElapsedMoveCount, Global.Notes!.cheersForBangs));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The lesson first lights seven dew drops, then two power-ups. The finger points at only one of them each time.</summary>
    [Theory, InlineData(4, 7), InlineData(5, 7), InlineData(5, 6), InlineData(6, 6), InlineData(6, 5)]
    public void Everything_that_is_lit_in_level_4_can_be_tapped(int x, int y)
    {
        using var visitor = Come(4);
        visitor.Tap(At(visitor, new(x, y)));
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Until(() => Finger(visitor) is null);
        WaitForFinger(visitor);
        var cracker = visitor.Level.Board.CellsInView.Find(static cell => cell.BaseElement?.ID is 101 or 102)!;
        var bomb = visitor.Level.Board.CellsInView.Find(static cell => cell.BaseElement?.ID == 111)!;
        Assert.Equal(1, Coord.Distance(cracker.Coord, bomb.Coord));
        visitor.Tap(At(visitor, cracker.Coord));
        visitor.Until(static () => IsOver(1004) && !IsLessonRunning);
        Assert.Equal(2, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>Checks that nothing is dark, held back or locked any more.</summary>
    static void AssertFree(Visitor visitor)
    {
        visitor.Until(() => visitor.Level.State != InGameState.Play || !visitor.Level.Logic.IsPlayingOrWaiting() && !UIManager.IsDimmerEnabled());
        Assert.Null(visitor.World.FindTag(NodeTags.Screen));
        Assert.Null(visitor.World.FindTag(NodeTags.TextBox));
        Assert.Equal(LineDirType.None, visitor.Level.Logic.PowerUps.FixedLineDir);
        if (visitor.Level.State == InGameState.Play)
        {
            var moves = visitor.Level.GoalManager.ElapsedMoveCount;
            visitor.TapBoard();
            Assert.Equal(moves + 1, visitor.Level.GoalManager.ElapsedMoveCount);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A hand from below would cover the sweets machine that the text is about.</summary>
    [Theory, InlineData("0 1", 1), InlineData("1 2", -1)]
    public void The_hand_comes_from_above_where_the_blocker_lies_below(string coord, int side)
    {
        File.WriteAllText(Path.Combine(_folder, "point.xml"),
            $"<Node><BehaviorTree><ShowFingerAtBoard coord='{coord}' elementIDList='$Blocker' /><WaitTouchBoard /></BehaviorTree></Node>");
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(36);
        visitor.World.Resources = Resources.Plain.With(_folder);
        var tree = Template.Get("point").Instantiate(visitor.World).Require<BehaviorTree>();
        tree.SetVariable("Blocker", new List<int> { LevelText.FindElementID("sweets machine") });
        tree.Begin();
        Assert.Equal(side, Finger(visitor)!.Find("reach")!.Scale.Y);
    }

    /// <summary>The group is two pieces side by side, and the hand lies on their outer side.</summary>
    [Theory, InlineData("3 3", -1), InlineData("4 3", 1)]
    public void The_hand_does_not_cover_the_group_that_it_points_at(string coord, int side)
    {
        File.WriteAllText(Path.Combine(_folder, "point.xml"),
            $"<Node><BehaviorTree><ShowFingerAtBoard coord='{coord}' /><WaitTouchBoard /></BehaviorTree></Node>");
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(2);
        visitor.World.Resources = Resources.Plain.With(_folder);
        var board = visitor.Level.Board;
        foreach (var cell in board.CellsInView) board.ChangeBaseElement(1 + (cell.Coord.x + 2 * cell.Coord.y) % 4, cell.Coord);
        board.ChangeBaseElement(board.GetBaseElement(new(3, 3))!.ID, new(4, 3));
        Template.Get("point").Instantiate(visitor.World).Require<BehaviorTree>().Begin();
        Assert.Equal(side, Finger(visitor)!.Find("reach")!.Scale.X);
    }

    /// <summary>Without a group beside the new blocker, the finger would have nothing to point at, and only the blocker would be lit.</summary>
    [Theory, InlineData(3), InlineData(9), InlineData(12), InlineData(17), InlineData(21), InlineData(24), InlineData(27), InlineData(32),
        InlineData(36), InlineData(47), InlineData(51), InlineData(55), InlineData(112), InlineData(126)]
    public void A_new_blocker_has_a_group_beside_it(int number)
    {
        const int Boards = 300;
        File.WriteAllText(Path.Combine(_folder, "find.xml"),
            "<Node><BehaviorTree><FindBoardGroupBeside elementIDList='$Blocker' storeResult='$Coord' /></BehaviorTree></Node>");
        var faults = new List<Fault>();
        var level = LevelText.Read("test", File.ReadAllText(Content.FileOf($"Levels/1/{number}.txt")), faults);
        Assert.Empty(faults);
        var hasGroup = HeadlessGame.PlayAll(HeadlessGame.RandomPlayer, Boards, (game, seed) =>
        {
            game.World.Resources = Resources.Plain.With(_folder);
            game.Start(level, (ulong)seed, new());
            var tree = Template.Get("find").Instantiate(game.World).Require<BehaviorTree>();
            tree.SetVariable("Blocker", DataManager.I.FindTutorialData(LevelIDType.Release, 1, number, TutorialConditionType.InGamePlayStart)!
                .highlightElementIDList.ToList());
            tree.Begin();
            tree.Node.Destroy();
            return tree.Status == TreeStatus.Success;
        });
        Assert.Equal(-1, Array.IndexOf(hasGroup, false));
    }

    [Fact]
    public void Another_move_than_the_finger_shows_ends_the_lesson_for_now()
    {
        using var visitor = Come(2);
        var pair = visitor.Level.Board.CellsInView.Find(cell => SizeOfGroup(visitor.Level, cell) == 2)!;
        visitor.Tap(At(visitor, pair.Coord));
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Until(static () => !IsLessonRunning);
        Assert.False(IsOver(1002));
        AssertFree(visitor);
    }

    [Fact]
    public void The_new_firecracker_is_shown_again_if_the_player_misses_it()
    {
        using var visitor = Come(2);
        WaitForFinger(visitor);
        visitor.Tap(Finger(visitor)!.WorldPosition);
        visitor.Until(() => Finger(visitor) is null);
        WaitForFinger(visitor);
        visitor.Tap(At(visitor, visitor.Level.Board.CellsInView.Find(cell => SizeOfGroup(visitor.Level, cell) == 2)!.Coord));
        visitor.Until(() => Finger(visitor) is null);
        WaitForFinger(visitor);
        visitor.Tap(Finger(visitor)!.WorldPosition);
        visitor.Until(static () => IsOver(1002) && !IsLessonRunning);
        Assert.Contains(PowerUpType.Line, Global.Notes!.litPowerUps);
        AssertFree(visitor);
    }

    static int SizeOfGroup(InGameManager level, BoardCell cell)
    {
        var group = new List<Coord>();
        if (cell.BaseElement is BE_Piece piece) level.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, cell.Coord, group);
        return group.Count;
    }

    [Fact]
    public void The_lesson_about_the_firecracker_is_skipped_if_the_player_has_lit_one()
    {
        using var visitor = Come(1);
        Assert.Empty(Global.Notes!.litPowerUps);
        visitor.Tap(Finger(visitor)!.WorldPosition);
        visitor.Until(() => Finger(visitor) is null && visitor.World.FindTag(NodeTags.TextBox) is not null && !UIManager.IsDimmerEnabled());
        TapPair();
        WaitForFinger(visitor);
        TapPair();
        visitor.Until(static () => !IsLessonRunning);
        visitor.Wait(2);
        var cell = visitor.Level.Board.CellsInView.FindLast(static cell => cell.BaseElement is BE_Piece)!;
        visitor.Level.Board.ChangeBaseElement(ElementIDs.PowerUpLineHor, cell.Coord);
        var moves = visitor.Level.GoalManager.ElapsedMoveCount;
        visitor.Wait(0.5f);
        visitor.Tap(At(visitor, cell.Coord));
        Assert.Equal(moves + 1, visitor.Level.GoalManager.ElapsedMoveCount);
        Assert.Equal([PowerUpType.Line], Global.Notes.litPowerUps);
        visitor.StartLevel(2);
        visitor.Until(static () => IsOver(1002) && !IsLessonRunning);
        Assert.Null(Finger(visitor));
        AssertFree(visitor);

        void TapPair() => visitor.Tap(At(visitor, visitor.Level.Board.CellsInView.Find(cell => SizeOfGroup(visitor.Level, cell) == 2)!.Coord));
    }

    [Fact]
    public void A_bubble_about_something_else_neither_ends_a_lesson_nor_takes_its_touch()
    {
        using var visitor = Come(4);
        visitor.Tap("slot1");
        visitor.Wait(0.3f);
        Assert.Equal(PopupID.UnlockLevelTooltip, Visitor.Popup);
        Assert.NotNull(Finger(visitor));
        visitor.Tap(Finger(visitor)!.WorldPosition);
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Until(() => !visitor.Level.Logic.IsPlayingOrWaiting());
        visitor.Tap("slot1");
        visitor.Wait(4);
        Assert.Equal(PopupID.None, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_very_first_lesson_cannot_be_skipped_by_taps_or_the_back_key()
    {
        using var visitor = Come(1);
        for (var i = 0; i < 3; i++)
        {
            visitor.Wait(1);
            visitor.Tap(new Vector2(20, 20));
        }
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Press(Key.Escape);
        WaitForFinger(visitor);
        Assert.False(IsOver(1001));
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Opening_the_menu_keeps_the_lesson_for_later(bool byBackKey)
    {
        using var visitor = Come(2);
        if (byBackKey) visitor.Press(Key.Escape);
        else visitor.Tap("options");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Wait(0.5f);
        Assert.Null(visitor.World.FindTag(NodeTags.TextBox));
        visitor.Press(Key.Escape);
        WaitForFinger(visitor);
        Assert.False(IsOver(1002));

        visitor.Tap("options");
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
        Assert.False(IsLessonRunning);
        visitor.Tap("play");
        visitor.Tap("play");
        WaitForFinger(visitor);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_folder_that_cannot_be_written_to_is_reported_before_anything_else()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "store.db-wal"));
        using var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal(PopupID.MsgConfirm, Visitor.Popup);
        visitor.Enter();
        WaitForFinger(visitor);
    }

    [Fact]
    public void A_lesson_that_the_end_of_the_game_cuts_off_begins_again()
    {
        using (Come(1)) { }
        using var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        WaitForFinger(visitor);
        visitor.TapBoard();
        visitor.Until(() => Finger(visitor) is null && visitor.World.FindTag(NodeTags.TextBox) is not null);
        visitor.Wait(1);
        visitor.TapBoard();
        visitor.Until(static () => IsOver(1001));
        AssertFree(visitor);
    }

    public sealed class Break : ATreeTask
    {
        protected override void OnStart() => throw new InvalidOperationException("Broken.");
    }

    [Fact]
    public void A_lesson_with_an_error_does_not_come_again()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "Tutorial/Tree"));
        File.WriteAllText(Path.Combine(_folder, "Tutorial/Tree/Join.xml"), "<Node><BehaviorTree><Break /></BehaviorTree></Node>");
        using var visitor = Come(1);
        visitor.World.Resources = visitor.World.Resources.With(_folder);
        visitor.StartLevel(4);
        visitor.Until(static () => IsOver(1004) && !IsLessonRunning);
        Assert.Contains("Broken.", Assert.Single(visitor.Errors));
        visitor.TapBoard();
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
    }
}

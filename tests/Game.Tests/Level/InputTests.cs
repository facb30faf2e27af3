using Fernwick;

namespace Game.Tests;

public class InputTests
{
    const string Small = "G B Y / R R G / Y G G";

    static int Moves(TestBoard level) => level.Goals.ElapsedMoveCount;

    [Fact]
    public void The_cell_under_the_finger_is_tapped_when_it_goes_up()
    {
        using var level = new TestBoard(Small);
        level.Touch(new(0, 1), new(2, 2));
        Assert.Equal(0, Moves(level));
        level.Touch(new(0, 2), new(0, 1));
        Assert.Equal((1, ". . Y / G B G / Y G G"), (Moves(level), level.ToString()));
    }

    [Fact]
    public void Touches_beside_the_board_do_nothing()
    {
        using var level = new TestBoard(Small);
        foreach (var coord in (ReadOnlySpan<Coord>)[new(-1, 0), new(3, 1), new(0, 3), new(0, -1), new(0, 30)]) level.Touch(coord);
        Assert.Equal(0, Moves(level));
    }

    /// <summary>The wheel of fortune has no target, and waits for its own button.</summary>
    [Theory]
    [InlineData(BoosterIDs.Dart, 0, 30, false, false)]
    [InlineData(BoosterIDs.Dart, 0, 0, true, false)]
    [InlineData(BoosterIDs.Fortune, 0, 30, false, false)]
    [InlineData(BoosterIDs.Fortune, 0, 0, false, true)]
    public void A_booster_is_aimed_at_the_board_and_put_back_beside_it(int boosterID, int x, int y, bool isUsed, bool isStillReady)
    {
        using var level = new TestBoard(Small);
        var used = 0;
        level.Manager.InputController.OnUsedBooster += _ => used++;
        var booster = DataManager.I.GetBoosterData(boosterID)!;
        Assert.True(level.Logic.Boosters.ReadyBooster(booster));
        level.Step();
        level.TouchOnce(new(x, y));
        Assert.Equal((isUsed ? 1 : 0, isStillReady), (used, level.Logic.Boosters.ReadyBoosterData == booster));
        if (!isStillReady) return;

        Assert.True(level.Manager.InputController.Touch_ReadyBoosterMode(Coord.none));
        level.Rest();
        Assert.Single(level.Board.Elements, static element => element.IsPowerUp());
    }

    /// <summary>A touch on a gap, or on a jar that can't be hit, still chooses the row or column.
    /// A touch beside the board puts the booster back.</summary>
    [Theory]
    [InlineData(BoosterIDs.Bowling, 1, 1, "G . Y / R # G / Y . G")]
    [InlineData(BoosterIDs.Bowling, 2, 3, "G B Y / R # G / Y J G")]
    [InlineData(BoosterIDs.PartyBlower, 1, 1, ". . . / G # Y / Y B G")]
    [InlineData(BoosterIDs.PartyBlower, 1, 0, ". . . / G # Y / R B G")]
    public void A_booster_that_crosses_the_board_needs_no_exact_aim(int boosterID, int x, int y, string expected)
    {
        using var level = new TestBoard("G B Y / R # G / Y J G");
        Assert.True(level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(boosterID)!));
        level.Step();
        level.TouchOnce(new(x, y));
        level.Rest();
        Assert.Equal((expected, null), (level.ToString(), level.Logic.Boosters.ReadyBoosterData));
    }

    /// <summary>The target may be gone when the dart arrives. Here it is a jar, which a dart can't hit.</summary>
    [Fact]
    public void A_booster_that_hits_nothing_is_not_used_up()
    {
        using var level = new TestBoard("J J J / R J G / Y J G");
        var dart = level.Manager.BoosterManager.GetBoosterInfo(BoosterIDs.Dart);
        dart.count = 3;
        foreach (var (x, left) in new[] { (1, 3), (0, 2) })
        {
            Assert.True(level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(BoosterIDs.Dart)!));
            level.Logic.Boosters.StartBoosterAnimation(new(x, 1));
            level.Rest();
            Assert.Equal(left, dart.count);
        }
    }

    /// <summary>A jar only sinks. The booster waits for a better target.</summary>
    [Theory, InlineData(BoosterIDs.Dart), InlineData(BoosterIDs.PartyBlower), InlineData(BoosterIDs.Bowling)]
    public void A_booster_that_cannot_hit_the_touched_cell_stays_ready(int boosterID)
    {
        using var level = new TestBoard("J J J / R J G / Y J G");
        var (boosters, refused) = (level.Logic.Boosters, new List<Coord>());
        boosters.OnRefuse = refused.Add;
        Assert.True(boosters.ReadyBooster(DataManager.I.GetBoosterData(boosterID)!));
        level.Step();
        level.TouchOnce(new(1, 2));
        Assert.Equal([new(1, 2)], refused);
        Assert.Equal(boosterID, boosters.ReadyBoosterData?.ID);

        level.TouchOnce(new(0, 0));
        level.Rest();
        Assert.Null(boosters.ReadyBoosterData);
        Assert.Single(refused);
    }

    [Fact]
    public void A_lesson_can_limit_taps_to_some_cells()
    {
        using var level = new TestBoard(Small);
        level.Manager.InputController.AddWhiteCoord(new(0, 1));
        level.Touch(new(1, 0));
        level.Step(10);
        Assert.Equal(0, Moves(level));
        level.Touch(new(0, 1));
        Assert.Equal(1, Moves(level));

        level.Manager.InputController.ClearWhiteCoordList();
        level.Touch(new(1, 0));
        Assert.Equal(2, Moves(level));
    }

    /// <summary>A piece without a partner shakes. After that the board takes taps again.</summary>
    [Fact]
    public void A_tap_in_vain_costs_nothing()
    {
        using var level = new TestBoard("G B / R (R)", isFast: false);
        level.Touch(new(0, 1));
        Assert.Equal((0, 20, "G B / R R"), (Moves(level), level.Goals.MoveCount, level.ToString()));
        level.Touch(new(0, 0));
        Assert.Equal(1, Moves(level));
    }

    /// <summary>A star bomb that shook alone would hardly be seen below its ice.</summary>
    [Fact]
    public void A_frozen_star_bomb_shakes_with_its_ice()
    {
        using var level = new TestBoard("G B Y / R (*) R / Y Y G", ". . . / . i3 . / . . .", isFast: false, hasViews: true);
        var (ice, most) = (level.Board.GetCoverElement(new(1, 1))!.View!.Node, 0f);
        level.TouchOnce(new(1, 1));
        for (var frame = 0; frame < 30; frame++)
        {
            level.Step();
            most = Math.Max(most, Math.Abs(ice.Position.X));
        }
        Assert.InRange(most, 0.05f, 0.2f);
        Assert.Equal((0, 0f), (Moves(level), ice.Position.X));
    }

    [Fact]
    public void A_drag_in_the_editor_draws_over_several_cells()
    {
        using var level = new TestBoard(Small);
        var (drawn, input) = (new List<Coord>(), level.Manager.InputController);
        input.OnTouchForEdit += (coord, isDrawing, hasLeft) => drawn.Add(hasLeft ? Coord.none : coord);
        input.InputMode = InGameInputMode.Edit_Drag;
        level.Touch(new(0, 1), new(1, 1));
        Assert.Equal([new(0, 1), new(1, 1), Coord.none], drawn);
        Assert.Equal(0, Moves(level));
    }

    /// <summary>Here, code makes the touch in place of a finger.</summary>
    [Theory]
    [InlineData(BoosterIDs.Dart, true)]
    [InlineData(BoosterIDs.Fortune, false)]
    public void A_touch_aims_the_booster_that_is_ready_and_makes_no_move(int boosterID, bool isUsed)
    {
        using var level = new TestBoard(Small);
        var (used, input) = (0, level.Manager.InputController);
        input.OnUsedBooster += id => used = id;
        Assert.True(level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(boosterID)!));
        Assert.Equal(isUsed, input.TouchWorld(level.Board.GetWorldPos(new(0, 1))));
        Assert.Equal((isUsed ? boosterID : 0, 0), (used, Moves(level)));
    }

    [Fact]
    public void Nothing_is_tapped_while_the_controller_is_off()
    {
        using var level = new TestBoard(Small);
        level.Manager.InputController.Disable();
        level.Touch(new(0, 1));
        Assert.False(level.Manager.InputController.TouchWorld(level.Board.GetWorldPos(new(0, 1))));
        Assert.Equal(0, Moves(level));
    }

    /// <summary>The blast of a firecracker may change every group, so a touch waits until it is over. Pieces that only fall delay nothing.</summary>
    [Theory]
    [InlineData("0,0", "R")]
    [InlineData("0,0 3,1", "RY")]
    [InlineData("2,2", "")]
    public void A_touch_during_a_blast_counts_if_its_group_outlives_it(string touches, string gone)
    {
        using var level = new TestBoard("- G G B / G B G B / G B Y Y / R R B Y", isFast: false);
        Assert.True(level.Logic.InputTouch(new Coord(0, 3)));
        foreach (var touch in touches.Split(' ')) level.TouchOnce(new(touch[0] - '0', touch[2] - '0'));
        Assert.Equal(1, Moves(level));
        level.Step(() => !level.Logic.IsPlaying, "The rocket has no end.");
        Assert.True(level.Board.HasPlayingElement());
        level.Step(2);
        level.Rest();
        Assert.Equal((gone.Length + 1, gone), (Moves(level), string.Concat("RY".Where(color => !level.ToString().Contains(color)))));
    }

    /// <summary>After a second of waiting, the touch is probably no longer what the player wants.</summary>
    [Theory, InlineData(0.5f, 1), InlineData(1.5f, 0)]
    public void A_waiting_touch_is_dropped_after_a_second(float seconds, int moves)
    {
        using var level = new TestBoard(Small, isFast: false);
        using (level.Board.Lock(InGameLogicLockType.LongAnimation))
        {
            level.Step(2);
            level.TouchOnce(new(0, 1));
            level.Step((int)(seconds * 60));
        }
        level.Step(2);
        level.Rest();
        Assert.Equal(moves, Moves(level));
    }

    /// <summary>Each touch means the group that was there at that moment.
    /// A touch on something else cancels the others, and a second touch on the same group doesn't count.</summary>
    [Theory]
    [InlineData("Y B / R R / G G", 20, "0,0 0,1", 2)]
    [InlineData("Y B / R R / G G", 20, "0,0 0,1 0,2", 0)]
    [InlineData("Y B / R R / G G", 20, "0,0 1,0 0,0 0,1", 2)]
    [InlineData("Y B / R R / G G / B B / Y Y", 20, "0,0 0,1 0,2 0,3", 3)]
    // The last move is only made if its group has not changed.
    [InlineData("Y B / R R / G G", 2, "0,0 0,1", 1)]
    [InlineData("Y B / R R / G G", 2, "0,1 0,0", 2)]
    // The firecracker that has fallen beside the star bomb was not meant.
    [InlineData("- B / G G / * Y", 20, "0,1 0,0", 1)]
    [InlineData("R B / G G / * Y", 20, "0,1 0,0", 2)]
    public void Touches_on_a_busy_board_are_made_in_their_order(string board, int moves, string touches, int made)
    {
        using var level = new TestBoard(board, statements: $"moves {moves}", isFast: false);
        using (level.Board.Lock(InGameLogicLockType.LongAnimation))
        {
            level.Step(2);
            foreach (var touch in touches.Split(' ')) level.TouchOnce(new(touch[0] - '0', touch[2] - '0'));
        }
        level.Step(180);
        Assert.Equal(made, Moves(level));
    }

    /// <summary>The second tap means the group, not the star bomb that it has become.</summary>
    [Fact]
    public void A_double_tap_does_not_set_off_the_power_up_that_it_has_made()
    {
        using var level = new TestBoard("G B G B G B G / R R R R R R R", isFast: false);
        level.TouchOnce(new(3, 0));
        while (level.Logic.IsPlaying) level.TouchOnce(new(3, 0));
        level.Rest();
        Assert.Equal((1, true), (Moves(level), level.Board.GetBaseElement(new(3, 0))!.IsPowerUp()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Taps_while_pieces_fall_only_count_if_quick_taps_are_on(bool isImpatient)
    {
        using var level = new TestBoard("G B / B G / G B / B G / (R) R / Y Y", isFast: false, start: new() { impatientInput = isImpatient });
        var (logic, ends) = (level.Logic, 0);
        logic.OnEndedStrictPlaying += () => ends++;

        Assert.True(logic.InputTouch(new Coord(0, 1)));
        Assert.False(logic.InputTouch(new Coord(0, 0)));
        level.Step(() => !logic.IsPlaying, "The board stays busy.");
        Assert.Equal(isImpatient, logic.Board.HasPlayingElement());
        // The move has ended; the pair at the bottom rests.
        Assert.Equal((2u, isImpatient ? 0 : 1), (logic.MoveUID, ends));
        Assert.True(logic.InputTouch(new Coord(0, 0)));
        level.Rest();
        Assert.Equal((3u, isImpatient ? 1 : 2), (logic.MoveUID, ends));
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Boards that once never came to rest, or were broken afterwards.</summary>
public class RestTests
{
    const int Ice = 100002, Honey = 100003;

    /// <summary>Honey may close the top of a column while something is falling into it.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(20)]
    public void Elements_that_can_no_longer_fall_in_wait_above_the_board(int frames)
    {
        using var level = new TestBoard("R B / R G / (R) B", isFast: false);
        level.Logic.InputTouch(new Coord(0, 0));
        // Until this lock ends, everything falls cell by cell.
        var move = level.Board.Lock(InGameLogicLockType.LongAnimation);
        level.Step(frames);
        level.Board.SetCoverElement(Honey, new(0, 2));
        move.Dispose();
        level.Rest();
        Assert.DoesNotContain(level.Board.Elements, static element => element.IsFalling);
    }

    /// <summary>One of these elements may be a goal that nothing else brings. A restored level keeps them, too.</summary>
    [Fact]
    public void Elements_waiting_above_the_board_are_kept()
    {
        using var level = new TestBoard("R B / R G / (R) B", statements: "first\n  S .\n  S .\n  S .", isFast: false);
        level.Logic.InputTouch(new Coord(0, 0));
        var move = level.Board.Lock(InGameLogicLockType.LongAnimation);
        level.Step(8);
        level.Board.SetCoverElement(Ice, new(0, 2));
        move.Dispose();
        level.Rest();
        Assert.Equal("_ B / _ G / S B", level.ToString());

        level.Logic.SetInfo(level.Logic.GetSnapshot());
        level.Board.DestroyCoverElement(new(0, 2));
        level.Step(() => level.Board.GetBaseElement(new(0, 2)) is not null, "Nothing falls in.");
        level.Rest();
        Assert.Equal("S . / S . / S .", level.ToString());
    }

    /// <summary>Combined power-ups leave a placeholder, which a hit usually removes. Here a cover takes this hit.</summary>
    [Theory]
    [InlineData("G B Y / B (cR) cG / Y G B", ". . . / . . p2 / . . .")]
    [InlineData("G B Y / B (cR) * / Y G B", ". . . / . . p2 / . . .")]
    [InlineData("G B Y / B (-) * / Y G B", ". . . / . . p2 / . . .")]
    public void Combined_power_ups_leave_no_placeholder(string board, string covers)
    {
        using var level = new TestBoard(board, covers);
        level.Tap();
        Assert.DoesNotContain(level.Board.Elements, static element => element is BE_Dummy);
    }

    /// <summary>A missile on its way may set off what the player has just combined.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    [InlineData(8)]
    public void Two_elements_never_share_a_cell(int frames)
    {
        using var level = new TestBoard("G B Y / G (cR) - / Y G B", isFast: false);
        level.Logic.InputTouch(new Coord(1, 1));
        level.Step(frames);
        level.Board.BoosterHit(new(1, 1));
        level.Rest();
        Assert.All(level.Board.Elements, element => Assert.Same(element, level.Board.GetBaseElement(element.Coord)));
    }

    /// <summary>A missile may hit a frog that jumps.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    [InlineData(12)]
    public void No_cell_stays_locked_if_a_frog_dies_while_it_jumps(int frames)
    {
        using var level = new TestBoard("Y G B / G B F / (R) R B / Y G B", isFast: false);
        level.Logic.InputTouch(new Coord(0, 1));
        level.Step(() => level.Board.GetBaseElement(new(2, 2)) is { IsMoving: true }, "The frog does not jump.");
        level.Step(frames);
        level.Board.DieBaseElement(level.Board.Elements.OfType<BE_Common>().Single());
        level.Rest();
        Assert.DoesNotContain(level.Board.Cells, static cell => cell.Locked);
    }

    /// <summary>A balloon may hit the very piece that shakes after a tap in vain.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_cell_stays_locked_if_a_shaken_piece_dies(bool dies)
    {
        using var level = new TestBoard("G B Y / Y R B / G G B", isFast: false);
        level.Logic.InputTouch(level.Board.GetWorldPos(new(1, 1)));
        level.Step(3);
        Assert.True(level.Board.GetCell(new(1, 1))!.Locked);
        if (dies) level.Board.BoosterHit(new(1, 1));
        else level.Board.DestroyBaseElement(new(1, 1));
        level.Rest();
        Assert.DoesNotContain(level.Board.Cells, static cell => cell.Locked);
        Assert.True(level.Logic.InputTouch(new Coord(0, 0)));
    }

    /// <summary>A cannon could otherwise set off a firecracker there, which would lock cells that nobody sees.</summary>
    [Fact]
    public void Elements_waiting_above_the_board_cannot_be_hit()
    {
        using var errors = new Errors();
        using var level = new TestBoard("G B / G Y / (R) U / R G", statements: "sign U = cannon (up), remote 2");
        level.Board.SetBaseElement(ElementIDs.PowerUpLineHor, new(1, Board.SpawnStartY));
        level.Tap();
        Assert.Equal(". . / . . / G - / G G", level.ToString());
        Assert.Empty(errors.Messages);
    }

    /// <summary>Fireflies leave so short a column at once, and the next ones come.</summary>
    [Fact]
    public void A_move_ends_even_if_new_fireflies_leave_at_once()
    {
        using var level = new TestBoard("(R) R G", statements: "spawn firefly jar: chance 0, min 2");
        level.Tap();
        Assert.Equal(". . G", level.ToString());
    }

    [Fact]
    public void A_board_can_be_played_on_after_an_undo()
    {
        using var level = new TestBoard("G B R / (R) R B / Y cR G", start: new() { impatientInput = false });
        var before = level.Board.CellsInView.ConvertAll(static cell => cell.BaseElement!.ID);
        level.Tap();
        level.Logic.Undo();
        level.Rest();
        Assert.Equal(before, level.Board.CellsInView.ConvertAll(static cell => cell.BaseElement!.ID));

        level.Tap(1, 0);
        Assert.All(level.Board.CellsInView, cell => Assert.Same(cell.BaseElement, level.Board.GetElement(cell.BaseElement!.UID)));
        Assert.Equal(96, level.Goals.GoalInfos[0].remainingCount);
    }

    /// <summary>Balloons aim at a cell, and one long frame may carry them past it.</summary>
    [Fact]
    public void Balloons_arrive_however_long_a_frame_is()
    {
        using var level = new TestBoard("G B Y / (R) R T / Y G S2", start: new() { impatientInput = false });
        level.Manager.World.Clock.Scale = 100;
        level.Tap();
        Assert.Equal(0, level.Manager.ProjectileManager.GetProjectileCount());
        Assert.Equal("S", level.ToString().Split(' ')[^1]);
    }
}

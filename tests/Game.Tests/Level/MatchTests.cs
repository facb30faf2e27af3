namespace Game.Tests;

public class MatchTests
{
    [Theory]
    // A tapped pair disappears, and the pieces above it fall.
    [InlineData("G B / (R) R / B G", ". . / G B / B G")]
    [InlineData("R R G / G R B / B (R) Y", ". . G / G . B / B . Y")]
    // Corners don't join, and one piece is no group.
    [InlineData("(R) G / G R", "R G / G R")]
    // Five pieces become a firecracker in the tapped cell, seven a star bomb, nine a candy wheel of their colour.
    [InlineData("R R G B / R (R) R B", ". . . B / . - G B")]
    [InlineData("R R R G / R (R) R R", ". . . . / . * . G")]
    [InlineData("G G G G G / G G G (G) B", ". . . . . / . . . cG B")]
    // The power-up takes the place of the tapped piece, and falls with the others.
    [InlineData("R (R) / R R / R G / R B", ". . / . - / . G / . B")]
    // Holes separate a group, and so do elements without a colour.
    [InlineData("(R) # R / G B G", "R # R / G B G")]
    [InlineData("(R) * R / R B G", ". * R / . B G")]
    public void A_tap_clears_its_group(string board, string expected)
    {
        using var level = new TestBoard(board);
        var isMove = level.Tap();
        Assert.Equal(expected, level.ToString());
        Assert.Equal(isMove ? 19 : 20, level.Goals.MoveCount);
    }

    [Fact]
    public void The_largest_number_of_pieces_cleared_in_one_move_is_remembered()
    {
        using var level = new TestBoard("R R / G G / G G / Y Y");
        var bangs = Enumerable.Range(0, 3).Select(_ => level.Tap(0, 0) ? level.Goals.MostClearedInMove : -1);
        Assert.Equal([2, 4, 4], bangs);
    }
}

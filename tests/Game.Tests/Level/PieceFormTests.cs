using Fernwick;

namespace Game.Tests;

public class PieceFormTests
{
    /// <summary>The form of each piece, row by row: 1 is plain, 2 to 4 promise a firecracker, a star bomb and a candy wheel.</summary>
    static string Forms(TestBoard level) => string.Join(" / ", level.Board.CellsInView.GroupBy(cell => cell.Coord.y).OrderByDescending(row => row.Key)
        .Select(row =>
        string.Join(' ',
            row.OrderBy(cell => cell.Coord.x)
            .Select(cell => cell.BaseElement is BE_Piece { View: { } view }
            ? $"{view.StageObjects.ToList().FindIndex(form => form.Active) + 1}" : "-"))));

    [Theory]
    [InlineData("R R R G / R G B Y", "1 1 1 1 / 1 1 1 1")]
    [InlineData("R R R G / R R B R", "2 2 2 1 / 2 2 1 1")]
    [InlineData("R R R R / R R R G", "3 3 3 3 / 3 3 3 1")]
    [InlineData("R R R R R / R R R R G", "4 4 4 4 4 / 4 4 4 4 1")]
    [InlineData("R R * R / R G B R", "1 1 - 1 / 1 1 1 1")]
    public void Pieces_show_the_power_up_that_their_group_would_make(string board, string expected)
    {
        using var level = new TestBoard(board, isFast: false, hasViews: true);
        Assert.Equal(expected, Forms(level));
    }

    [Theory]
    // Groups join where they land, and show nothing once they are too small.
    [InlineData("R R Y / G (G) Y / R R R", "1 1 1 / 2 2 1 / 2 2 2")]
    [InlineData("R R R / B (B) Y / R R G / R Y G", "1 1 1 / 2 2 1 / 2 2 1 / 2 1 1")]
    [InlineData("R R R Y / R R (|) Y", "1 1 1 1 / 1 1 1 1")]
    public void The_shown_power_ups_follow_the_board(string board, string expected)
    {
        using var level = new TestBoard(board, statements: "colors B P", isFast: false, hasViews: true);
        level.Tap();
        Assert.Equal(expected, Forms(level));
    }

    [Fact]
    public void After_the_last_goal_pieces_show_no_power_ups()
    {
        using var level = new TestBoard("R R R G / R R B G / B Y Y (Y)", isFast: false, hasViews: true, statements: "goal Y 3\ncolors B P");
        Assert.Contains('2', Forms(level));
        level.Tap();
        level.Step(3);
        Assert.DoesNotContain('2', Forms(level));
    }
}

using Fernwick;

namespace Game.Tests;

public class FallTests
{
    [Theory]
    [InlineData("S G / R (R) / Y B", ". . / S G / Y B")]
    // Crates stand where they are, and keep up what lies on them.
    [InlineData("G B / C2 B / Y (G) / R G", "G . / C2 . / Y B / R B")]
    [InlineData("G B / C2 G / (R) B / R Y", "G B / C G / _ B / _ Y")]
    // Pieces fall past holes.
    [InlineData("G B / # Y / R (R) / Y B", ". . / # B / G Y / Y B")]
    // Fireflies leave at the lower end of their column, and another piece takes their place.
    [InlineData("B G / J G / (R) R", ". . / . G / B G")]
    [InlineData("B G / J G / (R) R / Y B", ". . / B G / J G / Y B")]
    public void Elements_fall_into_free_cells_by_their_own_rules(string board, string expected)
    {
        using var level = new TestBoard(board);
        level.Tap();
        Assert.Equal(expected, level.ToString());
    }

    [Theory]
    // A net holds its piece in the air, and nothing comes past it.
    [InlineData("G B / R (R) / Y B", "v . / . . / . .", "G . / _ B / Y B", "v . / . . / . .")]
    // A piece under ice or honey joins no group. A group beside ice or honey breaks it.
    [InlineData("G B / R (R) / Y B", ". . / i . / . .", "G B / R R / Y B", ". . / i . / . .")]
    [InlineData("G B / R (R) / Y B", "i . / . . / . .", ". . / G B / Y B", ". . / . . / . .")]
    [InlineData("G B / R (R) / Y B", "i2 . / . . / . .", "G . / _ B / Y B", "i . / . . / . .")]
    [InlineData("G B / R (R) / Y B", "h . / . . / . .", ". . / G B / Y B", ". . / . . / . .")]
    public void A_cover_holds_its_piece_until_it_breaks(string board, string covers, string expected, string expectedCovers)
    {
        using var level = new TestBoard(board, covers);
        level.Tap();
        Assert.Equal((expected, expectedCovers), (level.ToString(), level.Covers));
    }

    /// <summary>The blue piece falls from the upper left part of the board to the lower right one.</summary>
    [Fact]
    public void A_piece_in_a_portal_is_seen_at_one_end_and_then_at_the_other()
    {
        using var level = new TestBoard("Y G / B Y / # # / G R / Y (R) / G B", isFast: false,
            statements: "portals\n  . .\n  a> b>\n  # #\n  >b >a\n  . .\n  . .");
        var (board, piece) = (level.Board, level.Board.GetBaseElement(new(0, 4))!);
        Assert.True(level.Logic.InputTouch(new Coord(1, 1)));
        var places = new List<Vector2>();
        level.Step(() =>
        {
            places.Add(piece.Node.WorldPosition - board.GetRawWorldPos(0, 0));
            return piece.Coord == new Coord(1, 1) && !piece.IsFalling;
        }, "It does not arrive.");
        Assert.All(places, static place => Assert.True(place.X == 0 ? place.Y >= 3.5f : place is { X: 1, Y: >= 1 and <= 2.5f }, $"It is seen at {place}."));
        Assert.Equal(new(1, 1), places[^1]);
    }

    [Fact]
    public void A_large_element_starts_each_fall_without_speed()
    {
        using var level = new TestBoard("_ _ / RL _ / R R / B B / G Y", statements: "colors R G B Y P O", isFast: false);
        var ring = (BE_Common)level.Board.GetBaseElement(new(0, 3))!;
        ring.GetStageData().falling = true;
        level.Tap(0, 2);
        level.Logic.InputTouch(new Coord(0, 1));
        level.Step(() => ring.IsFalling, "It does not fall.");
        Assert.InRange(ring.ElapsedTimeForFall, 0, 0.05f);
    }
}

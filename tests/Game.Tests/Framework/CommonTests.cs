using Fernwick;

namespace Game.Tests;

public class CommonTests
{
    [Theory]
    [InlineData(2, 3, 2, 3, false, 0)]
    [InlineData(2, 3, 3, 4, false, 2)]
    [InlineData(2, 3, 2, 2, true, 1)]
    [InlineData(2, 3, 1, 3, true, 1)]
    [InlineData(0, 0, -2, 3, false, 5)]
    public void Cells_are_neighbours_across_an_edge(int x1, int y1, int x2, int y2, bool isSide, int distance)
    {
        Assert.Equal(isSide, new Coord(x1, y1).IsSide(new(x2, y2)));
        Assert.Equal(distance, Coord.Distance(new(x1, y1), new(x2, y2)));
    }

    [Fact]
    public void No_cell_is_a_neighbour_of_none() => Assert.False(Common.INVALID_COORD.IsSide(Coord.zero));

    [Fact]
    public void Cells_are_kept_as_numbers_and_counted_with()
    {
        Assert.Equal([new(5, 10), new(7, 0)], new[] { Coord.GetFromIntKey(1005), Coord.GetFromIntKey(7) });
        Assert.Equal([new(3, -3), new(3, -3), new(14, -14), new(8, -6)], new[] { new Coord(7, -7) / 2, 2 / new Coord(7, -7), 2 * new Coord(7, -7), new Coord(7, -7) + new Coord(1, 1) });
    }

    [Theory]
    [InlineData(6, "base piece")]
    [InlineData(7, "base")]
    [InlineData(126, "base power-up")]
    [InlineData(127, "base")]
    [InlineData(181, "base power-up")]
    [InlineData(10000, "base")]
    [InlineData(10001, "base blocker")]
    [InlineData(99999, "base blocker")]
    [InlineData(100000, "")]
    [InlineData(100001, "cover blocker")]
    public void An_element_ID_tells_what_it_is(int id, string kinds) => Assert.Equal(kinds, string.Join(' ', new[]
    {
        Common.IsBaseElementID(id) ? "base" : "", Common.IsCoverElementID(id) ? "cover" : "", Common.IsPieceID(id) ? "piece" : "",
        Common.IsPowerUpID(id) ? "power-up" : "", Common.IsBlockerID(id) ? "blocker" : "",
    }.Where(kind => kind != "")));

    [Theory]
    [InlineData(PieceColorType.Red, 1, 121, 161, 171)]
    [InlineData(PieceColorType.Purple, 5, 125, 165, 175)]
    [InlineData(PieceColorType.Orange, 6, 126, 166, 176)]
    [InlineData(PieceColorType.None, 0, 0, 0, 0)]
    [InlineData(PieceColorType.Red | PieceColorType.Blue, 0, 0, 0, 0)]
    [InlineData((PieceColorType)64, 0, 0, 0, 0)]
    public void Every_single_colour_has_its_elements(PieceColorType color, int piece, int powerUp, int withLine, int withArea)
    {
        Assert.Equal((piece, powerUp, withLine, withArea),
            (Common.PieceColorTypeToID(color), Common.GetPowerUpID_Color(color), Common.GetPowerUpID_Color_Line(color), Common.GetPowerUpID_Color_Area(color)));
        if (piece != 0) Assert.Equal(color, Common.PieceIDToColorType(piece));
    }
}

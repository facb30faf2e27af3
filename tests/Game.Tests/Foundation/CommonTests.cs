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
    public void The_cell_none_has_no_neighbours() => Assert.False(Coord.none.IsSide(Coord.zero));

    [Fact]
    public void Cells_can_be_stored_as_numbers_and_calculated_with()
    {
        Assert.Equal([new(5, 10), new(7, 0)], new[] { Coord.GetFromIntKey(1005), Coord.GetFromIntKey(7) });
        Assert.Equal([new(3, -3), new(3, -3), new(14, -14), new(8, -6)],
            new[] { new Coord(7, -7) / 2, 2 / new Coord(7, -7), 2 * new Coord(7, -7), new Coord(7, -7) + new Coord(1, 1) });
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
        ElementIDs.IsBaseElementID(id) ? "base" : "", ElementIDs.IsCoverElementID(id) ? "cover" : "", ElementIDs.IsPieceID(id) ? "piece" : "",
        ElementIDs.IsPowerUpID(id) ? "power-up" : "", ElementIDs.IsBlockerID(id) ? "blocker" : "",
    }.Where(kind => kind != "")));

    [Theory]
    [InlineData(PieceColorType.Red, 1, 121, 161, 171)]
    [InlineData(PieceColorType.Purple, 5, 125, 165, 175)]
    [InlineData(PieceColorType.Orange, 6, 126, 166, 176)]
    [InlineData(PieceColorType.None, 0, 0, 0, 0)]
    [InlineData(PieceColorType.Red | PieceColorType.Blue, 0, 0, 0, 0)]
    [InlineData((PieceColorType)64, 0, 0, 0, 0)]
    public void Each_colour_has_its_own_piece_and_power_ups(PieceColorType color, int piece, int powerUp, int withLine, int withArea)
    {
        Assert.Equal((piece, powerUp, withLine, withArea),
            (ElementIDs.PieceColorTypeToID(color), ElementIDs.GetPowerUpID_Color(color), ElementIDs.GetPowerUpID_Color_Line(color),
            ElementIDs.GetPowerUpID_Color_Area(color)));
        if (piece != 0) Assert.Equal(color, ElementIDs.PieceIDToColorType(piece));
    }

    [Theory]
    [InlineData(0, "00:00")]
    [InlineData(-5, "00:05")]
    [InlineData(59, "00:00:59")]
    [InlineData(1800, "00:30:00")]
    [InlineData(183600, "51:00:00")]
    public void A_countdown_counts_days_as_hours(int seconds, string text) =>
        Assert.Equal(text, Formats.GetColonTimeFormat_Hour_Min_Sec(TimeSpan.FromSeconds(seconds)).Replace("-", ""));

    [Theory]
    [InlineData(0, "0s")]
    [InlineData(0.4, "1s")]
    [InlineData(90, "1m 30s")]
    [InlineData(187_300, "2d 4h")]
    public void Remaining_time_is_shown_in_two_units_until_it_is_over(double seconds, string text)
    {
        using var world = new RuleWorld();
        Assert.Equal(text, Formats.GetRemainingTimeFormatInDoubleScore(TimeSpan.FromSeconds(seconds).Ticks));
    }

    [Theory]
    [InlineData("2024-02-29 23-59-01 UTC", true)]
    [InlineData("2024-02-29 23:59:01 UTC", true)]
    [InlineData("2024-02-29 23-59-01 UT", false)]
    [InlineData("2024-13-29 23-59-01 UTC", false)]
    [InlineData("2023-02-29 23-59-01 UTC", false)]
    [InlineData("yyyy-MM-dd HH-mm-ss UTC", false)]
    public void A_stored_time_is_read_or_refused(string text, bool isTime)
    {
        Assert.Equal(isTime, Formats.TryParseGeneralTime(text, out var time));
        Assert.Equal(isTime ? "2024-02-29 23-59-01 UTC" : "0001-01-01 00-00-00 UTC", Formats.GetGeneralFormat(time));
    }

    [Theory]
    [InlineData("", "", 0)]
    [InlineData(null, "1", -1)]
    [InlineData("1", "", 1)]
    [InlineData("1.2.3", "1.2.10", -1)]
    [InlineData("1.10.0", "1.9.0", 1)]
    [InlineData("1.2", "1.2.0", -1)]
    public void Versions_are_ordered_part_by_part(string? a, string? b, int order) =>
        Assert.Equal(order, Math.Sign(GameBuild.CompareApplicationVersion(a, b)));

    [Theory]
    [InlineData("QUJD", true)]
    [InlineData("QUI=", true)]
    [InlineData("QUI", false)]
    [InlineData("{\"a\"}", false)]
    [InlineData("QU=D", false)]
    public void Packed_texts_are_recognised_by_their_characters_and_length(string text, bool isPacked) =>
        Assert.Equal(isPacked, Compression.IsBase64String(text));

    [Fact]
    public void Lists_of_numbers_can_be_keys()
    {
        var names = new Dictionary<int[], string>(new IntArrayComparer()) { [[1, 2]] = "pair" };
        Assert.True(names.ContainsKey([1, 2]));
        Assert.False(names.ContainsKey([2, 1]) || names.ContainsKey([1, 2, 3]));
    }

    [Fact]
    public void The_first_launch_argument_of_a_name_wins() => Assert.Equal(
        new() { ["level"] = "5", ["at"] = "-3" },
        StartArguments.Parse("game", "-level", "5", "-level", "7", "stray", "--tools", "-at", "-3", "-x").Values);

    [Theory]
    [InlineData("")]
    [InlineData("Fernwick „Fair“ 🎡")]
    public void A_packed_text_comes_back(string text) =>
    Assert.Equal(text, Compression.DecompressStringFromString(Compression.CompressStringToString(text)));

    [Fact]
    public void Packed_data_that_is_damaged_or_missing_is_logged()
    {
        using var errors = new Errors();
        Assert.Null(Compression.DecompressString(null));
        Assert.Null(Compression.DecompressString([]));
        Assert.ThrowsAny<Exception>(() => Compression.DecompressStringFromString("AAAA"));
        Assert.Equal(3, errors.Messages.Count);
    }

    [Fact]
    public void A_random_number_skips_the_excluded_one_and_prefers_no_other()
    {
        using var world = new World(5);
        var counts = new int[4];
        for (var i = 0; i < 3000; i++) counts[Numbers.GetRandomRangeExcept(0, 4, 1)]++;
        Assert.Equal(0, counts[1]);
        Assert.All([counts[0], counts[2], counts[3]], count => Assert.InRange(count, 900, 1100));
    }

    [Fact]
    public void A_curve_starts_and_ends_at_its_outer_points()
    {
        Vector3[] points = [new(0, 0, 0), new(2, 4, 0), new(4, 0, 0)];
        Assert.Equal([points[0], new(2, 2, 0), points[2]], Numbers.GetBezierCurvePath(points, 2));
        Assert.Equal([points[0], points[2]], Numbers.GetBezierCurvePath(points, 1));
    }
}

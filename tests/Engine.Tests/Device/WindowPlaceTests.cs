using System.Globalization;

namespace Engine.Tests;

public class WindowPlaceTests
{
    /// <summary>Swedish and some other languages write numbers with a longer minus sign.</summary>
    [Fact]
    public void The_size_of_a_window_is_read_correctly_in_every_language()
    {
        var before = CultureInfo.CurrentCulture;
        var swedish = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        swedish.NumberFormat.NegativeSign = "\u2212";
        try
        {
            CultureInfo.CurrentCulture = swedish;
            Assert.Equal((540, 960), WindowPlace.ParseSize("540x960") is { } place ? (place.Width, place.Height) : default);
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }

    [Theory]
    [InlineData("100 50 540 700 Normal", "100 50 540 700 Normal")]
    [InlineData("900 300 540 700 Normal", "740 100 540 700 Normal")]
    [InlineData("-200 -30 540 700 Normal", "0 0 540 700 Normal")]
    [InlineData("900 10 1600 1200 Maximized", "0 0 1280 800 Maximized")]
    public void A_window_is_moved_wholly_onto_a_smaller_screen(string last, string expected) =>
        Assert.Equal(expected, $"{WindowPlace.Parse(last)!.Value.Within(0, 0, 1280, 800)}");
}

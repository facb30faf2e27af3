using Fernwick;

namespace Game.Tests.InGame;

public class PowerUpTests
{
    [Theory]
    // Rockets clear their line, bombs the cells around them, candies a colour.
    [InlineData("G B Y / B (-) G / Y G B", ". . . / G B Y / Y G B")]
    [InlineData("G B Y / B (|) G / Y G B", "G . Y / B . G / Y . B")]
    [InlineData("G B Y G B / B Y G B Y / Y G (*) Y G / G B Y G B / B Y G B Y", "G . . . B / B . . . Y / Y . . . G / G B Y G B / B Y G B Y")]
    [InlineData("G R Y / R (cR) G / Y G R", ". . . / G . Y / Y G G")]
    // One sets off the next.
    [InlineData("G B Y / B Y G / (-) Y |", ". . . / G B . / B Y .")]
    // Two that touch become one: here a cross.
    [InlineData("G B Y G / B (-) | Y / Y G B G / G B Y B", ". . . . / G . Y G / Y . B G / G . Y B")]
    public void A_power_up_clears_what_it_reaches(string board, string expected)
    {
        using var level = new TestBoard(board);
        Assert.True(level.Tap());
        Assert.Equal(expected, level.ToString());
        Assert.Equal(19, level.Goals.MoveCount);
    }

    static PowerUpType Combine(string board, bool byCount)
    {
        using var level = new TestBoard(board, start: new() { impatientInput = true, combination2 = byCount });
        var type = PowerUpType.None;
        level.Logic.OnResultPowerUpLaunched += launched => type = type == PowerUpType.None ? launched : type;
        level.Tap();
        return type;
    }

    [Theory]
    [InlineData("(-) | G", PowerUpType.Line_Line, PowerUpType.Line_Line)]
    [InlineData("(-) * G", PowerUpType.Area_Line, PowerUpType.Area_Line)]
    [InlineData("(*) * -", PowerUpType.Area_Area, PowerUpType.Area_Area)]
    [InlineData("(cR) * G", PowerUpType.Color_Area, PowerUpType.Color_Area)]
    [InlineData("(-) cR G", PowerUpType.Color_Line, PowerUpType.Color_Line)]
    // The touched one takes the strongest partner, or the two strongest find each other.
    [InlineData("(-) * cR", PowerUpType.Color_Line, PowerUpType.Color_Area)]
    [InlineData("(-) cG cR", PowerUpType.Color_Color, PowerUpType.Color_Color)]
    public void Power_ups_that_touch_combine(string board, PowerUpType byTouch, PowerUpType byCount)
    {
        Assert.Equal(byTouch, Combine(board, byCount: false));
        Assert.Equal(byCount, Combine(board, byCount: true));
    }
}

namespace Game.Tests;

public class SameEverywhereTests
{
    const string Wide = "G B R Y G B R / B C2 R G Y G B / Y R (R) R R Y G / G - B * B G Y / R G Y cB R Y B / S G G B Y R R";

    /// <summary>The same move is made fast, at normal speed, and at normal speed with pictures.</summary>
    [Theory]
    [InlineData(2, 3)]
    [InlineData(1, 2)]
    [InlineData(3, 2)]
    [InlineData(3, 1)]
    public void A_move_ends_alike_with_and_without_pictures(int x, int y)
    {
        var boards = new List<string>();
        foreach (var (isFast, hasViews) in (ReadOnlySpan<(bool, bool)>)[(true, false), (false, false), (false, true)])
        {
            using var level = new TestBoard(Wide, isFast: isFast, hasViews: hasViews);
            Assert.True(level.Tap(x, y));
            boards.Add(level.ToString());
        }
        Assert.Equal([boards[0], boards[0]], boards[1..]);
    }
}

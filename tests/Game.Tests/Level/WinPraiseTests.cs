using Fernwick;

namespace Game.Tests;

public class WinPraiseTests
{
    /// Of all that is true, the rarest is told.
    [Theory]
    [InlineData("Done in 3 tries!", 2, 0, 0, 25, true, 1)]
    [InlineData("With the very last move!", 0, 0, 0, 25, true, 5)]
    [InlineData("What a rescue!", 0, 1, 4, 30, true, 5)]
    [InlineData("Just 2 moves! How did you do that?", 0, 0, 20, 2, true, 5)]
    [InlineData("A hard one, on the first try!", 0, 0, 4, 21, true, 5)]
    [InlineData("5 wins in a row!", 0, 0, 4, 21, false, 5)]
    [InlineData("Half the moves were enough!", 0, 0, 12, 12, false, 4)]
    [InlineData("1 move to spare!", 0, 0, 1, 20, false, 0)]
    [InlineData("7 moves to spare!", 0, 0, 7, 20, false, 4)]
    [InlineData("12 moves to spare!", 0, 0, 12, 12, false, 4, true)]
    public void A_win_is_praised_for_what_it_was(string text, int losses, int continues, int movesLeft, int movesMade, bool isHard, int winStreak,
        bool hasBought = false)
    {
        using var world = new RuleWorld();
        var praise = WinPraise.Of(new(losses, continues, movesLeft, movesMade, isHard, winStreak, hasBought), level: 13);
        Assert.Equal(text, praise.Text);
        Assert.True(Resources.Current.Exists($"Pictures/guide/host_{praise.Pose}"));
    }
}

using Fernwick;
using static Fernwick.DisplayDifficultyType;

namespace Game.Tests;

public class WinPraiseTests
{
    /// Of all that is true, the rarest is told.
    [Theory]
    [InlineData("Done in 3 tries!", 2, 0, 0, 25, Hard, 1)]
    [InlineData("With the very last move!", 0, 0, 0, 25, Hard, 5)]
    [InlineData("What a rescue!", 0, 1, 4, 30, Hard, 5)]
    [InlineData("Just 2 moves! How did you do that?", 0, 0, 20, 2, Hard, 5)]
    [InlineData("A hard one, on the first try!", 0, 0, 4, 21, Hard, 5)]
    [InlineData("A very hard one, on the first try!", 0, 0, 4, 21, VeryHard, 5)]
    [InlineData("5 wins in a row!", 0, 0, 4, 21, Normal, 5)]
    [InlineData("5 wins in a row!", 0, 0, 4, 21, Normal, 5, false, 40)]
    [InlineData("45 pieces in one bang!", 0, 0, 12, 12, Normal, 4, true, 45)]
    [InlineData("Half the moves were enough!", 0, 0, 12, 12, Normal, 4, false, 20)]
    [InlineData("1 move to spare!", 0, 0, 1, 20, Normal, 0)]
    [InlineData("7 moves to spare!", 0, 0, 7, 20, Normal, 4)]
    [InlineData("12 moves to spare!", 0, 0, 12, 12, Normal, 4, true)]
    public void A_win_is_praised_for_what_it_was(string text, int losses, int continues, int movesLeft, int movesMade,
        DisplayDifficultyType difficulty, int winStreak, bool hasBought = false, int bang = 0)
    {
        using var world = new RuleWorld();
        var praise = WinPraise.Of(new(losses, continues, movesLeft, movesMade, difficulty, winStreak, hasBought, bang), level: 13);
        Assert.Equal(text, praise.Text);
        Assert.True(Resources.Current.Exists($"Pictures/guide/host_{praise.Pose}"));
    }
}

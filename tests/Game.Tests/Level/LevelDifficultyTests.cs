using Fernwick;

namespace Game.Tests;

/// A sample of the curve. tools/Balance measures all of it.
public sealed class LevelDifficultyTests
{
    const int Games = 40;

    [Theory]
    [InlineData(5, 0.85, 1)]
    [InlineData(31, 0.75, 1)]
    [InlineData(66, 0.7, 1)]
    [InlineData(94, 0.2, 0.7)]
    [InlineData(40, 0.05, 0.5)]
    [InlineData(120, 0.05, 0.5)]
    public void Levels_are_as_hard_as_their_place_asks_for_and_skill_wins_them(int number, double least, double most)
    {
        var won = WonBy(HeadlessGame.GreedyPlayer, number);
        Assert.InRange(won, least, most);
        Assert.True(WonBy(HeadlessGame.RandomPlayer, number) < won * 0.75);
    }

    static double WonBy(string player, int number)
    {
        var file = Content.FileOf($"Levels/1/{number}.txt");
        var level = LevelText.Read(file, File.ReadAllText(file), []);
        return HeadlessGame.PlayAll(level, player, Games).Count(static game => game.Result == ResultID.Clear) / (double)Games;
    }
}

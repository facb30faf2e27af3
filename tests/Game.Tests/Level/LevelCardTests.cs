using Engine;
using Fernwick;

namespace Game.Tests;

public class LevelCardTests
{
    /// A goal that grows after the player has agreed to it looks like a trick.
    [Fact]
    public void The_card_of_each_level_asks_for_as_much_as_its_board()
    {
        var faults = HeadlessGame.PlayAll(HeadlessGame.RandomPlayer, 800, static (game, i) =>
        {
            var level = LevelText.Read($"{i + 1}", File.ReadAllText(Content.FileOf($"Levels/1/{i + 1}.txt")), []);
            game.Start(level, 1, new());
            game.Step();
            return string.Join(", ", level.briefData!.goalDataList!.Zip(game.Manager.GoalManager.GoalInfos)
                .Where(static goal => goal.First.count != goal.Second.remainingCount)
                .Select(goal => $"level {i + 1}: {goal.First.ID} {goal.First.count}, not {goal.Second.remainingCount}"));
        });
        Assert.All(faults, static fault => Assert.Equal("", fault));
    }
}

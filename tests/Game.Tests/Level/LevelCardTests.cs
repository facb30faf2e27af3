using Fernwick;

namespace Game.Tests;

public class LevelCardTests
{
    /// <summary>A goal that grows after the player has agreed to it looks like a trick.</summary>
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

    /// <summary>Newcomers get tired of a piece that is always a goal.</summary>
    [Fact]
    public void Up_to_level_40_no_piece_is_wanted_three_times_in_a_row()
    {
        var wanted = Enumerable.Range(1, 40).Select(static number => Content.FileOf($"Levels/1/{number}.txt"))
            .Select(static file => LevelText.Read(file, File.ReadAllText(file), []).briefData!.goalDataList!.Select(static goal => goal.ID)
                .Where(ElementIDs.IsPieceID).ToHashSet()).ToList();
        Assert.DoesNotContain(Enumerable.Range(1, 38), first => wanted[first - 1].Intersect(wanted[first]).Intersect(wanted[first + 1]).Any());
    }
}

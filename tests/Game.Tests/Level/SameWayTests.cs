using Fernwick;

namespace Game.Tests;

public class SameWayTests
{
    /// <summary>Elements that shoot balls or balloons: these strike when their pictures arrive.</summary>
    static readonly int[] _shooters = [10019, 10021, 10022, 10023, 10024];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    public void A_level_goes_the_same_way_with_and_without_pictures(ulong seed)
    {
        var level = LevelText.Read("random", RandomLevel.Write(seed, _shooters), []);

        Assert.Equal(Play(level, seed, isSeen: false), Play(level, seed, isSeen: true));
    }

    /// <summary>Element objects are reused, and must not remember how fast they once fell.</summary>
    [Fact]
    public void A_level_goes_the_same_way_whatever_was_played_before()
    {
        using var used = new HeadlessGame(HeadlessGame.RandomPlayer, isFast: false);
        for (var seed = 1ul; seed < 6; seed++)
        {
            var level = LevelText.Read("random", RandomLevel.Write(seed), []);
            using var fresh = new HeadlessGame(HeadlessGame.RandomPlayer, isFast: false);
            Assert.Equal(Play(fresh, level, seed), Play(used, level, seed));
        }
    }

    /// <summary>Returns the frame, the moves and goals that are left, and the board after each move.</summary>
    static List<string> Play(InGameLevelData_Editor level, ulong seed, bool isSeen)
    {
        using var game = new HeadlessGame(HeadlessGame.RandomPlayer, isFast: false);
        game.Manager.EnabledView = isSeen;
        return Play(game, level, seed);
    }

    static List<string> Play(HeadlessGame game, InGameLevelData_Editor level, ulong seed)
    {
        var manager = game.Manager;
        game.Start(level, seed, new());
        var start = game.World.Clock.Frame;
        var moves = new List<string>();
        var move = 0u;
        while (game.Step())
        {
            if (manager.Logic.MoveUID == move || manager.Logic.IsStrictPlayingOrWaiting()) continue;
            move = manager.Logic.MoveUID;
            var board = string.Join(' ', manager.Board.CellsInView.Select(cell => $"{cell.BaseElement?.ID}/{cell.CoverElement?.ID}"));
            var goals = manager.GoalManager;
            moves.Add($"{game.World.Clock.Frame - start}: {goals.MoveCount} moves, {goals.GetRemainGoalTotal()} goals, {board}");
        }
        return moves;
    }
}

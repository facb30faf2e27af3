using Fernwick;

namespace Game.Tests;

public class ThinkingPlayerTests
{
    static Node Join(TestBoard level, string player) => Template.Get($"Auto/InGame_{player}").Instantiate(level.Manager.World);

    static List<(int, int)> Elements(TestBoard level) =>
        level.Board.CellsInView.ConvertAll(static cell => (cell.BaseElement?.ID ?? 0, cell.CoverElement?.ID ?? 0));

    [Theory]
    // The player taps the one pair beside the crate, or the pair that lets two other pieces meet beside the crate.
    [InlineData("R R Y B / Y B G C / B Y G B", "Thinking_1", 1)]
    [InlineData("Y G Y B / R R G C / B Y B Y / Y B Y B", "Thinking_3", 2)]
    [InlineData("Y G Y B / R R G C / B Y B Y / Y B Y B", "TwoMoves", 2)]
    public void The_thinking_player_wins_with_as_few_moves_as_possible(string board, string player, int moves)
    {
        using var level = new TestBoard(board, statements: "goal crate 1", isJudged: true, start: new());
        Join(level, player);
        level.Step(() => level.Manager.ResultID == ResultID.Clear, "It does not find the way.");
        Assert.Equal(moves, level.Goals.ElapsedMoveCount);
    }

    [Fact]
    public void A_beginner_takes_the_largest_group_whatever_the_level_asks_for()
    {
        using var level = new TestBoard("R R R Y / Y B G G / B Y B C", statements: "goal R 3\ngoal crate 1", start: new());
        Join(level, "LargestGroup");
        level.Step(() => level.Goals.ElapsedMoveCount == 1 && !level.Logic.IsPlayingOrWaiting(), "It makes no move.");
        Assert.Equal([0, 1], level.Goals.GoalInfos.Select(static goal => Math.Max(0, goal.remainingCount)));
    }

    [Fact]
    public void Moves_that_the_thinking_player_only_tried_are_undone_when_it_is_removed()
    {
        using var level = new TestBoard("R R Y B / Y B G C / B Y G B", start: new());
        var before = Elements(level);
        var player = Join(level, "Thinking_3").Require<Auto_InGame_Thinking>();
        level.Step(() => player.IsTrying && level.Goals.ElapsedMoveCount > 0, "It tries nothing.");
        Assert.NotEqual(before, Elements(level));

        player.Node.Destroy();
        level.Rest();
        Assert.Equal(before, Elements(level));
        Assert.Equal(0, level.Goals.ElapsedMoveCount);
        Assert.True(level.Logic.IsValidPlay() && level.Logic.EnabledShuffle && level.Manager.ResultEvaluator.IsEnabled);
    }
}

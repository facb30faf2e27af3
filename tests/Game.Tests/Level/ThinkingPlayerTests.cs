using Fernwick;

namespace Game.Tests;

public class ThinkingPlayerTests
{
    static Auto_InGame_Thinking Join(TestBoard level, int depth) =>
        Template.Get($"Auto/InGame_Thinking_{depth}").Instantiate(level.Manager.World).Require<Auto_InGame_Thinking>();

    static List<(int, int)> Elements(TestBoard level) =>
        level.Board.CellsInView.ConvertAll(static cell => (cell.BaseElement?.ID ?? 0, cell.CoverElement?.ID ?? 0));

    [Theory]
    // The one pair beside the crate, and the pair that lets two others meet beside it.
    [InlineData("R R Y B / Y B G C / B Y G B", 1, 1)]
    [InlineData("Y G B B / R R G C / B Y B Y / Y B Y B", 3, 2)]
    public void It_finds_the_shortest_way(string board, int depth, int moves)
    {
        using var level = new TestBoard(board, statements: "goal crate 1", start: new());
        Join(level, depth);
        level.Step(() => !level.Goals.HasGoal() && !level.Logic.IsPlayingOrWaiting(), "It does not find the way.");
        Assert.Equal(moves, level.Goals.ElapsedMoveCount);
    }

    [Fact]
    public void Moves_that_it_only_tried_do_not_stay_when_it_has_to_go()
    {
        using var level = new TestBoard("R R Y B / Y B G C / B Y G B", start: new());
        var before = Elements(level);
        var player = Join(level, 3);
        level.Step(() => player.IsTrying && level.Goals.ElapsedMoveCount > 0, "It tries nothing.");
        Assert.NotEqual(before, Elements(level));

        player.Node.Destroy();
        level.Rest();
        Assert.Equal(before, Elements(level));
        Assert.Equal(0, level.Goals.ElapsedMoveCount);
        Assert.True(level.Logic.IsValidPlay() && level.Logic.EnabledShuffle && level.Manager.ResultEvaluator.IsEnabled);
    }
}

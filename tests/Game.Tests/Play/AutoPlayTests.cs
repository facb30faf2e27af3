using Fernwick;

namespace Game.Tests.Play;

/// Tools walk through the game and let the screens play themselves.
public class AutoPlayTests
{
    [Fact]
    public void Each_level_brings_extra_moves_once()
    {
        using var visitor = new Visitor();
        visitor.EnterTheFair();
        var page = PageManager.I.GetCurrPageData()!.Page!;
        for (var level = 0; level < 2; level++)
        {
            visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
            var moves = visitor.Level.GoalManager.MoveCount;
            for (var i = 0; i < 2; i++) page.PlayAuto(new() { addMoveCount = 5 });
            Assert.Equal(moves + 5, visitor.Level.GoalManager.MoveCount);
            Assert.True(visitor.Level.Logic.IsAutoUI);
            page.StopAuto();
            Assert.False(visitor.Level.Logic.IsAutoUI);
            visitor.Level.FreeRestart();
        }
        Assert.Empty(visitor.Errors);
    }
}

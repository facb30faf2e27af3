using Fernwick;

namespace Game.Tests;

public class GoalsInSightTests
{
    /// <summary>A basket lets its balloons fly before its own icon arrives at the counter.</summary>
    [Fact]
    public void The_counter_of_a_goal_never_grows_during_a_move()
    {
        using var visitor = new Visitor(seed: 3);
        visitor.Enter();
        visitor.StartLevel(21);
        var level = visitor.Level;
        var baskets = visitor.World.Root.Find<UIInGameGoalInfoUnit>()!;
        var counts = new List<int>();
        while (level.State == InGameState.Play && level.GoalManager.GetRemainGoal(baskets.GoalID) > 0)
        {
            if (!level.Logic.IsPlayingOrWaiting())
            {
                var cells = level.Board.CellsInView.FindAll(cell => level.Logic.IsValidInputTouch(cell.Coord));
                var touched = cells.Find(IsBesideBasket) ?? cells[0];
                visitor.Tap(level.CameraManager.Camera_Board.ToScreen(touched.BaseElement!.Node.WorldPosition));
            }
            Look();
        }
        visitor.Until(() =>
        {
            Look();
            return level.Logic.IsAtRest;
        });
        Assert.Equal([4, 3, 2, 1, 0], counts);
        Assert.Empty(visitor.Errors);

        void Look()
        {
            visitor.Wait(1 / 60f);
            var count = int.Parse(baskets.Node.Child("count")!.Require<Text>().Value);
            if (counts.Count == 0 || counts[^1] != count) counts.Add(count);
        }

        bool IsBesideBasket(BoardCell cell) => level.Board.CellsInView.Exists(other =>
            Coord.Distance(other.Coord, cell.Coord) == 1 && other.BaseElement?.ID == baskets.GoalID);
    }

    [Fact]
    public void Only_missing_goals_are_highlighted_after_the_last_move()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(21);
        var level = visitor.Level;
        var met = level.GoalManager.GoalInfos[^1];
        met.remainingCount = 0;
        level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        var raised = level.Board.CellsInView.Select(static cell => cell.BaseElement)
            .Where(static element => element?.View?.Node.FindAll<Sprite>().Exists(static sprite =>
                sprite.SortingLayer == SortingLayers.HighlightBE) is true)
            .Select(static element => element!.ID).Distinct().Order();
        Assert.Equal(level.GoalManager.GoalInfos.Where(goal => goal != met).Select(static goal => goal.ID).Order(), raised);
        Assert.Empty(visitor.Errors);
    }
}

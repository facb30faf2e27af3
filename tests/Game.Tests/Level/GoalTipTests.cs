using Fernwick;

namespace Game.Tests;

public class GoalTipTests
{
    [Fact]
    public void A_touched_goal_says_what_it_is_until_the_next_touch()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Tap("goal");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameGoalInfoUnitTooltip);
        visitor.Wait(0.3f);
        var tip = visitor.World.Root.Find<UIInGameGoalInfoUnitTooltip>()!.Node;
        Assert.True(visitor.World.FindTag("Goals")!.Rect!.WorldBox.Expand(1).Contains(tip.Rect!.WorldBox.Min), "The board stays free.");
        visitor.TapBoard();
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }
}

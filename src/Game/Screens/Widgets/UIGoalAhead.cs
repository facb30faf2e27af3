namespace Fernwick;

/// <summary>Shows a goal of the player, such as a chest or a building, and the progress towards it.</summary>
public sealed class UIGoalAhead : Component
{
    Image _icon = null!, _sign = null!;
    UICountGauge _gauge = null!;
    Text _text = null!;

    /// <summary>Hides this node if `goal` is null.</summary>
    public void SetInfo(GoalAhead? goal)
    {
        Node.Active = goal is not null;
        if (goal is null) return;
        (_icon.Picture, _sign.Picture, _sign.Node.Active) = (goal.Icon, goal.Sign, goal.Sign is not null);
        _gauge.Node.Active = goal.State.Goal > 0 || goal.State.Text != "";
        _gauge.Show(goal.State.Value, goal.State.Goal, goal.State.Text);
        _text.Value = goal.Text;
    }
}

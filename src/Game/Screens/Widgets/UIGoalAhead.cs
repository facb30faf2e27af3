namespace Fernwick;

/// Says how near something is.
public sealed class UIGoalAhead : Component
{
    Image _icon = null!;
    UICountGauge _gauge = null!;
    Text _text = null!;

    /// Not there when there is none.
    public void SetInfo(GoalAhead? goal)
    {
        Node.Active = goal is not null;
        if (goal is null) return;
        _icon.Picture = goal.Icon;
        _gauge.Show(goal.Value, goal.Goal);
        _text.Value = goal.Text;
    }
}

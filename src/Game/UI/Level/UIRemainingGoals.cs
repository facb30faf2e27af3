namespace Fernwick;

/// The goals that are still open.
public sealed class UIRemainingGoals : Component
{
    /// One for each of the most goals that a level has.
    readonly List<UIGoalSlot> _slots = [];

    /// How much is missing in all.
    public int SetInfo(InGameGoalManager goals)
    {
        var open = goals.GoalInfos.FindAll(static goal => goal.remainingCount > 0);
        for (var i = 0; i < _slots.Count; i++)
        {
            _slots[i].Node.Active = i < open.Count;
            if (i < open.Count) _slots[i].SetInfo(open[i].ID, open[i].remainingCount);
        }
        return open.Sum(static goal => goal.remainingCount);
    }

    public void SetInfo(IReadOnlyList<InGameLevelSubData_Brief.GoalData> goals)
    {
        for (var i = 0; i < _slots.Count; i++)
        {
            _slots[i].Node.Active = i < goals.Count;
            if (i < goals.Count) _slots[i].SetInfo(goals[i].ID, goals[i].count);
        }
    }
}

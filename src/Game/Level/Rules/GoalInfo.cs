namespace Fernwick;

/// <summary>A goal of the running level.</summary>
public sealed class GoalInfo
{
    public int ID;
    public GoalType goalType;
    public int startCount;
    public int remainingCount;

    /// <summary>True until the goal is reached and the board has settled.</summary>
    public bool enabled;
    public bool enabledCheckAfterCompleteGenerate = true;

    public GoalInfo Clone() => (GoalInfo)MemberwiseClone();
}

public static class GoalInfos
{
    public static GoalInfo? GetGoalInfo(this List<GoalInfo> goals, int goalID)
    {
        foreach (var goal in goals) if (goal.ID == goalID) return goal;
        return null;
    }

    /// <summary>Returns the goal of the element itself, else that of its group, or null.</summary>
    public static GoalInfo? GetGoalInfo(this List<GoalInfo> goals, int goalID, int groupGoalID) =>
        goals.GetGoalInfo(goalID) ?? goals.GetGoalInfo(groupGoalID);
}

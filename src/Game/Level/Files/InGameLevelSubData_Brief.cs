namespace Fernwick;

/// <summary>The moves and the goals of a level, which the player sees before it starts.</summary>
public sealed class InGameLevelSubData_Brief
{
    public const int MaxGoals = 4;

    /// <summary>Identifies the design of the level in play logs.</summary>
    public string? UID;
    public int moveCount = 30;
    public List<GoalData>? goalDataList;

    public sealed class GoalData
    {
        /// <summary>ID of an element, or of the group goal that several kinds of elements share.</summary>
        public int ID;
        public GoalType goalType = GoalType.Count;
        public int count;

        public GoalData Clone() => (GoalData)MemberwiseClone();
    }

    public void AddGoalData(GoalData goalData) => (goalDataList ??= []).Add(goalData);
    public void ClearGoalDataList() => goalDataList?.Clear();
    public GoalData? GetGoalData(int goalID) => goalDataList?.Find(goal => goal.ID == goalID);

    /// <summary>Returns the first goal with one of these IDs.</summary>
    public GoalData? GetGoalData(int goalID, int goalGroupID) => goalDataList?.Find(goal => goal.ID == goalID || goal.ID == goalGroupID);
    public bool ContainsElement(int elementID) => GetGoalData(elementID) is not null;

    public InGameLevelSubData_Brief Clone()
    {
        var clone = (InGameLevelSubData_Brief)MemberwiseClone();
        clone.goalDataList = goalDataList?.ConvertAll(static goal => goal.Clone());
        return clone;
    }
}

namespace Fernwick;

/// What a player is told before a level starts: moves and goals.
public sealed class InGameLevelSubData_Brief
{
    public const int MaxGoals = 4;

    /// Names the design of the level in play logs.
    public string? UID;
    public int moveCount = 30;
    public List<GoalData>? goalDataList;

    public sealed class GoalData
    {
        /// An element, or the group goal that several kinds of elements share.
        public int ID;
        public GoalType goalType = GoalType.Count;
        public int count;
    }

    public void AddGoalData(GoalData goalData) => (goalDataList ??= []).Add(goalData);
}

namespace Fernwick;

/// A goal of the running level.
public sealed class GoalInfo
{
    public int ID;
    public GoalType goalType;
    public int startCount;
    public int remainingCount;

    /// Still open: cleared once it is complete and settled.
    public bool enabled;
    public bool enabledCheckAfterCompleteGenerate = true;

    public GoalInfo Clone() => (GoalInfo)MemberwiseClone();
}

/// The goals of the level in play, and its moves.
public sealed class InGameGoalManager : Component
{
    /// Moves left.
    public int MoveCount { get; private set; } = -1;

    public GoalInfo? GetGoalInfo(int elementID, int groupGoalID) => null;
}

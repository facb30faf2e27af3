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

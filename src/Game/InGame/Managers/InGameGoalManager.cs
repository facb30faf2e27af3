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
    readonly List<GoalInfo> _goalInfoList = [];

    /// Moves left.
    public int MoveCount { get; private set; } = -1;

    /// Moves spent.
    public int ElapsedMoveCount { get; private set; } = -1;

    // The work that blockers make: at the start, and what is left when power-ups are taken into account.
    public int StartBlockerScore { get; private set; }
    public int RemainBlockerScorePowerUpAdjusted { get; private set; }

    public void Init()
    {
        var brief = InGameManager.I.LevelData_Brief;
        MoveCount = brief.moveCount;
        ElapsedMoveCount = 0;
        _goalInfoList.Clear();
        foreach (var goal in brief.goalDataList ?? [])
            _goalInfoList.Add(new() { ID = goal.ID, goalType = goal.goalType, startCount = goal.count, remainingCount = goal.count, enabled = true });
    }

    /// Before a touch is tried.
    public void PreDecreaseMoveCount() => (MoveCount, ElapsedMoveCount) = (MoveCount - 1, ElapsedMoveCount + 1);

    public void SetStartBlockerScore(int score) => StartBlockerScore = score;
    public void SetRemainBlockerScorePowerUpAdjusted(int score) => RemainBlockerScorePowerUpAdjusted = score;

    public GoalInfo? GetGoalInfo(int goalID) => _goalInfoList.GetGoalInfo(goalID);
    public GoalInfo? GetGoalInfo(int goalID, int groupGoalID) => _goalInfoList.GetGoalInfo(goalID, groupGoalID);
    public int GetRemainGoal(int goalID) => GetGoalInfo(goalID)?.remainingCount ?? 0;
}

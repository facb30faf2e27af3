namespace Fernwick;

/// Loses a stage in several steps. Each step may count as a goal of its own.
public abstract class ABE_SubStages : BE_Common
{
    public int SubStageBlockerScore;
    protected bool _subStageGoal;

    protected abstract int SubStageMax { get; }
    protected abstract int RemainSubStages { get; }

    public override int GetMaxGoalCount() => _subStageGoal ? SubStageMax : base.GetMaxGoalCount();
    public override int GetRemainGoalCount() => _subStageGoal ? RemainSubStages : base.GetRemainGoalCount();

    public override int GetMaxBlockerScore(int stage, int sinkerHeight, int nonFallingHeight, int sinkBS, int nonFallingBS) =>
        base.GetMaxBlockerScore(stage, sinkerHeight, nonFallingHeight, sinkBS, nonFallingBS) + SubStageBlockerScore * SubStageMax;
    public override int GetMaxBlockerScore(int stage, Coord coord, Func<Coord, int> sinkerHeight, Func<Coord, int> nonFallingHeight, int sinkBS,
        int nonFallingBS) =>
        base.GetMaxBlockerScore(stage, coord, sinkerHeight, nonFallingHeight, sinkBS, nonFallingBS) + SubStageBlockerScore * SubStageMax;
    public override int GetRemainBlockerScore(Func<Coord, int> sinkerHeight, Func<Coord, int> nonFallingHeight, int sinkBS, int nonFallingBS) =>
        base.GetMaxBlockerScore(CurrStage, Coord, sinkerHeight, nonFallingHeight, sinkBS, nonFallingBS) + SubStageBlockerScore * RemainSubStages;

    protected override void OnDie(int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit)
    {
        CrushRemainStages();
        if (!_subStageGoal) base.OnDie(flyingGoalGroupIndex, flyingGoalCount, useRandomOffsetUnit);
    }
}

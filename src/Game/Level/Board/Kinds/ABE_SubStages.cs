namespace Fernwick;

/// <summary>A blocker with several sub-stages in one stage. Each hit removes a sub-stage, which may count for a goal.</summary>
public abstract class ABE_SubStages : BE_Common
{
    public int SubStageBlockerScore;
    protected bool _subStageGoal;

    protected abstract int SubStageMax { get; }
    protected abstract int RemainSubStages { get; }

    public override bool IsHitOften => true;

    public override int GetMaxGoalCount() => _subStageGoal ? SubStageMax : base.GetMaxGoalCount();
    public override int CountHitsLeft() => _subStageGoal ? base.CountHitsLeft() : base.CountHitsLeft() - 1 + RemainSubStages;
    public override int GetRemainGoalCount() => _subStageGoal ? RemainSubStages : base.GetRemainGoalCount();

    public override int GetMaxBlockerScore(int stage, int sinkerHeight, int nonFallingHeight) =>
        base.GetMaxBlockerScore(stage, sinkerHeight, nonFallingHeight) + SubStageBlockerScore * SubStageMax;
    public override int GetRemainBlockerScore() => base.GetRemainBlockerScore() + SubStageBlockerScore * RemainSubStages;

    protected override void OnDie()
    {
        CrushRemainStages();
        if (!_subStageGoal) base.OnDie();
    }
}

namespace Fernwick;

/// <summary>Base of the classes that each do one part of the rules. Their routines end with the level.</summary>
public abstract class ALevelRules(InGameLogic logic)
{
    protected InGameLogic Logic => logic;
    protected InGameManager Manager => logic.Manager;
    protected Board Board => logic.Board;
    protected InGameGoalManager Goals => logic.Manager.GoalManager;
    protected World World => logic.World;
    protected Routine StartRoutine(IEnumerator<Wait> steps) => logic.StartRoutine(steps);
}

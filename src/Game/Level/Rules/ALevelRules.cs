namespace Fernwick;

/// A part of the rules with a job of its own. Its routines end with the level.
public abstract class ALevelRules(InGameLogic logic)
{
    protected InGameLogic Logic => logic;
    protected InGameManager Manager => logic.Manager;
    protected Board Board => logic.Board;
    protected InGameGoalManager Goals => logic.Manager.GoalManager;
    protected World World => logic.World;
    protected Routine StartRoutine(IEnumerator<Wait> steps) => logic.StartRoutine(steps);
}

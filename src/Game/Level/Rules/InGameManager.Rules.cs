namespace Fernwick;

/// The members of a level that its rules use, besides the board.
public sealed partial class InGameManager
{
    public InGameLogic Logic { get; private set; } = null!;
    public InGameGoalManager GoalManager { get; private set; } = null!;
    public InGameSkillManager SkillManager { get; private set; } = null!;
    public InGameBoosterManager BoosterManager { get; } = new();
    public InputController InputController { get; private set; } = null!;

    /// Set by the page over the level: blocks all touches until the returned object is disposed.
    public Func<string, IDisposable>? OnHoldTouches { get; set; }

    /// Blocks touches while something is shown that they would only disturb. Returns null if there is no page.
    public IDisposable? HoldTouches(string callID) => OnHoldTouches?.Invoke(callID);

    /// Called after a move or a booster: from then on, a level that the game has started by itself is like any other.
    public void NotePlayed()
    {
        if (!StartInfo.beganByItself) return;
        StartInfo.beganByItself = false;
        LevelNotes.NoteTouched();
    }
}

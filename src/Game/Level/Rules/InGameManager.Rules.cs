namespace Fernwick;

/// What the rules need of the level beside its board.
public sealed partial class InGameManager
{
    public InGameLogic Logic { get; private set; } = null!;
    public InGameGoalManager GoalManager { get; private set; } = null!;
    public InGameSkillManager SkillManager { get; private set; } = null!;
    public InGameBoosterManager BoosterManager { get; } = new();
    public InputController InputController { get; private set; } = null!;

    /// Set by the page over the level: it takes no touches until what it answers with is let go.
    public Func<string, IDisposable>? OnHoldTouches { get; set; }

    /// For as long as a touch would only disturb what is shown.
    public IDisposable? HoldTouches(string callID) => OnHoldTouches?.Invoke(callID);

    /// From the first move on, a level that began by itself is one like all others.
    public void NotePlayed()
    {
        if (!StartInfo.beganByItself) return;
        StartInfo.beganByItself = false;
        var begun = LevelNotes.LoadBegunLevel();
        begun.isUntouched = false;
        LevelNotes.SaveBegunLevel(begun);
    }
}

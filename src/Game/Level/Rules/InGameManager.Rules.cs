namespace Fernwick;

/// <summary>The members of a level that its rules use, besides the board.</summary>
public sealed partial class InGameManager
{
    public InGameLogic Logic { get; private set; } = null!;
    public InGameGoalManager GoalManager { get; private set; } = null!;
    public InGameSkillManager SkillManager { get; private set; } = null!;
    public InGameBoosterManager BoosterManager { get; } = new();
    public InputController InputController { get; private set; } = null!;

    /// <summary>Set by the page over the level: blocks all touches until the returned object is disposed.</summary>
    public Func<string, IDisposable>? OnHoldTouches { get; set; }

    /// <summary>Blocks touches during an animation that touches would disturb. Returns null if there is no page.</summary>
    public IDisposable? HoldTouches(string callID) => OnHoldTouches?.Invoke(callID);

    /// <summary>Called after a move or a booster. If the level opened by itself, leaving it can cost something from now on.</summary>
    public void NotePlayed()
    {
        if (!StartInfo.beganByItself) return;
        StartInfo.beganByItself = false;
        LevelNotes.NoteTouched();
    }
}

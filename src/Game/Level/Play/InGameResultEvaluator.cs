namespace Fernwick;

/// <summary>Checks once a second whether the level is won or lost.</summary>
public sealed class InGameResultEvaluator : Component
{
    readonly float _checkTerm = 1;
    Routine? _check;

    /// <summary>True if the level is won when the moves are used up, even with open goals. For automatic players.</summary>
    public bool ForceClear { get; set; }

    /// <summary>False while an automatic player only tries moves out.</summary>
    public bool IsEnabled { get; set; } = true;

    public void Run()
    {
        Stop();
        _check = StartRoutine(Check());
    }

    public void Stop() => _check?.Stop();

    public void Reset()
    {
        ForceClear = false;
        Stop();
    }

    IEnumerator<Wait> Check()
    {
        while (true)
        {
            yield return Wait.Seconds(_checkTerm);
            Evaluate();
        }
    }

    public void Evaluate()
    {
        var manager = World.Get<InGameManager>();
        var (logic, goals) = (manager.Logic, manager.GoalManager);
        if (!IsEnabled || manager.State != InGameState.Play) return;
        if (!goals.HasGoal())
        {
            // Wait until the last move has ended, but not for a skill.
            if (!logic.IsPlayingExceptFalling || manager.SkillManager.IsPlaying()) Win(manager);
            return;
        }
        if (logic.IsPlayingExceptFalling) return;
        if (!logic.IsValidPlay())
        {
            if (logic.IsAtRest && !logic.CheckShuffle()) End(manager, ResultID.Fail, InGameFailType.InvalidFail);
            return;
        }
        // Don't end the level while the player aims a booster, which may have been chosen while elements were still falling.
        if (goals.MoveCount > 0 || manager.InputController.InputMode == InGameInputMode.Booster) return;
        if (ForceClear) Win(manager);
        else if (logic.IsAtRest) Lose(manager);
    }

    void Win(InGameManager manager) => End(manager, ResultID.Clear, InGameFailType.None);

    void Lose(InGameManager manager)
    {
        if (manager.StartInfo.autoPlayMode || !manager.CanContinue)
        {
            End(manager, ResultID.Fail, InGameFailType.NormalFail);
            return;
        }
        Stop();
        manager.Fail();
    }

    void End(InGameManager manager, ResultID resultID, InGameFailType failType)
    {
        Stop();
        manager.Result(resultID, failType);
    }
}
